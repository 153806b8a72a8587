/*
 * Reuses ended effects and projectiles instead of cutting their frames again. Clips wait in one
 * list per effect name and type, joining at the back and leaving at the front. show() takes one or
 * builds it, starts it and puts it on the actor layer. The recycle methods do the reverse: they
 * pool the clip first and then reset it, which makes a second call harmless. Pictures for bound
 * effects are kept apart, by picture id.
 */
#include "stage/actors/SkillCache.h"

#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "platform/base/Log.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/HeroClip.h"

#include <map>

/// By effect name.
template <class T> static std::map<std::string, std::vector<Ref<T>>> pools;
static std::map<int, Ref<Texture>> boundPictures;

/// Whether its atlas has been released. The next round may have brought another one.
static bool isGone(const Texture* picture) { return picture->base()->released(); }

template <class T> static Ref<T> takeOldest(const std::string& effectName)
{
    for (auto& pool = pools<T>[effectName]; !pool.empty();) {
        // Clips that were disposed, or whose atlas was released, can't be drawn any more; they are
        // dropped until a usable one turns up.
        Ref<T> clip = pool.front();
        pool.erase(pool.begin());
        if (!clip->disposed() && !isGone(clip->texture())) return clip;
        clip->dispose();
    }
    return nullptr;
}

/// Puts a clip into its pool. False if it is there already.
template <class T> static bool give(T* clip)
{
    auto& pool = pools<T>[clip->_effectName];
    // A clip listed twice would be handed to two users at once.
    if (clip->disposed() || std::ranges::find(pool, clip, &Ref<T>::get) != pool.end()) return false;
    pool.push_back(clip);
    return true;
}

template <class T> static void clearPools()
{
    // The pools are emptied before anything is disposed, so whatever dispose() sets off can't
    // change the lists being walked.
    for (const auto& [name, pool] : std::exchange(pools<T>, {}))
        for (const auto& clip : pool) clip->dispose();
}

static bool canMake(const std::string& resName, const std::string& effectName)
{
    if (!skillAtlas(resName)) logOnce("No atlas " + resName + " for the effect " + effectName);
    // Rows are required because a SkillClip reads its first row and first frame when it is built.
    return skillAtlas(resName) && !effectRows(effectName).empty();
}

template <class T, class... Shooter>
static Ref<T> show(const std::string& resName, const std::string& effectName, Shooter... shooter)
{
    Ref<T> clip = takeOldest<T>(effectName);
    if (clip)
        clip->run(shooter...);
    else if (canMake(resName, effectName))
        clip = make<T>(resName, effectName, shooter...);
    else
        return nullptr;
    clip->setVisible(true);
    actorLayer()->add(clip);
    return clip;
}

Ref<SkillClip> SkillCache::getSkill(const std::string& resName, const std::string& effectName)
{
    return show<SkillClip>(resName, effectName);
}

Ref<ArrowClip> SkillCache::getArrow(const std::string& resName, const std::string& effectName, HeroClip* hero)
{
    return show<ArrowClip>(resName, effectName, hero);
}

void SkillCache::recycleSkill(SkillClip* clip)
{
    if (give(clip)) clip->reset();
}

void SkillCache::recycleArrow(ArrowClip* arrow)
{
    if (!give(arrow)) return;
    arrow->setVisible(false);
    if (Battle* battle = Common::battleWin.get()) {
        // Hits are counted per victim under the arrow's key. They are cleared here, before
        // reset(), so that old counts don't burden a later shot with the same key.
        for (int id : arrow->_hitArmyObj) battle->jobs->projectiles.clearArmyHitCount(id, arrow->hitKey());
        // The battle may drop its reference here: the pool already holds one, so the arrow
        // survives.
        std::erase_if(battle->_arrowArr, [&](const auto& flying) { return flying.get() == arrow; });
    }
    arrow->reset();
}

Ref<Texture> SkillCache::getBindSkillTexture(const std::string& resName, int picId)
{
    Texture* atlas = skillAtlas(resName);
    if (!atlas) return nullptr;
    Ref<Texture>& picture = boundPictures[picId];
    // A picture cut from a released atlas is replaced by one from the present atlas.
    if (!picture || isGone(picture)) picture = atlas->region(pictureRect(picId));
    return picture;
}

void SkillCache::clearAllSkill()
{
    clearPools<SkillClip>();
    clearPools<ArrowClip>();
    boundPictures.clear();
}
