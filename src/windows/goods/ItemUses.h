#pragma once

#include "platform/base/Value.h"

/// The sort under which the bag lists gems.
constexpr int kGemSort = 17;

/// What the button "使用" does with an item.
enum class ItemUse : uint8_t {
    LightStones, ///< opens their exchange in the events window
    Inlay,       ///< opens the hero window
    Hunt,        ///< opens the treasure hunt
    Team,        ///< is used at once, for the whole team
    VipCard,     ///< the same, but not if the player's VIP level is higher than the card's
    Hero,        ///< is used by one hero, whom the player chooses first
};
ItemUse useOf(const Value& item);

/// The VIP level of a card, read from the name of its picture.
int vipOfCard(const Value& item);

/// The message after a successful use; "" for most items.
std::string tipOf(const Value& item);

/// Applies a potion: raises the value `BuffId` of the class `RoleId` (0 = all heroes) by `BuffNum`. Returns the text to
/// show, or "" if the buff is unknown.
std::string applyPotion(const Value& buff);
