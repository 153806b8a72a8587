#pragma once

#include "kit/BaseListItemRender.h"
#include "platform/ui/Label.h"

/// An article of the honour shop; too dear, its price is red.
class GoodsListItem_Arena : public BaseListItemRender
{
public:
    GoodsListItem_Arena();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground = make<Image>(), _icon = make<Image>();
    Ref<Label> _name, _price;
};
