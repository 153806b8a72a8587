/*
 * Moves projectiles, lets them hit foes and removes them at the end of their flight; the list of
 * them belongs to Battle.
 */
#pragma once

#include <string>

class ArrowClip;
class HeroClip;
class Battle;

namespace battle
{

/// Arrows, bombs and other projectiles.
class Projectiles
{
public:
    explicit Projectiles(Battle& battle) : _battle(battle) {}

    void arrowMove(double seconds);
    // Forgets the hits counted under `key` for fighters with this id.
    void clearArmyHitCount(int id, const std::string& key);
    void clear();

private:
    bool fly(ArrowClip& arrow, double seconds);
    void burst(ArrowClip& arrow);
    bool meets(ArrowClip& arrow, HeroClip& foe);
    void arrowAction(ArrowClip& arrow, HeroClip& foe);

    Battle& _battle;
};

} // namespace battle
