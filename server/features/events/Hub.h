#pragma once

#include "server/State.h"

// The events hub: a list of activities, each with a panel of its own. To add one, define a constant with its kind:
//     const Activity fund{19, fundWaits};

namespace events
{

enum { Done = 0, NotReached = -1, Already = -2, NoCrystals = -1 };

/// An activity in the hub's list. It is marked while `waits` returns true: there is something to claim.
struct Activity {
    using Waits = bool (*)(GameServer&);
    explicit Activity(
        int kind, Waits waits = [](GameServer&) { return false; });
};

/// Rewards that can be claimed only once, each by a name of its own.
bool isTaken(GameServer& server, const std::string& what);
void markTaken(GameServer& server, const std::string& what);
/// Answers a claim. If it is granted, sends `answer`, marks the reward as taken and returns true.
bool claim(GameServer& server, int code, const std::string& what, bool isReached, const Value& answer = Done);

int level(GameServer& server);
int daysInMonth(const Date& date);
std::string thisMonth(); ///< "2026-12"
/// The record of an activity that runs for the current month.
Value period(std::initializer_list<Value::Pair> more);

} // namespace events
