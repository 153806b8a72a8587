#pragma once

class HeroClip;
class Battle;

namespace battle
{

/// The player's other heroes: they follow the leader, and each of them may take the lead.
class Partners
{
public:
    explicit Partners(Battle& battle) : _battle(battle) {}

    void myTeamMoveTo(HeroClip* army); ///< one frame of the way behind the leader
    void changeLeader(int roleId);

private:
    void lead(HeroClip& army);

    Battle& _battle;
};

} // namespace battle
