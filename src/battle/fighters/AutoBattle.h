#pragma once

class Battle;

namespace battle
{

/// Auto-battle: the AI steers the leader.
class AutoBattle
{
public:
    explicit AutoBattle(Battle& battle) : _battle(battle) {}

    void initMyHeroAiState();
    void initAutomaticBt();
    void automatic();
    void resume();                        ///< after a lesson, if the player has chosen auto-battle
    void handBack();                      ///< gives control back to the player, but keeps his setting
    void setOut() { _isToSetOut = true; } ///< whoever leads now goes on to the next area
    void myHeroAiMove();
    void myHeroAiMoveFin();

private:
    void startMyHeroAi();
    void stopMyHeroAi();

    Battle& _battle;
    bool _isToSetOut = false;
};

} // namespace battle
