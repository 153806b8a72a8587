#include "stage/actors/Atlases.h"

#include "data/Common.h"
#include "stage/actors/HeroClip.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "stage/RoleRender.h"

/// A file that could not be loaded counts as missing.
static Texture* find(const std::map<std::string, Ref<Texture>>& atlases, const std::string& name)
{
    auto entry = atlases.find(name);
    bool usable = entry != atlases.end() && entry->second && entry->second->base();
    return usable ? entry->second.get() : nullptr;
}

Texture* actorAtlas(const std::string& resName)
{
    RoleRender* layers = Common::gpuStage ? Common::gpuStage->roleRender.get() : nullptr;
    return layers ? find(layers->_resTextureContainer, resName) : nullptr;
}

Texture* skillAtlas(const std::string& resName)
{
    MainRender* render = Common::gpuStage ? Common::gpuStage->mainRender.get() : nullptr;
    return render ? find(render->skillEffectArr, resName) : nullptr;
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
