#pragma once

#include "battle/view/BossHpEffect.h"
#include "data/Records.h"

#include <deque>
#include <map>

class Battle;
class HeroClip;

namespace battle
{

/// The HP bars of the enemies, and of the town.
class Bars
{
public:
    explicit Bars(Battle& battle) : _battle(battle) {}

    void add(HitInfo hit) { _hits.push_back(std::move(hit)); }
    void step(); ///< shows one hit of the queue; called every frame
    void changeTownHp();
    BossHpEffect* getBossHp(int roleId); ///< hides the other bosses' bars
    void clearBossHp();
    void clear() { _hits.clear(); } ///< empties the queue, for a new battle record

private:
    void showBoss(const HitInfo& hit);
    void showFoe(const HitInfo& hit);
    void keepInSight(const HeroClip& town) const;

    Battle& _battle;
    std::deque<HitInfo> _hits;
    std::map<int, Ref<BossHpEffect>> _bosses; ///< by role
};

} // namespace battle
