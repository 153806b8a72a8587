#pragma once

#include "kit/BaseListItemRender.h"
#include "windows/heroes/role/EquipRankBar.h"

/// What a set of equipment adds once every piece has a rank: all ranks of a class, green for those that are reached.
class SuitsInfoSprite : public Container
{
public:
    SuitsInfoSprite(const BaseUI* window, int roleId, int rank);
};

/// One rank.
class SuitsListItem_Role : public BaseListItemRender
{
public:
    SuitsListItem_Role();

private:
    void reDrawWithDataChanged() override;

    Ref<Label> _needs, _gives;
    Ref<EquipRankBar> _rank;
};
