#pragma once

#include "kit/BaseListItemRender.h"
#include "kit/GoodsItem.h"

class EffectMovie;

/// A prize of the treasure hunt. Drawn prizes fade in after their `delay`.
class TreasureGoodsItem : public BaseListItemRender
{
public:
    TreasureGoodsItem();

private:
    void reDrawWithDataChanged() override;
    void showGlow(bool shown);
    void appear();

    static constexpr double kWidth = 100, kHeight = 80, kSlot = 56;

    Ref<GoodsItem> _goods = put(make<GoodsItem>(), (kWidth - kSlot) / 2);
    Ref<Label> _name = addLabel(0, kSlot, kWidth, {.size = 14, .align = Align::Center});
    Ref<EffectMovie> _glow;
};
