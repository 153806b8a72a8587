/*
 * Opens the window or starts the action that belongs to a task's sort. openByTask() looks the sort
 * up in a table of small functions and hands the match the town and the task. Most entries open
 * one fixed window, while raids, skills and equipment go through helpers that also look at the
 * target or the task's id.
 */
#include "city/TaskRoutes.h"

#include "city/City.h"
#include "data/Common.h"
#include "data/GuideSteps.h"
#include "data/HeroClass.h"
#include "data/SQLite.h"
#include "data/TaskSort.h"
#include "windows/adventure/bigmap/BigMap.h"
#include "windows/adventure/maze/Maze.h"
#include "windows/adventure/raid/Raid.h"
#include "windows/adventure/tower/Tower.h"
#include "windows/bonus/Card.h"
#include "windows/goods/Shop.h"
#include "windows/heroes/role/Role.h"
#include "windows/heroes/skill/Skill.h"
#include "windows/social/guild/Guild.h"

namespace city
{

using namespace TaskSort;

static void openRaid(int target)
{
    // Pairs a task's TargetId with the argument for the raid window: target 22 opens it with 2. A
    // target outside the table opens nothing.
    constexpr std::pair<int, int> kRaids[] = {{21, 0}, {22, 2}, {8, 3}};
    for (auto [id, raid] : kRaids)
        if (target == id) openRaidWindow(raid);
}

static void openSkill(const Value& task)
{
    // TargetId is tried as a skill id first, because the skill's row tells which role's window to
    // open. Without such a row, one particular task leads to the mage, and all others open the
    // window with its defaults.
    Value skill = SQLite::rowById("SELECT RoleId FROM skill WHERE Id = :id", task["TargetId"].toInt());
    if (skill.isRecord())
        openSkillWindow(skill["RoleId"].toInt(), task["TargetId"].toInt());
    else if (task["TaskId"].toInt() == guide::kMageSkillTask)
        openSkillWindow(HeroClass::Mage, 0, true);
    else
        openSkillWindow();
}

static void openEquip(int equipId)
{
    // The hero depends on the current main story task in Common::nowTaskId, not on the task that
    // was chosen.
    openRoleWindow(Common::nowTaskId == guide::kMageEquipmentTask ? HeroClass::Mage : HeroClass::Warrior, equipId);
}

// Bundles what a route may need, since the table holds plain function pointers whose lambdas
// cannot capture anything. It only refers to the town and the task, so it must not outlive the
// call.
struct Way {
    City& town;
    const Value& task;
    int target() const { return task["TargetId"].toInt(); }
};

static const struct {
    int taskSort;
    void (*open)(Way to);
} kRoutes[] = {
    {ID_21_BackCity, [](Way to) { to.town.mapBackCity(); }},
    {ID_4_Intensify, [](Way to) { openRoleWindow(); }},
    {ID_19_OpenTrialRaid, [](Way to) { openRaidWindow(1); }},
    {ID_18_OpenRaid, [](Way to) { openRaid(to.target()); }},
    {ID_15_LearnSkill, [](Way to) { openSkill(to.task); }},
    {ID_24_UpSkill, [](Way to) { openSkill(to.task); }},
    {ID_36_UseGoods, [](Way to) { to.town.openBag(); }},
    {ID_23_Recast, [](Way to) { to.town.openRecastingWin(); }},
    {ID_22_Achieve, [](Way to) { to.town.openAchieve(); }},
    {ID_33_UpgradeGuard, [](Way to) { to.town.openForceWin(); }},
    {ID_34_Cultivate, [](Way to) { to.town.openFeedWin(); }},
    {ID_30_UseDebris, [](Way to) { to.town.openCard(); }},
    {ID_29_GetDebris, [](Way to) { openCardWindow(1); }},
    {ID_32_UseMoneyTree, [](Way to) { to.town.openMoneyTree(); }},
    {ID_27_1v1, [](Way to) { to.town.openPvpWin(); }},
    {ID_28_3v3, [](Way to) { to.town.openPvpWin(); }},
    {ID_31_BuyGoods, [](Way to) { openEquipShopWindow(); }},
    {ID_8_BattleTime, [](Way to) { to.town.openTeamWin(); }},
    {ID_37_BreakEquip, [](Way to) { openEquip(to.target()); }},
    {ID_38_EquipUp, [](Way to) { openEquip(to.target()); }},
    {ID_40_Maze, [](Way to) { openMazeWindow(); }},
    {ID_45_Search, [](Way to) { openMazeWindow(); }},
    {ID_39_Guild, [](Way to) { openGuildWindow(); }},
    {ID_43_Hundred, [](Way to) { openGuildWindow(Guild::CHALLENGE); }},
    {ID_42_TeamRaid, [](Way to) { openGuildWindow(Guild::TEAMACT); }},
    {ID_41_DownLoad, [](Way to) { to.town.openDownloadWindow(); }},
    {ID_44_Elite, [](Way to) { openBigMapWindow(false, 0, 0, 1); }},
    {ID_46_Trial, [](Way to) { openTowerWindow(); }},
};

// Does nothing for a sort that has no route. TaskList::leadTo() calls this last, after it has
// dealt with walks, the bag and the tasks that lead to the big map.
void openByTask(City& city, const Value& task)
{
    for (const auto& [sort, open] : kRoutes)
        if (task["TaskSortId"].toInt() == sort) return open({city, task});
}

} // namespace city
