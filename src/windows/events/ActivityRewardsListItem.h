#pragma once

#include "kit/BaseListItemRender.h"
#include "kit/GoodsItem.h"

/// A cell of the rewards list: the goods and their name.
class ActivityRewardsListItem : public BaseListItemRender
{
public:
    ActivityRewardsListItem();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground = put(make<Image>());
    Ref<GoodsItem> _goods;
    Ref<Label> _name;
};
