#pragma once

#include "kit/BaseListItemRender.h"

/// A floor and its drops in the sweep report, or the row that ends it.
class TowerListItem_Tower : public BaseListItemRender
{
public:
    TowerListItem_Tower();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground = put(make<Image>()), _picture = put(make<Image>());
    Ref<Label> _floor = addLabel(157, 10, 47, {.size = 20, .bold = true, .align = Align::Center});
    Ref<Container> _goods = put(make<Container>(), 9, 40);
};
