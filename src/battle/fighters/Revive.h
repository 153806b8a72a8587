#pragma once

#include "platform/base/Value.h"

#include <vector>

class Battle;

namespace battle
{

/// Revives the player's heroes: single ones during a fight, or the whole team after a defeat.
class Revive
{
public:
    explicit Revive(Battle& battle) : _battle(battle) {}

    void takeLimits(const Value& record);
    void sendreliveOneHero(int payFlag, int askFlag, int roleId);
    void reliveHero(const Value& armies);
    /// Whether another hero can be revived in this fight.
    bool isLeft() const { return _nowItemReviveNum < _maxItemReviveNum; }

private:
    void onlyReliveHero(int roleId, const Value& status);
    void giveUp(int roleId);
    void reliveOneHero(const Value& armies);
    void reliveAllHero(const Value& armies);

    Battle& _battle;
    int _nowItemReviveNum = 0, _maxItemReviveNum = 1; ///< includes revives that have been requested
    std::vector<int> _awaited;                        ///< classes of the heroes that are still to come back
};

} // namespace battle
