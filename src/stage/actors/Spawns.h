#pragma once

#include "data/Records.h"
#include "stage/actors/ActionRows.h"

class HeroClip;

/// What a hit frame does, from its own row and from the row of the skill, if there is one.
void defineHit(SkillObj& hit, const ActionRow& row, const Value& skill);
/// The single picture that accompanies an actor while the frame names one.
void showBoundEffect(HeroClip& actor, const ActionRow& row);
/// Effects and projectiles that leave the actor with this frame.
void spawn(HeroClip& actor, const ActionRow& row);
