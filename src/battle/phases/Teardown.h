#pragma once

class Battle;

namespace battle
{

/// Resets the shared state that every fight and every town expect.
void resetShared();

/// Frees what a fight has used: some of it when the result is shown, the rest at the end.
class Teardown
{
public:
    explicit Teardown(Battle& battle) : _battle(battle) {}

    void readyCloseWin();
    void finallyClear(); ///< without opening the town; the caller does that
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
