#pragma once

#include "data/Records.h"
#include "stage/actors/ActionRows.h"

class HeroClip;

/// Sets what a hit does, from the frame's row and, if there is one, the skill's row.
void defineHit(SkillObj& hit, const ActionRow& row, const Value& skill);
/// Shows the single picture that accompanies an actor, if the frame names one.
void showBoundEffect(HeroClip& actor, const ActionRow& row);
/// Makes the effects and projectiles of this frame.
void spawn(HeroClip& actor, const ActionRow& row);
