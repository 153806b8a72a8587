#include "kestor/Places.h"

#include "data/Common.h"
#include "kestor/Kestor.h"

constexpr int kFirstHero = 1;
enum HeroPage { OutfitPage = 1, GemPage = 2, RecastPage = 3 };

static const struct {
    Place place;
    void (*open)(Kestor& main, int first, int second);
} kPlaces[] = {
    {Place::ChapterMap, [](Kestor& main, int stage, int chapter) { main.openBigMapWindow(false, stage, chapter); }},
    {Place::EliteMap, [](Kestor& main, int stage, int chapter) { main.openBigMapWindow(false, stage, chapter, 1); }},
    {Place::Strengthen, [](Kestor& main, int slot, int) { main.openRoleWindow(kFirstHero, slot); }},
    {Place::Recast, [](Kestor& main, int slot, int) { main.openRoleWindow(kFirstHero, slot, RecastPage); }},
    {Place::Outfits, [](Kestor& main, int slot, int) { main.openRoleWindow(kFirstHero, slot, OutfitPage); }},
    {Place::Gems, [](Kestor& main, int slot, int) { main.openRoleWindow(kFirstHero, slot, GemPage); }},
    {Place::Skills, [](Kestor& main, int roleId, int) { main.openSkillWindow(roleId ? roleId : kFirstHero); }},
    {Place::LineUp, [](Kestor& main, int, int) { main.openTeamWindow(); }},
    {Place::Raids,
     [](Kestor& main, int raid, int) { raid ? main.openRaidWindow(false, raid) : main.openRaidWindow(); }},
    {Place::Tower, [](Kestor& main, int, int) { main.openTowerWindow(); }},
    {Place::Maze, [](Kestor& main, int, int) { main.openMazeWindow(); }},
    {Place::Arena, [](Kestor& main, int, int) { main.openArenaWindow(); }},
    {Place::Guild, [](Kestor& main, int, int) { main.openGuildWindow(); }},
    {Place::GuildChallenge, [](Kestor& main, int, int) { main.openGuildWindow(1); }},
    {Place::TeamRaid, [](Kestor& main, int, int) { main.openGuildWindow(2); }},
    {Place::Shop, [](Kestor& main, int sort, int) { main.openEquipShopWindow(sort); }},
    {Place::GoldWheel, [](Kestor& main, int, int) { main.openMoneyTreeWindow(); }},
    {Place::Vip, [](Kestor& main, int, int) { main.openVipWindow(); }},
    {Place::Cards, [](Kestor& main, int sort, int) { main.openCardWindow(sort); }},
    {Place::Pets, [](Kestor& main, int, int) { main.openPetWindow(); }},
    {Place::MagicArrays, [](Kestor& main, int, int) { main.openMagicWindow(); }},
    {Place::Guardians, [](Kestor& main, int, int) { main.openForceWindow(); }},
    {Place::Growth, [](Kestor& main, int, int) { main.openFeedWindow(); }},
    {Place::DailyTasks, [](Kestor& main, int, int) { main.openDailyWindow(); }},
    {Place::Achievements, [](Kestor& main, int, int) { main.openAchieveWindow(); }},
    {Place::Events, [](Kestor& main, int panel, int) { main.openActivitiesWindow(unsigned(panel)); }},
};

void goTo(Place place, int first, int second)
{
    Kestor& main = *Common::gameMain.get();
    for (const auto& row : kPlaces)
        if (row.place == place) return row.open(main, first, second);
}
