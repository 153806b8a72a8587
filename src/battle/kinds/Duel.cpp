/*
 * Runs a fight between two teams as a chain of phases. addArenaRoleNpc() places the fighters and
 * sends in the leader; his arrival sends in the first opponent, and the second arrival starts the
 * countdown. runAction() walks the others, while the leader's arrival comes in through
 * myHeroMoveFin(). After a K.O., endKo() either ends the battle or starts another run-in.
 * _battle._phase decides which calls take effect, and the first entry of each army list is that
 * side's duelist. In the arena, two timers catch an undetected K.O. and a run-in that takes too
 * long.
 */
#include "battle/kinds/Duel.h"

#include "battle/Battle.h"
#include "battle/controls/BattleFun.h"
#include "battle/Jobs.h"
#include "battle/report/BattleReport.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "kit/assets/SoundAction.h"
#include "platform/display/Screen.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/HeroClip.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "stage/MapRender.h"

#include <algorithm>

using namespace ActionType;

namespace battle
{

constexpr int kStage = 770, kWidth = 854; ///< the part of the map where duels take place; one screen wide
// The marks are x = 1000 for the player's side and x = 1414 for the opponent, 414 px apart.
constexpr int kOwnMark = kStage + 230, kFoeMark = kStage + kWidth - 210;
constexpr int kArrived = 30; ///< px from his goal at which a fighter stops, so the goals lie that far beyond the marks
constexpr int kBehind = 60;  ///< px that waiting fighters stand higher up on the screen

/// Factor for HP in duels. It is higher at low levels, so that these duels last longer.
static int arenaTimes(const Value& armies)
{
    int highest = 0;
    for (const Value& army : armies) highest = std::max(highest, army["Lv"].toInt());
    // Level 19 gives 24, levels 20 to 25 give 16, and 26 gives 8. Pets count too, and an empty
    // list gives 24.
    return highest < 20 ? 24 : highest <= 25 ? 16 : 8;
}

/// Where a fighter runs to, so that he stops at his mark. The player's stops when his foot is near the goal, the
/// opponent's when his x is.
static int goalOf(const HeroClip& army, bool isOwn)
{
    int footAtMark = isOwn ? kOwnMark + army._px : kFoeMark - army._px;
    int side = army.foot().x < footAtMark ? 1 : -1;
    // An opponent with _px 20 who comes from the right gets 1394 - (30 - 20) = 1384. runAction()
    // stops him less than 30 px away, so just as his x falls below 1414, his mark.
    return footAtMark + side * (isOwn ? kArrived : kArrived - army._px);
}

/// Until his bout a duelist only looks on.
static void setWaiting(HeroClip& army, bool waits) { army._isLooker = army._isNotAllowAction = waits; }

static void toFront(HeroClip& army) { actorLayer()->add(&army); }

bool Duel::isBetweenBouts() const { return _battle._phase == Phase::RunsIn || _battle.isBattleOver(); }
bool Duel::isSideEmpty() const { return _battle._myArmyArr.empty() || _battle._enemyArmyArr.empty(); }

// The line-up --------------------------------------------------------------------------------------------------

void Duel::addArenaRoleNpc(const Value& armies)
{
    Common::mainUIWin->jobs->lineup.backUpTeam();
    _battle._phase = Phase::RunsIn;
    Common::ArenaTimes = arenaTimes(armies);
    std::vector<Value> rows;
    for (const Value& army : armies)
        if (!army["IsPet"].toBool()) rows.push_back(army);
    // The order of creation matters, because the first fighter in each army list opens the duel.
    // Rows with equal positions keep the order of the records.
    std::ranges::stable_sort(rows, {}, [](const Value& army) { return army["Position"].toInt(); });
    for (size_t i = 0; i < rows.size(); ++i) _battle.jobs->spawning.addSingleRoleNpc(rows[i], 80 * int(i + 1));
    if (Common::cityWin) Common::cityWin->jobs->handover.finallyClear();

    lineUp(_battle._myArmyArr, true);
    lineUp(_battle._enemyArmyArr, false);
    _battle._allArmyArr.clear();
    _battle._allArmyArr.append(_battle._myArmyArr);
    _battle._allArmyArr.append(_battle._enemyArmyArr);
    _battle.jobs->combatAi.setAIObject();
    Common::gpuStage->mainRender->setMapRoleX(-kStage);
    // Without a leader nobody could open the run-in, so this leaves before the run-in and the
    // timers start.
    if (!_battle._myHero) return _battle.jobs->spawning.endWithoutLeader(armies);
    _runCount = 0;
    // Only the leader is sent here. The opponent follows from arrive(), so the two run in one
    // after the other.
    send(_battle._myHero.get());
    _battle.jobs->timers.startCheering();
    if (Common::fight.kind != BattleKind::Arena) return;
    listen(_areaKillTimer.get(), "timer", &_battle, [this] { watchKo(); });
    listen(_areaRestartTimer.get(), "timer", &_battle, [this] { coerceStart(); });
    _areaKillTimer->start(); // in case one side is empty
    startTimer();
}

void Duel::lineUp(const ArmyList& armies, bool isOwn)
{
    int place = 0;
    for (HeroClip* army : armies) {
        army->face(isOwn ? 1 : -1);
        if (place == 0) {
            army->setX(kStage + (isOwn ? GpuStage::screen().x : GpuStage::screen().right())); // from outside the screen
            toFront(*army);
        } else {
            // Those behind the first stand 60 px apart: the player's at 920, 860 and so on, the
            // opponents at 1434, 1494 and so on.
            army->setX(isOwn ? 980 - 60 * place : 1374 + 60 * place);
            army->setY(army->groundY() - kBehind);
            // Outside the arena the rest stay free to act, because there they join the fight after
            // the countdown.
            if (Common::fight.kind == BattleKind::Arena) setWaiting(*army, true);
        }
        _battle.jobs->pvp.addRoleObj(*army);
        ++place;
    }
}

// The run-in ---------------------------------------------------------------------------------------------------

void Duel::send(HeroClip* army)
{
    if (!army) return;
    // Has to come before goalOf(), which picks the running direction from where the foot is now.
    army->setX(std::clamp(army->x(), 100.0, 2000.0));
    army->setY(army->groundY());
    army->changeAction(Wait);
    army->_order = Order::Wait;
    setWaiting(*army, false);
    army->moveToByAuto(goalOf(*army, _battle.isOwnSide(army->_camps)));
    toFront(*army);
    // The list must hold a fighter once at most, as his entry stands for one arrival still to
    // come.
    if (!_runArr.has(army)) _runArr.add(army);
    _battle.jobs->pvp.changePos(*army, 1);
}

void Duel::sendOwn()
{
    HeroClip* army = _battle._myArmyArr.first();
    if (!army) return;
    // The leader changes before send(), because runAction() skips whoever is the leader and
    // myHeroMoveFin() accepts nobody else.
    _battle._myHero = army;
    send(army);
    _battle.jobs->pvp.changeRoleInfo();
}

void Duel::sendFoe()
{
    HeroClip* army = _battle._enemyArmyArr.first();
    if (!army) return;
    send(army);
    // The opponent has changed, so the AI's targets are set anew.
    _battle.jobs->combatAi.setAIObject();
    _battle.jobs->pvp.changeRoleInfo();
}

/// Moves the fighters to their marks. The leader is moved by Control.
void Duel::runAction(double seconds)
{
    if (_battle._phase != Phase::RunsIn) return;
    for (HeroClip* army : _runArr) {
        if (_battle._myHero == army) continue;
        walk(*army, seconds);
        int side = army->heading();
        // Multiplying by the side makes the distance positive in both directions: with goal 1384,
        // x = 1413 and side -1 it is 29, so he is there. A fighter who has run past gets a
        // negative value and counts as well.
        bool isThere = army->_autoMoveX != 0 && (army->_autoMoveX - army->x()) * side < kArrived;
        if (isThere && (army->_actionType == Run || !side)) arrive(*army, false);
    }
}

void Duel::walk(HeroClip& army, double seconds)
{
    int side = army.heading();
    if (!side) return;
    army.run(side);
    // In the arena he moves by his full speed per call, whatever the frame time. Elsewhere the
    // step follows the time: factor 1 at 1/60 s, 2 at 1/30 s.
    double pace = Common::fight.kind == BattleKind::Arena ? 1 : 60 * seconds;
    army.setX(army.x() + side * army._roleSpeed * pace);
}

void Duel::myHeroMoveFin()
{
    HeroClip* leader = _battle._myHero.get();
    // The leader also ends walks at other times. The phase and _runArr make sure that just a
    // run-in counts, and that it counts once.
    if (leader && _battle._phase == Phase::RunsIn && _runArr.has(leader)) arrive(*leader, true);
}

void Duel::arrive(HeroClip& army, bool isOwn)
{
    stand(army, isOwn);
    _runArr.remove(&army);
    // The first arrival sends in the other side, the second starts the countdown. nextArenaRound()
    // sets the count back to 0.
    if (++_runCount == 2) return countDown();
    isOwn ? sendFoe() : sendOwn();
}

void Duel::stand(HeroClip& army, bool isOwn)
{
    army._autoMoveX = 0;
    army.changeAction(Wait);
    army._order = Order::Wait;
    army.face(isOwn ? 1 : -1);
    // He may have stopped some px off, so he is put exactly on his mark.
    army.setX(isOwn ? kOwnMark : kFoeMark);
    setWaiting(army, false);
    _battle.jobs->marks.removeNotBreakEffect(army._id);
}

void Duel::countDown()
{
    // With the phase changed, runAction(), myHeroMoveFin() and coerceStart() no longer touch the
    // pair.
    _battle._phase = Phase::CountsDown;
    _areaRestartTimer->stop();
    _battle.jobs->timers.disAbleButton();
    _battle.jobs->combatAi.setAIObject();
    if (Common::fight.kind == BattleKind::Arena) _areaKillTimer->start();
    _battle.jobs->loading.loadArenaTexture();
}

// K.O. ---------------------------------------------------------------------------------------------------------

void Duel::nextArenaRoundTime()
{
    // std::max() relies on the order in which the phases are declared: a later phase such as Ko
    // must not fall back to DuelistDead.
    _battle._phase = std::max(_battle._phase, Phase::DuelistDead); // the other one may fall while the K.O. is shown
    Screen::instance().setFrameRate(6);
    Common::gpuStage->mapRender->startEffect();
    BattleFun::hideButton();
    after(&_battle, 2500ms, [] { Screen::instance().setFrameRate(Common::Fps); });
}

void Duel::showKO(int camps)
{
    // Both duelists may fall, and watchKo() may call as well, but one K.O. per bout is shown. The
    // next run-in sets the phase back and so opens this again.
    if (_battle._phase >= Phase::Ko) return;
    _battle._phase = Phase::Ko;
    _battle.jobs->timers.disAbleButton();
    _battle._roleLight->setVisible(false);
    _battle.jobs->timers.stopFight();

    auto sign = make<Image>(_battle.jobs->loading.selectResByOther("pvpKo", 4));
    sign->setTouchable(false);
    sign->setPivot(sign->width() / 2, sign->height() / 2);
    sign->move(Common::screenWidth / 2, Common::screenHeight / 2);
    sign->setScale(1.5);
    _battle.add(sign);
    tween(sign, 0.1, easeInBack)->to(Prop::scaleX, 1)->to(Prop::scaleY, 1)->onComplete([=, this, sign = sign.get()] {
        SoundAction::playSound("seal");
        after(&_battle, 2s, [=, this] {
            sign->removeFromParent(true);
            endKo(camps);
        });
    });

    if (HeroClip* leader = _battle._myHero.get(); leader && !leader->_isDead) {
        leader->_order = Order::Wait;
        // He cheers only if no opponent is left; otherwise he waits for the next bout.
        leader->changeAction(_battle._enemyArmyArr.empty() ? Win : Wait);
    }
    for (HeroClip* army : _battle.foesOf(camps))
        if (!(_battle._myHero == army) && !army->_isDead && army->_actionType != Win) army->changeAction(Wait);
}

void Duel::endKo(int camps)
{
    if (!isSideEmpty()) return nextArenaRound(camps);
    // If both sides are empty, this reports a defeat.
    _battle.jobs->ending.sendBattleOver(!_battle._myArmyArr.empty());
}

/// The winner goes back to his mark. When he has arrived, the loser's next fighter runs in.
void Duel::nextArenaRound(int camps)
{
    _battle.reopen();
    _battle._phase = Phase::RunsIn;
    _runCount = 0;
    startTimer();
    _battle.jobs->timers.disAbleButton();
    // `camps` is the side that lost. After a double K.O. the player's side is treated as the
    // loser, so the opponents' first fighter goes to his mark first.
    bool ownLost = _battle.isOwnSide(camps) || !_battle._myHero; // both may have lost
    if (ownLost) {
        // first() can't be null here, because endKo() comes this way only when both sides still
        // have fighters.
        _battle._myHero = _battle._myArmyArr.first();
        _battle._myHero->_target = nullptr;
    }
    send(ownLost ? _battle._enemyArmyArr.first() : _battle._myArmyArr.first());
    _battle.jobs->combatAi.setAIObject();
}

void Duel::watchKo()
{
    const HeroClip *own = _battle._myHero.get(), *foe = _battle._enemyArmyArr.first();
    bool bothFell = own && foe && own->_isDead && foe->_isDead;
    // Catches two cases: both duelists are dead, or one side has run empty and no report is open
    // yet.
    if (!own || !(bothFell || (isSideEmpty() && !Common::battleReportWin))) return;
    _areaKillTimer->stop();
    // Passes the player's own side as the loser, which nextArenaRound() then follows if both sides
    // have fighters left.
    showKO(_battle._battleInfo["UserCamps"].toInt());
}

void Duel::startTimer()
{
    // A running timer isn't started again, so the 5.5 s count from the first call of a run-in.
    if (!_areaRestartTimer->running()) _areaRestartTimer->start();
}

/// Ends a run-in that takes too long.
void Duel::coerceStart()
{
    if (isSideEmpty()) return _areaRestartTimer->stop();
    if (_battle._phase != Phase::RunsIn) return;
    // Forgets those still running, so that a late arrival can't be counted after the pair has been
    // put in place.
    _runArr.clear();
    HeroClip &own = *_battle._myArmyArr.first(), &foe = *_battle._enemyArmyArr.first();
    _battle._myHero = &own;
    for (HeroClip* army : {&own, &foe}) {
        army->setY(army->groundY());
        toFront(*army);
        stand(*army, army == &own);
        _battle.jobs->pvp.changePos(*army, 1);
    }
    _battle.jobs->pvp.changeRoleInfo();
    Common::gpuStage->mainRender->setMapRoleX(-kStage);
    // Goes straight to the countdown without arrive(), so _runCount plays no part here.
    countDown();
}

// Those who look on --------------------------------------------------------------------------------------------

void Duel::arenaAction()
{
    if (isSideEmpty()) return;
    for (HeroClip* army : _battle._allArmyArr) {
        bool fights = _battle._myHero == army || _battle._enemyArmyArr.first() == army;
        if (fights || army->_actionType != Win || army->currentFrame() < army->numFrames() - 1) continue;
        // Watchers repeat their cheer until the count reaches the maximum. With a maximum of 2 and
        // a count of 0, two more cheers follow, then he waits. The count is raised after that too,
        // so the next time it starts from 1.
        if (army->_changeWinCount == army->_changeWinMaxCount) {
            army->changeAction(Wait);
            army->_changeWinCount = 0;
        } else {
            army->changeAction(Win);
        }
        army->_order = Order::NoOrder;
        ++army->_changeWinCount;
    }
}

void Duel::setPos(HeroClip* army)
{
    const ArenaRoleObj* place = _battle.jobs->pvp.find(army->_roleId, army->_userId);
    // A fighter who isn't registered in pvp stays where he is.
    if (!place) return;
    army->face(_battle.isOwnSide(army->_camps) ? 1 : -1);
    army->_isLooker = true;
    army->changeAction(Wait);
    army->move(place->PosX, place->PosY);
}

} // namespace battle
