#include "hud/Lineup.h"

#include "data/Common.h"
#include "data/Identifiers.h"
#include "data/Team.h"
#include "hud/MainUIWin.h"

using namespace hud;

static void stand(RoleObj* hero, int position, bool isHead = false)
{
    if (!hero) return;
    hero->Position = position;
    hero->IsHead = isHead;
}

// Another line-up --------------------------------------------------------------------------------------------

void Lineup::backUpTeam()
{
    if (!_oldArrBattle.empty()) return;
    for (const RoleObj* hero : team())
        if (hero->Position > 0) _oldArrBattle.push_back({hero->RoleId, hero->Position, hero->IsHead});
}

void Lineup::changeIsBattle(int roleId, bool needBackUp)
{
    if (needBackUp) backUpTeam();
    for (RoleObj* hero : team()) {
        bool fights = hero->RoleId == roleId;
        stand(hero, fights, fights);
    }
    _hud.changeRoleInfo();
}

void Lineup::changeTeamInfo(const std::vector<int>& roleIds)
{
    if (roleIds.size() > 3) return;
    backUpTeam();
    for (RoleObj* hero : team()) stand(hero, TeamPlace::None);
    for (size_t i = 0; i < roleIds.size(); ++i) stand(heroOf(roleIds[i]), int(i) + 1, i == 0);
    _hud.changeRoleInfo(false);
}

void Lineup::changeBattleReset()
{
    Common::isNeedBackUpMyTeam = true; // who fights with his own line-up does so once
    if (_oldArrBattle.empty()) return;
    for (RoleObj* hero : team()) stand(hero, TeamPlace::None);
    for (const Place& old : std::exchange(_oldArrBattle, {})) stand(heroOf(old.RoleId), old.Position, old.IsHead);
    _hud.changeRoleInfo(false);
}

void Lineup::changeLeader(int newRoleId, int oldRoleId)
{
    if (newRoleId == oldRoleId) return;
    RoleObj* leader = heroOf(newRoleId);
    int position = leader ? leader->Position : 0;
    stand(leader, TeamPlace::Leader, true);
    stand(heroOf(oldRoleId), position);
    _hud.changeRoleInfo();
}

void Lineup::changePartner(int leaderRoleId, int leavingRoleId)
{
    if (leaderRoleId == leavingRoleId) return;
    stand(heroOf(leaderRoleId), TeamPlace::Leader, true);
    stand(heroOf(leavingRoleId), TeamPlace::None);
    _hud.changeRoleInfo();
}

// Another strength -------------------------------------------------------------------------------------------

static void copyStrength(const RoleObj& from, RoleObj& to)
{
    for (auto field : {&RoleObj::RoleId, &RoleObj::Position, &RoleObj::Lv, &RoleObj::MaxHp, &RoleObj::MaxMp,
                       &RoleObj::EquipHp, &RoleObj::EquipMp, &RoleObj::BuffHp, &RoleObj::BuffMp})
        to.*field = from.*field;
    to.IsHead = from.IsHead;
}

void Lineup::backUpAllRole()
{
    if (!Common::isNeedBackUpMyTeam || !Common::backUpRoleInfoList.empty()) return;
    Common::backUpRoleInfoList.resize(Common::MaxRoleId);
    for (RoleObj* hero : team()) {
        auto saved = make<RoleObj>();
        copyStrength(*hero, *saved);
        Common::backUpRoleInfoList[size_t(hero->RoleId)] = saved;
        stand(hero, TeamPlace::None);
    }
}

void Lineup::refreshTempData(const Value& fighter)
{
    int roleId = fighter["RoleId"].toInt();
    if (!Common::isNeedBackUpMyTeam || !HeroClass::isHero(roleId)) return;
    auto& slot = Common::roleInfoList[size_t(roleId)];
    if (!slot) {
        slot = make<RoleObj>();
        slot->isTemp = true;
    }
    slot->RoleId = roleId;
    slot->MaxHp = fighter["MaxHp"].toInt();
    slot->MaxMp = fighter["MaxMp"].toInt();
    slot->Position = fighter["Position"].toInt();
    slot->Lv = fighter["Lv"].toInt();
    slot->EquipHp = slot->EquipMp = slot->BuffHp = slot->BuffMp = 0;
    slot->MaxHp -= slot->AllMaxHp() / std::max(Common::ArenaTimes, 1) - slot->MaxHp; // what the team adds is in it
    slot->MaxMp -= slot->AllMaxMp() - slot->MaxMp;
    if (slot->Position == TeamPlace::Leader) slot->IsHead = true;
    slot->setNowHp(slot->AllMaxHp());
    slot->setNowMp(fighter["NowMp"].toReal());
}

void Lineup::reSetAllRole()
{
    if (!Common::isNeedBackUpMyTeam || Common::backUpRoleInfoList.empty()) return;
    for (const auto& saved : std::exchange(Common::backUpRoleInfoList, {}))
        if (RoleObj* hero = saved ? heroOf(saved->RoleId) : nullptr) copyStrength(*saved.get(), *hero);
    for (auto& hero : Common::roleInfoList)
        if (hero && hero->isTemp) hero = nullptr;
    Common::ArenaTimes = 1;
    _hud.changeRoleInfo(false);
}
