#include "battle/fighters/Deaths.h"

#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "data/Common.h"
#include "data/RoleObj.h"
#include "data/Team.h"
#include "stage/actors/HeroClip.h"

#include <fmt/format.h>

namespace battle
{

using namespace ActionType;

void Deaths::throwBack(const HeroClip& attacker, HeroClip& target)
{
    target._floating = 130;
    target._isFloating = true;
    target._isAir = target._isJumping = target._isHiting = target._isDizzy = false;
    target._floatTimeNum = 0;
    target._backing = 140;
    target._backingDir = 1;
    target._backDir = attacker._hitDir;
    target._isBacking = true;
    target._backTimeNum = 0;
    if (std::exchange(target._isInCombo, false)) _battle.jobs->combo.end();
    _battle.jobs->marks.removeNotBreakEffect(target._id);
}

/// Some skills stop when their target dies.
void Deaths::forgetTarget(const HeroClip& dead)
{
    for (HeroClip* army : _battle.foesOf(dead._camps)) {
        if (!(army->_target == &dead) || !army->skillRow(army->_actionType)["IsBreakOnTargetDead"].toBool()) continue;
        army->_target = nullptr;
        army->changeAction(army->_backAction);
        army->clearAllSkill();
        if (_battle._myHero == army) _battle._mgArrow->setVisible(false);
    }
}

/// A guild challenge reports the remaining HP and MP of both.
static std::string duelText(const HeroClip& attacker, const HeroClip& target)
{
    auto side = [](const HeroClip& army, double times) {
        int hp = std::max(army.nowHp() / Common::ArenaTimes, 0);
        return fmt::format("{},{},{}", army._id, hp, int(army.nowMp() / times));
    };
    std::string victim = side(target, Common::ArenaTimes);
    if (attacker.isOwn()) return side(attacker, 1) + "&" + victim;
    return victim + "&" + side(attacker, Common::ArenaTimes);
}

void Deaths::killArmy(HeroClip* attacker, HeroClip* target)
{
    if (target->_isDead) return;
    target->_distaneY = 0;
    if (!target->isTown()) throwBack(*attacker, *target);
    target->changeAction(Stand);
    target->_isDead = true;
    if (Common::fight->defendsTown) _battle.jobs->raid.initRaidExp(target->_haveExp);
    forgetTarget(*target);
    if (RoleObj* stored = target->storedHero()) stored->IsDead = true;
    if (Common::fight.kind == BattleKind::GuildChallenge) _battle._guildStr = duelText(*attacker, *target);

    if (!Common::fight->isArena) {
        _battle.jobs->ending.judge(target->_camps, false);
    } else if (Common::fight.kind == BattleKind::Arena) {
        if (!_battle.isOwnSide(target->_camps) && _battle._myHero) _battle._myHero->_order = Order::Wait;
        _battle.jobs->duel.nextArenaRoundTime();
        _battle.jobs->combo.letGo();
    }
    _battle.jobs->rounds.sendArmyDead(target->_id);
}

/// Notes a fallen hero of the player's side, so that he can be revived; also one who belongs to somebody else.
void Deaths::rememberFallen(const HeroClip& target)
{
    RoleObj* stored = target.isHero() && _battle._myArmyArr.has(&target) ? heroOf(target._roleId) : nullptr;
    if (!stored) return;
    _battle._myDeadArmy.push(Value::record({{"id", target._id}, {"RoleId", target._roleId}}));
    stored->MapX = int(target.x());
}

void Deaths::leaveLists(HeroClip& target)
{
    for (HeroClip* army : _battle._allArmyArr) {
        auto& hated = army->_targetObjArr;
        auto record = std::ranges::find_if(hated, [&](const auto& entry) { return entry->_target == &target; });
        if (record == hated.end()) continue;
        (*record)->recycle();
        hated.erase(record);
    }
    for (ArmyList* list : {&_battle._allArmyArr, &_battle._myArmyArr, &_battle._enemyArmyArr}) list->remove(&target);
    _battle.jobs->marks.forget(&target);
}

void Deaths::endBout(HeroClip& duelist)
{
    _battle.jobs->pvp.changeDead(duelist._roleId, duelist._userId);
    duelist.clearAllSkill();
    _battle.jobs->duel.showKO(duelist._camps);
    if (_battle._myHero == &duelist) _battle.jobs->duel.startTimer();
}

/// Ends the fight or the wave if he was the last one.
void Deaths::endWave(const HeroClip& target)
{
    bool isRaidBoss = Common::fight.kind == BattleKind::TeamRaid && target._isBoss;
    if (isRaidBoss && _battle.jobs->raid.isTimed() && !isDecided(_battle._phase))
        _battle.jobs->raid.sendGuild3NextRound();
    else
        _battle.jobs->ending.judge(target._camps, true);
    if (isRaidBoss) _battle.jobs->bars.clearBossHp();
}

void Deaths::loseTown()
{
    _battle._towerHpBox->removeFromParent(true);
    for (HeroClip* army : _battle._myArmyArr) army->changeAction(Wait);
}

void Deaths::delArmy(HeroClip* target)
{
    Ref<HeroClip> keep(target);
    rememberFallen(*target); // needs the lists, which say on whose side he was
    leaveLists(*target);     // first, because endWave() looks at who is left
    if (Common::fight.kind == BattleKind::Arena)
        endBout(*target);
    else if (!Common::fight->isArena)
        endWave(*target);
    if (target->isTown()) loseTown();
    target->recycle(); // last: clears his state and all weak references to him, also `_myHero`
}

} // namespace battle
