#pragma once

#include "platform/base/Value.h"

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
