#pragma once

#include "kit/BaseListItemRender.h"
#include "windows/heroes/role/EquipRankBar.h"

/// The bonuses for wearing only equipment of a certain rank. Lists all ranks of a class; those that are reached are
/// green.
class SuitsInfoSprite : public Container
{
public:
    SuitsInfoSprite(const BaseUI* window, int roleId, int rank);
};

/// The row of one rank.
class SuitsListItem_Role : public BaseListItemRender
{
private:
    void reDrawWithDataChanged() override;

    Ref<Label> _needs = addLabel(10, 3, 200, {.size = 18}), _gives = addLabel(0, 0, 500, {.size = 18});
    Ref<EquipRankBar> _rank;
};
