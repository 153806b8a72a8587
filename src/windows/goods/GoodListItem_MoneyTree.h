#pragma once

#include "kit/BaseListItemRender.h"
#include "platform/display/Image.h"
#include "platform/ui/Label.h"

/// One of ten spins: the gold, what it cost, and how often the luck multiplied it.
class GoodListItem_MoneyTree : public BaseListItemRender
{
public:
    GoodListItem_MoneyTree();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground = make<Image>(), _crit = make<Image>();
    Ref<Label> _gold = make<Label>(std::string(), TextFormat{.size = 18, .color = 0xFFFF00}),
               _cost = make<Label>(std::string(), TextFormat{.size = 18, .color = 0xFF66FF});
    Ref<QuadBatch> _times = make<QuadBatch>();
};
