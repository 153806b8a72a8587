/*
 * Turns one row of an action into what it causes: the values of the hit, the picture bound to the
 * actor, and its effects or projectiles. For each frame enterFrame() sets the hit first, then the
 * bound picture, and calls spawn() last. spawn() makes either one projectile, one effect for each
 * target, or a single effect. Projectiles are listed in the battle's _arrowArr and effects in the
 * actor's own _skillArr, while the bound picture is a single clip that the actor reuses.
 */
#include "stage/actors/Spawns.h"

#include "battle/Battle.h"
#include "data/Rules.h"
#include "stage/actors/ActionRows.h"
#include "stage/actors/ArrowClip.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/HeroClip.h"
#include "stage/actors/SkillCache.h"

#include <cmath>
#include <numbers>

constexpr double kDegree = std::numbers::pi / 180;

// Without a skill record MinHit, Atk, MAtk and IsLockTarget keep what an earlier hit put there;
// the values from the frame are replaced each time.
void defineHit(SkillObj& hit, const ActionRow& row, const Value& skill)
{
    if (skill.isRecord()) {
        hit.MinHit = skill["BaseAtk"].toInt();
        // The table holds the bonus in percent: an AtkPer of 50 gives (50 + 100) * 0.01 = 1.5. The
        // frame's own atkPer below is a plain share, so 50 gives 0.5.
        hit.Atk = (skill["AtkPer"].toReal() + 100) * 0.01;
        hit.MAtk = (skill["MAtkPer"].toReal() + 100) * 0.01;
        hit.IsLockTarget = skill["IsLockTarget"].toInt() == 1;
    }
    hit.AtkPer = row.atkPer * 0.01;
    hit.HitBack = row.hitBack;
    hit.HitFloat = row.hitFloat;
    hit.HitHeight = row.hitHeight;
    hit.HitStand = row.hitStand;
    hit.HitLeft = row.hitLeft;
    hit.HitRight = row.hitRight;
    hit.IsHitDown = row.isHitDown;
    hit.IsJudder = row.isJudder;
    hit.SkillId = row.skillId;
    hit.DizzyRate = row.dizzyRate;
    hit.DizzyTime = row.dizzyTime;
}

void showBoundEffect(HeroClip& actor, const ActionRow& row)
{
    std::string atlas = skillAtlasName(actor);
    // Numbers up to 1 mean that the frame has no picture. An existing clip is then only hidden,
    // ready for a later frame.
    Ref<Texture> picture = row.picId1 > 1 ? SkillCache::getBindSkillTexture(atlas, row.picId1) : nullptr;
    if (!picture) {
        if (actor._skillEffect) actor._skillEffect->setVisible(false);
        return;
    }
    if (!actor._skillEffect) {
        actor._skillEffect = make<SkillClip>(atlas, std::to_string(row.picId1), picture);
        actorLayer()->add(actor._skillEffect);
    }
    SkillClip& effect = *actor._skillEffect;
    effect._scaleX = actor._scaleX;
    effect.setTexture(picture);
    effect.fitPicture();
    effect._camps = actor._camps;
    effect._heroMovie = &actor;
    // Kept because stepFrames() moves the picture with these offsets whenever it shifts the actor
    // within a frame.
    actor._bindEffectX = row.moveX1;
    actor._bindEffectY = row.moveY1;
    effect.move(actor.x() + row.moveX1 * actor._scaleX, actor.y() + row.moveY1);
    effect.setVisible(true);
}

/// Puts a projectile where its flight begins, depending on its type.
static void launch(ArrowClip& arrow, HeroClip& actor, const ActionRow& effect)
{
    int side = actor.side();
    // The usual start, measured from the actor's centre towards the side it faces. The types that
    // fall from above replace it below.
    Point hand{double(actor._centerX() + side * effect.moveX), actor.y() + effect.moveY};
    arrow._isReadyHit = true;
    switch (arrow._arrowType) {
    case ArrowType::MeteorShower:
        // Unlike the other types, the two that start overhead are not ready to hit at launch.
        arrow._isReadyHit = false;
        arrow._scaleX = side;
        // Spread around the actor: at x = 1000 the start lies between 300 and 1300.
        hand = {actor.x() - 700 + randomNumber(0, 1000), randomNumber(-300, -169)}; // on either side
        break;
    case ArrowType::Rain:
        arrow._isReadyHit = false;
        arrow._scaleX = 1;
        hand = {actor._centerX() + side * randomNumber(300, 400), randomNumber(-350, -249)};
        arrow.setRotation(randomNumber(-10, 10) * kDegree);
        break;
    case ArrowType::Jump:
        // Works on the speed that shoot() has already entered, so that must be set before the
        // launch.
        arrow._speed *= 0.8;
        break;
    case ArrowType::AngleMove:
        arrow._target = actor._target;
        arrow._isAimed = arrow._target.get();
        // The angle runs from the start to the target's centre. For an actor facing left half a
        // turn is added, since the picture is mirrored: a target straight to the left gives pi +
        // pi, a full turn, so the picture stays level. Without a target the arrow isn't rotated.
        if (arrow._isAimed)
            arrow.setRotation(std::atan2(arrow._target->_centerY() - hand.y, arrow._target->_centerX() - hand.x) +
                              (side < 0 ? std::numbers::pi : 0));
        break;
    }
    arrow.setScale(arrow._arrowType == ArrowType::Rain ? 0.8 : 1);
    arrow.move(hand.x, hand.y);
}

static void shoot(HeroClip& actor, const ActionRow& row)
{
    Ref<ArrowClip> arrow = SkillCache::getArrow(skillAtlasName(actor), row.ef, &actor);
    if (!arrow) return;
    // The action's row gives the type and speed of the arrow, while the first row of the effect
    // gives its start and what is seen and heard when it hits.
    const ActionRow& effect = effectRows(row.ef)[0];
    arrow->_isHinder = row.isHinder;
    arrow->_scaleX = actor._scaleX;
    arrow->_arrowType = row.arrowSort;
    arrow->_speed = row.arrowSpeed;
    arrow->_atkEffect = effect.kf;
    arrow->_atkEffectSound = effect.bearSound;
    arrow->_atkEffectAngle = effect.kfAngle;
    arrow->_bombEffect = effect.bf;
    arrow->_bombSound = effect.bombSound;
    // Comes after the fields above, because launch() reads the type and may change the scale and
    // speed.
    launch(*arrow, actor, effect);
    Common::battleWin->_arrowArr.push_back(arrow.get());
}

/// Sets an effect on its target, or in front of the actor.
static void cast(HeroClip& actor, const ActionRow& row, HeroClip* target, bool isSync)
{
    Ref<SkillClip> clip = SkillCache::getSkill(skillAtlasName(actor), row.ef);
    if (!clip) {
        actor._isNeedChange = false; // nothing else would end the channelling
        return;
    }
    const ActionRow& effect = effectRows(row.ef)[0];
    clip->_actionType = actor._actionType;
    clip->_isHinder = row.isHinder;
    clip->_isSync = isSync;
    clip->_camps = actor._camps;
    clip->_heroMovie = &actor;
    clip->_target = target;
    // Records whether there was a target at the start, separately from the target itself.
    clip->_isAimed = target;
    // An effect on a target is not mirrored with the actor who casts it.
    clip->_scaleX = target ? 1 : actor._scaleX;
    clip->fitPicture();

    double turn = 0;
    if (effect.skillAngle != 0) {
        // The angle is mirrored with the actor: 30 stays 30 if its scale is negative and becomes
        // 330 otherwise.
        turn = (actor._scaleX < 0 ? effect.skillAngle : 360 - effect.skillAngle) * kDegree;
        clip->setPivot(clip->_width / 2.0, clip->_height / 2.0);
        clip->setRotation(turn);
    }
    // The last term of each line makes up for the pivot in the middle of the clip. With a pivot of
    // (40, 30), a turn of 90 degrees and a scale of 1 it adds about 0 to x and 30 to y.
    clip->move(actor.x() + actor.side() * (effect.moveX - effect.px) + clip->pivotX() * std::cos(turn) * clip->_scaleX,
               actor.y() + effect.moveY - effect.py + clip->pivotY() * std::sin(turn) * clip->_scaleX);
    clip->followTarget();
    actor._skillArr.push_back(clip);
}

void spawn(HeroClip& actor, const ActionRow& row)
{
    if (row.isArrow) return shoot(actor, row);
    if (row.actionSkillType == ActionSkillType::MultiTarget) {
        // Goes through a copy, so the loop doesn't depend on _targets staying unchanged while
        // effects are made. Empty entries are skipped.
        for (const auto& target : std::vector(actor._targets))
            if (target) cast(actor, row, target.get(), false);
    } else {
        Value skill = actor.skillRow(actor._actionType);
        bool locks = skill["IsLockTarget"].toInt() == 1;
        cast(actor, row, locks ? actor._target.get() : nullptr, skill["IsSync"].toInt() == 1);
    }
    Container* layer = actorLayer();
    // Puts the bound picture directly after the actor in the layer. Rows with an arrow return
    // before this and leave the order alone.
    if (actor._skillEffect) layer->setIndex(actor._skillEffect, layer->indexOf(&actor) + 1);
}
