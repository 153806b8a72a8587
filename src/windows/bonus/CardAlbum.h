#pragma once

#include "platform/base/Value.h"

/// A list with a row for every card of the game. Owned cards contain the server's record, the others have level 0.
Value cardAlbum(const Value& owned);
void showOwned(const Value& row, const Value& record);
/// The row of a card, by its CardId; absent if there is none.
Value cardOf(const Value& album, const Value& cardId);

/// How many cards the player can equip. Depends on his highest hero and his VIP level.
int cardSlots();

enum class Equip {
    Free,
    SameProperty, ///< a card with the same effect is equipped, and can be replaced
    Full,
};
Equip canEquip(const Value& album, const Value& card, int slots);
