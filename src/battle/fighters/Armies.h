#pragma once

class HeroClip;
class Battle;

namespace battle
{

/// Moves all fighters that the player doesn't steer, and the pet; called every frame.
class Armies
{
public:
    explicit Armies(Battle& battle) : _battle(battle) {}

    void otherAction(double seconds);
    void myPetAction(double seconds);
    void keepInside(HeroClip& army) const;
    double roomBehind(const HeroClip& army) const; ///< px to the edge behind his back

private:
    void live(HeroClip& army, double seconds);
    void die(HeroClip& army);
    void obey(HeroClip& army, double seconds);
    void fight(HeroClip& army);
    int chooseAttack(const HeroClip& army) const;
    void followLeader(HeroClip& pet, const HeroClip& leader);
    void walkPet(HeroClip& pet, double seconds);
    void tryPetSkill(HeroClip& pet);
    bool castPetSkill(HeroClip& pet);

    Battle& _battle;
    int _petFrames = 0;
};

/// Whether the foe stands in front of the fighter and within his reach. Both positions are those of the feet.
bool inReach(int side, double foot, double foe, double reach);
/// How long a fighter can do nothing else after he has begun an action, in ms.
int pauseOf(int atkTrend);

} // namespace battle
