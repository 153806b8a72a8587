#pragma once

#include "kit/assets/PlayClip.h"

#include <map>

class HeroClip;

/// Everything that stands on the ground and moves with the camera. From back to front: effects under the actors, the
/// actors with their skills and hits, effects over them, damage numbers.
class RoleRender : public Container
{
public:
    RoleRender();

    /// The frames of an actor's action, cut from one of the loaded atlases, and its foot point in the first of them.
    struct HeroFrames {
        Frames textures;
        int px = 0, py = 0;
    };
    HeroFrames getHeroTexture(const std::string& resName, const std::string& actionName) const;
    /// Makes an actor that stands; null if it has no frames. In a battle he is added to the actor layer, in town the
    /// caller does that.
    Ref<HeroClip> addHero(const std::string& resName, const std::string& actionName);
    /// Sorts the town's actors: those further down are in front.
    void sortRoleLayerWithCity();

    /// Plays a hit effect in the actor layer: one that has ended before, or a new one.
    Clip* loadAtkEffect(const std::string& name, double fps = 12);

    // Looping effects over and under all actors
    void addUpWholeEff(Clip* clip);
    void addBottomWholeEff(Clip* clip);
    bool removeUpWholeEffByName(const std::string& name);
    void removeUpWholeEff() { _effUpRoleSprire->removeAll(true); }
    void removeBottomWholeEff() { _effBottomRoleSprire->removeAll(true); }

    Ref<Container> _effBottomRoleSprire, _roleSprite, _effUpRoleSprire, _harmSprire;
    /// Actor atlases by look ("1_2": hero class and outfit) or picture name; the scenes fill and empty it.
    std::map<std::string, Ref<Texture>> _resTextureContainer;
    std::map<std::string, std::vector<Ref<Clip>>> _atkEffectArr; ///< hit effects that have ended, by name
};
