#pragma once

#include "kit/BaseListItemRender.h"

/// A swept floor and what fell there, or the row that ends the report.
class TowerListItem_Tower : public BaseListItemRender
{
public:
    TowerListItem_Tower();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground = make<Image>(), _picture = make<Image>();
    Ref<Label> _floor;
    Ref<Container> _goods = make<Container>();
};
