/*
 * Moves a thrown, jumping or pushed actor by one frame and ends that state on landing or at rest.
 * The speed is a strength divided by `_weight`, less a brake that grows with a counter of the time
 * in motion. Whoever starts a motion has to reset its counter, as the hit reaction does, or it
 * begins half spent. y grows downwards, so a rise is subtracted.
 */
#include "stage/actors/Motion.h"

#include "battle/Battle.h"
#include "data/Common.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/HeroClip.h"

constexpr int kHangSteps = 7; ///< frames for which a thrown actor stays where it is before it rises
constexpr int kMapMargin = 50;
constexpr double kBrake = 0.6; ///< px; a push gets slower by this in each frame on the ground

// The test also keeps a weight of 0 out of the division.
static double impulse(const HeroClip& actor, int strength)
{
    return actor._weight >= 1 ? double(strength) / actor._weight : 0;
}

void floatActor(HeroClip& actor, double seconds)
{
    actor._isNotAllowAction = true;
    if (actor._floatNum >= kHangSteps) {
        actor._floatTimeNum += 60 * seconds;
        // With `_floating` equal to the weight, the rise begins near 10 px and turns into a fall
        // once _floatTimeNum passes 16.7. A victim that is being hit is held where it is, unless
        // it is dead.
        if (!actor._isHiting || actor._isDead)
            actor.setY(actor.y() - (impulse(actor, actor._floating) * 10 - 0.6 * actor._floatTimeNum));
    }
    ++actor._floatNum;

    // Read before the change to Stand, which would hide how the actor was lying.
    bool lay = actor._actionType == ActionType::Down;
    bool hasAtlas = actorAtlas(actor._resName);
    if (actor._actionType != ActionType::Stand && hasAtlas) actor.changeAction(ActionType::Stand);

    // The ground line belongs to the present frame, so it is taken after the pose has changed.
    double ground = actor.groundY() - actor._distaneY;
    // A standing actor exactly on the line hasn't landed: it starts there and hangs for some
    // frames before it rises.
    if (lay ? actor.y() < ground : actor.y() <= ground) return;
    if (actor._distaneY > 0) actor._isNotAllowAction = false;
    actor._floatNum = 0;
    actor.setY(ground);
    actor._isFloating = actor._isJumping = false;
    if (!actor._isDizzy && hasAtlas) actor.changeAction(ActionType::Down);
    actor.downAction();
}

void jumpActor(HeroClip& actor, double seconds)
{
    bool hangs = ActionType::isAttack(actor._actionType);
    // An attack holds the jumper at its height. Afterwards it goes on from 25, where a jump with
    // `_jumping` equal to the weight is already falling: 11 - 0.55 * 26 = -3.3 px at 60 frames a
    // second.
    actor._jumpTimeNum = hangs ? 25 : actor._jumpTimeNum + 60 * seconds;
    double rise = hangs ? 0 : (impulse(actor, actor._jumping) * 11 - 0.55 * actor._jumpTimeNum) * 60 * seconds;
    // The picture follows the speed. Between 0 and -2 the last one stays.
    if (rise > 0)
        actor.playFrame(0);
    else if (rise > -3 && rise < -2)
        actor.playFrame(1);
    else if (rise > -4 && rise < -3)
        actor.playFrame(2);
    else if (rise < -4 && actor._actionType == ActionType::Jump)
        actor.playFrame(3);

    actor.setY(actor.y() - rise);
    if (actor.y() <= actor.groundY()) return;
    actor.setY(actor.groundY());
    actor._isJumping = actor._isJumpAtkYet = false;
    actor.changeAction(ActionType::Wait);
}

// Needs a running battle, whose map limits it reads without a check.
void pushActor(HeroClip& actor, double seconds)
{
    const Battle& battle = *Common::battleWin.get();
    ++actor._backTimeNum;
    // An impulse of 2 gives 10 - 0.6 * n, which is below 0 in the 17th frame and ends the push. In
    // the air the brake has a fifth of its strength.
    double speed = impulse(actor, actor._backing) * 5 - kBrake * actor._backTimeNum * (actor._isFloating ? 0.2 : 1);
    speed = std::max(speed, -kBrake); // landing stops him, but doesn't throw him back
    double frames = battle.isBattleOver() ? 1 : 60 * seconds;
    double left = battle._minMapX + actor._width;
    // A right-facing actor extends to the right of x, so its width is kept free there; a mirrored
    // one extends to the left.
    double right = battle._maxMapX - kMapMargin - (actor._scaleX > 0 ? actor._width : 0);
    double from = actor.x(), x = from + actor._backDir * speed * actor._backingDir * frames;
    // The area may have moved on without him: then he isn't pushed farther out, but he doesn't leap in either.
    actor.setX(std::clamp(x, std::min(left, from), std::max(right, from)));

    if (speed * actor._backingDir < 0) actor._backingDir = 0;
    if (actor._backingDir == 0) actor._isBacking = false;
}
