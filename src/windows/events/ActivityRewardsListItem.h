#pragma once

#include "kit/GoodsItem.h"
#include "kit/PlacedRow.h"

/// A cell of the rewards list: the goods and their name.
class ActivityRewardsListItem : public PlacedRow
{
public:
    ActivityRewardsListItem();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground = put(make<Image>());
    Ref<GoodsItem> _goods;
    Ref<Label> _name;
};
