#pragma once

#include "stage/actors/ArrowClip.h"
#include "stage/actors/SkillClip.h"

/// The pool of effects and projectiles that have ended. The fight empties it.
class SkillCache
{
public:
    SkillCache() = delete;

    /// Shows a clip above the actors: the one that has been in the pool for longest, or a new one. Null without its
    /// atlas or rows.
    static Ref<SkillClip> getSkill(const std::string& resName, const std::string& effectName);
    static Ref<ArrowClip> getArrow(const std::string& resName, const std::string& effectName, HeroClip* hero);
    static void recycleSkill(SkillClip* clip);
    static void recycleArrow(ArrowClip* arrow);

    /// A single picture of an effect atlas; null if the atlas has been released.
    static Ref<Texture> getBindSkillTexture(const std::string& resName, int picId);
    /// Empties the pool. The atlases stay, because the fight may go on with the next round.
    static void clearAllSkill();
};
