/*
 * Builds the layers in which the actors of a scene are drawn, and fills them. addHero() gets its
 * frames from getHeroTexture() and returns a clip that runs on the game clock. loadAtkEffect()
 * lends hit effects by name and takes them back when they report "complete". Shadows and names
 * keep no list of actors, but read the actor layer anew.
 */
#include "stage/RoleRender.h"

#include "battle/Battle.h"
#include "data/Game.h"
#include "kit/assets/TextureCache.h"
#include "stage/actors/ActionType.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/Hero.h"
#include "stage/actors/HeroClipCache.h"
#include "stage/Lanes.h"
#include "stage/Names.h"
#include "stage/Shadows.h"
#include "wire/GameDebug.h"

RoleRender::RoleRender()
{
    _roleSprite = make<Lanes>();
    for (Ref<Container>* layer : {&_effBottomRoleSprire, &_effUpRoleSprire, &_harmSprire}) *layer = make<Container>();
    // Shadows and names hold a plain pointer to _roleSprite, so putting another container in its
    // place would leave them with the old one.
    auto shadows = make<Shadows>(_roleSprite);
    auto names = make<Names>(_roleSprite);
    gameClock().add(shadows);
    gameClock().add(names);
    // Drawn in this order: the shadows lie under the ground effects, and the names over the actors
    // but under the upper effects and the damage numbers.
    for (Node* layer :
         std::initializer_list<Node*>{shadows, _effBottomRoleSprire, _roleSprite, names, _effUpRoleSprire, _harmSprire})
        add(layer);
    _harmSprire->setTouchable(false);
}

static void loopIn(Container* layer, Clip* clip)
{
    // A clip that is already in the layer runs on instead of starting again. A new one keeps the
    // position it was given before.
    if (clip->parent() != layer) playClip(layer, clip, {clip->x(), clip->y()}, {.pivot = ClipStyle::Own, .loop = true});
}

void RoleRender::addUpWholeEff(Clip* clip) { loopIn(_effUpRoleSprire, clip); }
void RoleRender::addBottomWholeEff(Clip* clip) { loopIn(_effBottomRoleSprire, clip); }

bool RoleRender::removeUpWholeEffByName(const std::string& name)
{
    Node* clip = _effUpRoleSprire->child(name);
    if (clip) clip->removeFromParent(true);
    // The clip may be gone by now; the pointer is only compared with null.
    return clip;
}

RoleRender::HeroFrames RoleRender::getHeroTexture(const std::string& resName, const std::string& actionName) const
{
    Texture* atlas = actorAtlas(resName);
    // A missing atlas is reported, an action without rows isn't. Both give empty frames, which
    // addHero() turns into null.
    if (!atlas) {
        GameDebug::reportBugInfo("getHeroTexture:没有在内存中找到已加载材质:" + resName, 162);
        return {};
    }
    const ActionRows& rows = actionRows(actionName);
    if (rows.empty()) return {};
    return {cutFrames(atlas, rows), rows[0].px, rows[0].py};
}

Ref<HeroClip> RoleRender::addHero(const std::string& resName, const std::string& actionName)
{
    HeroFrames frames = getHeroTexture(resName, actionName);
    if (frames.textures.empty()) return nullptr;
    Ref<HeroClip> clip = HeroClipCache::getHeroMovie(std::move(frames.textures), Common::FpsWait);
    clip->_actionType = ActionType::Wait;
    clip->_px = frames.px;
    clip->_py = frames.py;
    if (Common::battleWin) _roleSprite->add(clip);
    gameClock().add(clip);
    return clip;
}

// Compares the feet, not the upper edges: an actor at y 300 with _py 90 stands at 390, behind one
// at y 310 with _py 85, who stands at 395. The shift of the lane counts too.
void RoleRender::sortRoleLayerWithCity()
{
    _roleSprite->sortChildren([](const Node* a, const Node* b) {
        auto *one = dynamic_cast<const Hero*>(a), *other = dynamic_cast<const Hero*>(b);
        return one && other && one->_hero && other->_hero &&
               one->y() + one->_hero->_py + Lanes::shift(*one).y <
                   other->y() + other->_hero->_py + Lanes::shift(*other).y;
    });
}

Clip* RoleRender::loadAtkEffect(const std::string& name, double fps)
{
    auto& idle = _atkEffectArr[name];
    // Disposed together with the layer's contents.
    std::erase_if(idle, [](const auto& clip) { return clip->disposed(); });
    if (!idle.empty()) {
        Ref<Clip> clip = idle.front();
        // Taken out of the idle list while it plays, or the next call with this name would get the
        // same clip.
        idle.erase(idle.begin());
        // Position and speed stay as they were, so fps only matters for a new clip.
        clip->setVisible(true);
        clip->setScale(1);
        clip->play();
        gameClock().add(clip);
        _roleSprite->add(clip);
        return clip;
    }
    Ref<Clip> clip = playClip(_roleSprite, TextureCache::getTextureByName(name), {}, {.fps = fps, .loop = true});
    clip->setName(name);
    // Attached once, when the clip is made; a reused clip still has it. The hidden clip stays in
    // the layer until then.
    listen(clip.get(), "complete", this, [this, clip = clip.get(), name] {
        clip->setVisible(false);
        clip->stop(); // or a long frame would end it again
        gameClock().remove(clip);
        _atkEffectArr[name].push_back(clip);
    });
    return clip;
}
