#pragma once

#include "platform/display/Image.h"

class Value;

/// The crystals that a content package brings, and a chest that fills as it arrives.
class PhaseUpdateRewards : public Container
{
public:
    void setRewardsData(const Value& phase);
    void setPorgressRate(double rate);

private:
    void addReward(double x, int amount);
    Ref<Image> _fullChest;
};
