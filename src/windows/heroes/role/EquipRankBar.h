#pragma once

#include "kit/BaseUI.h"

/// The rank of a piece of equipment: a big diamond for three ranks, small ones for the rest.
class EquipRankBar : public QuadBatch
{
public:
    explicit EquipRankBar(const BaseUI* window);
    int rankLevel() const { return _rankLevel; }
    void setRankLevel(int rank);

private:
    Ref<Texture> _smallDiamond, _bigDiamond;
    int _rankLevel = 0;
};
