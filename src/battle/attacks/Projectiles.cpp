/*
 * Moves the projectiles each frame and finds out whom they hit. arrowMove() goes through Battle's
 * list, and fly() moves one projectile and tells whether it has ended. Ordinary ones are tested
 * against foes along their way by meets(), while falling ones do nothing until burst() turns their
 * explosion into the hit area. Both lead to arrowAction(), which leaves the damage to
 * Hits::strike().
 */
#include "battle/attacks/Projectiles.h"

#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "data/Game.h"
#include "kit/Visual.h"
#include "stage/actors/ArrowClip.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/HeroClip.h"
#include "stage/actors/SkillCache.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "stage/MapRender.h"

namespace battle
{

/// Projectiles that fall from the sky. They explode at a certain height and hit nobody before.
struct Fall {
    int kind;
    // y grows downwards, so the explosion is drawn below the height at which it is set off.
    double height, effectY;
};
constexpr Fall kFalls[] = {{ArrowType::MeteorShower, 260, 350}, {ArrowType::Rain, 150, 410}};

static const Fall* fallOf(const ArrowClip& arrow)
{
    for (const Fall& fall : kFalls)
        if (fall.kind == arrow._arrowType) return &fall;
    return nullptr;
}

static void move(ArrowClip& arrow, double seconds)
{
    // Speeds are per sixtieth of a second: at 0.05 s, `frames` is 3, and speed 10 in a straight
    // line gives 30.
    double frames = 60 * seconds, speed = arrow._speed, side = arrow._scaleX, turn = arrow.rotation();
    auto by = [&](double x, double y) { arrow.move(arrow.x() + x, arrow.y() + y); };
    switch (arrow._arrowType) {
    case ArrowType::Move:
        return by(speed * side * frames, 0);
    case ArrowType::Jump:
        // The phase advances by a fixed step per call, and its cosine makes the path wave up and
        // down.
        arrow._moveNum += 0.5;
        return by(speed * side, std::cos(arrow._moveNum) * speed * 1.6 * frames);
    case ArrowType::MeteorShower:
        return by(speed * arrow.scaleX(), speed);
    case ArrowType::Rain:
        return by(-speed * std::sin(turn), speed * std::cos(turn));
    case ArrowType::AngleMove:
        return by(speed * std::cos(turn) * side * frames, speed * std::sin(turn) * side * frames);
    }
}

static bool hasLeft(const ArrowClip& arrow)
{
    return arrow.x() < -350 || arrow.x() > 2300 || arrow.y() < -150 || arrow.y() > GpuStage::screen().bottom();
}

void Projectiles::arrowMove(double seconds)
{
    std::erase_if(_battle._arrowArr, [](const auto& arrow) { return arrow->disposed(); });
    for (const auto& entry : std::vector(_battle._arrowArr)) { // a copy, since projectiles may be removed in the loop
        // The strong reference keeps the projectile alive until skillObjAction() has run, even if
        // it has just been recycled.
        Ref<ArrowClip> arrow = entry.get();
        bool isOver = fly(*arrow, seconds);
        if (isOver) SkillCache::recycleArrow(arrow);
        arrow->skillObjAction();
    }
}

/// Returns true if the projectile has ended.
bool Projectiles::fly(ArrowClip& arrow, double seconds)
{
    // Taken before the move, so an ordinary projectile is tested where it was at the start of the
    // frame. For a falling one, the area of the explosion replaces it.
    Rect place = arrow.bounds(actorLayer());
    move(arrow, seconds);
    const Fall* fall = fallOf(arrow);
    if (fall) {
        if (arrow.y() <= fall->height) return false;
        burst(arrow);
        place = arrow._bombRec;
    } else if (hasLeft(arrow)) {
        return true;
    }
    HeroClip* shooter = arrow._heroMovie.get();
    // Without its shooter a projectile can't hurt anyone. A falling one has exploded by now and
    // ends, an ordinary one flies on until it leaves the area.
    if (!shooter) return fall;
    for (HeroClip* foe : _battle.foesOf(shooter->_camps)) {
        if (!Hits::isTarget(*foe) || (arrow._isAimed && !(arrow._target == foe)) ||
            !place.intersects(foe->bounds(actorLayer())))
            continue;
        // An explosion hits every foe it touches, so the loop goes on. An ordinary projectile
        // leaves it as soon as meets() says that it has ended.
        if (fall)
            arrowAction(arrow, *foe);
        else if (meets(arrow, *foe))
            return true;
    }
    return fall;
}

// Only for kinds listed in kFalls, since the result of fallOf() is used without a test.
void Projectiles::burst(ArrowClip& arrow)
{
    const Fall& fall = *fallOf(arrow);
    Clip* effect =
        Common::gpuStage->mainRender->addAtkEffect(arrow._bombEffect, arrow.x(), fall.effectY, arrow._bombSound);
    // Must come before the bounds are read, or the hit area wouldn't match the size of the
    // explosion shown.
    if (arrow._arrowType == ArrowType::Rain) effect->setScale(std::abs(arrow.scaleX()));
    arrow._bombRec = effect->bounds(actorLayer());
    arrow._isReadyHit = true;
    judderFight(Common::gpuStage->mapRender);
}

/// An ordinary projectile ends at its first hit; others fly through and hit each foe at most twice per volley. Returns
/// true if it ends here.
bool Projectiles::meets(ArrowClip& arrow, HeroClip& foe)
{
    if (!arrow._isHinder) {
        const std::string& key = arrow.hitKey();
        // A foe that has had its share of hits is ignored. An aimed projectile ends there, because
        // it has no one else to hit.
        if (foe.getArrowHitCount(key) >= ArrowClip::_maxHitCount) return arrow._isAimed;
        arrow.sethitArmyObj(foe._id);
        foe.setArrowHiCount(key);
        arrowAction(arrow, foe);
        return arrow._isAimed && foe.getArrowHitCount(key) >= ArrowClip::_maxHitCount;
    }
    arrowAction(arrow, foe);
    return true;
}

void Projectiles::arrowAction(ArrowClip& arrow, HeroClip& foe)
{
    // The shooter must still exist, which fly() has checked. The damage uses the skill row he has
    // at the moment of impact.
    HeroClip& shooter = *arrow._heroMovie.get();
    _battle.jobs->hits.strike({Blow::Arrow, shooter, shooter._skillObj, arrow._atkEffect, arrow._atkEffectSound,
                               arrow._atkEffectAngle, arrow._atkObjArr},
                              foe);
}

void Projectiles::clear()
{
    // The exchange empties the battle's list first, so the loop works on its own copy while the
    // projectiles are recycled.
    for (const auto& arrow : std::exchange(_battle._arrowArr, {})) SkillCache::recycleArrow(arrow);
}

void Projectiles::clearArmyHitCount(int id, const std::string& key)
{
    for (HeroClip* army : _battle._allArmyArr)
        if (army->_id == id) army->clearArrowHit(key);
}

} // namespace battle
