/*
 * Changes who fights and puts the player's heroes back afterwards, with two separate backups. For
 * another team, only places and leadership are kept in _oldArrBattle until changeBattleReset().
 * For other values, sendDoubles() moves the real heroes to backUpRoleInfoList and lets copies
 * fight until reSetAllRole(). The changes end with changeRoleInfo(), so that the HUD shows them;
 * after backUpAllRole() and refreshTempData() the caller has to see to that.
 */
#include "hud/Lineup.h"

#include "data/Common.h"
#include "data/HeroClass.h"
#include "data/Team.h"
#include "hud/MainUIWin.h"

using namespace hud;

static void stand(RoleObj* hero, int position, bool isHead = false)
{
    // Lets callers pass the result of heroOf() unchecked.
    if (!hero) return;
    hero->Position = position;
    hero->IsHead = isHead;
}

// Another team -----------------------------------------------------------------------------------------------

void Lineup::backUpTeam()
{
    // The first backup wins: if the team is changed twice in a row, the second call must not save
    // the first substitute as the player's own.
    if (!_oldArrBattle.empty()) return;
    for (const RoleObj* hero : team())
        if (hero->Position > 0) _oldArrBattle.push_back({hero->RoleId, hero->Position, hero->IsHead});
}

void Lineup::changeIsBattle(int roleId, bool needBackUp)
{
    if (needBackUp) backUpTeam();
    for (RoleObj* hero : team()) {
        bool fights = hero->RoleId == roleId;
        // For the chosen hero, true becomes Position 1, the leader's place; the others get 0 and
        // leave the line-up.
        stand(hero, fights, fights);
    }
    _hud.changeRoleInfo();
}

void Lineup::changeTeamInfo(const std::vector<int>& roleIds)
{
    if (roleIds.size() > 3) return;
    backUpTeam();
    for (RoleObj* hero : team()) stand(hero, TeamPlace::None);
    // The order of the ids sets the places: {4, 2} makes role 4 the leader and puts role 2 second.
    // All heroes were taken out before, so none keeps an old place.
    for (size_t i = 0; i < roleIds.size(); ++i) stand(heroOf(roleIds[i]), int(i) + 1, i == 0);
    _hud.changeRoleInfo(false);
}

void Lineup::changeBattleReset()
{
    Common::isNeedBackUpMyTeam = true; // only a dungeon fight without hired heroes switches it off
    if (_oldArrBattle.empty()) return;
    for (RoleObj* hero : team()) stand(hero, TeamPlace::None);
    // The list is emptied before the loop runs, so isSwapped() is already false when the HUD is
    // updated, and the next change can make a new backup.
    for (const Place& old : std::exchange(_oldArrBattle, {})) stand(heroOf(old.RoleId), old.Position, old.IsHead);
    _hud.changeRoleInfo(false);
}

void Lineup::changeLeader(int newRoleId, int oldRoleId)
{
    if (newRoleId == oldRoleId) return;
    RoleObj* leader = heroOf(newRoleId);
    // Read before stand() overwrites it, since the old leader gets this place: the two swap.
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

// Other values -----------------------------------------------------------------------------------------------

/// Puts the player's own heroes aside, unchanged, and lets copies of them fight.
static void sendDoubles()
{
    if (!Common::backUpRoleInfoList.empty()) return;
    Common::backUpRoleInfoList.assign(Common::roleInfoList.begin(), Common::roleInfoList.end());
    // The backup now holds the original objects, so each slot here needs an object of its own;
    // otherwise the fight would change the real heroes.
    for (auto& hero : Common::roleInfoList)
        if (hero) hero = make<RoleObj>(*hero);
}

void Lineup::backUpAllRole()
{
    if (!Common::isNeedBackUpMyTeam || !Common::backUpRoleInfoList.empty()) return;
    sendDoubles();
    for (RoleObj* hero : team()) stand(hero, TeamPlace::None);
}

void Lineup::refreshTempData(const Value& fighter)
{
    int roleId = fighter["RoleId"].toInt();
    if (!Common::isNeedBackUpMyTeam || !HeroClass::isHero(roleId)) return;
    sendDoubles();
    auto& slot = Common::roleInfoList[size_t(roleId)];
    // The player has no hero of this class, so one is made for the fight and marked as temporary.
    if (!slot) {
        slot = make<RoleObj>();
        slot->isTemp = true;
    }
    slot->Id = fighter["HeroId"].toInt();
    slot->RoleId = roleId;
    slot->Position = fighter["Position"].toInt();
    slot->Lv = fighter["Lv"].toInt();
    // The maxima sent are totals, so the bonuses that RoleObj adds are taken off.
    slot->MaxHp = slot->MaxMp = slot->EquipHp = slot->EquipMp = slot->BuffHp = slot->BuffMp = 0;
    // With the fields at 0, only the bonuses remain in the totals. If AllMaxHp() gives 300 and
    // ArenaTimes is 2, bonusHp is 150, and 1000 sent become a MaxHp of 850.
    int bonusHp = slot->AllMaxHp() / Common::ArenaTimes, bonusMp = slot->AllMaxMp();
    slot->MaxHp = fighter["MaxHp"].toInt() - bonusHp;
    slot->MaxMp = fighter["MaxMp"].toInt() - bonusMp;
    if (slot->Position == TeamPlace::Leader) slot->IsHead = true;
    slot->setNowHp(slot->AllMaxHp());
    slot->setNowMp(fighter["NowMp"].toReal());
}

void Lineup::reSetAllRole()
{
    if (!Common::isNeedBackUpMyTeam || Common::backUpRoleInfoList.empty()) return;
    // Keeps the copies alive after their slots are overwritten, because their HP and MP are still
    // needed below.
    auto doubles = Common::roleInfoList;
    std::ranges::move(std::exchange(Common::backUpRoleInfoList, {}), Common::roleInfoList.begin());
    for (RoleObj* hero : team()) {
        const RoleObj* fought = doubles[size_t(hero->RoleId)];
        if (!fought || fought->Id != hero->Id) continue; // this place was taken by another player's hero
        // What the hero lost in the fight carries over to the real one; its other values stay as
        // they were before.
        hero->setNowHp(fought->NowHp());
        hero->setNowMp(fought->NowMp());
    }
    _hud.changeRoleInfo(false);
}
