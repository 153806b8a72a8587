#pragma once

#include "platform/base/Value.h"
#include "platform/time/Clock.h"
#include "platform/time/Timer.h"

namespace newguide
{

/// One lesson. It is made when `newGuideSortId` and `step` of Common name it, and thrown away at its end or when they
/// name another one. What holds for one lesson alone stands here: nothing of it is left for the next.
struct Lesson {
    enum State { WAITING = 100, PLAYING = 101 }; ///< for the moment to begin; under way

    int sort = 0;
    int state = WAITING;
    Value onShown = {}, onEnd = {};   ///< called once
    bool isShown = false;             ///< and the server knows that it is there
    bool isHeld = false;              ///< by something that flies over the screen
    bool isFilmSeen = false;          ///< the one before the first guide
    Delayed film = {};                ///< on its way
    int pressedAt = 0;                ///< the row at which the last touch began
    double followedAt = Clock::now(); ///< when it was last seen that somebody can follow it
};

} // namespace newguide
