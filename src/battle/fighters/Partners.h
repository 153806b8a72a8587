#pragma once

class HeroClip;
class Battle;

namespace battle
{

/// The player's other heroes. They follow the leader, and each can become the leader.
class Partners
{
public:
    explicit Partners(Battle& battle) : _battle(battle) {}

    void myTeamMoveTo(HeroClip* army); ///< one frame of walking behind the leader
    void changeLeader(int roleId);

private:
    void lead(HeroClip& army);

    Battle& _battle;
};

} // namespace battle
