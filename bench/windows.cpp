// Opens each window over the town, with the local server. It must be visible within 200 ms, also the first time, and
// the town must keep its 60 frames per second.
#include "data/Common.h"
#include "Game.h"
#include "windows/adventure/arena/Arena.h"
#include "windows/adventure/bigmap/BigMap.h"
#include "windows/adventure/maze/Maze.h"
#include "windows/adventure/raid/Raid.h"
#include "windows/adventure/Rank.h"
#include "windows/adventure/tower/Tower.h"
#include "windows/bonus/Card.h"
#include "windows/bonus/Feed.h"
#include "windows/bonus/Force.h"
#include "windows/bonus/Magic.h"
#include "windows/bonus/Pet.h"
#include "windows/bonus/PetStore.h"
#include "windows/events/Activities.h"
#include "windows/goals/Achieve.h"
#include "windows/goals/BeComeStrong.h"
#include "windows/goals/Daily.h"
#include "windows/goals/First.h"
#include "windows/goals/Helper.h"
#include "windows/goals/Newssign.h"
#include "windows/goals/OfflineExp.h"
#include "windows/goals/Physical.h"
#include "windows/goods/Alchemy.h"
#include "windows/goods/Bag.h"
#include "windows/goods/Fashionshop.h"
#include "windows/goods/MoneyTree.h"
#include "windows/goods/Shop.h"
#include "windows/goods/Treasure.h"
#include "windows/goods/Vip.h"
#include "windows/heroes/DoubleHit.h"
#include "windows/heroes/role/Role.h"
#include "windows/heroes/skill/Skill.h"
#include "windows/heroes/Team.h"
#include "windows/Setting.h"
#include "windows/social/Chat.h"
#include "windows/social/employ/Employ.h"
#include "windows/social/guild/Guild.h"
#include "windows/social/guild3/Guild3.h"
#include "windows/social/Mail.h"

#include <benchmark/benchmark.h>

#include <thread>

using Watch = std::chrono::steady_clock;

// Real time, unlike the CPU time used elsewhere, because here the player's wait counts.
static double msSince(Watch::time_point start)
{
    return std::chrono::duration<double, std::milli>(Watch::now() - start).count();
}

/// Draws a frame and waits for the next sixtieth of a second, while files load. Returns the time for the frame in ms.
static double picture()
{
    // The deadline is reckoned from the start of the frame: after 5 ms of work the thread sleeps
    // about 11.7 ms, after 20 ms not at all. The time returned leaves out the sleep.
    auto start = Watch::now();
    Clock::step(1000 / 60.0);
    App::instance().frame(1 / 60.0);
    double took = msSince(start);
    std::this_thread::sleep_until(start + std::chrono::microseconds(16667));
    return took;
}

// Opens one window, draws it for a second and closes it again. layout is the name under which
// windowRow finds the window's slot, and open is the call that should fill that slot.
static void window(benchmark::State& state, const char* layout, void (*open)())
{
    enterTown();
    if (layout == std::string_view("Pet"))
        Common::buttonList = Value::list({Value::record({{"BackgroundId", 9}, {"Name", "goToPet"}})});
    // A reference, so the checks below see the slot fill when the window opens and empty when it
    // has closed.
    const WindowSlot& slot = *windowRow(layout)->slot;
    for (auto _ : state) {
        auto start = Watch::now();
        open();
        // Checked right after open(): a window has to take its slot at once, not some frames
        // later. Without this the loop below would wait for a window that never comes.
        if (!slot) return state.SkipWithError("it does not open");
        // worst begins with the time of open() itself, since the town stands still for that long.
        double worst = msSince(start), all = 0;
        while (!slot.isReady()) worst = std::max(worst, picture());
        // Real time from before open() until the window is ready, including the sleeps between
        // frames. It therefore grows in steps of about 16.7 ms: six frames come to some 100 ms.
        state.counters["stands_ms"] = msSince(start);
        // One second with the window standing open. frame_ms is the mean of these 60 frames alone,
        // while worst_ms also covers opening and loading.
        for (int i = 0; i < 60; ++i) {
            double took = picture();
            worst = std::max(worst, took);
            all += took;
        }
        state.counters["frame_ms"] = all / 60;
        state.counters["worst_ms"] = worst;
        // Closing may take some frames, so they are drawn until the slot is empty.
        slot.window()->closeWin();
        while (slot) picture();
        Common::gameMain->closeAllWinodws(); // whatever has opened above it
        // Half a second for the town to come to rest before the next window is measured.
        for (int i = 0; i < 30; ++i) picture();
    }
}

// The lambda captures nothing, so it converts to the plain function pointer that window() takes. A
// single iteration is made because the first opening matters: a second could find its files
// already loaded.
#define WINDOW(layout, call)                                                                                           \
    BENCHMARK_CAPTURE(window, layout, #layout, [] { call; })->Iterations(1)->Unit(benchmark::kMillisecond)

// The rows run in this order in one process and share one town, so each window must be gone before
// the next is opened.
WINDOW(Role, openRoleWindow());
WINDOW(Skill, openSkillWindow());
WINDOW(DoubleHit, openDoubleHitWindow());
WINDOW(Team, openTeamWindow());
WINDOW(BigMap, openBigMapWindow());
WINDOW(Raid, openRaidWindow());
WINDOW(Tower, openTowerWindow());
WINDOW(Maze, openMazeWindow());
WINDOW(Arena, openArenaWindow());
WINDOW(Rank, openRankWindow());
WINDOW(Bag, openBagWindow());
WINDOW(EquipShop, openEquipShopWindow());
WINDOW(Fashionshop, openFashionShopWindow());
WINDOW(Treasure, openTreasureWindow());
WINDOW(MoneyTree, openMoneyTreeWindow());
WINDOW(Vip, openVipWindow(false));
// The first name must be that of the layout as windowRow knows it. It can differ from the
// function's name, as here.
WINDOW(Alchemy, openCookWindow());
WINDOW(Card, openCardWindow());
WINDOW(Pet, openPetWindow());
WINDOW(PetStore, openPetStoreWindow());
WINDOW(Magic, openMagicWindow());
WINDOW(Force, openForceWindow());
WINDOW(Feed, openFeedWindow());
WINDOW(Helper, openHelperWindow());
WINDOW(Daily, openDailyWindow());
WINDOW(Achieve, openAchieveWindow());
WINDOW(Newssign, openNewssignWindow());
WINDOW(Physical, openPhysicalWindow());
WINDOW(First, openFirstWindow());
WINDOW(Becomestrong, openbecomestrongWindow());
WINDOW(OfflineExp, openOfflineExpWindow());
WINDOW(Activities, openActivitiesWindow());
WINDOW(Guild, openGuildWindow());
WINDOW(Guild3, openGuild3Window());
WINDOW(Employ, openEmployWindow());
WINDOW(Chat, openChatWindow());
WINDOW(Mail, openMailWindow());
WINDOW(Setting, openSettingWindow());
