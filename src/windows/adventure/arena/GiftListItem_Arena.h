#pragma once

#include "kit/BaseListItemRender.h"

/// A row of the reward table: the ranks and their rewards.
class GiftListItem_Arena : public BaseListItemRender
{
public:
    GiftListItem_Arena() { setHeight(60); }

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground = put(make<Image>(), 70), _rank = put(make<Image>());
    Ref<Label> _rankText = addLabel(0, 21, 70, {.size = 14, .align = Align::Center}); ///< without a picture
    Ref<Container> _goods = put(make<Container>(), 80, 2);
};
