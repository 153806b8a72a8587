#pragma once

#include "platform/base/Object.h"

class HeroClip;
class Battle;

namespace battle
{

/// Follows the leader, or whom he aims at.
class Camera
{
public:
    explicit Camera(Battle& battle) : _battle(battle) {}

    double mapMove(HeroClip* army, double seconds, bool lockTarget = true); ///< one step; gives the scroll offset
    void light();                                                           ///< on the ground under whom it follows

private:
    void uncover(const HeroClip& army);

    Battle& _battle;
    Weak<HeroClip> _shown;
};

} // namespace battle
