#pragma once

#include "kit/BaseListItemRender.h"

/// A row of the table of rewards: the ranks, and what they bring.
class GiftListItem_Arena : public BaseListItemRender
{
public:
    GiftListItem_Arena();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground = make<Image>(), _rank = make<Image>();
    Ref<Container> _goods = make<Container>();
};
