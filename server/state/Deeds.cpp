// Counts the player's deeds, in total and for the day, and calls the listeners.
#include "server/State.h"

#include <fmt/format.h>

#include <map>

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
        if (target) deeds.set(key(what, target), deeds[key(what, target)].toInt() + count);
    }
    OnDeed::run(server, {what, target, count});
}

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
    Value day = today(server), before = day.copy(), used = Value::record();
    if (auto begin = beginnings().find(kind); begin != beginnings().end()) begin->second(server);
    for (const std::string& counter : day.keys())
        if (int more = day[counter].toInt() - before[counter].toInt()) used.set(counter, more);
    day.set("Underway", used);
}

/// A fight that was interrupted, for example because the phone has ended the game, doesn't count as an attempt.
static const UserInfoPart interrupted{[](GameServer& server, const Value&) {
    Value day = today(server), used = day["Underway"];
    day.remove("Underway");
    for (const std::string& counter : used.keys()) countToday(server, counter, -used[counter].toInt());
}};

void fightEnded(GameServer& server, int kind, int number, bool won)
{
    today(server).remove("Underway");
    if (auto end = ends().find(kind); end != ends().end()) end->second(server, number, won);
}
