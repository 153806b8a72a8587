#pragma once

#include "kit/BaseListItemRender.h"

/// The result of one of several sweeps, or the last row of the list.
class BigMapListItem_BigMap : public BaseListItemRender
{
private:
    void reDrawWithDataChanged() override;

    static TextFormat ink(Align align) { return {.size = 20, .color = 0x3B0908, .bold = true, .align = align}; }

    Ref<Image> _ground = put(make<Image>()), _noDrop = put(make<Image>());
    Ref<Label> _number = addLabel(160, 3, 47, ink(Align::Center)), _gold = addLabel(284, 41, 100, ink(Align::Left)),
               _exp = addLabel(110, 41, 100, ink(Align::Left));
    Ref<Container> _goods = put(make<Container>(), 29, 80);
};
