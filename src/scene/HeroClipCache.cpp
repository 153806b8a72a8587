#include "scene/HeroClipCache.h"

static std::vector<Ref<HeroClip>> idle;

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

void HeroClipCache::recycle(HeroClip* hero) { idle.push_back(hero); }
