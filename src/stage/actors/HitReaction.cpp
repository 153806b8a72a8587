/*
 * Turns a hit into what its victims go through: nothing, a stun, a longer stand, a throw or a
 * push. react() empties the queue and reactOne() takes each victim through the checks in a fixed
 * order: armour, an existing stun, a new stun, then motion and pose. The motion is merely set up
 * here in the victim's fields, and floatActor() and pushActor() carry it out frame by frame. The
 * lock set at the end relies on downAction(), which starts the timer that lifts it.
 */
#include "stage/actors/HitReaction.h"

#include "stage/actors/HeroClip.h"

using namespace ActionType;

// A rate of 30 stuns when chance() gives 0.25 (30 >= 25) but not at 0.4. A rate of 0 is ruled out
// first, because it would pass against a draw of 0.
static bool isStunned(const SkillObj& hit, const HeroClip* attacker)
{
    bool strikes = !attacker || attacker->_roleSpeed > 0;
    return hit.DizzyRate > 0 && hit.DizzyRate >= chance() * 100 && strikes;
}

/// Throws the victim up or pushes it back. False if it does neither.
static bool moveVictim(HeroClip& victim, const SkillObj& hit, int hitDir)
{
    bool lies = victim._actionType == Down, isHeavy = victim._weight >= 1;
    // A victim already in the air is thrown again even by a hit without HitFloat; with _floating
    // at 0 it simply falls.
    bool thrown = isHeavy && (hit.HitFloat > 0 || victim._isAir || victim._isJumping);
    if (thrown) {
        // One that lies on the ground gets half the strength, rounded down: 9 becomes 4.
        victim._floating = lies ? hit.HitFloat >> 1 : hit.HitFloat;
        victim._isAir = victim._isJumping = victim._isHiting = false;
        victim._isFloating = true;
        victim._floatTimeNum = 0;
    }
    bool pushed = isHeavy && hit.HitBack > 0 && !lies;
    if (pushed) {
        victim._backing = hit.HitBack;
        victim._backingDir = 1;
        victim._isBacking = true;
        victim._backTimeNum = 0;
        victim._backDir = hitDir;
    }
    return thrown || pushed;
}

static void reactOne(HeroClip& victim, const SkillObj& hit, const HitRules& rules, int hitDir, const HeroClip* attacker)
{
    bool feelsNothing = victim._isNotBreak || victim._isNeedChange; // a channelling actor can't change its action
    if (feelsNothing || (victim._isDizzy && rules.stunned == HitRules::FeelNothing)) return;
    // This may be negative when _hitRecover is larger; the minimum from the rules is applied
    // further down.
    victim._standTime = hit.HitStand - victim._hitRecover;
    if (victim._isDizzy && rules.stunned == HitRules::StandLonger) return;
    if (!victim._isDizzy && !victim._isDead && isStunned(hit, attacker)) return victim.changeDizzy(hit.DizzyTime);

    // This may start the armour that the next line tests, so an actor that can't be moved leaves
    // through that branch.
    HeroClip::isNotBreak(&victim);
    if (victim._notBreakTimer->running()) {
        victim._standTime = 0;
        return victim.downAction();
    }
    victim._standTime = std::max(victim._standTime, rules.leastStand);
    bool moved = moveVictim(victim, hit, hitDir);
    if (victim._actionType != Down && !(rules.isArrow && victim._roleId >= 700)) {
        if (rules.isArrow && victim._roleId == HeroClass::Archer && victim._beforAction == HeroClip::NoAction)
            victim._beforAction = victim._actionType;
        victim.changeAction(Stand);
    }
    if (attacker) {
        victim._passTime = attacker->_passTime;
        victim._noMoveTime = attacker->_noMoveTime;
    }
    // Some skills react with an action of their own, and nothing would unlock them again.
    bool suffers = victim._isFloating || victim._actionType == Stand || victim._actionType == Down;
    if (suffers && (moved || rules.locksAll)) victim._isNotAllowAction = true;
    victim.downAction();
}

void react(std::vector<Weak<HeroClip>>& queue, const SkillObj& hit, const HitRules& rules, int hitDir,
           const HeroClip* attacker)
{
    // The queue is emptied before the first reaction, so entries added meanwhile stay for the next
    // call. Victims that are gone are skipped.
    for (const auto& entry : std::exchange(queue, {}))
        if (Ref<HeroClip> victim = entry.get()) reactOne(*victim, hit, rules, hitDir, attacker);
}
