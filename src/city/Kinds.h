#pragma once

#include "platform/base/Value.h"

/// What can stand in a street of the town.
namespace ResSort
{
enum : int {
    Gather = 1,
    Npc = 2,
    Road = 3,
    Box = 4,
    Bg = 5,
    OtherNpc = 7,
    EquipShop = 8,
    Monster = 10,
    OtherGather = 11,
    RandBattle = 13,
    Buff = 14,
    Pitfall = 15,
    Trial = 16,
    NewGuide = 17,
    Rank = 18,
    Newssign = 19,
    PetShop = 20,
    Cauldron = 21, ///< opens the alchemy window
};
}

/// Traps in the town, by the id of their resource.
namespace PitFallSort
{
enum : int {
    Stone = 187,
    Spine = 205,
    Gas = 206,
};
}

class City;
class Hero;

namespace city
{

/// How each `ResSort` behaves in a street.
struct Kind {
    int sort;
    /// Picture of the talk button when the leader stands beside it; "" = no button.
    const char* button;
    /// Called when the leader meets it; returns the same as Meeting::talkEvent.
    bool (*meet)(City& town, Hero& hero);
    void (*dress)(Hero& hero, const Value& row); ///< sets its name or sign
    /// Faces the middle of the street; not for signs, whose text would be mirrored.
    bool looksInward = false;
};
const Kind& kindOf(const Hero& hero);

} // namespace city
