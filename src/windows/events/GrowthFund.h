#pragma once

#include "childclass/GrowthFundClass.h"
#include "windows/events/SubWindow.h"

/// A fund that the player buys once. It pays back at certain levels.
class GrowthFund : public SubWindow<GrowthFundClass>
{
public:
    void buybutten1() override;
    void closeGrowthFundBox() override { back(); }

private:
    void initialize() override;

    Value _fund;
};
