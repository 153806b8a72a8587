#pragma once

#include "platform/time/Timer.h"

class Battle;
class HeroClip;

namespace battle
{

/// Creates fighters from their records and places them. Hidden ones appear in small groups.
class Spawning
{
public:
    explicit Spawning(Battle& battle) : _battle(battle) {}

    void addRoleNpc(const Value& records);
    /// Creates one fighter; null if his pictures are missing. `baseX` spaces out those who come together.
    HeroClip* addSingleRoleNpc(const Value& record, int baseX);
    void takeRecord(HeroClip& army, const Value& record);
    void endWithoutLeader(const Value& records);

private:
    HeroClip* build(const Value& record, bool isOwn);
    bool leads(const Value& record) const;
    void takeStrength(HeroClip& army, const Value& record);
    void addPet(const Value& record);

    // Placing (Places.cpp)
    void placeOwn(HeroClip& army, const Value& record, int baseX);
    void takeOver(const HeroClip& army, bool isLeader);
    void placeEnemy(HeroClip& army, int baseX);
    void placeStreetMonster(HeroClip& army, int baseX);
    void placeTown(HeroClip& town);
    void placeDepth(HeroClip& army);
    void settle(HeroClip& army, int buildLayer);
    void showNewcomer(HeroClip& army);
    bool staysVisible() const;
    void showArmyByNum(int count);
    void showVisibleArmy();
    int shown() const;

    Battle& _battle;
    int _index = 0;               ///< counts the fighters, who are placed left and right by turns
    bool _isFirstHitArmy = false; ///< the monster that the player touched in the street hasn't been placed yet
    Delayed _reveal;
};

} // namespace battle
