// Counts the player's deeds, in total and for the day, and calls the listeners.
#include "server/State.h"

#include <fmt/format.h>

#include <map>

static std::string key(int what, int target)
{
    return target ? fmt::format("{}/{}", what, target) : fmt::to_string(what);
}

static Value ever(Peer& peer) { return part(peer, "Deeds"); }

static Value ofToday(Peer& peer)
{
    Value day = today(peer);
    if (day["Deeds"].isAbsent()) day.set("Deeds", Value::record());
    return day["Deeds"];
}

void did(Peer& peer, int what, int target, int count)
{
    for (const Value& deeds : {ever(peer), ofToday(peer)}) {
        deeds.set(key(what, 0), deeds[key(what, 0)].toInt() + count);
        if (target) deeds.set(key(what, target), deeds[key(what, target)].toInt() + count);
    }
    OnDeed::run(peer, {what, target, count});
}

void reached(Peer& peer, int what, int target, int value)
{
    for (const Value& deeds : {ever(peer), ofToday(peer)})
        for (int on : {0, target}) deeds.set(key(what, on), std::max(deeds[key(what, on)].toInt(), value));
    OnDeed::run(peer, {what, target, 1});
}

int done(Peer& peer, int what, int target) { return ever(peer)[key(what, target)].toInt(); }
int doneToday(Peer& peer, int what, int target) { return ofToday(peer)[key(what, target)].toInt(); }

static std::map<int, FightEnd::Hears>& ends()
{
    static std::map<int, FightEnd::Hears> all;
    return all;
}

FightEnd::FightEnd(int kind, Hears hears) { ends()[kind] = hears; }

static std::map<int, FightBegin::Hears>& beginnings()
{
    static std::map<int, FightBegin::Hears> all;
    return all;
}

FightBegin::FightBegin(int kind, Hears hears) { beginnings()[kind] = hears; }

void fightBegan(Peer& peer, int kind)
{
    if (auto begin = beginnings().find(kind); begin != beginnings().end()) begin->second(peer);
}

void fightEnded(Peer& peer, int kind, int number, bool won)
{
    if (auto end = ends().find(kind); end != ends().end()) end->second(peer, number, won);
}
