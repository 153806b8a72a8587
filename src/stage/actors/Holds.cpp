// What keeps an actor from acting or from being hurt: locks, stuns, super armour, a boss's weakness. All of it goes on
// while the fight is frozen.

#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "data/Common.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "kit/GuideRows.h"
#include "kit/Visual.h"
#include "platform/time/FrameClock.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/HeroClip.h"
#include "stage/actors/HitReaction.h"

using namespace ActionType;

constexpr int kGetUpTime = 1000, kShortestHold = 100;
constexpr int kLongArmour = 10000;
constexpr int kLongestBossStun = 5000; ///< ms

// The handlers of _timer and _notBreakTimer stop their timer themselves, so each runs out once per
// start. bossDizTimer() lets its timer tick on until the limit is reached.
void HeroClip::hookTimers()
{
    listen(_timer.get(), "timer", this, &HeroClip::timerEvent);
    listen(_notBreakTimer.get(), "timer", this, &HeroClip::noStandTimer);
    listen(_changeBreakTimer.get(), "timerComplete", this, &HeroClip::floatTimerEvent);
    listen(_weekTimer.get(), "timerComplete", this, &HeroClip::bossWeakTimer);
    listen(_bossDizTimer.get(), "timer", this, &HeroClip::bossDizTimer);
}

void HeroClip::attackObjAction() { react(_atkObjArr, _skillObj, kMelee, _hitDir, this); }

void HeroClip::isNotBreak(HeroClip* target)
{
    // Armour replaces the reaction for actors without speed or with a weight below 1, which
    // impulse() couldn't move anyway. It lasts 2000 ms for a _userId below 1, otherwise 1000.
    if (target->_roleSpeed == 0 || target->_weight < 1) target->changeNotBreak(target->_userId < 1 ? 2000 : 1000);
}

void HeroClip::changeNotBreak(int ms)
{
    // In this lesson armour isn't given at all, so hits can go on juggling the target.
    if (isLesson("combo")) return;
    _notBreakTimer->restart(Ms(ms));
    if (Common::battleWin && _isBoss && !isTown()) Common::battleWin->jobs->marks.addNotBreakEffect(_id);
    _isNotBreak = true;
}

void HeroClip::noStandTimer()
{
    _notBreakTimer->stop();
    if (Common::battleWin) Common::battleWin->jobs->marks.removeNotBreakEffect(_id);
    _isNotBreak = false;
}

// Three things drive an actor: the battle's frame listener, the game clock and its own playback.
// All three have to stop here, and goOn() starts them again.
void HeroClip::halt()
{
    removeLister();
    gameClock().remove(this);
    pause();
}

void HeroClip::goOn()
{
    addLister();
    gameClock().add(this);
    // The frames of these actions are set by the stepping code. Playback running beside it would
    // move them a second time.
    bool stepsByHand = isAttack(_actionType) || _actionType == Down || _actionType == ActionType::Jump;
    if (!stepsByHand) play();
}

void HeroClip::freeze()
{
    _isCanAction = false;
    halt();
    _isNotAllowAction = true;
}

void HeroClip::unfreeze()
{
    _isCanAction = true;
    goOn();
    _isNotAllowAction = false;
}

// A new call replaces the time that is left, so a short lock can cut a longer one.
void HeroClip::noActionTime(int ms)
{
    _isNotAllowAction = true;
    _timer->restart(Ms(ms));
}

void HeroClip::stopAction()
{
    changeAction(Wait);
    _isNotAllowAction = false;
    _timer->stop();
}

/// Called when the lock ends.
void HeroClip::timerEvent()
{
    // In an attack, or under one of these two orders, the action goes on and the actor is merely
    // unlocked.
    if (_order != Order::Action4 && _order != Order::Action5 && !isAttack(_actionType)) {
        // The remembered action is taken out at once, so it is resumed a single time. It is set by
        // react() when an arrow interrupts an archer.
        int before = std::exchange(_beforAction, NoAction);
        // He has landed meanwhile, and a hit ends the leader's run: he runs on with the next order.
        bool isPast = before == Stand || before == ActionType::Jump || (before == Run && _isLeader);
        if (_roleId == HeroClass::Archer && before != NoAction)
            changeAction(isPast ? +Wait : before);
        else if (actorAtlas(_resName) && !_isJumping) // one that is falling stands up when it lands
            changeAction(Wait);
    }
    // One that is still in the air stays locked. When it lands, floatActor() calls downAction(),
    // which settles how long it lies.
    if (!_isFloating) _isNotAllowAction = false;
    // The end of a stun gives these actors ten seconds of armour, so that stuns can't follow each
    // other without a gap. The test has to come before _isDizzy is cleared.
    if (_isDizzy && (_armySortId == 0 || isBigBoss() || _isNpc)) {
        _bossDizCount = 0;
        changeNotBreak(kLongArmour);
        _isWeak = false;
    }
    _isDizzy = false;
    _timer->stop();
}

void HeroClip::downAction()
{
    // A stunned actor is left out, because restarting the timer with _standTime would replace the
    // length of its stun.
    if (_actionType == Stand && _standTime > 0 && !_isDizzy) {
        _timer->restart(Ms(_standTime));
        // The pose is stretched to last exactly as long as the lock.
        setFrameDuration(0, _standTime / 1000.0);
        judder(this);
        if (isOwn() && _isLeader && Common::mainUIWin) Common::mainUIWin->jobs->gauge.changeSp(3);
    } else if (_actionType == Down) {
        // The time on the ground shrinks by a fifth with each step of _nowActionAllFrame: 1000 ms
        // at 0, 327 at 5, 107 at 10. At 11 it would be 85, below the shortest hold, so the actor
        // gets up at once, as it does with armour.
        int lock = int(kGetUpTime * std::pow(0.8, _nowActionAllFrame));
        if (lock < kShortestHold || _notBreakTimer->running())
            stopAction();
        else
            _timer->restart(Ms(lock));
        judder(this);
    }
    if (_isFloating) {
        // Each hit in the air starts the hang of floatActor() anew, which keeps the victim up.
        _floatNum = 0;
        bool guarded = _armySortId == 0 || isBigBoss();
        // The second of juggling counts from the first hit; later hits don't restart it. When it
        // is over, floatTimerEvent() gives armour.
        if (guarded && !_notBreakTimer->running() && !_changeBreakTimer->running()) _changeBreakTimer->restart(1s);
    }
    addLister();
}

void HeroClip::changeDizzy(int ms)
{
    // The flag is set first, so that downAction() doesn't take the stun for an ordinary stand and
    // overwrite its time.
    _isDizzy = true;
    changeAction(Wait);
    noActionTime(ms);
    downAction();
}

/// Called when it has been juggled for long enough.
void HeroClip::floatTimerEvent()
{
    if (!_notBreakTimer->running()) changeNotBreak(kLongArmour);
    _changeBreakTimer->stop();
}

void HeroClip::changeBossWeak()
{
    // Weakness opens when a big boss plays an action whose ActionSort is 1, and not under armour.
    // Until bossWeakTimer() closes it, changeBossDiz() can stun him.
    if (!isBigBoss() || skillRow(_actionType)["ActionSort"].toInt() != 1 || _notBreakTimer->running()) return;
    _isWeak = true;
    _weekTimer->reset();
    _weekTimer->start();
}

void HeroClip::bossWeakTimer()
{
    _isWeak = false;
    _weekTimer->stop();
}

void HeroClip::changeBossDiz(int ms)
{
    if (!_isWeak || _isDead || !isBigBoss() || _notBreakTimer->running()) return;
    // The ticks since the last stun are added before the reset, which would lose them.
    _bossDizCount += _bossDizTimer->count();
    _bossDizTimer->reset();
    _bossDizTimer->start();
    changeDizzy(ms);
    _weekTimer->stop();
}

void HeroClip::bossDizTimer()
{
    // The sum passes the limit at 500 counts (500 * 10 = 5000). It grows in changeBossDiz() alone,
    // so the stun that reaches the limit is cut short at the next tick. Stopping _timer keeps
    // timerEvent() from ending the same stun again.
    if (_bossDizCount * 10 < kLongestBossStun) return;
    _bossDizCount = 0;
    _bossDizTimer->stop();
    _timer->stop();
    _isNotAllowAction = _isDizzy = _isWeak = false;
    changeNotBreak(kLongArmour);
}

void HeroClip::npcAIAction(HeroClip* target)
{
    if (!mayAct() || _timer->running()) return;
    if (target) {
        _target = target;
        if (AIObj* record = selectObj(target)) record->_hate = 999;
    }
    // Without a fully visible target the order stays as it was.
    if (!_target || _target->alpha() != 1) return;
    int reach = Common::fight->isArena ? 0 : _atkArea, goal = _target->_centerX();
    // An archer keeps his distance. With the goal at 600 and a reach of 300, he runs left beyond
    // 850 and right below 350, and between them he gets no new order. Others have both limits at
    // the goal itself.
    int left = _roleId == HeroClass::Archer ? goal + reach - 50 : goal;
    int right = _roleId == HeroClass::Archer ? goal - reach + 50 : goal;
    if (_centerX() > left)
        _order = Order::RunLeft;
    else if (_roleId != HeroClass::Archer || _centerX() < right)
        _order = Order::RunRight;
}

// Finds the record kept about this target, or null. An actor without a target adopts this one on
// the way. The list still owns the record.
AIObj* HeroClip::selectObj(const HeroClip* target)
{
    for (const auto& record : _targetObjArr) {
        if (!(record->_target == target)) continue;
        if (!_target) _target = record->_target;
        return record.get();
    }
    return nullptr;
}

int HeroClip::getArrowHitCount(const std::string& key) const
{
    auto count = _arrowHitObj.find(key);
    // A lookup that adds no entry; a key without hits counts as 0.
    return count == _arrowHitObj.end() ? 0 : count->second;
}
