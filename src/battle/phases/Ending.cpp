/*
 * Decides how a fight ends and leads from the deciding death to the result. judge() weighs the
 * state of both sides after a death: the first deciding call sets the phase and starts the slow
 * motion, and the call for the faded body goes on to finish(). From there the fight either leads
 * home or passes through sendBattleOver(), which moves the phase to Over once and shows the result
 * in the next frame. The phase in Battle is the shared state that keeps late deaths and repeated
 * calls from deciding again.
 */
#include "battle/phases/Ending.h"

#include "battle/Battle.h"
#include "battle/controls/BattleFun.h"
#include "battle/Jobs.h"
#include "battle/report/BattleReport.h"
#include "battle/report/TeamBattleReport.h"
#include "battle/view/BossHpEffect.h"
#include "city/City.h"
#include "data/Common.h"
#include "data/NewGuideSort.h"
#include "data/SQLite.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "kit/Boxes.h"
#include "kit/GuideRows.h"
#include "platform/display/Screen.h"
#include "stage/actors/HeroClip.h"
#include "stage/GpuStage.h"
#include "stage/MapRender.h"
#include "windows/goals/NewGuide.h"

namespace battle
{

using namespace ActionType;

// Who has won ---------------------------------------------------------------------------------------------------------

Outcome Ending::outcome(bool ownFell) const
{
    auto lives = [](const HeroClip& army) { return !army._isDead; };
    Standing now;
    now.ownFell = ownFell;
    now.leaderLives = _battle._myArmyArr.any([&](const HeroClip& army) { return army._isLeader && lives(army); });
    // The town is the boss on the player's side. Its presence in the list counts here, not its
    // _isDead flag, and fights without a town to defend pass as if it stood.
    now.townStands =
        !Common::fight->defendsTown || _battle._myArmyArr.any([](const HeroClip& army) { return army._isBoss; });
    now.foesLive = _battle._enemyArmyArr.any(lives);
    now.wavesLeft = _battle.hasNextRound();
    now.isTeamRaid = Common::fight.kind == BattleKind::TeamRaid;
    now.lastDifficulty = !_battle.jobs->raid.isBeyondLast();
    return outcomeOf(now);
}

/// In these lessons the guide decides when the fight ends.
static bool waitsForGuide()
{
    // The wait ends once the lesson "over" is reached.
    bool isFirst = Common::newGuideSortId == NewGuideSort::Battle;
    return (isFirst || Common::newGuideSortId == NewGuideSort::BattlePart2) && !isLesson("over");
}

/// The first result counts; later deaths only clean up.
void Ending::judge(int camps, bool isBodyGone)
{
    Phase& phase = _battle._phase;
    bool ownFell = _battle.isOwnSide(camps);
    Outcome now = outcome(ownFell);
    // Between rounds only a defeat is let through; a victory or a cleared wave is not counted
    // again there.
    if (phase == Phase::Loading || phase == Phase::Over || (isBetween(phase) && now != Outcome::Lost)) return;
    // Stored before the early return for an open fight, so showResult() can later tell the report
    // whether the town survived.
    if (ownFell)
        _isMyTownLive = _battle._myArmyArr.any([](const HeroClip& army) { return army._isBoss; });
    else if (now == Outcome::Won || now == Outcome::NextWave)
        _battle.isHaveBoss = false;
    if (now == Outcome::Open) return;
    if (now == Outcome::NextWave) return _battle.jobs->rounds.waveCleared();

    Phase decided = now == Outcome::Won ? Phase::Won : Phase::Lost;
    // If the fight is won and the last own fighter dies afterwards, the outcome now reads Lost,
    // but the phase stays Won and this call is dropped.
    if (isDecided(phase) && phase != decided) return;
    if (isBodyGone) return finish(decided == Phase::Won);
    if (isDecided(phase) || waitsForGuide()) return;
    // Set at once, although the slow motion waits for the next frame: a second death in this frame
    // then finds the phase decided and doesn't start it twice.
    phase = decided;
    // The attacker still uses the fight in this frame.
    after(&_battle, 0ms, [=, this] { slowDown(decided == Phase::Won); });
}

void Ending::judgeAgain()
{
    // Judges as if a fighter of the camp in UserCamps had died and his body had faded, so a
    // decided fight goes straight to finish() without slow motion.
    if (!Common::fight->isArena) judge(_battle._battleInfo["UserCamps"].toInt(), true);
}

void Ending::slowDown(bool isWon)
{
    constexpr int kOverlay = 1000;
    constexpr double kSlowRate = 6;
    constexpr Ms kSlow = 2500ms;
    for (HeroClip* army : _battle._allArmyArr) {
        if (army->_repeatNum > 0 || army->_roleId == HeroClass::Mage) army->changeAction(Wait);
        army->_order = Order::Wait; // or a runner would run on while he cheers
    }
    _battle.jobs->combo.letGo();
    _battle.jobs->hits.tellCombo(); // the combo can't end by itself any more
    setShown({_battle._firendSkillBt, _battle._hpArrow, _battle._mpArrow}, false);
    _battle.jobs->timers.stopFight();
    Screen::instance().setFrameRate(kSlowRate);
    Common::gpuStage->mapRender->startEffect(kOverlay);
    // At 6 frames a second, 2500 ms last about 15 frames. showResult() and endTrial() restore the
    // rate as well, in case the end comes sooner.
    after(&_battle, kSlow, [] { Screen::instance().setFrameRate(Common::Fps); });
    // The handle is kept so that stopCheering() can cancel it; cheer() stores its own retries in
    // the same place.
    if (isWon) _cheering = after(&_battle, kSlow, [this] { cheer(); });
    BattleFun::hideButton(true);
}

/// The player's side cheers as soon as everybody stands still.
void Ending::cheer()
{
    // Runners count as ready too. Anyone in another action delays the whole side, and the check is
    // repeated every 200 ms.
    if (_battle._myArmyArr.any([](const HeroClip& a) { return a._actionType != Wait && a._actionType != Run; }))
        return void(_cheering = after(&_battle, 200ms, [this] { cheer(); }));
    for (HeroClip* army : _battle._myArmyArr) army->changeAction(Win);
}

void Ending::finish(bool isWon)
{
    bool isGuideFight = Common::fight.kind == BattleKind::Guide && Common::newGuideWin;
    // The guide may take over the end of its own fight; then nothing below happens.
    if (isGuideFight && Common::newGuideWin->checkBattleOverNew()) return;
    _battle.jobs->casting.listenToTouches(false);
    BattleFun::hideButton(true);
    if (!Common::fight->isArena && Common::series == Series::Trial) return endTrial(isWon);
    sendBattleOver(isWon);
}

/// A trial leads through several streets. A victory is reported only after the last one.
void Ending::endTrial(bool isWon)
{
    if (!isWon || Common::cityWin) return sendBattleOver(isWon);
    Value street = streetRow(Common::fight.street);
    _battle._roleLight->setVisible(false);
    Screen::instance().setFrameRate(Common::Fps);
    // After a street that isn't the last, the player goes home without a report, and the phase
    // isn't set to Over here.
    if (!street["IsLast"].toBool()) return goHome();
    _battle.jobs->teardown.readyCloseWin();
    // With isWin at 0, showResult() passes over the maze and the way home and opens the report,
    // which learns of the victory through the second argument.
    sendBattleOver(0, true);
}

// The result ----------------------------------------------------------------------------------------------------------

void Ending::sendBattleOver(int isWin, bool isTrialLast)
{
    // exchange() stores Over and hands back the old phase, so a second call sees Over and leaves.
    // This matters because finish() and the end watch can both arrive here.
    if (std::exchange(_battle._phase, Phase::Over) == Phase::Over) return;
    _battle.jobs->timers.watchEnd(false);
    after(&_battle, 0ms, [=, this] { showResult(isWin, isTrialLast); });
}

/// Whether the result is sent at once, without a report window.
bool Ending::endsAtHome(int isWin) const
{
    if (!isWin) return false;
    // A street number above 0 settles the question by itself; the victory kind is looked at only
    // without one.
    if (Common::fight.street > 0) return !streetRow(Common::fight.street)["IsLast"].toBool();
    return Common::fight->victory == Victory::Home ||
           (Common::fight->victory == Victory::Stage && Common::series != Series::Trial);
}

void Ending::showResult(int isWin, bool isTrialLast)
{
    _battle._roleLight->setVisible(false);
    Screen::instance().setFrameRate(Common::Fps);
    if (isWin && Common::fight->victory == Victory::Maze) {
        sendResult(_battle.result());
        _battle.closeWin();
        return Common::gameMain->jobs->scenes.changeWinMovie(true);
    }
    if (!endsAtHome(isWin)) {
        // A report that is already open stays as it is, and no second one is put over it.
        if (Common::battleReportWin || Common::teamBattleReportWin) return;
        Common::mainUIWin->jobs->input.setChangeLeader(false);
        if (isWin && Common::fight->victory == Victory::TeamReport) // this window sends the result itself
            return openTeamBattleReportWindow();
        bool isMyTownLive = !Common::fight->defendsTown || _isMyTownLive; // without a town, none has fallen
        return openBattleReportWindow(isWin, _battle._maxHitNum, isTrialLast, isMyTownLive,
                                      int(_battle._townHp->getNowHp()), int(_battle._townHp->getMaxHp()),
                                      _battle._guildStr, _battle.jobs->control.notes());
    }
    sendResult(_battle.result());
    goHome();
    if (Common::newGuideWin) Common::newGuideWin->report();
}

void Ending::goHome()
{
    _battle.jobs->teardown.readyCloseWin();
    after(&_battle, 1500ms, [] { Common::gameMain->jobs->scenes.openCity(); });
}

} // namespace battle
