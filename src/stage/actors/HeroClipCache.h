#pragma once

#include "stage/actors/HeroClip.h"

/// Actors that wait for their next life, for the whole run.
class HeroClipCache
{
public:
    /// One of them in new frames, or a new one.
    static Ref<HeroClip> getHeroMovie(std::vector<Ref<Texture>> textures, double fps = 12);
    static void recycle(HeroClip* hero) { idle.push_back(hero); }

    inline static std::vector<Ref<HeroClip>> idle; ///< the last one comes first
};
