#pragma once

#include "stage/actors/ArrowClip.h"
#include "stage/actors/SkillClip.h"

/// Effects and projectiles that have ended wait here for their next use, until the fight lets go of them all.
class SkillCache
{
public:
    SkillCache() = delete;

    /// Shown on top of the actors; the one that has waited longest, or a new one. None without its atlas or rows.
    static Ref<SkillClip> getSkill(const std::string& resName, const std::string& effectName);
    static Ref<ArrowClip> getArrow(const std::string& resName, const std::string& effectName, HeroClip* hero);
    static void recycleSkill(SkillClip* clip);
    static void recycleArrow(ArrowClip* arrow);

    /// A single picture of an effect atlas; none when the atlas has gone.
    static Ref<Texture> getBindSkillTexture(const std::string& resName, int picId);
    /// The atlases stay with the fight: it may go on with the next round.
    static void clearAllSkill();
};
