/*
 * Stacks four layers, the later ones above the earlier, cuts a hero's frames out of atlases in
 * memory, and reuses attack effects. loadAtkEffect() and its "complete" listener form a cycle: a
 * finished clip goes into the pool under its name, and the next request for that name takes it
 * out.
 */
#include "scene/RoleRender.h"

#include "baseClass/SQLite.h"
#include "common/Common.h"
#include "common/GameDebug.h"
#include "scene/TextureCache.h"

RoleRender::RoleRender()
{
    for (Ref<Container>* layer : {&_effBottomRoleSprire, &_roleSprite, &_effUpRoleSprire, &_harmSprire})
        add(*layer = make<Container>());
    _harmSprire->setTouchable(false);
}

// Gives empty frames when the atlas isn't in memory or the action has no rows.
RoleRender::HeroFrames RoleRender::getHeroTexture(const std::string& resName, const std::string& actionName) const
{
    auto atlas = _resTextureContainer.find(resName);
    if (atlas == _resTextureContainer.end()) {
        GameDebug::reportBugInfo("getHeroTexture:没有在内存中找到已加载材质:" + resName, 162);
        return {};
    }
    HeroFrames hero;
    Value pictures = SQLite::query("select p.* from actioninfo a join actionparts p on p.id = a.PicId"
                                   " where a.name = :name order by a.roundNum",
                                   Value::record({{"name", actionName}}));
    for (const Value& picture : pictures) {
        // Only the first row sets the pivot values; later rows add just a picture, in the order of
        // roundNum.
        if (hero.textures.empty()) {
            hero.px = picture["Px"].toInt();
            hero.py = picture["Py"].toInt();
        }
        hero.textures.push_back(atlas->second->region(
            {picture["X"].toReal(), picture["Y"].toReal(), picture["Width"].toReal(), picture["Height"].toReal()}));
    }
    return hero;
}

Kept<HeroClip> RoleRender::addHero(const std::string& resName, const std::string& actionName)
{
    notBuilt("RoleRender::addHero");
    return nullptr;
}

void RoleRender::sortRoleLayerWithCity() { notBuilt("RoleRender::sortRoleLayerWithCity"); }

Clip* RoleRender::loadAtkEffect(const std::string& name, double fps)
{
    auto& idle = _atkEffectArr[name];
    if (!idle.empty()) {
        Ref<Clip> clip = idle.front();
        idle.erase(idle.begin());
        clip->setVisible(true);
        gameClock().add(clip);
        // Adding it again to its own parent puts it on top, as for a new effect.
        if (clip->parent()) clip->parent()->add(clip);
        return clip;
    }
    Ref<Clip> clip = playClip(_roleSprite, TextureCache::getTextureByName(name), {}, {.fps = fps, .loop = true});
    clip->setName(name);
    // Attached once, when the clip is made, so it also serves each later use from the pool.
    listen(clip.get(), "complete", this, [this, clip = clip.get(), name] {
        clip->setVisible(false);
        gameClock().remove(clip);
        _atkEffectArr[name].push_back(clip);
    });
    return clip;
}

void RoleRender::addWholeEff(Container* layer, Clip* clip)
{
    // An effect that is already in this layer keeps its place and isn't started again.
    if (clip->parent() == layer) return;
    playClip(layer, clip, {clip->x(), clip->y()}, {.pivot = ClipStyle::Own, .loop = true});
}

bool RoleRender::removeUpWholeEffByName(const std::string& name)
{
    Node* clip = _effUpRoleSprire->child(name);
    if (clip) clip->removeFromParent(true);
    return clip;
}
