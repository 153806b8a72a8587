/*
 * Lays out a player's portrait, name and button below each other in a narrow column.
 */
#pragma once

#include "kit/BaseListItemRender.h"

/// A player who can be asked for a card.
class CardUserListItem_Card : public BaseListItemRender
{
public:
    CardUserListItem_Card();

private:
    void reDrawWithDataChanged() override;

    static constexpr double kWidth = 105;

    Ref<Image> _portrait = put(make<Image>(), (kWidth - 84) / 2, 4);
    Ref<Label> _name = addLabel(0, 94, kWidth, {.size = 15, .align = Align::Center});
    // Centred for a width of 92: (105 - 92) / 2 = 6.5.
    Ref<MyButton> _askBt = put(make<MyButton>("button"), (kWidth - 92) / 2, 122);
};
