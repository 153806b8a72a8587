#pragma once

#include "kit/BaseListItemRender.h"
#include "kit/GoodsItem.h"

/// The price of an offer: in gold if it has a gold price, otherwise in crystals.
struct SalePrice {
    explicit SalePrice(const Value& offer);
    const char* picture;
    int old, now;
};

/// An offer of the sale, with its former price.
class ActivitySaleItem : public BaseListItemRender
{
public:
    ActivitySaleItem();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground = put(make<Image>()), _vip = put(make<Image>(), 6, 8);
    Ref<Label> _name = addLabel(8, 47, 149, {.size = 17, .color = 0xFFFFFF, .bold = true, .align = Align::Center});
    Ref<GoodsItem> _goods = put(make<GoodsItem>(), 54, 88);
    Ref<Image> _oldIcon = put(make<Image>(), 48, 160), _icon = put(make<Image>(), 48, 198);
    Ref<Label> _old = addLabel(74, 159, 0, {.size = 16, .color = 0x6B5238});
    Ref<QuadBatch> _price = put(make<QuadBatch>(), 75, 198);
    Ref<Image> _lock = put(make<Image>(), 16, 258);
    Ref<QuadBatch> _level = put(make<QuadBatch>(), 28, 267);
    Ref<MyButton> _button = put(make<MyButton>("button"), 16, 256);
};
