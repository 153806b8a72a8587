#pragma once

#include "platform/base/Value.h"

/// The sort under which the bag lists gems.
constexpr int kGemSort = 17;

/// What "使用" does with an item of the bag.
enum class ItemUse : uint8_t {
    LightStones, ///< opens their exchange among the events
    Inlay,       ///< opens the hero window
    Hunt,        ///< opens the treasure hunt
    Team,        ///< at once, for everybody
    VipCard,     ///< the same, unless the player's level is above the card's
    Hero,        ///< for one hero, who is chosen first
};
ItemUse useOf(const Value& item);

/// The VIP level that a card gives; its picture tells.
int vipOfCard(const Value& item);

/// What the player reads when it has worked; "" for most kinds.
std::string tipOf(const Value& item);

/// Gives the heroes what a potion does: `BuffNum` of `BuffId` to the class `RoleId`, 0 = to all. The text says what;
/// "" for an unknown buff.
std::string feel(const Value& buff);
