#pragma once

#include "platform/base/Object.h"

class HeroClip;
class Battle;

namespace battle
{

/// Makes the camera follow the leader or his target.
class Camera
{
public:
    explicit Camera(Battle& battle) : _battle(battle) {}

    double mapMove(HeroClip* army, double seconds, bool lockTarget = true); ///< one frame; returns the scroll offset
    /// Moves the light to the fighter whom the camera follows.
    void light();

private:
    void uncover(const HeroClip& army);

    Battle& _battle;
    Weak<HeroClip> _shown;
};

} // namespace battle
