#pragma once

#include "battle/BossHpEffect.h"
#include "data/Records.h"

#include <deque>
#include <map>

class Battle;
class HeroClip;

namespace battle
{

/// The HP of those who are being fought.
class Bars
{
public:
    explicit Bars(Battle& battle) : _battle(battle) {}

    void add(HitInfo hit) { _hits.push_back(std::move(hit)); }
    void step(); ///< shows one hit of the queue
    void changeTownHp();
    BossHpEffect* getBossHp(int roleId); ///< shown alone
    void clearBossHp();
    void clear() { _hits.clear(); } ///< the queue, for the next record

private:
    void showBoss(const HitInfo& hit);
    void showFoe(const HitInfo& hit);
    void keepInSight(const HeroClip& town) const;

    Battle& _battle;
    std::deque<HitInfo> _hits;
    std::map<int, Ref<BossHpEffect>> _bosses; ///< by role
};

} // namespace battle
