// What an actor does in each frame of a fight: the frames of its action, their effects, and the end of the action.

#include "battle/Battle.h"
#include "battle/controls/BattleFun.h"
#include "battle/Jobs.h"
#include "data/Common.h"
#include "kit/assets/SoundAction.h"
#include "kit/GuideRows.h"
#include "stage/actors/HeroClip.h"
#include "stage/actors/Motion.h"
#include "stage/actors/SkillClip.h"
#include "stage/actors/Spawns.h"

using namespace ActionType;

static const EventType kEnterFrame("enterFrame");

static bool isStop() { return Common::battleWin && Common::battleWin->isStop(); }

void HeroClip::addLister()
{
    if (Common::battleWin) listen(this, kEnterFrame, this, &HeroClip::movieEnterFrame);
}

void HeroClip::removeLister() { unlisten(this, kEnterFrame, this, &HeroClip::movieEnterFrame); }

bool HeroClip::isStepping() const { return hasListener(kEnterFrame, this); }

// Starts the counting of frames and time from zero for a new action, and makes sure that the actor
// is listening.
void HeroClip::addGoNextEvent()
{
    addLister();
    _preFrame = -1;
    _currentFrame = _passTime = _noMoveTime = 0;
}

void HeroClip::advance(double seconds)
{
    if (!isStop()) ClipMini::advance(seconds);
}

// The order matters: the attack's frame comes first, then flight or jump, then the push back, and
// the end of the action is checked last, once the actor is in neither flight nor push.
void HeroClip::movieEnterFrame(Event& event)
{
    if (!Common::battleWin) return removeLister();
    if (isStop()) return;
    double seconds = event.data.toReal();
    // Compared at the end with the new value, to tell whether a frame has begun in this very call.
    int shown = _currentFrame;
    // After false the action has been dropped or the actor is back in the pool, so nothing below
    // may go on with it.
    if (isAttack(_actionType) && !stepFrames(seconds)) return;
    ++_nowActionAllFrame;
    if (_isFloating)
        floatActor(*this, seconds);
    else if (_isJumping)
        jumpActor(*this, seconds);
    if (_isBacking) pushActor(*this, seconds);
    // Down and Jump don't end through this path, even when their last picture is reached.
    if (!_isFloating && !_isBacking && _actionType != Down && _actionType != ActionType::Jump)
        endOfAction(_currentFrame != shown);
}

/// Steps through the frames of an attack. False if the skill or the whole fight has ended.
bool HeroClip::stepFrames(double seconds)
{
    _passTime += int(seconds * 1000);
    _noMoveTime -= int(seconds * 1000);
    if (_moveX != 0 && _noMoveTime <= 0) {
        // A _moveX of 5 over 0.05 s gives int(5 * 60 * 0.05) * 0.4 = 6. Once the battle is over
        // the factor 60 becomes 1, the product is cut to 0 and the actor practically stops.
        double way = int(_moveX * (Common::battleWin->isBattleOver() ? 1 : 60) * seconds) * 0.4;
        // Only limits steps backwards: with a room of 4 behind him, a way of -6 becomes -4.
        way = std::max(way, -Common::battleWin->jobs->armies.roomBehind(*this)); // an archer's shots push him back
        setX(x() + way * _scaleX);
        if (_skillEffect) _skillEffect->move(x() + _bindEffectX * _scaleX, y() + _bindEffectY);
    }
    // True here still lets movieEnterFrame() check for the end of the action.
    if (atRest() || _actionList->empty()) return true;

    findRepeat((*_actionList)[_currentFrame]);
    if (!next(*_actionList) || atRest()) return true;
    _isHiting = false;
    // A hero pays MP again for each repetition. If useMp() fails, he falls back to _backAction and
    // the new frame is not entered.
    if (repeat(_currentFrame - 1) && isHero() && !Common::battleWin->useMp(this, _actionType, true)) {
        changeAction(_backAction);
        return false;
    }
    // The list may have more rows than the clip has pictures. With 12 rows and 10 pictures, rows
    // 10 and 11 keep showing picture 9.
    setCurrentFrame(std::min(_currentFrame, numFrames() - 1));
    enterFrame((*_actionList)[_currentFrame]);
    // What the frame did may have sent the actor back to the pool.
    return !_pooled;
}

/// Does everything that belongs to a frame; called once, when it begins.
void HeroClip::enterFrame(const ActionRow& row)
{
    Battle* battle = Common::battleWin.get();
    if (row.isReverse) setX(x() + _px * side());
    showSize(row);
    // Only stored here; stepFrames() carries out the movement over the time that the frame lasts.
    _moveX = row.moveX;
    setY(y() + row.moveY);
    // y grows downwards, so actors are held at the ground line. This one dive may go below it, and
    // finishAction() brings him back up.
    bool dives = _roleId == HeroClass::Assassin && _actionType == Attack_22;
    if (y() > groundY() && !dives) setY(groundY());

    _atkEffect = row.kf;
    _atkEffectSound = row.bearSound;
    _atkEffectAngle = row.kfAngle;
    if (row.isAtk) {
        // The hit must be complete before attackAction() is called for the actor.
        defineHit(_skillObj, row, skillRow(_actionType));
        battle->attackAction(this);
        if (_pooled) return;
    }
    if (_roleId == HeroClass::Warrior && _actionType == Attack_34 && _currentFrame >= 8)
        battle->jobs->hits.blackHoleAction2(this, 10);
    if (_roleId == HeroClass::Alchemist && _actionType == Attack_22 && y() > groundY() - 10)
        changeAction(Attack_23); // the dive lands
    if (!row.hitSound.empty()) SoundAction::playSound(row.hitSound);
    showBoundEffect(*this, row);
    if (row.isSkill) spawn(*this, row);
}

namespace
{

/// Stops the fight if the guide has waited for this event. False if it waits for something else, or if the actor isn't
/// the leader.
bool pauseForGuide(HeroClip& actor, const char* event)
{
    Battle& battle = *Common::battleWin.get();
    // The guide is told only about the leader, so the actions of others can't use up an event that
    // it waits for.
    if (!(battle._myHero == &actor) || !tellGuide(event)) return false;
    actor.removeLister();
    battle.jobs->lessons.hold();
    if (battle.skillBt(4)) battle.skillBt(4)->setEnabled(true);
    return true;
}

/// Between two actions the AI sometimes hesitates.
void hesitate(HeroClip& actor)
{
    // From 0 to 9. From 5 upwards the player's own partners pause unless they are dizzy; below
    // that, in a guide battle, a follower who can't act drops his target and runs the other way.
    int luck = int(chance() * 10);
    if (luck >= 5) {
        bool held = actor._isDizzy;
        if (actor._userId > 0 && !actor._isLeader && !held) actor.noActionTime(1);
    } else if (!actor.mayAct() && !actor._isLeader && Common::fight.kind == BattleKind::Guide) {
        actor._order = actor._scaleX > 0 ? Order::RunLeft : Order::RunRight;
        actor._target = nullptr;
    }
    // The random amount keeps actors from searching for targets in step with each other.
    actor._searchTimeNum -= luck;
    actor._oldWidth = actor._oldHeight = 0;
}

} // namespace

void HeroClip::endOfAction(bool entered)
{
    // An attack is measured by the rows of its list, other actions by the pictures of the clip.
    bool stepped = isAttack(_actionType) && _actionList;
    int shown = stepped ? _currentFrame : currentFrame();
    int last = (stepped ? int(_actionList->size()) : numFrames()) - 1;
    // The choice to chain on falls one frame before the last: with 10 rows, at index 8. A steered
    // actor doesn't choose here, but goes on if _isGoNextAction is already set.
    if (shown == last - 1) {
        if (!Common::battleWin->isSteered(*this)) goNextAction();
        if (_isGoNextAction) return continueChain();
    }
    if (shown >= last && !entered) finishAction(); // the last frame must be seen, too
}

void HeroClip::continueChain()
{
    _isGoNextAction = _isHiting = false;
    int following = _actionType + 1;
    // Past the limit the present action simply plays to its end. With a limit of 4, action 3 leads
    // on to 4, but 4 doesn't lead to 5.
    if (following > BattleFun::autoGoOnHitNum(_roleId, _isJumping)) return;
    _order = following;
    removeLister();
    changeAction(following);
}

// Stops the listening, then lets the guide hold the fight, and only after that picks the next
// action: a waiting one, else the jump for an actor in the air, else _backAction.
void HeroClip::finishAction()
{
    removeLister();
    _isHiting = false;
    if (_isInCombo) Common::battleWin->jobs->combo.partnerMoveEnded(*this);

    int ended = _actionType;
    bool isTaughtBlow = isOwn() && _isLeader && ended == guidedAction(); // not one that he had begun before
    if (isTaughtBlow && !Common::battleWin->isBattleOver() && tellGuide("blow") &&
        Common::battleWin->_firendSkillBt->visible()) {
        Common::battleWin->jobs->pauses.stopAll(); // until he calls his partners
        return;
    }
    if (ended == guidedAction() && pauseForGuide(*this, "ended")) return;
    if (_roleId == HeroClass::Assassin && ended == Attack_22) setY(groundY());

    if (_isHaveReadyOrder && !_backArr.empty() && _backArr[0] != ended) {
        _isHaveReadyOrder = false;
        // The list is emptied before changeAction() runs, so whatever that call may add to it is
        // kept. Only the first entry is used.
        changeAction(std::exchange(_backArr, {})[0]);
    }
    bool stays = _actionType == ended; // also if the waiting action was refused
    if (stays && _isAir) {
        _isJumping = true;
        changeAction(ActionType::Jump, 2);
        _jumpTimeNum = 0;
        _jumping = 30;
    } else if (stays && (isAttack(ended) || (ended == Stand && mayAct()))) {
        changeBossWeak();
        changeAction(_backAction);
    }
    if (_skillEffect) _skillEffect->setVisible(false);
    // Told a second time under another name, now that the next action has been chosen.
    pauseForGuide(*this, "rested");
    hesitate(*this);
}
