#pragma once

#include "kit/BaseListItemRender.h"
#include "kit/GoodsItem.h"

class EffectMovie;

/// A prize of the treasure hunt: in the pool, or drawn, when it fades in after its `delay`.
class TreasureGoodsItem : public BaseListItemRender
{
public:
    TreasureGoodsItem();

private:
    void reDrawWithDataChanged() override;
    void showGlow(bool shown);
    void appear();

    Ref<GoodsItem> _goods = make<GoodsItem>();
    Ref<Label> _name = make<Label>(std::string(), TextFormat{.size = 14, .align = Align::Center});
    Ref<EffectMovie> _glow;
};
