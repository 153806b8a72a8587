#pragma once

#include "platform/base/Value.h"

/// Every card of the game in a row of its own. One that is owned takes the server's record; the others stay at level 0.
Value cardAlbum(const Value& owned);
void showOwned(const Value& row, const Value& record);
/// Its row, by the kind of card; absent without one.
Value cardOf(const Value& album, const Value& cardId);

/// How many cards may be equipped: by the highest hero and by the VIP level.
int cardSlots();

enum class Equip {
    Free,
    SameProperty, ///< takes the place of the other one
    Full,
};
Equip canEquip(const Value& album, const Value& card, int slots);
