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
private:
    void reDrawWithDataChanged() override;

    Ref<Label> _needs = words(10, 3, 200, {.size = 18}), _gives = words(0, 0, 500, {.size = 18});
    Ref<EquipRankBar> _rank;
};
