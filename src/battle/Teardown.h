#pragma once

class Battle;

namespace battle
{

/// The state that outlives a fight, as every fight and every town expect it.
void resetShared();

/// Gives back what a fight has taken: the half while its result shows, the rest at its end.
class Teardown
{
public:
    explicit Teardown(Battle& battle) : _battle(battle) {}

    void readyCloseWin();
    void finallyClear(); ///< the caller opens the town, or has opened it
    void closeWin();     ///< and opens the town
    void removeAllRole();

private:
    void keepPlaces();
    void releaseEffects();
    void clear();
    void clearLayers();

    Battle& _battle;
};

} // namespace battle
