#pragma once

#include "stage/actors/ActorState.h"

/// In what a blow, a skill and a projectile differ for those they hit.
struct HitRules {
    int leastStand; ///< ms
    enum Stunned { FeelNothing, StandLonger, React } stunned;
    bool locksAll; ///< otherwise only who is thrown or pushed
    bool isArrow;  ///< hurts no pets; archers go back to what they did before
};
constexpr HitRules kMelee{100, HitRules::FeelNothing, true, false};
constexpr HitRules kSkillClip{50, HitRules::StandLonger, false, false};
constexpr HitRules kArrow{50, HitRules::React, false, true};

/// Applies a hit to all victims in the queue and empties it.
/// Whoever strikes with his own hands is given as `attacker`: he must be able to move, and all pause together.
void react(std::vector<Weak<HeroClip>>& queue, const SkillObj& hit, const HitRules& rules, int hitDir,
           const HeroClip* attacker = nullptr);
