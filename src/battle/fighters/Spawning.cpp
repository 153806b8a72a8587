#include "battle/fighters/Spawning.h"

#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "battle/report/LeaveFight.h"
#include "battle/view/Scroll.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/NewGuideSort.h"
#include "data/RoleObj.h"
#include "data/Team.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "kit/GuideRows.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/Hero.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "stage/MapRender.h"
#include "stage/RoleRender.h"
#include "windows/goals/NewGuide.h"

#include <fmt/format.h>

namespace battle
{

constexpr int kPetHeight = 100;
constexpr double kMonsterShare = 0.9; ///< share of the record's reach, sight and speed that monsters get

// One pass -----------------------------------------------------------------------------------------------------

void Spawning::addRoleNpc(const Value& records)
{
    std::vector<Value> armies;
    for (const Value& record : records) armies.push_back(record);
    std::ranges::stable_sort(armies, {}, [](const Value& army) { return army["Position"].toInt(); });
    if (isLesson("boss"))
        std::ranges::stable_sort(armies, std::greater(), [](const Value& army) { return army["RoleId"].toInt(); });
    _index = 0;
    _isFirstHitArmy = true;
    City* city = Common::cityWin.get();
    if (city) city->jobs->actors.deleteHero(city->_myPet.get());

    int place = 0;
    for (const Value& army : armies) {
        ++place;
        if (army["IsPet"].toBool())
            addPet(army);
        else
            addSingleRoleNpc(army, 80 * place);
    }
    if (Common::cityWin) Common::cityWin->jobs->handover.finallyClear();
    if (Common::newGuideWin) Common::newGuideWin->batteleId = 0;
    _battle._allArmyArr.clear();
    _battle._allArmyArr.append(_battle._myArmyArr);
    _battle._allArmyArr.append(_battle._enemyArmyArr);

    HeroClip* leader = _battle._myHero.get();
    if (!leader) return endWithoutLeader(records);
    if (Common::fight->defendsTown && _battle.jobs->loading._isFirstBackUp)
        for (HeroClip* town : _battle._myArmyArr)
            if (town->isTown())
                for (HeroClip* army : _battle._myArmyArr)
                    if (army != town) army->setX(town->_centerX() - 100);
    if (_battle.jobs->loading._isFirstBackUp)
        Common::gpuStage->mainRender->setMapRoleX(
            int(scrollInside(scrollTo(leader->_centerX()), _battle._minMapX, _battle._maxMapX)));
    actorLayer()->add(leader);
    _battle.jobs->combatAi.setAIObject();

    tellGuide("spawned");
    showArmyByNum(_battle._enemyArmyArr.size());
    _battle.jobs->raid.initGuild3();
}

/// If the player's leader can't be shown, the fight is called off and not lost.
void Spawning::endWithoutLeader(const Value& records)
{
    for (const Value& record : records)
        if (record["UserId"].toInt() == Common::userId && leads(record))
            return void(after(&_battle, 0ms, [] { leaveFight(Destination::Home); }));
    _battle._phase = Phase::Lost;
    _battle.jobs->combo.letGo();
    _battle.jobs->combo.changeFirendButton(false);
    _battle.jobs->timers.stopFight();
    _battle.jobs->ending.sendBattleOver(0);
}

// One fighter --------------------------------------------------------------------------------------------------

bool Spawning::leads(const Value& record) const
{
    bool byPlace = _battle.isGuildTeam() || Common::fight->hasFloors || Common::fight.kind == BattleKind::Arena;
    if (!byPlace) return record["IsHead"].toBool();
    return record["UserId"].toInt() == Common::userId && record["Position"].toInt() == TeamPlace::Leader;
}

HeroClip* Spawning::build(const Value& record, bool isOwn)
{
    bool isModelled = isOwn || isModel(record);
    std::string look = isModelled ? lookOf(record) : _battle.jobs->loading._npcResKey;
    Ref<HeroClip> army = Common::gpuStage->roleRender->addHero(look, record["RoleId"].toText() + "_1");
    if (!army) return nullptr;
    army->_resName = look;
    army->setCurrentFrame(int(chance() * army->numFrames())); // so that they don't all blink at once
    if (!isModelled) army->_skillResKey = _battle.jobs->loading._npcSkillResKey;
    return army;
}

HeroClip* Spawning::addSingleRoleNpc(const Value& record, int baseX)
{
    bool isOwn = _battle.isOwnSide(record["Camps"].toInt());
    if (isOwn && record["IsHire"].toBool()) record.set("UserId", Common::userId); // he fights as the player's own
    if (isOwn && Common::newGuideSortId == NewGuideSort::BattlePart2 && !record["IsHead"].toBool()) return nullptr;
    HeroClip* army = build(record, isOwn);
    if (!army) return nullptr;
    takeRecord(*army, record);
    army->_isLeader = isOwn && leads(record);
    if (army->_isLeader && army->isOwn()) _battle._myHero = army;
    army->_skillInfos = army->setSkillInfo(record["SkillInfos"]);
    (isOwn ? _battle._myArmyArr : _battle._enemyArmyArr).add(army);
    if (!isOwn && !isModel(record)) army->setVisible(staysVisible());
    if (isOwn)
        placeOwn(*army, record, baseX);
    else
        placeEnemy(*army, baseX);
    takeStrength(*army, record);
    settle(*army, record["BuildLayer"].toInt());
    if (army->visible()) showNewcomer(*army);
    return army;
}

// Numbers that are copied from the record to the fighter.
constexpr std::pair<int HeroClip::*, const char*> kNumbers[] = {
    // clang-format off
    {&HeroClip::_id, "Id"}, {&HeroClip::_userId, "UserId"},
    {&HeroClip::_roleId, "RoleId"}, {&HeroClip::_camps, "Camps"}, {&HeroClip::_lv, "Lv"},
    {&HeroClip::_armySortId, "ArmySortId"}, {&HeroClip::_buildSortId, "BuildSortId"},
    {&HeroClip::_hitRecover, "HitRecover"}, {&HeroClip::_weight, "Weight"}, {&HeroClip::_area, "Area"},
    {&HeroClip::_atkArea, "AtkArea"}, {&HeroClip::_atk, "Atk"}, {&HeroClip::_mAtk, "MAtk"},
    {&HeroClip::_def, "Def"}, {&HeroClip::_mDef, "MDef"}, {&HeroClip::_aiSort, "AiSort"},
    {&HeroClip::_atkTrend, "AtkTrend"}, {&HeroClip::_haveGameMoney, "Res_GameMoney"},
    {&HeroClip::_haveExp, "Res_Exp"}, {&HeroClip::_atkType, "AtkType"},
    // clang-format on
};

/// A slight tint, so that soldiers of one kind don't look all the same.
static unsigned lightOf(int armyId)
{
    constexpr unsigned kLights[] = {0xFFFFFF, 0xFFE4C4, 0xD8E6FF, 0xF0FFD0};
    return kLights[unsigned(armyId) % std::size(kLights)];
}

void Spawning::takeRecord(HeroClip& army, const Value& record)
{
    for (auto [field, key] : kNumbers) army.*field = record[key].toInt();
    army._roleSpeed = record["RoleSpeed"].toReal();
    army._crit = record["Crit"].toReal();
    army._distaneY = record["FlyNum"].toReal();
    army._name = record["Name"].toText();
    army._buffPic = record["BuffPic"].toText();
    army._goodList = record["GoodsList"];
    army._isBoss = record["IsBoss"].toBool();
    army._isNpc = record["IsNpc"].toBool();
    if (army._userId == 0) {
        army._roleSpeed *= kMonsterShare;
        army._area = int(army._area * kMonsterShare);
        army._atkArea = int(army._atkArea * kMonsterShare);
        if (!army._isBoss && !army._isNpc && !army.isHero()) army.setColor(lightOf(army._id));
    }
    if (army._isBoss && !army.isTown()) {
        _battle.isHaveBoss = true;
        _battle.jobs->bars.clearBossHp(); // those of a beaten boss of the same kind are empty
    }
}

/// Sets HP and MP. Monsters, duelists and hired heroes start with full ones, and the player's own heroes keep theirs.
/// All others get those of the record. The HUD treats hired heroes, and those that the guild lends, as the player's.
void Spawning::takeStrength(HeroClip& army, const Value& record)
{
    auto take = [&](int maxHp, int hp, int maxMp, double mp) {
        army.maxHp = maxHp;
        army.maxMp = maxMp;
        army.setNowHp(hp);
        army.setNowMp(mp);
    };
    int times = army.isHero() ? Common::ArenaTimes : 1;
    int maxHp = record["MaxHp"].toInt() * times, hp = record["NowHp"].toInt() * times, maxMp = record["MaxMp"].toInt();
    double mp = record["NowMp"].toReal();
    if (army.isHero()) army._position = record["Position"].toInt();
    if (!army.isHero() || Common::fight->isArena) return take(maxHp, maxHp, maxMp, maxMp);
    if (!_battle.isOwnSide(army._camps)) return take(maxHp, hp, maxMp, mp);

    bool isGuild = _battle.isGuildTeam();
    bool isLent = isGuild && _battle.jobs->loading._isFirstBackUp; // afterwards he is stored like an own hero
    RoleObj* stored = isGuild ? heroOf(army._roleId) : army.storedHero();
    army._isHire = stored && record["IsHire"].toBool();
    if (army._isHire || isLent) Common::mainUIWin->jobs->lineup.refreshTempData(record);
    if (army._isHire) return take(maxHp, maxHp, maxMp, maxMp);
    if (isLent && Common::fight.kind == BattleKind::TeamRaid) return take(maxHp, maxHp, maxMp, stored ? maxMp : mp);
    if (isLent || !stored) return take(maxHp, hp, maxMp, mp);

    if (int more = std::abs(int(stored->AllMaxHp() / Common::ArenaTimes) - maxHp / times)) stored->PassveAddHp = more;
    take(stored->AllMaxHp(), std::min(stored->NowHp(), stored->AllMaxHp()), stored->AllMaxMp(), stored->NowMp());
}

void Spawning::addPet(const Value& record)
{
    std::string name = "user_" + record["HeroId"].toText();
    if (actorLayer()->child(name)) return;
    HeroClip* pet = build(record, true);
    if (!pet) return;
    pet->setName(name);
    pet->setTouchable(false);
    pet->_isPet = true;
    pet->_userId = record["UserId"].toInt();
    pet->_roleId = record["RoleId"].toInt();
    pet->_id = record["Id"].toInt();
    pet->_camps = record["Camps"].toInt();
    pet->_atk = record["Atk"].toInt();
    pet->_roleSpeed = record["RoleSpeed"].toReal();
    pet->_atkArea = record["AtkArea"].toInt();
    pet->_skillInfos = pet->setSkillInfo(record["SkillInfos"]);
    pet->setY(pet->groundY() - kPetHeight);
    if (!pet->isOwn()) return;
    _battle._myPet = pet;
    if (_battle._myHero) pet->setX(_battle._myHero->x());
}

} // namespace battle
