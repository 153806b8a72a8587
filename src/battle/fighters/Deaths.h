#pragma once

class HeroClip;
class Battle;

namespace battle
{

/// Takes the dead out of the fight.
class Deaths
{
public:
    explicit Deaths(Battle& battle) : _battle(battle) {}

    void killArmy(HeroClip* attacker, HeroClip* target); ///< called when his HP reach 0
    void delArmy(HeroClip* target);                      ///< called when his body has faded

private:
    void throwBack(const HeroClip& attacker, HeroClip& target);
    void forgetTarget(const HeroClip& dead);
    void rememberFallen(const HeroClip& target);
    void leaveLists(HeroClip& target);
    void endBout(HeroClip& duelist);
    void endWave(const HeroClip& target);
    void loseTown();

    Battle& _battle;
};

} // namespace battle
