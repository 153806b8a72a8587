/*
 * Turns queued hits into HP bars. step() works on the front hit, writes its name and passes it to
 * the common enemy bar or, while isHaveBoss is set, to the boss panel. Each boss role keeps its
 * own gauge in _bosses until clearBossHp(). The town's bar bypasses the queue: changeTownHp()
 * reads the HP from the army list.
 */
#include "battle/view/Bars.h"

#include "battle/Battle.h"
#include "battle/view/BossHpEffect.h"
#include "data/Fight.h"
#include "data/Game.h"
#include "kit/Boxes.h"
#include "stage/actors/HeroClip.h"
#include "stage/GpuStage.h"
#include "stage/RoleRender.h"

#include <fmt/format.h>

namespace battle
{

static std::string levelText(const HitInfo& hit) { return fmt::format("Lv.{} {}", hit.Lv, hit.Name); }

/// Each hit stays in the queue for two frames: one to show it, one to remove it.
void Bars::step()
{
    if (_hits.empty()) return;
    HitInfo& hit = _hits.front();
    // A hit from 80 to 50 is shown with OldHp set to 50, and the next frame removes it because 50
    // <= 50. A deadly hit to -20 gets OldHp 0, which only the second test catches.
    if (hit.OldHp <= hit.NowHp || hit.OldHp <= 0) return _hits.pop_front();
    hit.OldHp = std::max(hit.NowHp, 0);
    _battle._npcName->setText(levelText(hit));
    // While there is a boss, hits on others change the name but no bar.
    if (!_battle.isHaveBoss)
        showFoe(hit);
    else if (hit.IsHitBoss)
        showBoss(hit);
}

void Bars::showBoss(const HitInfo& hit)
{
    constexpr unsigned kBlue = 0x00C6FF, kWhite = 0xFFFFFF;
    _battle._npcHpBox->setVisible(false);
    _battle._bossHpBox->setVisible(true);
    getBossHp(hit.RoleId)->nowHp(hit.OldHp, hit.MaxHp);
    _battle._bossLv->setFormat({.size = 16, .color = hit.RoleId < 500 ? kBlue : kWhite});
    _battle._bossLv->setText(levelText(hit));
    _battle._bossHead->setTexture(_battle.selectResByName(fmt::format("boss{}", hit.RoleId)));
    // With the boss dead, the following hits go to the common bar again.
    if (hit.OldHp > 0) return;
    _battle.isHaveBoss = false;
    _battle._bossHpBox->setVisible(false);
}

void Bars::showFoe(const HitInfo& hit)
{
    constexpr double kWidth = 223, kHeight = 9;
    double width = kWidth * ratio(hit.OldHp, hit.MaxHp);
    _battle._npcHpImg->show({0, 0, width, kHeight});
    // A sliver of one pixel or less counts as empty: 1 HP of 300 gives 0.74, so bar and name are
    // hidden.
    setShown({_battle._npcHpImg, _battle._npcHpBg, _battle._npcName}, width > 1);
    _battle._bossHpBox->setVisible(false);
    _battle._npcHpBox->setVisible(!Common::fight->isDuel);
}

/// Keeps the town's HP bar above the town, or at the edge of the screen if the town is outside.
void Bars::keepInSight(const HeroClip& town) const
{
    constexpr int kCounters = 165, kMargin = 10; ///< the raid's counters are at the left
    Container& bar = *_battle._towerHpBox;
    // The layer moves against the scrolling, so its negated x is the left edge of the screen in
    // the layer's coordinates. With scroll 300 and a bar 100 wide, the middle can't go below 300 +
    // 165 + 50 = 515. The screen must be at least 175 wider than the bar, or the limits of the
    // clamp cross.
    double scroll = -Common::gpuStage->roleRender->x(), half = bar.width() / 2;
    bar.setX(
        std::clamp(double(town._centerX()), scroll + kCounters + half, scroll + Common::screenWidth - kMargin - half));
}

void Bars::changeTownHp()
{
    _battle._towerHpBox->setVisible(true);
    for (HeroClip* army : _battle._allArmyArr) {
        if (!army->isTown()) continue;
        // This corrects the fighter's own HP, not just the display.
        if (army->nowHp() < 0) army->setNowHp(0);
        _battle._townHp->nowHp(army->nowHp(), army->maxHp);
        keepInSight(*army);
    }
}

BossHpEffect* Bars::getBossHp(int roleId)
{
    constexpr int kBars = 3;
    for (const auto& [role, gauge] : _bosses) gauge->setVisible(false);
    // The lookup inserts an empty entry for a new role, which is filled below. A known role gets
    // its old gauge back, with the bars it had left.
    Ref<BossHpEffect>& gauge = _bosses[roleId];
    if (!gauge) {
        gauge = make<BossHpEffect>(&_battle);
        gauge->initMaxHp(kBars);
        gauge->move(35, 43);
        _battle._bossHpBox->add(gauge);
    }
    gauge->setVisible(true);
    return gauge;
}

void Bars::clearBossHp()
{
    for (const auto& [role, gauge] : std::exchange(_bosses, {})) gauge->removeFromParent(true);
    if (_battle._bossHpBox) _battle._bossHpBox->setVisible(false);
}

} // namespace battle
