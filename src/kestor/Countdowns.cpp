#include "kestor/Countdowns.h"

#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/Format.h"
#include "kestor/Kestor.h"
#include "platform/time/Timer.h"

static void tickReply()
{
    auto full = [] { return Common::maxPH <= Common::nowPH; };
    --Common::nextReplyTime;
    if (full()) Common::nextReplyTime = 0;
    if (Common::nextReplyTime < 0) {
        Common::nowPH += Common::replyPoint;
        Common::nextReplyTime = full() ? 0 : Common::replyMin;
    }
    Common::allReplyTime = std::max(Common::allReplyTime - 1, 0);
    if (Common::cityWin) Common::cityWin->jobs->hud.refreshPHInfo();
}

static void tickSkill()
{
    ++Common::nowSp;
    if (Common::cityWin) Common::cityWin->jobs->hud.refreshNowSp();
}

static void tickStrengthen() { Common::strengthenTimer = std::max(Common::strengthenTimer - 1, 0); }

int fullReplyTime() { return Value(std::max(double(Common::maxPH) - Common::nowPH, 0.0) * Common::replyMin).toInt(); }

void startReplyTimer()
{
    static Delayed timer;
    cancel(timer);
    timer = every(Common::gameMain.get(), 1s, tickReply);
    int next = 0;
    if (auto parts = split(Common::strPHTime, " "); parts.size() > 1) {
        Date at = formatDateTime(Common::strPHTime);
        next = at.hour * 3600 + at.minute * 60 + at.second - nowTimeSec();
    }
    Common::nextReplyTime = std::max(next, 0);
    Common::allReplyTime = fullReplyTime();
}

void startSkillTime()
{
    static Delayed timer;
    if (timer.expired()) timer = every(Common::gameMain.get(), 10min, tickSkill);
}

void startStrengthenTime()
{
    static Delayed timer;
    if (timer.expired()) timer = every(Common::gameMain.get(), 1s, tickStrengthen);
}
