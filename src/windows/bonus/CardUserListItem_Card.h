#pragma once

#include "kit/BaseListItemRender.h"
#include "kit/MyButton.h"

/// A player who can be asked for a card.
class CardUserListItem_Card : public BaseListItemRender
{
public:
    CardUserListItem_Card();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _portrait = make<Image>();
    Ref<Label> _name;
    Ref<MyButton> _askBt = make<MyButton>("button");
};
