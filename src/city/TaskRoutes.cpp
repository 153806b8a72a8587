#include "city/TaskRoutes.h"

#include "city/City.h"
#include "data/Common.h"
#include "data/Identifiers.h"
#include "data/SQLite.h"
#include "kestor/Kestor.h"
#include "native/update/UpdateInfo.h"

namespace city
{

using namespace TaskSort;

static void openRaid(Kestor& main, int target)
{
    constexpr std::pair<int, int> kRaids[] = {{21, 0}, {22, 2}, {8, 3}};
    for (auto [id, raid] : kRaids)
        if (target == id) main.openRaidWindow(true, raid);
}

static void openSkill(Kestor& main, const Value& task)
{
    Value skill = SQLite::rowById("SELECT RoleId FROM skill WHERE Id = :id", task["TargetId"].toInt());
    if (skill.isRecord())
        main.openSkillWindow(skill["RoleId"].toInt(), task["TargetId"].toInt());
    else if (task["TaskId"].toInt() == 17)
        main.openSkillWindow(2, 0, true);
    else
        main.openSkillWindow();
}

static void openEquip(Kestor& main, int equipId) { main.openRoleWindow(Common::nowTaskId == 8000 ? 2 : 1, equipId); }

struct Way {
    City& town;
    Kestor& main;
    const Value& task;
    int target() const { return task["TargetId"].toInt(); }
};

static const struct {
    int taskSort;
    void (*open)(Way to);
} kRoutes[] = {
    {ID_21_BackCity, [](Way to) { to.town.mapBackCity(); }},
    {ID_4_Intensify, [](Way to) { to.main.openRoleWindow(); }},
    {ID_19_OpenTrialRaid, [](Way to) { to.main.openRaidWindow(true, 1); }},
    {ID_18_OpenRaid, [](Way to) { openRaid(to.main, to.target()); }},
    {ID_15_LearnSkill, [](Way to) { openSkill(to.main, to.task); }},
    {ID_24_UpSkill, [](Way to) { openSkill(to.main, to.task); }},
    {ID_36_UseGoods, [](Way to) { to.town.openBag(); }},
    {ID_23_Recast, [](Way to) { to.town.openRecastingWin(); }},
    {ID_22_Achieve, [](Way to) { to.town.openAchieve(); }},
    {ID_33_UpgradeGuard, [](Way to) { to.town.openForceWin(); }},
    {ID_34_Cultivate, [](Way to) { to.town.openFeedWin(); }},
    {ID_30_UseDebris, [](Way to) { to.town.openCard(); }},
    {ID_29_GetDebris, [](Way to) { to.main.openCardWindow(1); }},
    {ID_32_UseMoneyTree, [](Way to) { to.town.openMoneyTree(); }},
    {ID_27_1v1, [](Way to) { to.town.openPvpWin(); }},
    {ID_28_3v3, [](Way to) { to.town.openPvpWin(); }},
    {ID_31_BuyGoods, [](Way to) { to.main.openEquipShopWindow(); }},
    {ID_8_BattleTime, [](Way to) { to.town.openTeamWin(); }},
    {ID_37_BreakEquip, [](Way to) { openEquip(to.main, to.target()); }},
    {ID_38_EquipUp, [](Way to) { openEquip(to.main, to.target()); }},
    {ID_40_Maze, [](Way to) { to.main.openMazeWindow(); }},
    {ID_45_Search, [](Way to) { to.main.openMazeWindow(); }},
    {ID_39_Guild, [](Way to) { to.main.openGuildWindow(); }},
    {ID_43_Hundred, [](Way to) { to.main.openGuildWindow(1); }},
    {ID_42_TeamRaid, [](Way to) { to.main.openGuildWindow(2); }},
    {ID_41_DownLoad, [](Way to) { to.town.openDownloadWindow(); }},
    {ID_44_Elite, [](Way to) { to.main.openBigMapWindow(false, 0, 0, 1); }},
    {ID_46_Trial, [](Way to) { to.main.openTowerWindow(); }},
};

void openByTask(City& city, const Value& task)
{
    for (const auto& [sort, open] : kRoutes)
        if (task["TaskSortId"].toInt() == sort) return open({city, *Common::gameMain.get(), task});
}

} // namespace city
