/*
 * Fills the month's calendar in the hub and handles the two ways to add a day to it. fill() keeps
 * the month's data in _signData, and showCounts() derives the counters and the state of both
 * buttons from it. sign() and makeUp() send different requests, but both end in answered(), which
 * updates _signData first and then the display. So fill() has to run before either of them.
 */
#include "windows/events/Sign.h"

#include "data/Game.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "kit/Goods.h"
#include "kit/Numbers.h"
#include "platform/time/Clock.h"
#include "windows/events/ActivitySignItem.h"
#include "windows/events/Claim.h"

#include <algorithm>
#include <chrono>

constexpr int kMakeUpPrice = 50;

Activities::Sign::Sign(Activities& hub) : Panel(hub)
{
    List& tiles = *hub._writeGoodsList;
    tiles.setRow<ActivitySignItem>();
    tiles.setLayout(ListLayout::tiledRows(10, 10));
    tiles.verticalPolicy = Scroller::Policy::On;
    for (MyButton* button : {hub._writeBt.get(), hub._writeOldBt.get()}) button->setDisabledSkin(button->downSkin());
}

int Activities::Sign::getMaxDayWithMonth(int month)
{
    namespace c = std::chrono;
    c::year_month_day_last end = c::year(Clock::date().year) / month / c::last;
    // Month 0 or 13 isn't ok and throws. For February the last day follows the current year: 29 in
    // 2024, 28 in 2025.
    if (!end.ok()) throw std::invalid_argument("no month " + std::to_string(month));
    return int(unsigned(end.day()));
}

void Activities::Sign::fill(const Value& month)
{
    _signData = month;
    int number = month["Month"].toInt();
    showNumber(_hub._monthPic, number, {.prefix = "monthNum", .window = &_hub, .places = 2});
    for (Label* label : {_hub._monthStart.get(), _hub._monthEnd.get()}) label->setText(number);
    _hub._dayStart->setText("01");
    _hub._dayEnd->setText(getMaxDayWithMonth(number));
    showGoods(_hub._attendanceBox, month["GoodsList"],
              {.width = 158, .align = Align::Left, .step = 81, .touchable = false});
    Value days = month["RecList"];
    // Tiles are filled in order and not by date: with DayNum 3 the first three are marked. The
    // minimum keeps the index inside the list if DayNum is larger.
    for (int i = 0; i < std::min(month["DayNum"].toInt(), days.size()); ++i) days[i].set("IsReceive", true);
    _hub._writeGoodsList->setItems(days);
    showCounts();
}

void Activities::Sign::showCounts()
{
    int left = _signData["FillNum"].toInt();
    _hub._nowWriteTimes->setText(_signData["DayNum"].toInt());
    _hub._OldWriteTimes->setText(std::max(left, 0));
    _hub._writeBt->setEnabled(!_signData["IsRec"].toBool());
    _hub._writeOldBt->setEnabled(left > 0);
}

void Activities::Sign::sign()
{
    askOnce(&_hub, _hub._writeBt, 12602, {_activityId}, [this](const Value& answer) { answered(answer, false); });
}

void Activities::Sign::makeUp()
{
    if (!canPay({.crystals = kMakeUpPrice}, _hub.whenTooPoor())) return;
    askOnce(&_hub, _hub._writeOldBt, 12610, {}, [this](const Value& answer) { answered(answer, true); });
}

void Activities::Sign::answered(const Value& answer, bool isMadeUp)
{
    if (answer["IsRec"].toBool()) {
        // Signing in and making up both take the next tile. From DayNum 4 and FillNum 2, a made-up
        // day gives 5 and 1 and marks the tile with RecNum 5.
        int64_t day = int64_t(_signData["DayNum"].toInt()) + 1;
        _signData.set("DayNum", day);
        if (isMadeUp)
            _signData.set("FillNum", int64_t(_signData["FillNum"].toInt()) - 1);
        else
            _signData.set("IsRec", true);
        showCounts();
        Value tile = markRow(_hub._writeGoodsList, "RecNum", day, "IsReceive");
        // If no tile was found for that day, there is no gift to announce.
        if (tile.isRecord()) Common::gameMain->jobs->messages.getItem(Value::list({tile["GoodsInfo"]}));
    }
    if (answer["IsAll"].toBool()) _hub.initGoodsListInfoWindow(LIST_TITLE_FLAG_ALL_REWARDS, _signData["GoodsList"]);
}
