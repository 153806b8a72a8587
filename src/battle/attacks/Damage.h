#pragma once

#include "data/Records.h"
#include "platform/base/Numbers.h"

struct ActorState;

// Who is hit, and for how much damage.

/// Whether the foe is inside the hit box of this frame; `side` is the direction of the attack. The points are the feet.
bool inHitBox(const SkillObj& hit, int side, Point attacker, Point foe);

double critChance(const ActorState& attacker);
/// The factor for critical hits, 1 for ordinary ones. `luck` is a random number in [0, 1).
double critFactor(const ActorState& attacker, double luck);

/// Random factors: for normal damage, and for the minimum that every hit does.
struct Spread {
    double full = 1, least = 1;
    static Spread draw();
};
int damageOf(const ActorState& attacker, const ActorState& foe, const SkillObj& hit, double critFactor, Spread spread);

/// The leader's damage grows with his combo. `count` includes this hit.
int comboDamage(int count, int damage);

/// How long the attacker freezes after hitting this many foes, in ms.
int hitStop(double seconds, int foes, bool inAir);
