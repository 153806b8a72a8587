#pragma once

#include "kit/BaseListItemRender.h"

/// The price of an article, in gold or crystals.
struct ShopPrice {
    explicit ShopPrice(const Value& article);
    /// Shows the price in the colour of its currency, or in black if `onPaper`.
    void show(QuadBatch* digits, int count = 1, bool onPaper = false) const;

    bool isGold;
    int each;
    const char* icon; ///< name of the currency's icon in the window's atlas
};

/// An article on a shelf of the town's shop.
class GoodsListItem_Shop : public BaseListItemRender
{
public:
    GoodsListItem_Shop();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _frame = put(make<Image>()), _icon = put(make<Image>(), 12, 16);
    Ref<Label> _name = addLabel(78, 12, 102, {.size = 14, .color = 0x000000});
    Ref<Image> _currency = put(make<Image>(), 76, 58);
    Ref<QuadBatch> _price = put(make<QuadBatch>(), 104, 61);
    Ref<Image> _bought = put(make<Image>(), 54, 32);
};
