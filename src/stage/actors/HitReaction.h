#pragma once

#include "stage/actors/ActorState.h"

/// How attacks, skills and projectiles differ for those they hit.
struct HitRules {
    int leastStand; ///< ms
    enum Stunned { FeelNothing, StandLonger, React } stunned;
    bool locksAll; ///< false: only those that are thrown or pushed
    bool isArrow;  ///< pets aren't interrupted; archers go back to what they did before
};
constexpr HitRules kMelee{100, HitRules::FeelNothing, true, false};
constexpr HitRules kSkillClip{50, HitRules::StandLonger, false, false};
constexpr HitRules kArrow{50, HitRules::React, false, true};

/// Applies a hit to all victims in the queue and empties it. `attacker` is only given for direct attacks: he stuns only
/// if he is able to move, and the victims pause together with him.
void react(std::vector<Weak<HeroClip>>& queue, const SkillObj& hit, const HitRules& rules, int hitDir,
           const HeroClip* attacker = nullptr);
