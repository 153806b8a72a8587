#include "kestor/Places.h"

#include "data/Common.h"
#include "data/Inter.h"
#include "kestor/Kestor.h"

constexpr int kFirstHero = 1;
enum HeroPage { OutfitPage = 1, GemPage = 2, RecastPage = 3 };

static const struct {
    Place place;
    const char* layout;
    void (*open)(Kestor& main, int first, int second);
} kPlaces[] = {
    {Place::ChapterMap, "BigMap",
     [](Kestor& main, int stage, int chapter) { main.openBigMapWindow(false, stage, chapter); }},
    {Place::EliteMap, "BigMap",
     [](Kestor& main, int stage, int chapter) { main.openBigMapWindow(false, stage, chapter, 1); }},
    {Place::Strengthen, "Role", [](Kestor& main, int slot, int) { main.openRoleWindow(kFirstHero, slot); }},
    {Place::Recast, "Role", [](Kestor& main, int slot, int) { main.openRoleWindow(kFirstHero, slot, RecastPage); }},
    {Place::Outfits, "Role", [](Kestor& main, int slot, int) { main.openRoleWindow(kFirstHero, slot, OutfitPage); }},
    {Place::Gems, "Role", [](Kestor& main, int slot, int) { main.openRoleWindow(kFirstHero, slot, GemPage); }},
    {Place::Skills, "Skill", [](Kestor& main, int roleId, int) { main.openSkillWindow(roleId ? roleId : kFirstHero); }},
    {Place::LineUp, "Team", [](Kestor& main, int, int) { main.openTeamWindow(); }},
    {Place::Raids, "Raid",
     [](Kestor& main, int raid, int) { raid ? main.openRaidWindow(false, raid) : main.openRaidWindow(); }},
    {Place::Tower, "Tower", [](Kestor& main, int, int) { main.openTowerWindow(); }},
    {Place::Maze, "Maze", [](Kestor& main, int, int) { main.openMazeWindow(); }},
    {Place::Arena, "Arena", [](Kestor& main, int, int) { main.openArenaWindow(); }},
    {Place::Guild, "Guild", [](Kestor& main, int, int) { main.openGuildWindow(); }},
    {Place::GuildChallenge, "Guild", [](Kestor& main, int, int) { main.openGuildWindow(1); }},
    {Place::TeamRaid, "Guild", [](Kestor& main, int, int) { main.openGuildWindow(2); }},
    {Place::Shop, "EquipShop", [](Kestor& main, int sort, int) { main.openEquipShopWindow(sort); }},
    {Place::GoldWheel, "MoneyTree", [](Kestor& main, int, int) { main.openMoneyTreeWindow(); }},
    {Place::Vip, "Vip", [](Kestor& main, int, int) { main.openVipWindow(); }},
    {Place::Cards, "Card", [](Kestor& main, int sort, int) { main.openCardWindow(sort); }},
    {Place::Pets, "Pet", [](Kestor& main, int, int) { main.openPetWindow(); }},
    {Place::MagicArrays, "Magic", [](Kestor& main, int, int) { main.openMagicWindow(); }},
    {Place::Guardians, "Force", [](Kestor& main, int, int) { main.openForceWindow(); }},
    {Place::Growth, "Feed", [](Kestor& main, int, int) { main.openFeedWindow(); }},
    {Place::DailyTasks, "Daily", [](Kestor& main, int, int) { main.openDailyWindow(); }},
    {Place::Achievements, "Achieve", [](Kestor& main, int, int) { main.openAchieveWindow(); }},
    {Place::Events, "Activities", [](Kestor& main, int panel, int) { main.openActivitiesWindow(unsigned(panel)); }},
};

void goTo(Place place, int first, int second)
{
    Kestor& main = *Common::gameMain.get();
    for (const auto& row : kPlaces)
        if (row.place == place) {
            if (!WindowMaker::isBuilt(row.layout)) return main.alertMessage(Inter::Pvp_NoOpen);
            return row.open(main, first, second);
        }
}
