/*
 * Turns touches into jumps, basic attacks and skills, and takes the MP for them. touchEvent passes
 * an event on to the potions, the buttons and the jump area in that order. Skills start in
 * doDownSkillAction on a press or doUpSkillAction on a release; both end in play, which asks useMp
 * before it changes the fighter's action. Basic attacks go through doAttackAction and cost nothing
 * here. The held attack itself lives in Control, and this code clears its flag when the finger
 * lifts or slides away.
 */
#include "battle/controls/Casting.h"

#include "battle/Battle.h"
#include "battle/controls/BattleFun.h"
#include "battle/Jobs.h"
#include "data/Common.h"
#include "data/Inter.h"
#include "data/NewGuideSort.h"
#include "data/RoleObj.h"
#include "hud/MainUIWin.h"
#include "kestor/Kestor.h"
#include "kit/GuideRows.h"
#include "stage/actors/HeroClip.h"

namespace battle
{

using namespace ActionType;

// Depends on whether he is in the air right now: 14 in a jump, 6 or 7 on the ground for heroes.
static int chainEnd(const HeroClip& army) { return BattleFun::autoGoOnHitNum(army._roleId, army._isJumping); }

// Fingers -----------------------------------------------------------------------------------------------------------

void Casting::touchEvent(const TouchEvent& event)
{
    if (!_listens) return;
    // Comes before the checks for leader and pause, so a pressed potion gets its normal size back
    // even then.
    touchPotions(event);
    Ref<HeroClip> leader = _battle.steerableLeader();
    if (!leader || _battle.isPause()) return;
    // A hidden attack button means that the buttons have not been laid out for the leader's
    // current action yet.
    if (!_battle.skillBt(1)->visible()) BattleFun::changeButton(leader->_roleId, leader->_actionType);
    touchButtons(event, *leader);

    if (!leader->mayAct() || !_battle.isSteered(*leader)) return;
    const Touch* jump = event.touch(_battle._jumpBox, TouchPhase::Began);
    // The jump area lies under the skill buttons, so a press that hits one of them must not make
    // him jump as well.
    if (jump && !isOnSkill(*jump) && !leader->_isJumping && _battle.isOn()) leader->jump();
    // A finger that moves outside the attack button ends the held attack.
    for (const Touch& touch : event.touches)
        if (touch.phase == TouchPhase::Moved && !_battle.skillBt(1)->hits(touch.in(_battle.skillBt(1))))
            _battle.jobs->control._isGoOnAtk = false;
}

/// The jump area also gets the touches on a skill button that recovers.
bool Casting::isOnSkill(const Touch& touch) const
{
    for (int i = 2; i <= 5; ++i) {
        const MyButton& button = *_battle.skillBt(i);
        if (button.visible() && button.hits(touch.in(&button))) return true;
    }
    return false;
}

void Casting::touchPotions(const TouchEvent& event)
{
    constexpr double kPressed = 0.95;
    // The potion stays small until the next event that is not a fresh press on it.
    for (Node* potion : std::initializer_list<Node*>{_battle._hpImg, _battle._mpImg})
        potion->setScale(event.touch(potion, TouchPhase::Began) ? kPressed : 1);
}

void Casting::touchButtons(const TouchEvent& event, HeroClip& leader)
{
    SkillButton& attack = _battle.jobs->button(1);
    if (event.touch(attack.control(), TouchPhase::Began)) {
        // The attack button can also carry a skill. With a chain end of 6, action 4 goes on with
        // the basic attack, while action 8 is cast and paid for as a skill.
        if (attack._actionType > chainEnd(leader))
            doDownSkillAction(&leader, attack._actionType);
        else
            doAttackAction();
    }
    if (event.touch(attack.control(), TouchPhase::Ended)) _battle.jobs->control._isGoOnAtk = false;
    // Finds the lowest of the buttons 2 to 5 touched in this phase, so one event starts at most
    // one skill by press and one by release.
    auto touched = [&](TouchPhase phase) -> SkillButton* {
        for (int i = 2; i <= 5; ++i)
            if (event.touch(_battle.skillBt(i), phase)) return &_battle.jobs->button(i);
        return nullptr;
    };
    // Began is handled before Ended, so a tap that arrives in a single event still presses first
    // and releases second.
    if (SkillButton* button = touched(TouchPhase::Began)) doDownSkillAction(&leader, button->_actionType);
    if (SkillButton* button = touched(TouchPhase::Ended)) doUpSkillAction(&leader, button->_upActionType);
}

/// Without a target he aims at the nearest enemy.
void Casting::aim(HeroClip& mage) const
{
    if (mage._target) return;
    double nearest = std::numeric_limits<double>::max();
    for (HeroClip* foe : _battle._enemyArmyArr) {
        // Only the horizontal distance counts. With two enemies equally near, the first in the
        // list stays the target.
        double distance = std::abs(foe->x() - mage.x());
        if (foe->_isDead || !foe->visible() || foe->_isLooker || distance >= nearest) continue;
        nearest = distance;
        mage._target = foe;
    }
}

/// Lets the mage aim at the next fighter on that side, friend or foe.
void Casting::chooseTarget(bool left)
{
    HeroClip* leader = _battle._myHero.get();
    HeroClip* target = leader ? leader->_target.get() : nullptr;
    if (!target || leader->_roleId != HeroClass::Mage || leader->_actionType != Wait2) return;
    double nearest = std::numeric_limits<double>::max();
    for (HeroClip* army : _battle._allArmyArr) {
        // Positive on the chosen side: with the target at 500 and left set, a fighter at 400 gives
        // 100 and one at 600 gives -100, which is skipped. The target itself gives 0 and is
        // skipped too. If nobody is left, the target stays.
        double distance = (army->x() - target->x()) * (left ? -1 : 1);
        if (army->_isLooker || !army->visible() || distance <= 0 || distance >= nearest) continue;
        nearest = distance;
        leader->_target = army;
    }
}

// Blows and skills --------------------------------------------------------------------------------------------------

void Casting::doAttackAction()
{
    constexpr int kGoOnFrame = 5; ///< the attack chain can continue in the last frames of an attack
    Ref<HeroClip> leader = _battle._myHero.get();
    if (!leader || !leader->mayAct()) return;
    int now = leader->_actionType;
    bool lurks = now == Wait2 && leader->_roleId != HeroClass::Mage; // aims or hides, but can still attack
    if (now == Wait || now == Run || now == Jump || lurks) {
        // Only the first attack of a jump gets through: exchange sets the flag and returns its old
        // value.
        if (leader->_isJumping && std::exchange(leader->_isJumpAtkYet, true)) return;
        leader->changeAction(BattleFun::autoStartHitNum(leader->_roleId, leader->_isJumping));
    } else if (leader->_actionList && leader->_currentFrame > int(leader->_actionList->size()) - kGoOnFrame) {
        // In a list of 20 frames the chain goes on from frame 16. The size is cast to int because
        // an unsigned subtraction would wrap round for lists shorter than 5. In the air the chain
        // stops at its last action; on the ground goNextAction decides what follows.
        bool isLast = leader->_isJumping && now == chainEnd(*leader);
        if (!isLast) leader->goNextAction();
    }
}

void Casting::play(HeroClip& army, int action, bool isUsMp)
{
    // Free actions skip useMp altogether, and with it the check for a locked target.
    bool isFree = !isUsMp || Common::fight.kind == BattleKind::Guide;
    if (isFree || useMp(&army, action)) army.changeAction(action);
}

void Casting::doDownSkillAction(HeroClip* army, int action, bool isUsMp)
{
    HeroClip* leader = _battle._myHero.get();
    if (!leader) return;
    // Pressing the skill that is already running counts as a repetition, which SkillNum limits.
    if (leader->_actionType == action) {
        if (leader->_skillMaxNum > leader->skillRow(action)["SkillNum"].toInt()) return;
        ++leader->_skillMaxNum;
    }
    // A fighter in Wait2 is holding a skill and may go on with it even when mayAct says no.
    if (army->_actionType != Wait2 && !leader->mayAct()) return;
    play(*army, action, isUsMp);
}

void Casting::doUpSkillAction(HeroClip* army, int action, bool isUsMp)
{
    HeroClip* leader = _battle._myHero.get();
    // An _upActionType of 1 or less means that the button does nothing on release.
    if (!leader || action <= 1 || (army->_actionType != Wait2 && !leader->mayAct())) return;
    // Read before play, which may change the action.
    bool aims = army->_roleId == HeroClass::Mage && army->_actionType == Wait2;
    if (aims) aim(*army); // a short tap may begin and end in the same frame
    play(*army, action, isUsMp);
    // The skill was not started, for lack of MP or target, so he stops aiming instead of staying
    // in Wait2.
    if (aims && army->_actionType == Wait2) army->changeAction(Wait);
}

bool Casting::useMp(HeroClip* army, int action, bool isDecMp)
{
    Value skill = army->skillRow(action);
    // Checked before the cost, so a skill that needs a target fails without one even if it is
    // free.
    if (skill["IsLockTarget"].toBool() && !army->_target) return false;
    int cost = skill[isDecMp ? "DecMp" : "Mp"].toInt();
    if (cost == 0) return true;
    RoleObj* stored = army->storedHero();
    if (Common::newGuideSortId == NewGuideSort::Battle && (isLesson("skills") || !stored)) return true;
    // A stored hero must keep more than 0 MP: with 30 left a cost of 30 is refused, with 29 it is
    // paid.
    if (stored && stored->NowMp() - cost <= 0) {
        if (army->_isLeader) Common::gameMain->alertMessage(Inter::Common_NoEnoughMp);
        return false;
    }
    double left = std::max(army->nowMp() - cost, 0.0);
    // A repeated action is charged once, but with isDecMp each call takes its share.
    if (isDecMp || action != _beforAction) {
        army->setNowMp(left);
        _beforAction = action;
    }
    Common::mainUIWin->changeHpMp();
    if (!army->isOwn()) return left > 0;
    // With a maxMp of 500 this drinks as soon as fewer than 100 are left.
    if (army->_isLeader && Common::isAutoUseMp && army->nowMp() < army->maxMp * 0.2) _battle.jobs->potions.useMpItem();
    return true;
}

void Casting::recoverHpMp(int roleId)
{
    for (HeroClip* army : _battle._myArmyArr) {
        const RoleObj* stored = army->storedHero();
        // Fighters without a stored hero have nothing to copy from, and in a duel the values of
        // the fight must stay.
        if (!stored || army->_roleId != roleId || Common::fight->isDuel) continue;
        army->maxHp = stored->AllMaxHp(); // a new level raises them
        army->maxMp = stored->AllMaxMp();
        army->setNowHp(stored->NowHp());
        army->setNowMp(stored->NowMp());
    }
}

} // namespace battle
