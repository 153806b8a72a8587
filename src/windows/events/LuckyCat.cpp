/*
 * Runs a game in which the player stakes crystals. showInfo() stores the limit and fills the list
 * of winners, recover() counts down the wait until the next try, and buybutten() checks the stake
 * and has it confirmed before stake() sends it. A win starts the wait again and enters the list
 * through receiveData().
 */
#include "windows/events/LuckyCat.h"

#include "data/Common.h"
#include "data/Inter.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "windows/events/ActivityLuckyCatItem.h"
#include "wire/DataSendPack.h"

#include <algorithm>

static WindowMaker maker("LuckyCat", [](const Value&) { return make<LuckyCat>(); });

void LuckyCat::initialize()
{
    _list_billList->setRow<ActivityLuckyCatItem>();
    _list_billList->setLayout(ListLayout::vertical(10));
    _stake.start(this, {.field = _txt_moneyNum, .isFree = true}, [this](int crystals) {
        int most = _luckyCatInfo["MaxMoney"].toInt();
        // A typed sum above the limit is replaced by it: 900 with MaxMoney 500 becomes 500. Before
        // the first answer no limit is known, so nothing is replaced.
        if (_luckyCatInfo.isRecord() && crystals > most) show(most);
    });
    _txt_moneyNum->setFormat({.size = 21, .color = 0xFFFFFF, .bold = true, .align = Align::Center});
    askView(this, 12635, {activityID}, [this](const Value& info) { showInfo(info); });
}

void LuckyCat::showInfo(const Value& info)
{
    int most = info["MaxMoney"].toInt();
    // Must be read before _luckyCatInfo is overwritten, or no answer would count as the first.
    bool isFirst = _luckyCatInfo.isAbsent(); // later answers keep what the player has typed
    _luckyCatInfo = info;
    info["InfoList"].reverse(); // newest first
    _list_billList->setItems(info["InfoList"]);
    _lbl_bigMoneyNum->setText(most);
    // Proposes the limit, or all the player's crystals if they are fewer: a limit of 500 with 120
    // crystals gives 120.
    if (isFirst) show(std::min(most, Common::money));
    recover(info["TimeNum"].toInt());
}

void LuckyCat::recover(int seconds)
{
    _recovery.start(this, seconds, [this](int left) {
        _lbl_timeLable->setText(left > 0 ? Inter::Activies_RemainingTime + converSecondToDateString(left)
                                         : Inter::Activies_ResetLuckyCat);
    });
}

void LuckyCat::buybutten()
{
    if (_luckyCatInfo.isAbsent()) return;
    int crystals = _stake.count();
    // The first reason that applies is told: the wait, then the limit, then a missing sum. With
    // MaxMoney 500 and no wait left, 600 and 0 are turned down and 1 to 500 pass.
    const char* why = _recovery.left() > 0                           ? Inter::Activies_RepeatTip
                      : crystals > _luckyCatInfo["MaxMoney"].toInt() ? Inter::Activies_OverUpperLimit
                      : crystals <= 0                                ? Inter::Activies_InputMoney
                                                                     : nullptr;
    if (why) return Common::gameMain->alertMessage(why);
    // The sum is copied into the callback, so the stake sent is the one named in the question,
    // even if the field changes meanwhile.
    confirm(this, strReplace(Inter::Activies_ConfirmStartLucky, crystals), [=, this] { stake(crystals); });
}

void LuckyCat::stake(int crystals)
{
    askOnce(this, _btn_buybutten2, 12636, {activityID, crystals}, [this](const Value& won) {
        // Only a record counts as a win; other answers leave the wait and the list as they were.
        if (refused(12636, won) || !won.isRecord()) return;
        recover(won["TimeNum"].toInt());
        // The player's own win takes the form of a winner's record, with the keys that a row of
        // the list reads.
        receiveData(12638, Value::record({{"Name", Common::userName}, {"Money", won["GetMoney"]}}));
    });
}

void LuckyCat::receiveData(int, const Value& winner)
{
    // Inserted at the top to keep the newest first, as showInfo() orders them. Until the info has
    // arrived a winner is dropped.
    if (_luckyCatInfo.isRecord()) _list_billList->collection()->insert(0, winner);
}

void LuckyCat::closeWin()
{
    // The message goes out only while the window isn't disposed; the base's closeWin() runs either
    // way.
    if (!disposed()) DataSendPack::SendData(12637, activityID);
    SubWindow::closeWin();
}
