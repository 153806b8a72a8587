#pragma once

#include "platform/base/Value.h"
#include "platform/time/Clock.h"
#include "platform/time/Timer.h"

#include <vector>

namespace newguide
{

/// The state of a lesson. Created when `newGuideSortId` and `step` of Common name the lesson; discarded at its end, or
/// when they name another one. Whatever belongs to a single lesson must be here, so that nothing is left for the next.
struct Lesson {
    enum State { WAITING = 100, PLAYING = 101 }; ///< waits until it can begin; running

    int sort = 0;
    int state = WAITING;
    Value onShown = {}, onEnd = {};   ///< called once
    bool isBeginning = false;         ///< it closes all windows; those that usually end a lesson don't end this one
    bool isShown = false;             ///< it is shown, and the server knows about it
    bool isSeen = false;              ///< the player has seen some of it
    bool isRestarted = false;         ///< it has gone back to its first row, because he couldn't follow it
    bool isFilmSeen = false;          ///< the film before the first guide
    std::vector<int> told = {};       ///< the steps that the server was told
    Delayed film = {};                ///< the timer that starts it
    int pressedAt = 0;                ///< step at which the last touch began
    double followedAt = Clock::now(); ///< when the player was last able to follow it
};

} // namespace newguide
