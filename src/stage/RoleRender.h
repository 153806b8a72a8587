#pragma once

#include "kit/assets/PlayClip.h"

#include <map>

class HeroClip;

/// All that stands on the ground and moves with the camera, from below: effects under the actors, the actors with
/// their skills and hits, effects over them, damage numbers.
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
    /// An actor that stands; none without frames. Battles find it in the actor layer, the town adds it itself.
    Ref<HeroClip> addHero(const std::string& resName, const std::string& actionName);
    /// Who stands further down is in front.
    void sortRoleLayerWithCity();

    /// A hit of that name at work in the actor layer: one that has ended before, or a new one.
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
    std::map<std::string, std::vector<Ref<Clip>>> _atkEffectArr; ///< hits that have ended, by name
};
