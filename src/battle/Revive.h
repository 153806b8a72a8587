#pragma once

#include "platform/base/Value.h"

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
    void reliveHero(const Value& armies);
    /// Another one may come back in this fight.
    bool isLeft() const { return _nowItemReviveNum < _maxItemReviveNum; }

private:
    void onlyReliveHero(int roleId, const Value& status);
    void giveUp(int roleId);
    void reliveOneHero(const Value& armies);
    void reliveAllHero(const Value& armies);

    Battle& _battle;
    int _nowItemReviveNum = 0, _maxItemReviveNum = 1; ///< those that are asked for count already
    std::vector<int> _awaited;                        ///< hero classes that are still to come back
};

} // namespace battle
