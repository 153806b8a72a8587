#pragma once

#include "platform/time/Timer.h"

class Battle;
class HeroClip;

namespace battle
{

/// Makes fighters of their records and places them; hidden ones come a few at a time.
class Spawning
{
public:
    explicit Spawning(Battle& battle) : _battle(battle) {}

    void addRoleNpc(const Value& records);
    /// One fighter; none when his pictures are missing. `baseX` parts those who come together.
    HeroClip* addSingleRoleNpc(const Value& record, int baseX);
    void takeRecord(HeroClip& army, const Value& record);
    void endWithoutLeader(const Value& records);

private:
    HeroClip* build(const Value& record, bool isOwn);
    bool leads(const Value& record) const;
    void takeStrength(HeroClip& army, const Value& record);
    void addPet(const Value& record);

    // Where they stand (Places.cpp)
    void placeOwn(HeroClip& army, const Value& record, int baseX);
    void takeOver(const HeroClip& army, bool isLeader);
    void placeEnemy(HeroClip& army, int baseX);
    bool placeStreetMonster(HeroClip& army, int baseX);
    void placeTown(HeroClip& town);
    void placeDepth(HeroClip& army);
    void settle(HeroClip& army, int buildLayer);
    void showNewcomer(HeroClip& army);
    bool staysVisible() const;
    void showArmyByNum(int count);
    void showVisibleArmy();
    int shown() const;

    Battle& _battle;
    int _index = 0;               ///< sides alternate
    bool _isFirstHitArmy = false; ///< the street's monster that was touched is still to take its place
    Delayed _reveal;
};

} // namespace battle
