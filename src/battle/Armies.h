#pragma once

class HeroClip;
class Battle;

namespace battle
{

/// The step of every fighter that no finger steers, and of the pet.
class Armies
{
public:
    explicit Armies(Battle& battle) : _battle(battle) {}

    void otherAction(double seconds);
    void myPetAction(double seconds);
    void keepInside(HeroClip& army) const;

private:
    void live(HeroClip& army, double seconds);
    void die(HeroClip& army);
    void obey(HeroClip& army, double seconds);
    void fight(HeroClip& army);
    int chooseAttack(const HeroClip& army) const;
    void followLeader(HeroClip& pet, const HeroClip& leader);
    bool castPetSkill(HeroClip& pet);

    Battle& _battle;
    int _petFrames = 0;
};

/// Whether a foe's foot is in front of a fighter's and within his reach.
bool inReach(int side, double foot, double foe, double reach);
/// How long a fighter waits after he has begun to act, in ms.
int pauseOf(int atkTrend);

} // namespace battle
