#pragma once

#include "data/Records.h"
#include "platform/base/Numbers.h"

struct ActorState;

// What a blow reaches and how much it hurts.

/// Whether the frame's hit box holds the foe; `side` is the way in which it is struck. Both stand at their feet.
bool inHitBox(const SkillObj& hit, int side, Point attacker, Point foe);

double critChance(const ActorState& attacker);
/// By how much a hit is multiplied, 1 for an ordinary one. `luck` is uniform in [0, 1).
double critFactor(const ActorState& attacker, double luck);

/// The spread of the damage: of a hit that gets through, and of the least that every hit does.
struct Spread {
    double full = 1, least = 1;
    static Spread draw();
};
int damageOf(const ActorState& attacker, const ActorState& foe, const SkillObj& hit, double critFactor, Spread spread);

/// The leader's damage grows with his combo; `count` includes this hit.
int comboDamage(int count, int damage);

/// How long the attacker stands still after striking so many foes, in ms.
int hitStop(double seconds, int foes, bool inAir);
