// The list of activities in the events hub, and their marks.
#include "server/features/events/Hub.h"
#include "server/Features.h"

#include "platform/time/Clock.h"

#include <fmt/format.h>
#include <map>

namespace events
{

/// By kind; the client's list has the same order.
static std::map<int, Activity::Waits>& all()
{
    // Being local, the map is built on first use. Activities are defined as constants at namespace
    // scope in several files, whose initialization order is not fixed, so a plain global map might
    // not exist yet when the first of them registers.
    static std::map<int, Activity::Waits> all;
    return all;
}

// A second activity with the same kind replaces the function of the first, so kinds must differ.
Activity::Activity(int kind, Waits waits) { all()[kind] = waits; }

bool isTaken(GameServer& server, const std::string& what) { return featureState(server, "Events")[what].toBool(); }
void markTaken(GameServer& server, const std::string& what) { featureState(server, "Events").set(what, true); }

bool claim(GameServer& server, int code, const std::string& what, bool isReached, const Value& answer)
{
    // The order decides the answer: a reward that is taken but no longer reached is refused as
    // NotReached. Done is 0, so it counts as no refusal below.
    int refusal = !isReached ? NotReached : isTaken(server, what) ? Already : Done;
    server.push(code, refusal ? Value(refusal) : answer);
    if (!refusal) markTaken(server, what);
    return !refusal;
}

int level(GameServer& server) { return server.player["UserLv"].toInt(); }

int daysInMonth(const Date& date)
{
    // Goes to noon on the first of the next month, then back by one day. For December 2026 that is
    // 1 January 2027, and so 31 December.
    Date next = {date.month == 12 ? date.year + 1 : date.year, date.month % 12 + 1, 1, 12};
    return Clock::dateOf(Clock::unixSecondsOf(next) - 86400).day;
}

std::string thisMonth()
{
    // The month has no leading zero: March gives "2026-3". Sign-ins and ranking marks store this
    // text, so another format would make them start the month again.
    Date now = gameDate();
    return fmt::format("{}-{}", now.year, now.month);
}

Value period(std::initializer_list<Value::Pair> more)
{
    Date now = Clock::date();
    Value answer =
        Value::record({{"BeginTime", fmt::format("{}-{:02}-01 00:00:00", now.year, now.month)},
                       {"EndTime", fmt::format("{}-{:02}-{} 23:59:59", now.year, now.month, daysInMonth(now))}});
    answer.merge(Value::record(more));
    return answer;
}

static Value activities(GameServer& server)
{
    Value list = Value::list();
    // The map is sorted by kind, so each call gives the same order. tellMarks relies on this when
    // it compares two lists by position.
    for (auto [kind, waits] : all())
        list.push(Value::record({{"Id", kind}, {"ActivityId", kind}, {"IsGrild", waits(server)}}));
    return list;
}

/// Counts the days on which the account was used.
static void countDay(GameServer& server)
{
    // Both sign-in and tellMarks come here; the flag in today's record keeps the day from being
    // counted twice.
    if (today(server)["SeenToday"].toBool()) return;
    featureState(server, "Events").set("Day", featureState(server, "Events")["Day"].toInt() + 1);
    today(server).set("SeenToday", true);
}

/// All marks are sent again, since their changes may have been lost. The client then also reads again what its windows
/// show.
static void forget(GameServer& server) { server.memory.set("activities", Value::list()); }
static const NewDay anew{forget};
static const OnReturn again{forget};

static const UserInfoPart list{[](GameServer& server, const Value& info) {
    // The day must be counted before the marks are computed, since the gifts of the first days
    // depend on it.
    countDay(server);
    server.memory.set("activities", activities(server));
    info.set("ActivityList", deepCopy(server.memory["activities"]));
}};

} // namespace events

void tellMarks(GameServer& server)
{
    Value known = server.memory["activities"], news = Value::list();
    // The empty list that forget leaves passes this check, so marks are compared again after a new
    // day or a return.
    if (!known.isList()) return; // nobody has signed in
    events::countDay(server);
    Value now = events::activities(server);
    for (int i = 0; i < now.size(); ++i)
        if (!(now[i]["IsGrild"] == known[i]["IsGrild"])) news.push(now[i]);
    server.memory.set("activities", now);
    if (!news.empty()) server.push(20022, news);
}
