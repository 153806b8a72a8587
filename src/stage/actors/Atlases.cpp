/*
 * Finds the textures of actors and effects in two maps, one held by the role renderer and one by
 * the main renderer, and drops entries from them when scenes change. Lookups give null when the
 * stage, its renderer or a usable texture is missing. The release functions reach the same maps
 * through looks() and skills(), which expect the stage to exist.
 */
#include "stage/actors/Atlases.h"

#include "data/Game.h"
#include "data/Team.h"
#include "stage/actors/HeroClip.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "stage/RoleRender.h"

#include <fmt/format.h>

/// Null also for a file that couldn't be loaded.
static Texture* find(const std::map<std::string, Ref<Texture>>& atlases, const std::string& name)
{
    auto entry = atlases.find(name);
    // An entry may exist with a null texture, or with one whose base was released. Both count as
    // missing.
    bool usable = entry != atlases.end() && entry->second && entry->second->base();
    return usable ? entry->second.get() : nullptr;
}

Texture* actorAtlas(const std::string& resName)
{
    RoleRender* layers = Common::gpuStage ? Common::gpuStage->roleRender.get() : nullptr;
    return layers ? find(layers->_resTextureContainer, resName) : nullptr;
}

std::string attackAtlas(const std::string& look)
{
    constexpr int kLastHeroClass = 10; // higher numbers are monsters, bosses and pets
    // The number before the first underscore decides: "3_12" gives 3 and so "3_12_attack", while
    // "12_1" gives 12 and so an empty name. Without an underscore the whole text is read as the
    // number.
    int role = Value(look.substr(0, look.find('_'))).toInt();
    return role > 0 && role <= kLastHeroClass ? look + "_attack" : "";
}

Texture* actorAtlas(const std::string& resName, int action)
{
    std::string apart = ActionType::isAttack(action) ? attackAtlas(resName) : "";
    return actorAtlas(apart.empty() ? resName : apart);
}

Texture* skillAtlas(const std::string& resName)
{
    MainRender* render = Common::gpuStage ? Common::gpuStage->mainRender.get() : nullptr;
    return render ? find(render->skillEffectArr, resName) : nullptr;
}

static void release(std::map<std::string, Ref<Texture>>& atlases, const std::string& name)
{
    auto found = atlases.find(name);
    // An entry with a null texture stays in the map, so its name remains known there.
    if (found == atlases.end() || !found->second) return;
    found->second->releaseBase();
    atlases.erase(found);
}

static void releaseAll(std::map<std::string, Ref<Texture>>& atlases,
                       const std::function<bool(const std::string&)>& stays)
{
    // The loop runs over a copy, because release() erases from the map itself and would invalidate
    // the iterator. Without a predicate, nothing stays.
    for (const auto& [name, atlas] : std::map(atlases))
        if (!stays || !stays(name)) release(atlases, name);
}

static auto& looks() { return Common::gpuStage->roleRender->_resTextureContainer; }
static auto& skills() { return Common::gpuStage->mainRender->skillEffectArr; }

void releaseLook(const std::string& look) { release(looks(), look); }
void releaseLooks(const std::function<bool(const std::string&)>& stays) { releaseAll(looks(), stays); }
void releaseSkill(const std::string& resName) { release(skills(), resName); }
void releaseSkills(const std::function<bool(const std::string&)>& stays) { releaseAll(skills(), stays); }

RoleObj* heroOfLook(const std::string& look)
{
    // The look is compared as role and fashion joined by an underscore, so role 3 in fashion 12
    // matches only "3_12".
    for (RoleObj* hero : team())
        if (look == fmt::format("{}_{}", hero->RoleId, hero->FashionId)) return hero;
    return nullptr;
}

Container* actorLayer()
{
    RoleRender* layers = Common::gpuStage ? Common::gpuStage->roleRender.get() : nullptr;
    return layers ? layers->_roleSprite.get() : nullptr;
}

std::string skillAtlasName(const HeroClip& actor)
{
    bool own = actor._armySortId == 0 || actor.isBigBoss() || actor._isNpc;
    return own ? "role_" + std::to_string(actor._roleId) : actor._skillResKey;
}
