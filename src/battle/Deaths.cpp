/*
 * Takes a fighter out of the fight in two stages: killArmy marks him dead while he still stands in
 * the lists, and delArmy strikes him from them once the body has gone and recycles him. Both
 * stages branch on the kind of fight. Outside the arena rules they turn to the ending, or to the
 * raid for its next round; in an arena bout they turn to the duel, which brings the next pair.
 */
#include "battle/Deaths.h"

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
    // Whatever he was in the middle of is cancelled and the counters start from 0, so that the
    // throw runs its full course.
    target._isAir = target._isJumping = target._isHiting = target._isDizzy = false;
    target._floatTimeNum = 0;
    target._backing = 140;
    target._backingDir = 1;
    target._backDir = attacker._hitDir;
    target._isBacking = true;
    target._backTimeNum = 0;
    // The flag is cleared before combo.end() runs, so the combo no longer finds him marked as
    // taking part.
    if (std::exchange(target._isInCombo, false)) _battle.jobs->combo.end();
    _battle.jobs->marks.removeNotBreakEffect(target._id);
}

/// Some skills stop when their target dies.
void Deaths::forgetTarget(const HeroClip& dead)
{
    for (HeroClip* army : _battle.foesOf(dead._camps)) {
        // The row belongs to the action he is in now, so it must be read before changeAction
        // replaces that action.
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
    // HP are cut off at 0, since the last blow may take more than was left. Only the divisor of
    // the MP differs between callers.
    auto side = [](const HeroClip& army, double times) {
        int hp = std::max(army.nowHp() / Common::ArenaTimes, 0);
        return fmt::format("{},{},{}", army._id, hp, int(army.nowMp() / times));
    };
    std::string victim = side(target, Common::ArenaTimes);
    // An own attacker comes first, otherwise the victim does: own fighter 7 who beats 9 gives
    // "7,500,80&9,0,40".
    if (attacker.isOwn()) return side(attacker, 1) + "&" + victim;
    return victim + "&" + side(attacker, Common::ArenaTimes);
}

void Deaths::killArmy(HeroClip* attacker, HeroClip* target)
{
    // A second blow on a falling fighter ends here; otherwise his death would be judged and sent
    // twice.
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
        // False says that the body is still there; delArmy asks again with true.
        _battle.jobs->ending.judge(target->_camps, false);
    } else if (Common::fight.kind == BattleKind::Arena) {
        if (!_battle.isOwnSide(target->_camps) && _battle._myHero) _battle._myHero->_order = Order::Wait;
        _battle.jobs->duel.nextArenaRoundTime();
        _battle.jobs->combo.letGo();
    }
    _battle.jobs->rounds.sendArmyDead(target->_id);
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
    // Must be settled before the lists are cleared below, or has() would no longer find him.
    bool fellOnOurSide = target.isHero() && _battle._myArmyArr.has(&target); // by side, not by owner
    if (RoleObj* stored = fellOnOurSide ? heroOf(target._roleId) : nullptr) {
        _battle._myDeadArmy.push(Value::record({{"id", target._id}, {"RoleId", target._roleId}}));
        stored->MapX = int(target.x());
    }
    for (ArmyList* list : {&_battle._allArmyArr, &_battle._myArmyArr, &_battle._enemyArmyArr}) list->remove(&target);
    _battle.jobs->marks.forget(&target);
}

void Deaths::delArmy(HeroClip* target)
{
    // Keeps him alive to the end of the method, as he is still used after the lists have let go of
    // him.
    Ref<HeroClip> keep(target);
    int camps = target->_camps;
    leaveLists(*target);
    if (!Common::fight->isArena) {
        bool isRaidBoss = Common::fight.kind == BattleKind::TeamRaid && target->_isBoss;
        // While a timed raid is undecided, the fall of its boss brings the next round instead of a
        // verdict.
        if (isRaidBoss && _battle.jobs->raid.isTimed() && !isDecided(_battle._phase))
            _battle.jobs->raid.sendGuild3NextRound();
        else
            _battle.jobs->ending.judge(camps, true);
        if (isRaidBoss) _battle.jobs->bars.clearBossHp();
    } else if (Common::fight.kind == BattleKind::Arena) {
        _battle.jobs->pvp.changeDead(target->_roleId, target->_userId);
        target->clearAllSkill();
        _battle.jobs->duel.showKO(camps);
        if (_battle._myHero == target) _battle.jobs->duel.startTimer();
    }
    if (HeroClip* leader = _battle._myHero.get(); leader && leader->_target == target) leader->_target = nullptr;
    if (target->isTown()) {
        _battle._towerHpBox->removeFromParent(true);
        for (HeroClip* army : _battle._myArmyArr) army->changeAction(Wait);
    }
    // Comes after the comparisons with _myHero above, which would fail once it is null.
    if (_battle._myHero == target) _battle._myHero = nullptr;
    target->recycle();
}

} // namespace battle
