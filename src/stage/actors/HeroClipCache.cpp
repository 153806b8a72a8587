/*
 * Lends actors from a stack; a newly made one goes through changeHero() just like a reused one.
 */
#include "stage/actors/HeroClipCache.h"

Ref<HeroClip> HeroClipCache::getHeroMovie(std::vector<Ref<Texture>> textures, double fps)
{
    if (idle.empty()) idle.push_back(make<HeroClip>(textures, fps));
    Ref<HeroClip> hero = std::move(idle.back());
    idle.pop_back();
    hero->changeHero(std::move(textures), fps);
    return hero;
}
