#pragma once

#include "platform/base/Value.h"

/// What stands in a street of the town.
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
    Cauldron = 21, ///< opens the crafting window
};
}

/// Traps of the town, by their resource.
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

/// What can stand in a street, by its `ResSort`.
struct Kind {
    int sort;
    const char* button;                          ///< picture of the talk button beside it; "" = nothing to do here
    bool (*meet)(City& town, Hero& hero);        ///< as Meeting::talkEvent
    void (*dress)(Hero& hero, const Value& row); ///< its name or sign
    bool looksInward = false;                    ///< from both ends; what is written on a board stays readable
};
const Kind& kindOf(const Hero& hero);

} // namespace city
