/*
 * Decides once per frame what the fighters do whom the player doesn't steer, and moves the pet.
 * otherAction() sends the dead to die() and the others to live(). There the AI looks for a target,
 * obey() turns the order into a step or an action, keepInside() corrects the position, and fight()
 * picks the order for the next frame. _order is what a fighter is to do, _actionType what he is
 * doing now; obey() clears an order once its action has begun.
 */
#include "battle/fighters/Armies.h"

#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "data/Common.h"
#include "data/NewGuideSort.h"
#include "data/Rules.h"
#include "kestor/Kestor.h"
#include "kit/assets/PlayClip.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/assets/SoundAction.h"
#include "kit/assets/TextureCache.h"
#include "kit/GuideRows.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/HeroClip.h"
#include "windows/goals/NewGuide.h"

namespace battle
{

using namespace ActionType;

bool inReach(int side, double foot, double foe, double reach)
{
    // Multiplying by the side makes the distance positive in front of him. Facing left (-1) at 500
    // with a reach of 100, a foe at 420 is 80 ahead and counts; one at 520 is at -20 and doesn't.
    // A foe on the same spot counts, one exactly at the reach doesn't.
    double ahead = side * (foe - foot);
    return ahead >= 0 && ahead < reach;
}

// 12 gives no pause, and the distance from 12 counts in both directions: 7 and 17 both give 1000
// ms.
int pauseOf(int atkTrend) { return std::abs(12 - atkTrend) * 200; }

static void walk(HeroClip& army, int side, double seconds)
{
    army.run(side);
    // The speed is in px per sixtieth of a second, so a long frame covers more ground: speed 3
    // moves him 3 px in 1/60 s and 6 px in 1/30 s.
    army.setX(army.x() + side * army._roleSpeed * 60 * seconds);
}

static void stand(HeroClip& army)
{
    if (army._actionType != Wait) army.changeAction(Wait);
}

/// A fighter who was thrown into the air and has already begun another action falls down, faster with every frame.
static void fall(HeroClip& army)
{
    constexpr int kHangs = 6;
    constexpr double kGravity = 0.6;
    double ground = army.groundY() - army._distaneY;
    bool canFall = army._actionType == Wait || army._actionType == Run || army._actionType == Win;
    // y grows downwards, so a smaller y than the ground's means that he is in the air.
    if (!canFall || army.y() >= ground || army._buildSortId > 0 || army._isLooker) return;
    // He hangs for seven calls before he falls. If _floatTimeNum starts at 0, the first steps are
    // 0, 1, 1 and 2 px, as the fraction is cut off.
    if (army._floatNum > kHangs) army.setY(army.y() + int(kGravity * ++army._floatTimeNum));
    ++army._floatNum;
    if (army.y() < ground) return;
    army._floatNum = 0;
    // The last step may end below the ground. He has to stand on it exactly, because CombatAi
    // compares the two heights for equality before it lets him cast a skill.
    army.setY(ground);
}

void Armies::otherAction(double seconds)
{
    for (HeroClip* army : _battle._allArmyArr) {
        if (!army->visible()) continue;
        // A living fighter who can't act is frozen and skipped altogether, even in mid-air. The
        // dead go on, or they would never fade and leave the lists.
        if (!army->_isCanAction && !army->_isDead) {
            if (army->playing()) army->freeze();
            continue;
        }
        _battle.jobs->marks.follow(*army);
        fall(*army);
        // Marks and falls have been handled by now, so they continue even while no action is
        // allowed. In that case the dead go at once, without the fade and the loot of die().
        if (_battle.isAllowAction()) {
            army->_isDead ? die(*army) : live(*army, seconds);
        } else if (army->_isDead) {
            army->setAlpha(0);
            _battle.jobs->deaths.delArmy(army);
        } else if (!_battle.isUserControl(*army) && !Common::fight->isDuel) {
            stand(*army);
        }
    }
}

// The dead ----------------------------------------------------------------------------------------------------------

static void playDeathLight(const HeroClip& army)
{
    playClip(actorLayer(), TextureCache::getTextureByName("deadLight"),
             {double(army._centerX()), double(army._centerY())}, {.pivot = ClipStyle::Feet});
}

// Runs once per frame for the same fighter until he has faded, so what must happen once depends on
// his alpha.
void Armies::die(HeroClip& army)
{
    constexpr double kFade = 0.05;
    if (!army.isStepping() && !_battle.isTutorial()) army.addLister();
    _battle.jobs->marks.remove(&army, Mark::Chain);
    // Whoever is still floating isn't faded yet; that starts when _isFloating is cleared.
    if (army._isFloating) return;
    if (army.isOwn() && !army._isLeader) return _battle.jobs->deaths.delArmy(&army); // partners disappear at once
    // The alpha is 1 only before the first fade step, so the light plays once. The fade takes 20
    // calls of 0.05.
    if (army.alpha() == 1) playDeathLight(army);
    army.setAlpha(army.alpha() - kFade);
    // Repeated subtraction of 0.05 needn't end at exactly 0, hence the small tolerance.
    if (army.alpha() > 0.001) return;
    _battle.jobs->loot.drop(army);
    _battle.jobs->deaths.delArmy(&army);
}

// The living --------------------------------------------------------------------------------------------------------

/// In the first lesson the player has to walk the leader to an NPC. Returns true when he is there.
static bool isReachedByPupil(const HeroClip& army, const Battle& battle)
{
    return isLesson("walk") && army._isNpc && battle._myHero &&
           std::abs(army._centerX() - battle._myHero->_centerX()) < 20;
}

// The order of the steps matters: the search may set a target, obey() moves him, and only then are
// arrival and the edges checked against his new position.
void Armies::live(HeroClip& army, double seconds)
{
    if (isReachedByPupil(army, _battle)) {
        army.removeFromParent();
        if (Common::newGuideWin) army._isBoss = false;
        return void(tellGuide("met"));
    }
    if (army._isDizzy)
        _battle.jobs->marks.put(&army, Mark::Stars, effectStrip("headStar"));
    else
        _battle.jobs->marks.remove(&army, Mark::Stars);

    // A fighter who can't act may still be pushed about, so his position is checked nevertheless.
    if (!army.mayAct()) return keepInside(army);
    bool isLeader = _battle._myHero == &army;
    if (_battle.isSteered(army)) return;
    // While the leader walks to the next area, a search could give him a target and draw him off
    // his way.
    bool isOnWay = isLeader && army._autoMoveX != 0;
    if (!_battle.isBattleOver() && !isOnWay) _battle.jobs->combatAi.npcAISearch(&army);
    if (army.isTown() || (army.isHero() && army._isInCombo)) return;
    obey(army, seconds);
    // He moves in whole steps and could jump over the exact goal, so 30 px from it is near enough.
    if (army._autoMoveX != 0 && army._actionType == Run && std::abs(army.x() - army._autoMoveX) < 30) {
        army._autoMoveX = 0;
        army.changeAction(Wait);
    }
    keepInside(army);
    // Without a leader the camera follows the first of the player's fighters who is left.
    if (!_battle._myHero && army.isOwn() && _battle._myArmyArr.first() == &army)
        _battle.jobs->camera.mapMove(&army, seconds, false);
    // mayAct() is asked again because obey() may just have begun an action and a pause. An order
    // that it has used up is not replaced here.
    if (army.mayAct() && army._order != Order::NoOrder) fight(army);
}

void Armies::obey(HeroClip& army, double seconds)
{
    int order = army._order, now = army._actionType, side = army.heading();
    // In the air he can drift sideways, or, without a direction, begin one of the actions 10 to
    // 15. Another order stays in _order.
    if (now == Jump) {
        if (side) {
            army.face(side);
            army.setX(army.x() + side * army._roleSpeed * 60 * seconds);
        } else if (order >= Order::Action10 && order <= Order::Action15) {
            army._order = Order::NoOrder;
            army.changeAction(order);
        }
    } else if (now == Wait || now == Run || now == Down || now == Wait2) {
        if (side) return walk(army, side, seconds);
        if (order == Order::Wait) return stand(army);
        // Orders outside this range start nothing and are kept.
        if ((order < Order::Action3 || order > Order::Action30) && order != Order::Wait2) return;
        // The order's number is passed on as the action's number, so the two sets of constants
        // have to agree.
        army.changeAction(order);
        // Without this the same action would start anew as soon as the pause is over.
        army._order = Order::NoOrder;
        constexpr int kLeaderPause = 500;
        bool isMonster = army._userId < 1 && !army._isBoss;
        int pause = _battle._myHero == &army              ? kLeaderPause
                    : isMonster && Common::fight->isArena ? 0
                                                          : pauseOf(army._atkTrend);
        if (pause) army.noActionTime(pause);
    }
}

/// Where his foot may be.
static Range areaOf(const HeroClip& army, const Battle& battle)
{
    constexpr int kMargin = 150;
    // Both limits are for the foot, which is _px from the picture's left edge. With _minRoleX 0, a
    // width of 80 and _px 40 the left limit is 40.
    return {battle._minRoleX + int(army.width()) - army._px, battle._maxRoleX - kMargin};
}

double Armies::roomBehind(const HeroClip& army) const
{
    auto [left, right] = areaOf(army, _battle);
    // Facing right, his back is to the left edge: with the foot at 200 and the limit at 40 he has
    // 160 px. Outside the area the result is 0, not negative.
    return std::max(0.0, army.side() > 0 ? army.foot().x - left : right - army.foot().x);
}

/// Checks both sides, whatever way a foe faces: thrown out backwards, he would shoot from where nobody can reach him.
/// The player's fighters may run in, since some are behind when the area moves on to the next wave.
void Armies::keepInside(HeroClip& army) const
{
    constexpr int kStep = 60; ///< px; whoever is farther outside hasn't just left, but is behind
    auto [left, right] = areaOf(army, _battle);
    // `side` points into the area, `way` is how far he is outside. A fighter of the player 100 px
    // out is left to come in by himself; at 20 px he is left alone only if he faces inwards, else
    // he is put back on the edge. For a foe this is false at any distance.
    auto runsIn = [&](int side, int way) {
        if (!army.isOwn()) return false;
        if (way > kStep && army.heading() == -side) army._order = Order::Wait; // whom he was after has died
        return way > kStep || army.side() == side;
    };
    int x = army._centerX();
    if (x < left && !runsIn(1, left - x)) army.setCenterX(left);
    if (x > right && !runsIn(-1, x - right)) army.setCenterX(right);
}

/// What a fighter does about his target, or without one.
void Armies::fight(HeroClip& army)
{
    // The reference keeps the foe alive here, since _target is cleared below before the foe is
    // read again.
    Ref<HeroClip> foe = army._target.get();
    if (!foe) {
        if (army.isOwn() && !army._isLeader)
            _battle.jobs->partners.myTeamMoveTo(&army);
        else if (!army._isLeader)
            army._order = Order::Wait;
        return;
    }
    if (foe->_isDead) return;
    if (foe->alpha() <= 0.5 || foe->_roleId <= 0) {
        army._target = nullptr;
        if (foe->_roleId <= 0) return;
        auto luck = [] { return randomNumber(0, 5) > 2.5; }; // the foe is invisible: attack anyway or run off
        // The first draw decides whether he attacks; only if it fails does a second one choose the
        // direction.
        army._order = luck() ? +Order::Action3 : luck() ? +Order::RunLeft : +Order::RunRight;
        return;
    }
    double foot = army.foot().x, goal = foe->foot().x;
    if (!inReach(army._scaleX, foot, goal, army._atkArea)) {
        // Others keep the order that they have. An archer turns round if the foe is behind him,
        // and looks for a target again.
        if (army._roleId != HeroClass::Archer) return;
        if ((goal - foot) * army._scaleX <= 0) army.face(-army._scaleX);
        return _battle.jobs->combatAi.npcAISearch(&army);
    }
    if (foe->_actionType == Down) {
        army._order = Order::Wait;
        return;
    }
    bool isFree = army._actionType == Wait || army._actionType == Run || army._actionType == Wait2;
    // Only waiting or walking gives way to an attack; another order that is still pending must not
    // be overwritten.
    bool isIdle = army._order == Order::Wait || army.heading();
    // 0 means no attack, and the present order stays.
    if (int attack = isFree && isIdle ? chooseAttack(army) : 0) army._order = attack;
}

/// While the player learns to fight, ordinary enemies don't attack until the lesson about combos.
static bool isSpared()
{
    bool isLast = Common::newGuideSortId == NewGuideSort::Battle && (isLesson("combo") || isLesson("over"));
    return Common::fight.kind == BattleKind::Guide && !isLast;
}

int Armies::chooseAttack(const HeroClip& army) const
{
    if (army.isOwn()) return Order::Action3;
    if (army._isBoss) {
        // A boss without Action4 falls back to Action3, whatever the draw.
        bool isHeavy = randomNumber(0, 10) <= 5 && army.isHaveSkill(Order::Action4);
        return isHeavy ? Order::Action4 : Order::Action3;
    }
    if (isSpared()) return 0;
    return army.isHero() && Common::fight.kind == BattleKind::Arena ? 0 : +Order::Action3;
}

// The pet -----------------------------------------------------------------------------------------------------------

void Armies::myPetAction(double seconds)
{
    HeroClip *pet = _battle._myPet.get(), *leader = _battle._myHero.get();
    if (Common::gameMain->isSceneLoading() || !pet || !leader) return;
    constexpr int kThink = 15, kCast = 180;
    // The counter grows here, between the two tests: the pet looks for its leader on the first
    // call and on every 15th after it, but tries its skill only from the 180th call on.
    if (_petFrames++ % kThink == 0) followLeader(*pet, *leader);
    walkPet(*pet, seconds);
    if (pet->isHaveSkill(Attack_11) && _petFrames % kCast == 0 && !_battle._enemyArmyArr.empty()) tryPetSkill(*pet);

    bool isOnStage = pet->x() >= -50 && pet->x() <= 2048;
    if (isOnStage) return;
    // A pet that has left this range is put beside the leader and forgets its goal, or it would
    // run off again.
    pet->_autoMoveX = 0;
    pet->setX(leader->x());
    pet->_order = Order::Wait;
    pet->changeAction(Wait);
}

/// Moves it for one frame, the faster the farther it has to go.
void Armies::walkPet(HeroClip& pet, double seconds)
{
    int distance = pet._autoMoveX ? std::abs(pet._centerX() - pet._autoMoveX) : 0;
    // Beyond 150 px the speed grows by 0.1 per call, so the pet catches up with a leader who runs
    // away. From 101 to 150 px it is 6, from 71 to 100 px it is 3, and nearer it stays as it was.
    if (distance > 150)
        pet._roleSpeed += 0.1;
    else if (distance > 70)
        pet._roleSpeed = distance > 100 ? 6 : 3;
    if (int side = pet.heading())
        walk(pet, side, seconds);
    else if (pet._order == Order::Wait && pet._actionType == Run)
        pet.changeAction(Wait);
    bool isThere = pet.heading() * (pet._autoMoveX - pet.x()) < 10; // also past its goal, after a long frame
    if (pet._autoMoveX == 0 || pet._actionType != Run || !isThere) return;
    pet._autoMoveX = 0;
    // Only the order changes here; the next call sees it and ends the run.
    pet._order = Order::Wait;
}

/// Casts its skill, or makes that likelier for the next time.
void Armies::tryPetSkill(HeroClip& pet)
{
    constexpr int kAfterCast = 30, kGrowth = 15;
    bool casts = pet._skillRate > randomNumber(0, 101) && pet._actionType != Attack_11;
    if (!casts) {
        // The rate climbs from 30 to 105 in five misses, which is above any draw, so a pet can't
        // be unlucky for long. A try while the skill is still playing counts as a miss. If the
        // cast finds no prey, the rate stays.
        pet._skillRate += kGrowth;
    } else if (castPetSkill(pet)) {
        pet._skillRate = kAfterCast;
        pet._autoMoveX = 0;
    }
}

void Armies::followLeader(HeroClip& pet, const HeroClip& leader)
{
    constexpr int kBehind = 70, kNear = 80, kSpeed = 3;
    if (pet._autoMoveX != 0 || pet._actionType != Wait) return;
    Container& layer = *actorLayer();
    // Puts the pet second from the front; the lower limit of 0 is for a layer with a single child.
    layer.setIndex(&pet, std::max(layer.count() - 2, 0));
    int place = leader._centerX() - leader._scaleX * kBehind;
    // With the leader at 500 facing right, the place is 430, and a pet between 350 and 510 stays
    // where it is. Without this slack it would start for every small step of his.
    if (std::abs(pet._centerX() - place) <= kNear) return;
    pet._autoMoveX = place;
    pet._order = pet.x() > place ? Order::RunLeft : Order::RunRight;
    pet._roleSpeed = kSpeed;
}

bool Armies::castPetSkill(HeroClip& pet)
{
    enum { Blaster = 701, Healer = 702, LastBiter = 705 };
    if (pet._roleId == Blaster) {
        // The list still holds the targets of the last cast.
        pet._targets.clear();
        for (HeroClip* foe : _battle.foesOf(pet._camps)) pet._targets.push_back(foe);
    } else if (pet._roleId == Healer) {
        for (HeroClip* army : _battle._myArmyArr) {
            army->setNowHp(std::min(army->nowHp() + pet._atk, army->maxHp));
            _battle.jobs->signs.showEffect("eatHp", army->_centerX(), army->_centerY());
        }
        SoundAction::playSound("eatHpMp");
    } else if (pet._roleId > Healer && pet._roleId <= LastBiter) {
        HeroClip* prey = nullptr;
        // Takes the first foe in the list within reach, not the nearest. He may be on either side,
        // so the pet is turned to him below.
        for (HeroClip* foe : _battle._enemyArmyArr)
            if (!prey && std::abs(foe->x() - pet.x()) < pet._atkArea) prey = foe;
        if (!prey) return false;
        pet._target = prey;
        pet.face(prey->_centerX() < pet._centerX() ? -1 : 1);
    } else {
        return false;
    }
    pet.changeAction(Attack_11);
    return true;
}

} // namespace battle
