#pragma once

class HeroClip;

// One step of an actor that was thrown, jumps, or slides from a blow. What weighs nothing is moved by none of it.
void floatActor(HeroClip& actor, double seconds);
void jumpActor(HeroClip& actor, double seconds);
void pushActor(HeroClip& actor, double seconds);
