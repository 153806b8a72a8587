#pragma once

#include "kit/BaseListItemRender.h"
#include "kit/GoodsItem.h"

/// A material of an advance: its slot counts what is needed, its name is red while there is too little.
class PetAdvancedGoodsItem : public BaseListItemRender
{
public:
    PetAdvancedGoodsItem();

private:
    void reDrawWithDataChanged() override;

    static constexpr double kWidth = 100, kHeight = 90;

    Ref<GoodsItem> _goods = put(make<GoodsItem>());
    Ref<Label> _name = words(0, 60, kWidth, {.size = 18, .align = Align::Center});
};
