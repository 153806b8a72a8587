#pragma once

class Battle;

namespace battle
{

/// Hands the leader to the AI.
class AutoBattle
{
public:
    explicit AutoBattle(Battle& battle) : _battle(battle) {}

    void initMyHeroAiState();
    void initAutomaticBt();
    void automatic();
    void myHeroAiMove(); ///< on to the next area
    void myHeroAiMoveFin();

private:
    void startMyHeroAi();
    void stopMyHeroAi();

    Battle& _battle;
};

} // namespace battle
