#pragma once

#include "platform/display/Container.h"
#include "platform/display/Texture.h"

#include <functional>

class HeroClip;
class RoleObj;

// Where actors and effects take their pictures from, and where they stand. None when the scene has let go of it.
Texture* actorAtlas(const std::string& resName);
/// The one with the pictures of this action.
Texture* actorAtlas(const std::string& resName, int action);
/// Heroes strike from an atlas of their own, which only fights load; empty for everybody else.
std::string attackAtlas(const std::string& look);
Texture* skillAtlas(const std::string& resName);
Container* actorLayer();

// Town and fight share them: the scene that goes releases what the next one doesn't use.
void releaseLook(const std::string& look);
void releaseLooks(const std::function<bool(const std::string&)>& stays);
void releaseSkill(const std::string& resName);
void releaseSkills(const std::function<bool(const std::string&)>& stays = {});
/// The player's hero who wears it; none for the looks of others.
RoleObj* heroOfLook(const std::string& look);

/// The effect atlas of an actor: heroes, big bosses and NPC fighters have their own, monsters share one.
std::string skillAtlasName(const HeroClip& actor);
