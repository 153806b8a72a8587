#pragma once

#include "platform/display/Container.h"
#include "platform/display/Texture.h"

class HeroClip;

// Where actors and effects take their pictures from, and where they stand. None when the scene has let go of it.
Texture* actorAtlas(const std::string& resName);
Texture* skillAtlas(const std::string& resName);
Container* actorLayer();

/// The effect atlas of an actor: heroes, big bosses and NPC fighters have their own, monsters share one.
std::string skillAtlasName(const HeroClip& actor);
