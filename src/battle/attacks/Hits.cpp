/*
 * Turns attack frames into hits. attackAction() and skillAction() pick the foes inside the hit box
 * and pass each one to strike(), which projectiles use as well. strike() takes the HP, handles
 * deaths and hate, and then calls reward() for the leader's gains and count() for the numbers on
 * screen. The combo counter lives in Battle: count() raises it, and step() resets it after a pause
 * without hits. The rest draws after-images and pulls foes towards a point.
 */
#include "battle/attacks/Hits.h"

#include "battle/attacks/Damage.h"
#include "battle/Battle.h"
#include "battle/controls/BattleFun.h"
#include "battle/Jobs.h"
#include "data/Common.h"
#include "data/RoleObj.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "kit/Visual.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/HeroClip.h"
#include "stage/actors/SkillClip.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "stage/MapRender.h"
#include "windows/adventure/ChapterTaskTip.h"

/// Objects that lie in fights and in the gold run.
namespace BuildSort
{
enum : int {
    GameMoney = 1,
    Bomb1 = 2,
    Bomb2 = 3,
    Money = 4,
    Missile = 6,
    Wall = 7,
    SpeedBuff = 99,
    PowerUp = 99,
    Bomb3 = 99,
};
}

namespace battle
{

using namespace ActionType;

constexpr int kComboEnds = 100; ///< frames without a hit until the combo ends
constexpr double kHandsStop = 0.07, kSkillStop = 0.05;

// Relies on Attack_3 to Attack_7 being consecutive values in the action enum.
static bool isChain(int action) { return action >= Attack_3 && action <= Attack_7; }
static bool isCast(const HeroClip& army, int roleId, int action)
{
    return army._roleId == roleId && army._actionType == action;
}

bool Hits::isTarget(const HeroClip& army)
{
    // PowerUp and Bomb3 share the value of SpeedBuff, so this test excludes them too.
    bool isPickUp = army._buildSortId == BuildSort::GameMoney || army._buildSortId == BuildSort::SpeedBuff;
    // Whoever is even slightly faded can't be hit, because alpha must be exactly 1.
    return !isPickUp && !army._isDead && army.alpha() == 1 && !army._isLooker && army.visible();
}

// Blows ------------------------------------------------------------------------------------------------------------

void Hits::attackAction(HeroClip* army)
{
    // The flag is set below by the first foe hit, so further calls do nothing until it is cleared.
    // An attack that misses leaves it unset and may still hit in a later call.
    if (army->_isHiting) return;
    const SkillObj& hit = army->_skillObj;
    Blow blow{Blow::Hands,           *army,           hit, army->_atkEffect, army->_atkEffectSound,
              army->_atkEffectAngle, army->_atkObjArr};
    for (HeroClip* foe : _battle.foesOf(army->_camps)) {
        // Foes lying on the ground are passed over unless this frame's row has IsHitDown.
        if (!isTarget(*foe) || (foe->_actionType == Down && !hit.IsHitDown)) continue;
        if (!inHitBox(hit, army->side(), army->foot(), foe->foot())) continue;
        army->_isHiting = true;
        strike(blow, *foe);
    }
    // Called even if nobody was hit, so a lasting skill can start with an empty list of victims.
    _battle.jobs->lastingSkills.begin(LastingSkills::From::Hands, *army, army->_actionType, army->_currentFrame,
                                      army->_atkObjArr);

    // Counted before attackObjAction() runs, so that the pause below doesn't depend on what that
    // call does with the list.
    int hits = int(army->_atkObjArr.size());
    army->attackObjAction();
    if (army->_userId > 0 && !army->_isJumping) {
        int ahead = army->_scaleX > 0 ? Order::RunRight : Order::RunLeft;
        // An order to run the way he faces doubles the slide, waiting keeps it, and any other
        // order halves it. With _slideSpeed 10 and _scaleX 1 he moves 20, 10 or 5.
        double share = army->_order == ahead ? 2 : army->_order == Order::Wait ? 1 : 0.5;
        army->setX(army->x() + army->_scaleX * army->_slideSpeed * share);
    }
    if (hit.IsJudder) judderFight(Common::gpuStage->mapRender);
    if (hits) stop(*army, hitStop(kHandsStop, hits, army->_isAir || army->_isJumping));
}

void Hits::skillAction(SkillClip* clip, HeroClip* owner)
{
    Blow blow{Blow::Skill,           *owner,          clip->_skillObj, clip->_atkEffect, clip->_atkEffectSound,
              clip->_atkEffectAngle, clip->_atkObjArr};
    auto distance = [&](const HeroClip& foe) { return std::abs(clip->x() - foe.x()); };
    std::vector<HeroClip*> foes;
    if (!clip->_isHiting) {
        // An aimed effect considers its target alone and skips the hit box test below. The target
        // may be gone, and the null is then removed with those who can't be hit.
        if (clip->_isAimed)
            foes = {clip->_target.get()};
        else
            for (HeroClip* foe : _battle.foesOf(clip->_camps)) foes.push_back(foe);
        std::erase_if(foes, [](HeroClip* foe) { return !foe || !isTarget(*foe); });
        // An effect with _isHinder hits one foe at most. The nearest is chosen before the hit box
        // is tested.
        if (clip->_isHinder && foes.size() > 1)
            foes = {*std::ranges::min_element(foes, {}, [&](HeroClip* foe) { return distance(*foe); })};
    }
    // The offset _px is mirrored with the direction of the effect, so the hit box stays in front
    // of it.
    Point place{clip->x() + clip->_scaleX * clip->_px, clip->y() + clip->_py};
    for (HeroClip* foe : foes) {
        if (!clip->_isAimed && !inHitBox(clip->_skillObj, clip->_scaleX, place, foe->foot())) continue;
        clip->_isHiting = true;
        strike(blow, *foe);
    }
    _battle.jobs->lastingSkills.begin(LastingSkills::From::Skill, *owner, clip->_actionType, clip->_currentFrame,
                                      clip->_atkObjArr);

    int hits = int(clip->_atkObjArr.size());
    clip->skillObjAction();
    if (!hits) return;
    int pause = hitStop(kSkillStop, hits, owner->_isAir || owner->_isJumping);
    // The effect is set back by the same time as its owner, so that both stay in step.
    clip->_passTime -= pause;
    stop(*owner, pause);
    if (clip->_skillObj.IsJudder) judderFight(Common::gpuStage->mapRender);
    if (clip->_isHinder) clip->clearMovie(true);
}

/// A fighter stands still for a moment after hitting somebody.
void Hits::stop(HeroClip& army, int ms)
{
    army._passTime -= ms;
    army._noMoveTime = ms;
    if (_battle._myHero == &army || _battle.jobs->combo.isUnderWay) showCombo();
}

void Hits::strike(const Blow& blow, HeroClip& foe)
{
    HeroClip& army = blow.attacker;
    // Blow holds a reference to the attacker's list, so this fills the original although the blow
    // is const.
    blow.victims.push_back(&foe);
    // A hit normally breaks the ice and lets the foe act again. Skill effects of the Archer, or of
    // a fighter in Attack_36, leave it on, or they would undo the freezing they cause.
    bool freezes = blow.kind == Blow::Skill && (army._roleId == HeroClass::Archer || army._actionType == Attack_36);
    if (!freezes && _battle.jobs->marks.remove(&foe, Mark::Ice)) foe._isNotAllowAction = false;
    Common::gpuStage->mainRender->addAtkEffect(blow.spark, foe._centerX(), foe._centerY(), blow.sound, 12, blow.angle);

    double factor = critFactor(army, chance());
    int damage = damageOf(army, foe, blow.hit, factor, Spread::draw());
    // count() raises _nowHitNum only further down, hence the + 1: with 29 hits so far, this is the
    // 30th and already earns the 1 percent bonus.
    if (army.isOwn() && army._isLeader) damage = comboDamage(_battle._nowHitNum + 1, damage);
    foe.setNowHp(foe.nowHp() - damage);
    if (foe.nowHp() <= 0) _battle.jobs->deaths.killArmy(&army, &foe);
    // Hate is recorded for computer-controlled foes that aren't pets, and only if they have a
    // record of this attacker.
    if (!_battle.isUserControl(foe) && !foe._isPet)
        if (AIObj* record = foe.selectObj(&army)) record->_hate += damage;

    if (_battle._myHero == &army) reward(blow, damage);
    if (blow.kind == Blow::Hands && isCast(army, HeroClass::Assassin, Attack_33)) army._isAirKick = true;
    if (army.isOwn() && blow.kind != Blow::Arrow) foe.changeBossDiz();
    if (_battle.isOwnSide(army._camps)) count(blow, foe, damage, factor > 1); // includes hired partners
    if (foe.isOwn()) Common::mainUIWin->changeHpMp();
}

/// What the leader gains from a hit: after-image, HP, MP, combo points.
void Hits::reward(const Blow& blow, int damage)
{
    HeroClip& leader = blow.attacker;
    int action = leader._actionType, roleId = leader._roleId;
    if (blow.kind != Blow::Arrow) addShadow(leader);
    // Half of the damage, rounded down, comes back as HP, but never beyond maxHp. Only the chain
    // attacks struck by hand can do this.
    if (blow.kind == Blow::Hands && isChain(action) && chance() < Common::forceSuckHp)
        leader.setNowHp(std::min(leader.nowHp() + damage / 2, leader.maxHp));
    // For casters a hit by a skill effect counts like a blow by hand, while projectiles give no MP
    // to anyone.
    bool givesMp = blow.kind == Blow::Hands || (blow.kind == Blow::Skill && HeroClass::isCaster(roleId));
    if (givesMp && isChain(action) && Common::forceAttackAddMp > 0)
        leader.setNowMp(std::min<double>(leader.nowMp() + Common::forceAttackAddMp, leader.maxMp));
    bool isPlain = action <= BattleFun::autoGoOnHitNum(roleId, leader._isJumping);
    if (action > Run && action != Jump && action != Wait2) Common::mainUIWin->jobs->gauge.changeSp(isPlain ? 2 : 10);
}

/// Shows the hits of the player's side: numbers, combo, and the target's HP.
void Hits::count(const Blow& blow, const HeroClip& foe, int damage, bool isCritical)
{
    HeroClip& army = blow.attacker;
    RoleObj* stored = army.storedHero();
    // The exchange clears the flag with the first hit by hand, so several foes hit by one attack
    // restore the 2 percent of MP only once. It is cleared even if there is no stored hero.
    if (blow.kind == Blow::Hands && std::exchange(army._isAddMp, false) && stored) {
        stored->setNowMp(stored->NowMp() + stored->AllMaxMp() * 0.02);
        Common::mainUIWin->changeHpMp();
    }
    // While a special attack with partners is under way, their hits add to the same counter as the
    // leader's.
    if (_battle._myHero == &army || _battle.jobs->combo.isUnderWay) {
        Common::gpuStage->mainRender->loadHitLab(int(foe.foot().x + chance() * 30), int(foe.y() - chance() * 80),
                                                 damage, isCritical ? NumSprite::Critical : NumSprite::Damage);
        ++_battle._nowHitNum;
        _idleFrames = 0;
        _battle._maxHitNum = std::max(_battle._maxHitNum, _battle._nowHitNum);
        // Projectiles don't pass through stop(), which shows the combo for the other two kinds of
        // blow.
        if (blow.kind == Blow::Arrow) showCombo();
    }
    // strike() has already lowered the HP, so the damage is added back to give the bar its
    // starting value.
    _battle.jobs->bars.add({foe._lv, foe._name, foe.nowHp() + damage, foe.nowHp(), foe.maxHp, foe._isBoss, foe._roleId,
                            foe._haveGameMoney, foe._buffPic});
}

// The combo ---------------------------------------------------------------------------------------------------------

void Hits::showCombo() const
{
    constexpr int kY = 100;
    if (_battle.jobs->signs.pointsOn()) return; // both are shown at the same place
    MainRender& root = *Common::gpuStage->mainRender;
    root.loadHitLab(Common::screenWidth - root._movieSprite->x(), kY, _battle._nowHitNum, NumSprite::Combo);
}

void Hits::tellCombo() const
{
    if (Common::series == Series::Elite) ChapterTaskTip::instance().submitHitCount(_battle._nowHitNum);
}

void Hits::step()
{
    constexpr double kFade = 0.07;
    // Compared with == because the count keeps rising during a long pause. The combo is thus ended
    // and reported once, and not in every later frame.
    if (++_idleFrames == kComboEnds) {
        Common::gpuStage->mainRender->hideHitFont();
        tellCombo();
        _battle._nowHitNum = 0;
    }
    // At 0.07 per frame, a shadow that starts at full alpha is gone after 15 frames.
    for (const auto& shadow : _shadows) shadow->setAlpha(shadow->alpha() - kFade);
    std::erase_if(_shadows, [](const auto& shadow) {
        if (shadow->alpha() > 0) return false;
        shadow->removeFromParent(true);
        return true;
    });
}

void Hits::clear()
{
    for (const auto& shadow : std::exchange(_shadows, {})) shadow->removeFromParent(true);
    _battle._nowHitNum = 0;
}

/// A copy of the frame that a fighter currently shows.
static Ref<Image> imageOf(const HeroClip& army, Point at)
{
    auto image = make<Image>(army.texture());
    image->setTouchable(false);
    // A fighter's frames are all stretched to the size of the first one.
    Rect first = army.localBounds(), shown = image->localBounds();
    // The bounds are compared to undo the difference in frame size: if the first frame is 100 wide
    // and the shown one 80, the copy is scaled by 1.25 to match the fighter.
    image->setScaleX(army.scaleX() * first.width / shown.width);
    image->setScaleY(army.scaleY() * first.height / shown.height);
    image->move(at.x, at.y);
    // Index 0 puts the copy behind everything else in the layer.
    actorLayer()->addAt(image, 0);
    return image;
}

constexpr int kBehind = 20;

void Hits::addShadow(const HeroClip& army)
{
    if (!_battle.isTutorial()) _shadows.push_back(imageOf(army, {army.x() - army._scaleX * kBehind, army.y()}));
}

// Unlike the shadows of addShadow(), this one isn't kept in _shadows. It grows and fades by its
// own tween, which also removes it, so step() and clear() don't touch it.
void Hits::addBigShadow(HeroClip* army)
{
    constexpr double kGrowth = 2.5;
    Ref<Image> image = imageOf(*army, {double(army->_centerX() - army->_scaleX * kBehind), army->foot().y});
    // With the pivot at the bottom centre, the image grows upwards and sideways from the feet.
    image->setPivot(image->localBounds().width / 2, image->localBounds().height);
    image->setName("Shadow" + std::to_string(army->_roleId));
    tween(image, 0.6)
        ->to(Prop::scaleX, image->scaleX() * kGrowth)
        ->to(Prop::scaleY, image->scaleY() * kGrowth)
        ->to(Prop::alpha, 0)
        ->onComplete([image = image.get()] { image->removeFromParent(true); });
}

// Pulls -------------------------------------------------------------------------------------------------------------

/// Pulls a foe towards `to` for one frame. He stops when near enough, and isn't pulled if too far away.
static void pull(HeroClip& foe, double to, double nearest, double farthest, double force)
{
    constexpr int kHold = 300; ///< ms until he can move again by himself
    double way = to - foe._centerX(), distance = std::abs(way);
    // The weight is tested first, so the division below never sees zero.
    if (foe._weight < 1 || distance > farthest || distance < nearest) {
        foe._vSpeed = 0;
        if (distance < nearest) foe.changeAction(Wait);
        return;
    }
    // The speed builds up from frame to frame until the pull stops: force 50 on weight 10 moves
    // the foe by 5, then 10, then 15.
    foe._vSpeed += force / foe._weight;
    // Capped at the remaining distance, so that he can't shoot past the centre and swing back.
    foe.setX(foe.x() + std::copysign(std::min(foe._vSpeed, distance), way));
    foe.changeAction(Stand);
    foe.noActionTime(kHold);
}

// Returns just the target if there is one, otherwise all foes of the camp. Either way, those who
// are floating, dead, hidden or looking on are dropped.
std::vector<HeroClip*> Hits::pulled(const Weak<HeroClip>& target, int camps) const
{
    std::vector<HeroClip*> foes;
    if (target)
        foes = {target.get()};
    else
        for (HeroClip* foe : _battle.foesOf(camps)) foes.push_back(foe);
    std::erase_if(foes,
                  [](HeroClip* foe) { return foe->_isLooker || foe->_isFloating || foe->_isDead || !foe->visible(); });
    return foes;
}

void Hits::blackHoleAction(SkillClip* clip)
{
    constexpr double kShare = 0.5;
    // _px serves twice: as the offset of the centre from the effect, and as the distance at which
    // a foe is near enough.
    for (HeroClip* foe : pulled(clip->_target, clip->_camps))
        pull(*foe, clip->x() + clip->_px * clip->_scaleX, clip->_px, 270, clip->_skillWeight * kShare);
}

void Hits::blackHoleAction2(HeroClip* army, double k)
{
    double centre = army->foot().x;
    for (HeroClip* foe : pulled(army->_target, army->_camps)) {
        bool isAhead = (foe->_centerX() - centre) * army->_scaleX > 0;
        // Foes behind him are included only within _px. There pull() no longer moves them but
        // brings them to a halt, as it does with those who have arrived in front.
        if (isAhead || std::abs(foe->_centerX() - centre) < army->_px)
            pull(*foe, centre, army->_px, 470, army->_width * k);
    }
}

void Hits::reSetPos(int camps)
{
    for (HeroClip* foe : _battle.foesOf(camps)) {
        // The dead and the dizzy keep their action, but the block on acting is lifted for
        // everybody.
        if (!foe->_isDead && !foe->_isDizzy) foe->changeAction(Wait);
        foe->_isNotAllowAction = false;
    }
}

} // namespace battle
