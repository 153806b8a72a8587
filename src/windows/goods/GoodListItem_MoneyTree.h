#pragma once

#include "kit/BaseListItemRender.h"
#include "platform/text/Tones.h"

/// One of ten spins: the gold, its price, and the multiplier.
class GoodListItem_MoneyTree : public BaseListItemRender
{
public:
    GoodListItem_MoneyTree() { setHeight(40); }

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground = put(make<Image>()), _crit = put(make<Image>(), 320, 7);
    Ref<Label> _gold = addLabel(44, 9, 0, {.size = 18, .color = Tone::Player}),
               _cost = addLabel(222, 9, 0, {.size = 18, .color = Tone::Rare});
    Ref<QuadBatch> _times = put(make<QuadBatch>(), 386, 8);
};
