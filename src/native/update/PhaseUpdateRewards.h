#pragma once

#include "platform/display/Image.h"

class Value;

/// The crystals that come with a content package, and a chest that fills during the download.
class PhaseUpdateRewards : public Container
{
public:
    void setRewardsData(const Value& phase);
    void setPorgressRate(double rate);

private:
    void addReward(double x, int amount);
    Ref<Image> _fullChest;
};
