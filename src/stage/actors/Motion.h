#pragma once

class HeroClip;

// Each moves an actor by one frame: thrown up, jumping, or pushed back by a hit. Without `_weight` it gets no impulse.
void floatActor(HeroClip& actor, double seconds);
void jumpActor(HeroClip& actor, double seconds);
void pushActor(HeroClip& actor, double seconds);
