#pragma once

#include "kit/BaseListItemRender.h"

/// An article of the honour shop. The price is red if the player can't afford it.
class GoodsListItem_Arena : public BaseListItemRender
{
public:
    GoodsListItem_Arena();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground = put(make<Image>()), _icon = put(make<Image>(), 12, 12);
    Ref<Label> _name = addLabel(68, 8, 130, {.size = 18, .color = 0x000000}),
               _price = addLabel(146, 34, 0, {.size = 17});
};
