#pragma once

#include "kit/BaseListItemRender.h"
#include "platform/display/Image.h"
#include "platform/ui/Label.h"

/// What something costs: gold, or else crystals.
struct ShopPrice {
    explicit ShopPrice(const Value& article);
    /// The number in the colour of its currency.
    void show(QuadBatch* digits, int count = 1) const;

    bool isGold;
    int each;
    const char* icon; ///< of the window
};

/// An article on a shelf of the town's shop.
class GoodsListItem_Shop : public BaseListItemRender
{
public:
    GoodsListItem_Shop();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _frame = make<Image>(), _icon = make<Image>(), _currency = make<Image>(), _bought = make<Image>();
    Ref<Label> _name = make<Label>(std::string(), TextFormat{.size = 14, .color = 0x000000});
    Ref<QuadBatch> _price = make<QuadBatch>();
};
