/*
 * Asks the server for the stage report, lets the player open the free chest and then the paid one,
 * and offers the ways on. The fields filled by the report steer the later steps; until it arrives
 * they are -1. A tap on a chest goes from getAward() over the server's answer to chestOpened(),
 * which calls showWays(). Both ways out need the battle window, so it is tested before use.
 */
#include "battle/report/TeamBattleReport.h"

#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "battle/report/LeaveFight.h"
#include "data/Common.h"
#include "data/Inter.h"
#include "kit/Boxes.h"
#include "kit/Money.h"
#include "kit/Numbers.h"

static WindowMaker maker({.layout = "TeamBattleReport", .slot = &Common::teamBattleReportWin, .codes = {19100, 19198}},
                         [](const Value&) { return make<TeamBattleReport>(); });
void openTeamBattleReportWindow() { openWindow("TeamBattleReport"); }

enum Chest { Free, Paid };

void TeamBattleReport::initialize()
{
    ask(this, 19101, {}, [this](const Value& report) { showStage(report); });
}

void TeamBattleReport::showStage(const Value& report)
{
    _needMoney = report["NeeMeony"].toInt();
    _currentHard = report["NowHard"].toInt();
    _maxHard = report["MaxHard"].toInt();
    _nextPower = report["NeedPower"].toInt();
    // The stages must be stored before this, since isLastStage() compares them.
    setShown({_noStageOverBg, _StageOverNum}, !isLastStage());
    _allStageOverBg->setVisible(isLastStage());
    showNumber(_StageOverNum, _currentHard, {"res_titlefont", this, Align::Center, 50});
    for (Label* price : {_GemsNum1.get(), _GemsNum2.get()}) price->setText(_needMoney);
}

/// Shows the power needed for the next stage; red if the player has less.
void TeamBattleReport::showNextPower()
{
    const char* font = _nextPower > Common::userPower ? "res_fightfont" : "res_meetfightfont";
    showNumber(_nextFightNum, _nextPower, {font, this});
}

// The chests -------------------------------------------------------------------------------------------------------

void TeamBattleReport::getAward(int index)
{
    if (!chest(index)->touchable()) return;    // it has opened under the finger
    // Without a report both stages are -1, so isLastStage() holds and only the way home appears.
    after(this, 5s, [this] { showWays(); });   // even if no chest can be opened
    if (_currentHard < 0) return initialize(); // the report was lost with the connection
    // The first chest is free; once it has opened, _isGetReward makes the other one cost
    // _needMoney, and the player must be able to pay before the server is asked.
    if (_isGetReward && !canPay({.crystals = _needMoney}, {.question = Inter::Guild3_NotSpar})) return;
    Chest kind = _isGetReward ? Paid : Free;
    // The balance is copied when the request goes out. If it is still the same in the answer, the
    // price is taken off here: 500 with a price of 50 becomes 450. If it has changed, nothing more
    // is taken off.
    askOnce(this, nullptr, 19102, {int(kind)}, [=, this, before = Common::money](const Value& status) {
        if (refused(19102, status, Refuses::AllBut0)) return;
        chestOpened(index, kind == Paid);
        if (kind == Paid && Common::money == before) Common::money -= _needMoney; // else the server has sent it already
    });
}

void TeamBattleReport::chestOpened(int index, bool isPaid)
{
    _boxRewardTipBg->setVisible(false);
    showWays();

    _isGetReward = true;
    // A free chest 1 puts the price on chest 2, and the reverse. After the paid chest both are
    // false, so both prices vanish.
    bool first = !isPaid && index == 2, second = !isPaid && index == 1; // the price of the other chest
    setShown({_gemsFrame1Bg, _GemsNum1}, first);
    setShown({_gemsFrame2Bg, _GemsNum2}, second);
    chest(index)->setTexture(selectResByName("res_openchest"));
    // getAward() tests this flag first, so an opened chest can't be asked for again.
    chest(index)->setTouchable(false);
}

// The way on -------------------------------------------------------------------------------------------------------

void TeamBattleReport::showWays()
{
    constexpr double kAlone = 237;
    _leaveBt->setVisible(true);
    if (isLastStage()) _leaveBt->setX(kAlone);
    setShown({_continueChallengeBt, _nextFightNumBg, _nextFightNum}, !isLastStage());
    showNextPower();
}

void TeamBattleReport::continueChallengeBt()
{
    if (!Common::battleWin) return leaveBt();
    // Blocks a second request while the first is under way; stay() enables the button again if the
    // stage can't start.
    _continueChallengeBt->setEnabled(false); // the next stage closes this window
    Common::battleWin->jobs->raid.sendGuild3NextHard(_currentHard, _maxHard);
}

void TeamBattleReport::leaveBt()
{
    if (Common::battleWin) {
        // The result is read and sent before the windows close. It goes out with no town HP and no
        // stars, whatever the battle held.
        battle::Result result = Common::battleWin->result();
        result.townHp = 0;
        result.stars = {};
        battle::sendResult(result);
    }
    closeWin();
    if (Common::battleWin) battle::leaveFight(battle::Destination::Home);
}
