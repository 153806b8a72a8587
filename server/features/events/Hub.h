#pragma once

#include "server/State.h"

// The events hub: a list of activities, each with a panel of its own. To add one, tell its kind:
//     const Activity fund{19, fundWaits};

namespace events
{

enum { Done = 0, NotReached = -1, Already = -2, NoCrystals = -1 };

/// An activity of the hub's list; it is marked while something of it can be taken.
struct Activity {
    using Waits = bool (*)(Peer&);
    explicit Activity(
        int kind, Waits waits = [](Peer&) { return false; });
};

/// What was taken for good, by a name of its own.
bool isTaken(Peer& peer, const std::string& what);
void markTaken(Peer& peer, const std::string& what);
/// Answers a claim. True when it is granted: then `answer` went out, and it is taken.
bool claim(Peer& peer, int code, const std::string& what, bool isReached, const Value& answer = Done);

int level(Peer& peer);
int daysInMonth();
/// The record of an activity that runs for the month.
Value period(std::initializer_list<Value::Pair> more);

} // namespace events
