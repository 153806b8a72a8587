/*
 * Turns a place into the window that shows it. Each row of the table pairs a place with a small
 * function that hands on as many of the two numbers as its window takes. goTo() runs that function
 * inside follow(), which marks the opening as a link and returns the window that was recorded
 * meanwhile. The removal of that window from the stage then makes the views beneath read anew.
 */
#include "kestor/Places.h"

#include "data/Game.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "windows/adventure/arena/Arena.h"
#include "windows/adventure/bigmap/BigMap.h"
#include "windows/adventure/maze/Maze.h"
#include "windows/adventure/raid/Raid.h"
#include "windows/adventure/tower/Tower.h"
#include "windows/bonus/Card.h"
#include "windows/bonus/Feed.h"
#include "windows/bonus/Force.h"
#include "windows/bonus/Magic.h"
#include "windows/bonus/Pet.h"
#include "windows/events/Activities.h"
#include "windows/goals/Achieve.h"
#include "windows/goals/Daily.h"
#include "windows/goods/MoneyTree.h"
#include "windows/goods/Shop.h"
#include "windows/goods/Vip.h"
#include "windows/heroes/role/Role.h"
#include "windows/heroes/skill/Skill.h"
#include "windows/heroes/Team.h"
#include "windows/social/guild/Guild.h"

// Strengthen, Recast, Outfits and Gems open on this class; Skills falls back on it when its
// argument is 0.
constexpr int kFirstHero = 1;

// A function that leaves a parameter unnamed ignores that number. The meaning of `first` changes
// from row to row: goTo(Place::Gems, 3) calls openRoleWindow(1, 3, Role::INSERTSTONE), but
// goTo(Place::Skills, 3) calls openSkillWindow(3).
static const struct {
    Place place;
    void (*open)(int first, int second);
} kPlaces[] = {
    {Place::ChapterMap, [](int stage, int chapter) { openBigMapWindow(false, stage, chapter); }},
    {Place::EliteMap, [](int stage, int chapter) { openBigMapWindow(false, stage, chapter, 1); }},
    {Place::Strengthen, [](int slot, int) { openRoleWindow(kFirstHero, slot); }},
    {Place::Recast, [](int slot, int) { openRoleWindow(kFirstHero, slot, Role::RECAST); }},
    {Place::Outfits, [](int slot, int) { openRoleWindow(kFirstHero, slot, Role::CLOTHES); }},
    {Place::Gems, [](int slot, int) { openRoleWindow(kFirstHero, slot, Role::INSERTSTONE); }},
    {Place::Skills, [](int roleId, int) { openSkillWindow(roleId ? roleId : kFirstHero); }},
    {Place::LineUp, [](int, int) { openTeamWindow(); }},
    {Place::Raids, [](int raid, int) { openRaidWindow(raid); }},
    {Place::Tower, [](int, int) { openTowerWindow(); }},
    {Place::Maze, [](int, int) { openMazeWindow(); }},
    {Place::Arena, [](int, int) { openArenaWindow(); }},
    {Place::Guild, [](int, int) { openGuildWindow(); }},
    {Place::GuildChallenge, [](int, int) { openGuildWindow(Guild::CHALLENGE); }},
    {Place::TeamRaid, [](int, int) { openGuildWindow(Guild::TEAMACT); }},
    {Place::Shop, [](int sort, int) { openEquipShopWindow(sort); }},
    {Place::GoldWheel, [](int, int) { openMoneyTreeWindow(); }},
    {Place::Vip, [](int, int) { openVipWindow(); }},
    {Place::Cards, [](int sort, int) { openCardWindow(sort); }},
    {Place::Pets, [](int, int) { openPetWindow(); }},
    {Place::MagicArrays, [](int, int) { openMagicWindow(); }},
    {Place::Guardians, [](int, int) { openForceWindow(); }},
    {Place::Growth, [](int, int) { openFeedWindow(); }},
    {Place::DailyTasks, [](int, int) { openDailyWindow(); }},
    {Place::Achievements, [](int, int) { openAchieveWindow(); }},
    {Place::Events, [](int panel, int) { openActivitiesWindow(unsigned(panel)); }},
};

void goTo(Place place, int first, int second)
{
    // A place without a row opens nothing. follow() gives null if openWindow() has recorded no
    // window, for instance because Common::isLockUI held it back; then there is nothing whose
    // removal could be awaited.
    for (const auto& row : kPlaces)
        if (row.place == place)
            if (BaseUI* opened = follow([&] { row.open(first, second); }))
                once(opened, "removedFromStage", Common::gameMain.get(), readViewsAgain);
}
