/*
 * Offers a revive and follows the request until it is granted, refused or given up. _isRelive,
 * Common::fight.isLost and the fight's reliveSort change together: choose() sets them before the
 * server answers, and giveUp() takes them back.
 */
#include "battle/report/ReliveOffer.h"

#include "battle/Battle.h"
#include "battle/report/BattleReport.h"
#include "data/Fight.h"
#include "data/Format.h"
#include "data/Game.h"
#include "data/Inter.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/Money.h"
#include "kit/Numbers.h"

namespace battle
{

constexpr int kSeconds = 9;

void ReliveOffer::show(const Value& offer)
{
    _reliveMoney = offer["ReLiveMoney"].toInt();
    // With MaxNum 3 and NowNum 1 there are 2 left; a count above the maximum gives 0.
    _haveReliveNum = std::max(0, offer["MaxNum"].toInt() - offer["NowNum"].toInt());
    for (int i = 1; i <= 3; ++i) showNumber(_report.reliveMoney(i), _reliveMoney, {"gemfont", &_report});
    _report._overplusNum->setText(Common::fight->hasFloors ? strReplace(Inter::Relive_HaveNum, _haveReliveNum) : "");
    _report._container_loseBox->setVisible(true);
    countDown();
}

void ReliveOffer::countDown()
{
    _report.startCloseTimer(kSeconds, [this](int left) {
        showNumber(_report._countDown, left, {"countdownfont", &_report});
    });
}

void ReliveOffer::choose(int blessing)
{
    // A second tap while a request is open is ignored, so it isn't sent twice.
    if (_isRelive || !Common::battleWin) return;
    if (Common::fight->hasFloors && _haveReliveNum <= 0) return Common::gameMain->alertMessage(Inter::Battle_MaxRevive);
    if (!canPay({.crystals = _reliveMoney})) return;
    _report._closeTimer.stop();
    _isRelive = true;
    Common::battleWin->reliveSort = 1;
    Common::fight.isLost = false;
    askOnce(&_report, nullptr, {19004, 10290}, {blessing}, {}, [this] { offerAgain(); });
}

void ReliveOffer::refuse(int status)
{
    if (!_isRelive) return;
    if (refused(19004, status)) return offerAgain();
    _report.startCloseTimer(kSeconds, [](int) {}); // so that nobody is kept here if the revive fails
}

void ReliveOffer::offerAgain()
{
    // Must come first: while _isRelive is set, choose() ignores every tap.
    giveUp();
    countDown();
}

void ReliveOffer::giveUp()
{
    // backCity() calls this on each way out, so without an open request it must not mark the fight
    // as lost.
    if (!std::exchange(_isRelive, false)) return;
    Common::fight.isLost = true;
    if (Common::battleWin) Common::battleWin->reliveSort = -1;
}

} // namespace battle
