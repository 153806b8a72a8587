#pragma once

#include "platform/display/Container.h"
#include "platform/display/Texture.h"

#include <functional>

class HeroClip;
class RoleObj;

// The atlases for actors and effects, and the layer of the actors. Null if the scene has released them.
Texture* actorAtlas(const std::string& resName);
/// The atlas with the pictures of this action.
Texture* actorAtlas(const std::string& resName, int action);
/// The name of a hero's own atlas for attacks, which only fights load. Empty for all other actors.
std::string attackAtlas(const std::string& look);
Texture* skillAtlas(const std::string& resName);
Container* actorLayer();

// Town and fights share these atlases: the scene that ends releases those that the next one doesn't use.
void releaseLook(const std::string& look);
void releaseLooks(const std::function<bool(const std::string&)>& stays);
void releaseSkill(const std::string& resName);
void releaseSkills(const std::function<bool(const std::string&)>& stays = {});
/// The player's hero with this look; null if there is none.
RoleObj* heroOfLook(const std::string& look);

/// The effect atlas of an actor: heroes, big bosses and NPC fighters have their own, monsters share one.
std::string skillAtlasName(const HeroClip& actor);
