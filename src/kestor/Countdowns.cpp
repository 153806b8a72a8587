/*
 * Keeps three counters in Common running, each through a repeating count() timer. For each elapsed
 * period a pass function changes the data; a show function then updates the city's HUD once, if
 * the city is open.
 */
#include "kestor/Countdowns.h"

#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/Format.h"
#include "kestor/Kestor.h"
#include "platform/time/Timer.h"
#include "windows/adventure/bigmap/BigMap.h"

/// Calls `pass` once for each period, also for those in which the app slept, and then `show`.
static Delayed count(Ms period, void (*pass)(), void (*show)() = [] {})
{
    constexpr double kEarly = 1; // ms that a call may come before its time
    return every(Common::gameMain.get(), period, [=, counted = std::make_shared<double>(Clock::real())] {
        // `counted` moves by whole periods and is shared between calls. After 5.3 s asleep, a
        // period of 1 s passes five times and the remaining 0.3 s counts towards the next.
        for (; *counted + period.count() <= Clock::real() + kEarly; *counted += period.count()) pass();
        show();
    });
}

static void passReply()
{
    auto full = [] { return Common::maxPH <= Common::nowPH; };
    Common::nextReplyTime = std::max(Common::nextReplyTime, 0) - 1;
    if (full()) Common::nextReplyTime = 0;
    // Only a count already at 0 drops below it, and that call gives the points.
    if (Common::nextReplyTime < 0) {
        Common::nowPH = Value(double(Common::nowPH) + Common::replyPoint).toInt();
        Common::nextReplyTime = full() ? 0 : Common::replyMin;
        Common::bigMapWin.refresh();
    }
    Common::allReplyTime = std::max(Common::allReplyTime, 1) - 1;
}

static void showReply()
{
    if (Common::cityWin) Common::cityWin->jobs->hud.refreshPHInfo();
}

static void passSkill() { Common::nowSp = Value(Common::nowSp + 1.0).toInt(); }

static void showSkill()
{
    if (Common::cityWin) Common::cityWin->jobs->hud.refreshNowSp();
}

static void passStrengthen() { Common::strengthenTimer = std::max(Common::strengthenTimer, 1) - 1; }

// Seconds until full: with 97 of 100 and a replyMin of 300, 900. At or above the maximum it is 0.
int fullReplyTime() { return Value(std::max(double(Common::maxPH) - Common::nowPH, 0.0) * Common::replyMin).toInt(); }

void startReplyTimer()
{
    static Delayed timer;
    // Each start reads the server's time afresh, so the old timer must go or two would count at
    // once.
    cancel(timer);
    timer = count(1s, passReply, showReply);
    int next = 0;
    if (auto parts = split(Common::strPHTime, " "); parts.size() > 1) {
        Date at = formatDateTime(Common::strPHTime);
        // Only the time of day counts: 10:05:00 seen at 10:02:00 gives 180.
        next = at.hour * 3600 + at.minute * 60 + at.second - nowTimeSec();
    }
    Common::nextReplyTime = std::max(std::min(next, Common::replyMin), 0); // the server may be in another time zone
    Common::allReplyTime = fullReplyTime();
}

void startSkillTime()
{
    static Delayed timer;
    // A running timer is kept, since a restart would lose the part of the ten minutes already
    // gone.
    if (timer.expired()) timer = count(10min, passSkill, showSkill);
}

void startStrengthenTime()
{
    static Delayed timer;
    if (timer.expired()) timer = count(1s, passStrengthen);
}
