/*
 * Lends out skill and arrow clips and takes them back, so that an effect is built only when none
 * is waiting. The pools are shared by both kinds and keyed by effect name; a clip leaves from the
 * front and returns at the back. Clips and bound pictures whose atlas has been released are
 * replaced on the next request. clearAllSkill() empties everything.
 */
#include "scene/SkillCache.h"

#include "common/Common.h"
#include "module/Battle.h"
#include "platform/base/Log.h"
#include "scene/actor/Atlases.h"
#include "scene/HeroClip.h"

#include <map>

// An effect name belongs to one kind of clip.
static std::map<std::string, std::vector<Ref<MyClip>>> pools;
static std::map<std::string, Ref<Texture>> boundPictures;

/// The next round may have brought another atlas.
static bool isGone(const Texture* picture) { return picture->base()->released(); }

// The cast is unchecked: it relies on a name never being used for both a skill and an arrow. Clips
// with a released atlas are disposed on the way, until a usable one is found or the pool is empty.
template <class T> static Ref<T> takeOldest(const std::string& effectName)
{
    for (auto& pool = pools[effectName]; !pool.empty();) {
        Ref<MyClip> clip = pool.front();
        pool.erase(pool.begin());
        if (!isGone(clip->texture())) return static_cast<T*>(clip.get());
        clip->dispose();
    }
    return nullptr;
}

/// False when it waits there already.
static bool give(const std::string& effectName, MyClip* clip)
{
    auto& pool = pools[effectName];
    // A clip that waited twice would be lent to two users at once.
    if (clip->disposed() || std::ranges::find(pool, clip, &Ref<MyClip>::get) != pool.end()) return false;
    pool.push_back(clip);
    return true;
}

static bool canMake(const std::string& resName, const std::string& effectName)
{
    if (skillAtlas(resName) && !effectRows(effectName).empty()) return true;
    logOnce("no pictures for the effect " + effectName + " of " + resName);
    return false;
}

Ref<SkillClip> SkillCache::getSkill(const std::string& resName, const std::string& effectName)
{
    Ref<SkillClip> clip = takeOldest<SkillClip>(effectName);
    // A waiting clip has to be started again with run(); a new one gets its names in the
    // constructor.
    if (clip)
        clip->run();
    else if (canMake(resName, effectName))
        clip = make<SkillClip>(resName, effectName);
    else
        return nullptr;
    clip->setVisible(true);
    actorLayer()->add(clip);
    return clip;
}

Ref<ArrowClip> SkillCache::getArrow(const std::string& resName, const std::string& effectName, HeroClip* hero)
{
    Ref<ArrowClip> arrow = takeOldest<ArrowClip>(effectName);
    if (arrow)
        arrow->run(hero);
    else if (canMake(resName, effectName))
        arrow = make<ArrowClip>(resName, effectName, hero);
    else
        return nullptr;
    arrow->setVisible(true);
    actorLayer()->add(arrow);
    return arrow;
}

void SkillCache::recycleSkill(SkillClip* clip)
{
    if (give(clip->_effectName, clip)) clip->reset();
}

void SkillCache::recycleArrow(ArrowClip* arrow)
{
    // The pool takes its reference first, so the arrow outlives its removal from _arrowArr below.
    if (!give(arrow->_effectName, arrow)) return;
    arrow->setVisible(false);
    if (Battle* battle = Common::battleWin.get()) {
        // Uses the arrow's list of hits and its key, so it comes before reset().
        for (int id : arrow->_hitArmyObj) battle->clearArmyHitCount(id, arrow->hitKey());
        std::erase_if(battle->_arrowArr, [&](const auto& flying) { return flying.get() == arrow; });
    }
    arrow->reset();
}

Ref<Texture> SkillCache::getBindSkillTexture(const std::string& resName, int picId)
{
    Texture* atlas = skillAtlas(resName);
    if (!atlas) return nullptr;
    Ref<Texture>& picture = boundPictures["bind" + std::to_string(picId)];
    if (!picture || isGone(picture)) picture = atlas->region(pictureRect(picId));
    return picture;
}

void SkillCache::clearAllSkill()
{
    // The map is emptied before the clips are disposed, so nothing that happens during dispose()
    // can change the map being walked.
    for (const auto& [name, pool] : std::exchange(pools, {}))
        for (const auto& clip : pool) clip->dispose();
    boundPictures.clear();
}
