#pragma once

#include "platform/display/Texture.h"

namespace ActionSkillType
{
enum : int {
    MultiTarget = 1,
};
}

/// One frame of an action or an effect: its picture, how long it is shown, and what it moves, hits and spawns.
struct ActionRow {
    int picId = 0, time = 0;
    int loopBegin = 0, loopEnd = 0, loopNum = 0; ///< frames that repeat, when loopBegin is above 0
    int moveX = 0, moveY = 0;
    bool isReverse = false;
    std::string hitSound;

    std::string kf, bearSound; ///< hit spark and its sound
    double kfAngle = 0;

    bool isAtk = false, isHitDown = false, isJudder = false;
    int atkPer = 0, hitLeft = 0, hitRight = 0, hitHeight = 0;
    int hitStand = 0, hitBack = 0, hitFloat = 0;
    double dizzyRate = 0;
    int dizzyTime = 0, skillId = 0;

    int picId1 = 0, moveX1 = 0, moveY1 = 0; ///< picture that accompanies the actor
    bool isSkill = false, isArrow = false, isHinder = false;
    std::string ef; ///< effect that is spawned
    int arrowSort = 0, actionSkillType = 0;
    double arrowSpeed = 0;

    // In the first row only, for the whole action
    bool isNotBreak = false, isAir = false, isAllowScaleX = false, isAutoScaleX = false, isCameraMove = false;
    double skillAngle = 0; ///< degrees
    std::string bf, bombSound;

    // The picture in its atlas and the foot point inside it
    int x = 0, y = 0, w = 0, h = 0, px = 0, py = 0;

    Rect rect() const { return {double(x), double(y), double(w), double(h)}; }
};
using ActionRows = std::vector<ActionRow>;

/// The frames of an action ("3_12") or of a named effect; empty if there are none. The database is queried only once
/// for each name.
const ActionRows& actionRows(const std::string& name);
const ActionRows& effectRows(const std::string& name);

/// One picture of an atlas by its id in `actionparts`.
Rect pictureRect(int picId);

/// The pictures of these rows, cut out of any atlas with the same layout.
std::vector<Ref<Texture>> cutFrames(const Texture* atlas, const ActionRows& rows);
