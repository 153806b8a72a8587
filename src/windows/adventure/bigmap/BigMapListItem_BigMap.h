#pragma once

#include "kit/BaseListItemRender.h"

/// One of several sweeps, or the row that ends them.
class BigMapListItem_BigMap : public BaseListItemRender
{
public:
    BigMapListItem_BigMap();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground = make<Image>(), _noDrop = make<Image>();
    Ref<Label> _number, _gold, _exp;
    Ref<Container> _goods = make<Container>();
};
