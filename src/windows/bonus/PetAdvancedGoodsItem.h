#pragma once

#include "kit/BaseListItemRender.h"
#include "kit/GoodsItem.h"

/// A material for the next rank, with the number needed. Its name is red if the player hasn't enough.
class PetAdvancedGoodsItem : public BaseListItemRender
{
public:
    PetAdvancedGoodsItem();

private:
    void reDrawWithDataChanged() override;

    static constexpr double kWidth = 100, kHeight = 90;

    Ref<GoodsItem> _goods = put(make<GoodsItem>());
    Ref<Label> _name = addLabel(0, 60, kWidth, {.size = 18, .align = Align::Center});
};
