/*
 * Drives what happens in a fight by the clock: the countdown, the casting of skills, cheering in
 * the arena, and a watch for fights that no death can end. start() connects the timers to their
 * handlers and must come before the others are useful; the countdown then opens the fight by
 * moving the phase to Fights. Ticks that cast skills do nothing unless the fight is on and not
 * paused. stopFight() halts casting and cheering but leaves the countdown and the end watch alone,
 * while stop() halts all five.
 */
#include "battle/phases/FightTimers.h"

#include "battle/Battle.h"
#include "battle/controls/BattleFun.h"
#include "battle/Jobs.h"
#include "data/Common.h"
#include "data/Rules.h"
#include "hud/JoyStick.h"
#include "hud/MainUIWin.h"
#include "stage/actors/HeroClip.h"

#include <fmt/format.h>

namespace battle
{

constexpr Ms kSlowSkills = 2s, kFastSkills = 500ms;

void FightTimers::start()
{
    auto connect = [this](Timer* timer, EventType type, void (FightTimers::*call)()) {
        listen(timer, type, &_battle, [this, call] { (this->*call)(); });
    };
    connect(_startTimer, "timer", &FightTimers::showDigit);
    connect(_startTimer, "timerComplete", &FightTimers::startComplete);
    connect(_skillTimer, "timer", &FightTimers::skillTick);
    connect(_bossSkillTimer, "timer", &FightTimers::bossTick);
    connect(_changeActionTimer, "timer", &FightTimers::cheer);
    connect(_killTimer, "timer", &FightTimers::checkEnd);
    _skillTimer->setPeriod(Common::fight.kind == BattleKind::Arena ? kFastSkills : kSlowSkills);
}

void FightTimers::startFight()
{
    restartSkills(Ms(_skillTimer->period()));
    // The arena has neither boss casts nor the end watch; its skill timer alone goes on from here.
    if (Common::fight.kind == BattleKind::Arena) return;
    _bossSkillTimer->restart(Ms(_bossSkillTimer->period()));
    watchEnd(true);
}

void FightTimers::restartSkills(Ms delay) { _skillTimer->restart(delay); }
void FightTimers::startCheering() { _changeActionTimer->restart(5s); }

void FightTimers::stopFight()
{
    // The end watch is left out because Ending::sendBattleOver() switches it off itself.
    for (Timer* timer : {_skillTimer.get(), _bossSkillTimer.get(), _changeActionTimer.get()}) timer->stop();
}

void FightTimers::watchEnd(bool on) { on ? _killTimer->start() : _killTimer->stop(); }

void FightTimers::stop()
{
    stopFight();
    _startTimer->stop();
    _killTimer->stop();
}

// 3-2-1 --------------------------------------------------------------------------------------------------------

void FightTimers::startCountdown()
{
    // Sets the count back, since showDigit() derives its digit from it.
    _startTimer->reset();
    _startTimer->start();
}

void FightTimers::showDigit()
{
    // The count is 1 at the first tick, so 4 minus the count gives the pictures timeNum3, timeNum2
    // and timeNum1 in turn.
    auto digit =
        make<Image>(_battle.jobs->loading.selectResByOther(fmt::format("timeNum{}", 4 - _startTimer->count()), 3));
    digit->setTouchable(false);
    // The pivot in the middle lets the digit shrink from double size around the centre of the
    // screen instead of towards a corner.
    digit->setPivot(digit->width() / 2, digit->height() / 2);
    digit->move(Common::screenWidth / 2, Common::screenHeight / 2);
    digit->setScale(2);
    digit->setAlpha(0);
    _battle.add(digit);
    tween(digit, 0.3, easeOut)
        ->to(Prop::scaleX, 1)
        ->to(Prop::scaleY, 1)
        ->to(Prop::alpha, 1)
        ->onComplete([digit = digit.get()] { digit->removeFromParent(true); });
}

void FightTimers::startComplete()
{
    _battle._roleLight->setVisible(true);
    if (_battle._phase == Phase::CountsDown) _battle._phase = Phase::Fights; // or the fight has already ended
    disAbleButton();
    startCheering();
    restartSkills(Ms(_skillTimer->period()));
    BattleFun::clearAllBtnCd();
}

// Works in both directions: the controls are unlocked when the player may act and locked
// otherwise. Without a hero the skill buttons are left as they are, because they are chosen by his
// role.
void FightTimers::disAbleButton()
{
    MainUIWin& hud = *Common::mainUIWin.get();
    // The list type is spelled out because the controls are pointers to different classes and
    // couldn't be deduced as one type.
    for (Node* control : std::initializer_list<Node*>{hud._leftBt, hud._rightBt, hud._joystick.get()})
        control->setTouchable(_battle.isAllowAction());
    if (!_battle.isAllowAction()) return BattleFun::hideButton(true);
    if (!_battle._myHero) return;
    BattleFun::showButton(_battle._myHero->_roleId);
    BattleFun::changeButton(_battle._myHero->_roleId, ActionType::Wait);
}

// Casting and cheering -----------------------------------------------------------------------------------------

void FightTimers::skillTick()
{
    if (!_battle.isOn() || _battle.isPause()) return;
    // Moves to the fast pace from within the tick, so when the player's hero is handed to the AI
    // in mid-fight, the change takes hold at the next tick.
    if (Common::fight->isArena || Common::hasAiOnMyHero) restartSkills(kFastSkills);
    Common::fight->isArena ? _battle.jobs->combatAi.npcAISkillOnArena() : _battle.jobs->combatAi.npcAISkill();
}

void FightTimers::bossTick()
{
    if (!_battle.isOn() || _battle.isPause() || _battle.isTutorial()) return;
    _battle.jobs->combatAi.bossAISkill();
    // Draws a new pause of 3 to 5 seconds after each cast, so the boss has no fixed rhythm.
    _bossSkillTimer->restart(Ms(randomNumber(3000, 5000)));
}

void FightTimers::cheer()
{
    if (Common::fight.kind != BattleKind::Arena) return;
    if (_battle._myArmyArr.empty() || _battle._enemyArmyArr.empty()) return _changeActionTimer->stop();
    for (HeroClip* army : _battle._allArmyArr) {
        // The hero and the first enemy are the pair in combat, so they are passed over; the
        // waiting ones may cheer.
        bool fights = _battle._myHero == army || _battle._enemyArmyArr.first() == army;
        if (fights || army->_roleId == HeroClass::Mage || army->_actionType == ActionType::Win || army->_isInCombo)
            continue;
        // Numbers 1 to 20 of 100 pass, so about one in five of the remaining fighters cheers at a
        // tick.
        if (randomNumber(1, 100) > 20) continue;
        army->_changeWinCount = 0;
        army->_changeWinMaxCount = 1;
        army->changeAction(ActionType::Win);
        army->_order = Order::Wait;
    }
}

// The end watch ------------------------------------------------------------------------------------------------

void FightTimers::checkEnd()
{
    // Tutorials and trials are not ended from here, so the watch switches itself off at its first
    // tick.
    if (_battle.isTutorial() || Common::series == Series::Trial) return watchEnd(false);
    // No hero on the player's side counts as a defeat, whatever the phase; sendBattleOver()
    // ignores the call if the fight is already over.
    if (!_battle._myHero) return _battle.jobs->ending.sendBattleOver(0);
    Phase phase = _battle._phase;
    // Relies on the order of the Phase values: Lost and those after it no longer count as open.
    bool isOpen = phase != Phase::Loading && !isBetween(phase) && phase < Phase::Lost;
    if (!isOpen || !_battle._enemyArmyArr.empty()) return;
    if (!_battle.hasNextRound())
        _battle.jobs->ending.sendBattleOver(1);
    else if (Common::fight->between != Between::Clock || !_battle.jobs->raid.isTimed())
        _battle.jobs->rounds.waveCleared(); // the wave had no fighters
}

} // namespace battle
