// The list of activities in the events hub, and their marks.
#include "server/features/events/Hub.h"

#include "platform/time/Clock.h"

#include <fmt/format.h>
#include <map>

namespace events
{

/// By kind; the client's list has the same order.
static std::map<int, Activity::Waits>& all()
{
    static std::map<int, Activity::Waits> all;
    return all;
}

Activity::Activity(int kind, Waits waits) { all()[kind] = waits; }

bool isTaken(Peer& peer, const std::string& what) { return part(peer, "Events")[what].toBool(); }
void markTaken(Peer& peer, const std::string& what) { part(peer, "Events").set(what, true); }

bool claim(Peer& peer, int code, const std::string& what, bool isReached, const Value& answer)
{
    int refusal = !isReached ? NotReached : isTaken(peer, what) ? Already : Done;
    peer.push(code, refusal ? Value(refusal) : answer);
    if (!refusal) markTaken(peer, what);
    return !refusal;
}

int level(Peer& peer) { return peer.player["UserLv"].toInt(); }

int daysInMonth()
{
    Date now = Clock::date(), next = {now.month == 12 ? now.year + 1 : now.year, now.month % 12 + 1, 1, 12};
    return Clock::dateOf(Clock::unixSecondsOf(next) - 86400).day;
}

Value period(std::initializer_list<Value::Pair> more)
{
    Date now = Clock::date();
    Value answer =
        Value::record({{"BeginTime", fmt::format("{}-{:02}-01 00:00:00", now.year, now.month)},
                       {"EndTime", fmt::format("{}-{:02}-{} 23:59:59", now.year, now.month, daysInMonth())}});
    answer.merge(Value::record(more));
    return answer;
}

static Value activities(Peer& peer)
{
    Value list = Value::list();
    for (auto [kind, waits] : all())
        list.push(Value::record({{"Id", kind}, {"ActivityId", kind}, {"IsGrild", waits(peer)}}));
    return list;
}

/// Counts the days on which the account was used.
static void countDay(Peer& peer)
{
    if (today(peer)["SeenToday"].toBool()) return;
    part(peer, "Events").set("Day", part(peer, "Events")["Day"].toInt() + 1);
    today(peer).set("SeenToday", true);
}

static const AfterAnswer marks{[](Peer& peer) {
    Value known = peer.memory["activities"], news = Value::list();
    if (!known.isList()) return; // nobody has signed in
    countDay(peer);
    Value now = activities(peer);
    for (int i = 0; i < now.size(); ++i)
        if (!(now[i]["IsGrild"] == known[i]["IsGrild"])) news.push(now[i]);
    peer.memory.set("activities", now);
    if (!news.empty()) peer.push(20022, news);
}};

static const UserInfoPart list{[](Peer& peer, const Value& info) {
    countDay(peer);
    peer.memory.set("activities", activities(peer));
    info.set("ActivityList", deepCopy(peer.memory["activities"]));
}};

} // namespace events
