/*
 * Takes the clip put back last, or makes one; changeHero() then sets textures and rate either way.
 */
#include "scene/HeroClipCache.h"

Ref<HeroClip> HeroClipCache::getHeroMovie(std::vector<Ref<Texture>> textures, double fps)
{
    Ref<HeroClip> hero;
    if (idle.empty()) {
        hero = make<HeroClip>(textures, fps);
    } else {
        hero = std::move(idle.back());
        idle.pop_back();
    }
    hero->changeHero(std::move(textures), fps);
    return hero;
}
