#pragma once

#include "platform/display/Image.h"

/// Offers the next content package with its reward.
/// Events: "complete" when the player accepts, "cancel".
class PhaseUpdateConfirm : public Container
{
public:
    PhaseUpdateConfirm();
    void setMoneySum(int money);

private:
    void accept();
    Ref<Image> _sum;
};
