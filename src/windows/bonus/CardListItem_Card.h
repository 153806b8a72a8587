/*
 * Lays out a grid cell of fixed width; the constructor makes it selectable by a tap, and the
 * drawing depends on whether the card is owned.
 */
#pragma once

#include "kit/BaseListItemRender.h"

/// A card in the grid, owned or missing.
class CardListItem_Card : public BaseListItemRender
{
public:
    CardListItem_Card() { selectOnTap(); }

private:
    void reDrawWithDataChanged() override;
    void showLevel();
    void blink(bool blinks);

    static constexpr double kWidth = 168;
    static constexpr unsigned kOwned = 0x7A3E12, kMissing = 0xB9C6E2;

    // The ground is put in first, so the others lie over it. A rank picture 90 wide is centred at
    // (168 - 90) / 2 = 39.
    Ref<Image> _ground = put(make<Image>()), _card = put(make<Image>(), 12, 12),
               _rank = put(make<Image>(), (kWidth - 90) / 2, 108), _badge = put(make<Image>(), 14, 14);
    Ref<Label> _name = addLabel(0, 132, kWidth, {.size = 18, .color = kOwned, .bold = true, .align = Align::Center});
    Ref<Image> _lv = put(make<Image>(), 52, 158);
    Ref<QuadBatch> _level = put(make<QuadBatch>(), 84, 158);
    Ref<Image> _lvUp = put(make<Image>(), 118, 157);
    Ref<Label> _bonus = addLabel(0, 186, kWidth, {.size = 16, .color = 0x1E7A3C, .bold = true, .align = Align::Center});
};
