// Counts the player's deeds, in total and for the day, and calls the listeners.
#include "server/State.h"

#include <fmt/format.h>

#include <map>

// Counts deeds under text keys, "7" for a kind and "7/12" for that kind with target 12, both in
// the player's lasting record and in that of the day, and then runs the listeners. Handlers for
// the beginning and end of fights are kept in maps by kind. What a fight has cost is noted in
// "FightCost": `fightEnded` counts it down or clears it, and `returnFightCost` gives back what is
// still noted there.
static std::string key(int what, int target)
{
    return target ? fmt::format("{}/{}", what, target) : fmt::to_string(what);
}

static Value ever(GameServer& server) { return featureState(server, "Deeds"); }

static Value ofToday(GameServer& server)
{
    Value day = today(server);
    if (day["Deeds"].isAbsent()) day.set("Deeds", Value::record());
    return day["Deeds"];
}

void recordDeed(GameServer& server, int what, int target, int count)
{
    for (const Value& deeds : {ever(server), ofToday(server)}) {
        deeds.set(key(what, 0), deeds[key(what, 0)].toInt() + count);
        // Target 0 has the same key as the total, which would be counted twice.
        if (target) deeds.set(key(what, target), deeds[key(what, target)].toInt() + count);
    }
    OnDeed::run(server, {what, target, count});
}

// Keeps the highest value instead of a sum: after 5, a 3 changes nothing. The listeners get a
// count of 1, not the value.
void reached(GameServer& server, int what, int target, int value)
{
    for (const Value& deeds : {ever(server), ofToday(server)})
        for (int on : {0, target}) deeds.set(key(what, on), std::max(deeds[key(what, on)].toInt(), value));
    OnDeed::run(server, {what, target, 1});
}

int timesDone(GameServer& server, int what, int target) { return ever(server)[key(what, target)].toInt(); }
int timesDoneToday(GameServer& server, int what, int target) { return ofToday(server)[key(what, target)].toInt(); }

static std::map<int, FightEnd::Handler>& ends()
{
    // Inside the function, so that the map exists before the first static `FightEnd` registers,
    // whichever file is initialized first.
    static std::map<int, FightEnd::Handler> all;
    return all;
}

FightEnd::FightEnd(int kind, Handler handler) { ends()[kind] = handler; }

static std::map<int, FightBegin::Handler>& beginnings()
{
    static std::map<int, FightBegin::Handler> all;
    return all;
}

FightBegin::FightBegin(int kind, Handler handler) { beginnings()[kind] = handler; }

void fightBegan(GameServer& server, int kind)
{
    if (auto begin = beginnings().find(kind); begin != beginnings().end()) begin->second(server);
}

void useAttempt(GameServer& server, const std::string& counter)
{
    countToday(server, counter);
    fightCost(server).merge(Value::record({{"Attempt", counter}, {"Date", today(server)["Date"]}}));
}

Value fightCost(GameServer& server) { return featureState(server, "FightCost"); }

void returnFightCost(GameServer& server)
{
    // A copy, because the next line empties the stored record.
    Value cost = fightCost(server).copy();
    fightCost(server).clear();
    // The counters of an earlier day are gone already, so only an attempt of today is given back.
    if (cost["Date"] == today(server)["Date"]) countToday(server, cost["Attempt"].text(), -1);
    // Pays back the fights that are left: at a price of 20 with 3 left, 60.
    if (std::string purse = cost["Purse"].text(); !purse.empty())
        server.player.set(purse, server.player[purse].toInt() + cost["Price"].toInt() * cost["Fights"].toInt());
    if (cost.has("Home")) server.player.set("CityStreetId", cost["Home"]);
}

void fightEnded(GameServer& server, int kind, int number, bool won)
{
    Value cost = fightCost(server);
    // A victory with 3 fights paid leaves 2. A defeat or the last fight ends the whole series, and
    // nothing is returned.
    if (int left = cost["Fights"].toInt() - 1; won && left > 0)
        cost.set("Fights", left);
    else
        cost.clear();
    if (auto end = ends().find(kind); end != ends().end()) end->second(server, number, won);
}
