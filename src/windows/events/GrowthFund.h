#pragma once

#include "childclass/GrowthFundClass.h"
#include "windows/events/SubWindow.h"

/// A fund that is bought once and pays back at each of a list of levels.
class GrowthFund : public SubWindow<GrowthFundClass>
{
public:
    void buybutten1() override;
    void closeGrowthFundBox() override { back(); }

private:
    void initialize() override;

    Value _fund;
};
