/*
 * Handles an elite stage from its description to the start of the fight. show() displays the stage
 * and stores its stamina cost, pickTeam() loads its limits and offers the heroes they admit, and
 * go() asks the server before fight() opens the battle. The limits live in Common::eliteLimits,
 * shared with the fight itself, so they are cleared when the choice is abandoned and restored from
 * a copy when the server agrees.
 */
#include "windows/adventure/bigmap/EliteBox.h"

#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/EliteLimitType.h"
#include "data/HeroClass.h"
#include "data/Inter.h"
#include "data/SQLite.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/Boxes.h"
#include "kit/Goods.h"
#include "kit/Numbers.h"
#include "stage/MainRender.h"
#include "windows/adventure/bigmap/BigMap.h"
#include "windows/adventure/bigmap/ChapterStages.h"
#include "windows/adventure/bigmap/Sweeps.h"
#include "windows/adventure/StageGoods.h"

namespace bigmap
{

// The limits must already be loaded. The first rule that applies decides: a required leader leaves
// every hero selectable, then come the bans on women and on men, and only without these does the
// record's RoleList count. An empty list admits nobody.
bool mayFight(int roleId, const Value& record)
{
    if (Common::eliteLimits.limitLeader > 0) return true;
    bool isMan = roleId == HeroClass::Warrior || roleId == HeroClass::Assassin;
    if (!Common::eliteLimits.canUseWoMan) return isMan;
    if (!Common::eliteLimits.canUseMan) return !isMan;
    for (const Value& admitted : record["RoleList"])
        if (admitted["RoleId"].toInt() == roleId) return true;
    return false;
}

// Two stars are enough only with the VIP privilege, which lowers the requirement from three to
// one.
bool canSweep(const Value& record)
{
    constexpr int kAll = 3;
    return record["Star_Elite"].toInt() >= (Common::vipSweepByOneStar ? 1 : kAll);
}

// The stage --------------------------------------------------------------------------------------------------------

void EliteBox::show(int stage)
{
    Value row = streetRow(stage), record = _map._stages->record(stage), limits = record["limitList"];
    // BigMap::mayStart() later compares the player's stamina with this value.
    _map.__mobility = costOf(stage, true);
    showNumber(_map._fatigueNum, _map.__mobility, {.prefix = "numfont"});
    _map._eliteRoomName->setText(row["StreetName"]);
    _map._eliteRoomInfo->setText(row["Info_Elite"]);
    _map._sweeps->showButtons();

    Value goods = SQLite::rowById("SELECT GoodsArr_Down FROM StreetGoods_As_Elite WHERE CityStreetId = :id", stage);
    // The text comes from the last entry of the limits, and stays blank for a stage without a row
    // in the goods table.
    _map._conditionInfo->setText(goods.isRecord() ? limits[limits.size() - 1]["Info"] : Value(""));
    Value drops = Value::list();
    for (const StageGoods& drop : stageGoods(goods["GoodsArr_Down"].toText()))
        drops.push(Value::record({{"Pic", drop.pic}, {"Name", drop.name}}));
    showGoods(_map._roomRewardBox, drops, {.step = kGoodsSlot});
    openBox(_map._eliteBox, {.darkness = 0.75, .closesOnOutsideTouch = false});
    if (goods.isRecord()) _map.report("eliteBox");
}

void EliteBox::close() { closeBox(_map._eliteBox); }

// The team ---------------------------------------------------------------------------------------------------------

void EliteBox::start()
{
    std::vector<TeamPicker::Hero> heroes;
    std::vector<TeamPicker::Place> places;
    // MaxRoleId itself is excluded, so the last hero is MaxRoleId - 1.
    for (int role = 1; role < Common::MaxRoleId; ++role)
        heroes.push_back({_map.role(role), _map.roleLv(role), _map.selectframe(role)});
    for (int place = 1; place <= 3; ++place) places.push_back({_map.rolebg(place), _map.belowRoleLv(place)});
    _team.start(&_map, heroes, places, "belowRoleBg");
}

void EliteBox::pickTeam()
{
    Value record = _map._stages->record(_map._targetStreetId);
    // Removes the limits of a stage looked at before, so that they don't mix with those of this
    // one. The new limits must be set before the filter below, because mayFight() reads them.
    clearType();
    setLimitType(record["limitList"]);
    _team.clear();
    _team.setAllowed([&](int role) { return mayFight(role, record); });
    _team.pick(Common::eliteLimits.limitLeader);
    // The limits on men and women only matter for this choice; the other limits apply during the fight.
    Common::eliteLimits.canUseMan = Common::eliteLimits.canUseWoMan = true;
    openBox(_map._selectRoleBox, {.darkness = 0.75, .closesOnOutsideTouch = false});
    _map.report("teamBox");
}

void EliteBox::closeTeam()
{
    _team.clear();
    clearType();
    closeBox(_map._selectRoleBox);
}

// The fight --------------------------------------------------------------------------------------------------------

void EliteBox::go()
{
    if (_team.empty()) return Common::gameMain->alertMessage(Inter::Tower_ChooseHeroTip);
    // Checked after the team, so an empty team brings up the hero tip and not the one about
    // stamina.
    if (!_map.mayStart()) return;
    int stage = _map._targetStreetId;
    // Stage, team and limits are copied, because the player can close this choice or open another
    // stage before the answer arrives, which changes the shared ones.
    auto answered = [=, this, team = _team.classes(), limits = Common::eliteLimits](const Value& status) {
        if (refused(11503, status, Refuses::AllBut0)) return;
        Common::eliteLimits = limits; // the player may have looked at another stage since
        fight(stage, team);
    };
    askOnce(&_map, _map._fightBt, 11503, {stage, _team.text("RoleId")}, answered);
}

void EliteBox::fight(int stage, const std::vector<int>& team)
{
    Value times = streetRow(stage);
    // Must be set before the battle opens: that closes the map window, and BigMap::closeWin()
    // clears the limits unless the series is Elite.
    Common::series = Series::Elite;
    Common::mainUIWin->jobs->lineup.changeTeamInfo(team);
    if (Common::cityWin) Common::cityWin->jobs->handover.openBattle(stage); // closes this window
    // Uses only the local row and global objects, as the window has been closed by now. A stage
    // whose TimeNum3 is 0 has no countdown.
    if (times["TimeNum3"].toInt() > 0)
        Common::gameMain->root()->starTimeDown(times["TimeNum1"].toInt(), times["TimeNum2"].toInt(),
                                               times["TimeNum3"].toInt());
}

} // namespace bigmap
