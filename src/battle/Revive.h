#pragma once

#include "platform/base/Value.h"
#include "platform/time/Timer.h"

#include <vector>

class Battle;

namespace battle
{

/// Brings the player's dead heroes back: one during the fight, or all after a defeat.
class Revive
{
public:
    explicit Revive(Battle& battle) : _battle(battle) {}

    void takeLimits(const Value& record);
    void sendreliveOneHero(int payFlag, int askFlag, int roleId);
    void onlyReliveHero(int status);
    void reliveHero(const Value& armies);

private:
    void reliveOneHero(const Value& armies);
    void reliveAllHero(const Value& armies);

    Battle& _battle;
    int _nowItemReviveNum = 0, _maxItemReviveNum = 0;
    std::vector<int> _asked;   ///< hero classes whose status is still to come, the oldest first
    std::vector<int> _awaited; ///< those who are still to come back
    Delayed _patience;
};

} // namespace battle
