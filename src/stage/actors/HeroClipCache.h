#pragma once

#include "stage/actors/HeroClip.h"

/// The pool of actors, for the whole run.
class HeroClipCache
{
public:
    /// An actor from the pool, or a new one, with these frames.
    static Ref<HeroClip> getHeroMovie(std::vector<Ref<Texture>> textures, double fps = 12);
    static void recycle(HeroClip* hero) { idle.push_back(hero); }

    inline static std::vector<Ref<HeroClip>> idle; ///< the last one is used first
};
