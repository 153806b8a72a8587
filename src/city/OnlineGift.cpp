/*
 * Counts down to the next online gift and switches the town's entry between remaining time and a
 * button to collect it. The first item of Common::onlineGiftList starts as a number of minutes;
 * setDueTime() replaces it once with a due time in milliseconds, and tick() compares that with the
 * clock. The timer stops when the gift is due, and nextOnlineGift() drops the item and starts
 * over.
 */
#include "city/OnlineGift.h"

#include "city/City.h"
#include "data/Common.h"
#include "data/Format.h"
#include "data/NewGuideSort.h"

namespace city
{

constexpr double kMostMinutes = 600; ///< larger numbers are already points in time
constexpr int kMinute = 60000;

static int64_t runClock() { return int64_t(Clock::now()); }

OnlineGift::OnlineGift(City& city) : _city(city)
{
    listen(_onlineGiftTimer, "timer", &city, [this] { tick(); });
}

void OnlineGift::loadOnlineGift()
{
    if (!_city._timeGiftBt || _onlineGiftTimer->running()) return;
    _onlineGiftTimer->start();
    tick();
}

void OnlineGift::setDueTime()
{
    Value& gifts = Common::onlineGiftList;
    if (gifts.empty() || gifts[0].toReal() > kMostMinutes) return;
    Common::currentOnline = gifts[0].toReal();
    // A gift of 10 minutes with 4 already spent online is due in 6, or 360000 ms. The spent time
    // is then cleared, so that the next gift doesn't count it again.
    double left = std::max(Common::currentOnline - Common::hasOnlineTime, 0.0);
    Common::hasOnlineTime = 0;
    gifts.set(0, runClock() + int64_t(left * kMinute));
}

void OnlineGift::tick()
{
    if (Common::onlineGiftList.empty()) return stop(), hideOnlineEntry();
    setDueTime();
    bool isFirstGuide = Common::newGuideSortId == NewGuideSort::Battle;
    // Whole seconds, so a gift with 999 ms left already counts as due.
    int seconds = int((Common::onlineGiftList[0].toInt64() - runClock()) / 1000);
    bool isDue = seconds <= 0;
    if (isDue) stop();
    if (isFirstGuide || Common::series == Series::Trial) return hideOnlineEntry(); // there the way out is in its place
    _city._timeGiftImg->setVisible(!isDue);
    _city._giftCostTime->setVisible(!isDue);
    _city._timeGiftBt->setVisible(isDue);
    if (isDue)
        _city._timeGiftBt->setLoopMovie("iconStar", &_city);
    else
        _city._giftCostTime->setText(converSecondToMinString(seconds));
}

void OnlineGift::hideOnlineEntry()
{
    if (!_city._timeGiftBt) return;
    _city._timeGiftImg->setVisible(false);
    _city._giftCostTime->setVisible(false);
    _city._timeGiftBt->setVisible(false);
}

bool OnlineGift::hasOnlineGift() const
{
    // A stopped timer alone isn't enough: the item must also have been turned into a due time.
    return !_onlineGiftTimer->running() && Common::onlineGiftList[0].toReal() > kMostMinutes;
}

void OnlineGift::nextOnlineGift()
{
    Common::onlineGiftList.removeAt(0);
    // If that was the last gift, the tick in here finds the list empty, stops the timer and hides
    // the entry.
    loadOnlineGift();
}

} // namespace city
