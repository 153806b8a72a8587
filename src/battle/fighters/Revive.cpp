#include "battle/fighters/Revive.h"

#include "battle/Battle.h"
#include "battle/controls/BattleFun.h"
#include "battle/Jobs.h"
#include "battle/report/BattleReport.h"
#include "data/Game.h"
#include "data/Inter.h"
#include "data/Team.h"
#include "hud/MainUIWin.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "platform/ui/Collection.h"
#include "stage/actors/HeroClip.h"

#include <algorithm>

namespace battle
{

void Revive::takeLimits(const Value& record)
{
    _nowItemReviveNum = record["NowItemReviveNum"].toInt();
    _maxItemReviveNum = record["MaxItemReviveNum"].toInt();
    _battle.itemReviveNum = record["ItemReviveNum"].toInt();
    _battle.revivePayMoney = record["RevivePayMoney"].toInt();
}

// One hero -----------------------------------------------------------------------------------------------------

void Revive::sendreliveOneHero(int payFlag, int askFlag, int roleId)
{
    if (!isLeft()) return Common::gameMain->alertMessage(Inter::Battle_MaxRevive);
    if (std::ranges::count(_awaited, roleId)) return;
    for (HeroClip* army : _battle._myArmyArr) // the offer is shown while he still falls
        if (army->_isDead && army->_roleId == roleId) _battle.jobs->deaths.delArmy(army);
    for (const Value& dead : _battle._myDeadArmy) {
        if (dead["RoleId"].toInt() != roleId || dead["id"].toInt() <= 0) continue;
        ++_nowItemReviveNum;
        _awaited.push_back(roleId);
        askOnce(
            &_battle, nullptr, 10298, {dead["id"], payFlag, askFlag},
            [=, this](const Value& status) { onlyReliveHero(roleId, status); }, [=, this] { giveUp(roleId); });
        return;
    }
}

void Revive::giveUp(int roleId)
{
    --_nowItemReviveNum;
    std::erase(_awaited, roleId);
}

void Revive::onlyReliveHero(int roleId, const Value& status)
{
    if (refused(10298, status)) return giveUp(roleId);
    --_battle.itemReviveNum;
}

/// The status and the revived hero arrive in any order; the record says which hero it is. A hero who was paid for but
/// lost with the connection arrives after the reconnect.
void Revive::reliveHero(const Value& armies)
{
    if (!armies.isList() || armies.empty()) return;
    int roleId = armies[0]["RoleId"].toInt();
    if (std::erase(_awaited, roleId)) return reliveOneHero(armies);
    if (std::exchange(_battle.reliveSort, -1) == 1 || Common::fight.isLost) return reliveAllHero(armies);
    for (const Value& dead : _battle._myDeadArmy) {
        if (dead["RoleId"].toInt() != roleId) continue;
        ++_nowItemReviveNum;
        onlyReliveHero(roleId, 0);
        return reliveOneHero(armies);
    }
}

/// Another hero may have become the leader since they died.
static void takePlaces(const Value& armies)
{
    MainUIWin& hud = *Common::mainUIWin.get();
    for (const Value& army : armies) {
        army.set("Position", hud.getRolePos(army["RoleId"].toInt()));
        army.set("IsHead", hud.getRoleLeader(army["RoleId"].toInt()));
    }
}

void Revive::reliveOneHero(const Value& armies)
{
    int roleId = armies[0]["RoleId"].toInt();
    if (int fallen = findRow(_battle._myDeadArmy, "RoleId", roleId); fallen >= 0) _battle._myDeadArmy.removeAt(fallen);
    takePlaces(armies);
    if (RoleObj* slot = heroOf(roleId)) {
        slot->IsDead = false;
        slot->setNowHp(slot->AllMaxHp());
    }
    _battle.jobs->spawning.addRoleNpc(armies);
    Common::mainUIWin->changeHpMp();
}

// The team -----------------------------------------------------------------------------------------------------

void Revive::reliveAllHero(const Value& armies)
{
    takePlaces(armies);
    if (Common::battleReportWin) Common::battleReportWin->closeWinByState(false);
    Common::fight.isLost = false;
    for (HeroClip* army : _battle._myArmyArr) {
        // A town or altar stays as it is, and so do living partners if only the fallen heroes come.
        bool comesAgain = army->_isDead || findRow(armies, "RoleId", army->_roleId) >= 0;
        if (!army->isHero() || !comesAgain) continue;
        if (RoleObj* stored = heroOf(army->_roleId)) stored->MapX = int(army->x()); // like those who have fallen
        _battle.jobs->marks.forget(army);
        army->recycle();
    }
    for (RoleObj* hero : team())
        if (hero->Position > 0) hero->IsDead = false;
    _battle._myDeadArmy = Value::list();
    _battle.reopen();
    _battle.jobs->spawning.addRoleNpc(armies);
    for (HeroClip* army : _battle._myArmyArr) {
        if (!army->isHero()) continue;
        army->setNowHp(army->maxHp); // the blessing may have raised the maximum
        army->setNowMp(army->maxMp);
    }
    Common::mainUIWin->changeHpMp();
    _battle.jobs->rounds.goOn();
    _battle.jobs->timers.startFight();
    _battle.startLoop();
    if (HeroClip* leader = _battle._myHero.get()) {
        BattleFun::showButton(leader->_roleId);
        BattleFun::changeButton(leader->_roleId, ActionType::Wait);
    }
}

} // namespace battle
