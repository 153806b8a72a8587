/*
 * Opens each adventure window again and again, presses some of its controls, closes everything and
 * compares the number of living objects. A visit counts after toasts and requests have ended, so
 * what remains is either lasting or part of the street.
 */
#include "AdventureTest.h"
#include "windows/adventure/bigmap/BigMap.h"
#include "windows/adventure/maze/Maze.h"
#include "windows/adventure/raid/Raid.h"
#include "windows/adventure/tower/Tower.h"

/// Later visits must leave no more objects than the first.
TEST_F(AdventureTest, closedWindowsLeaveNoObjectsBehind)
{
    enterTown();
    const struct {
        const char* name;
        void (*open)(Kestor& main);
        std::vector<const char*> pressed;
    } cases[] = {
        {"map", [](Kestor& main) { openBigMapWindow(); }, {"box_7", "btn_closeFace"}},
        {"elite", [](Kestor& main) { openBigMapWindow(false, 0, 1, 1); }, {"starReward1"}},
        {"world", [](Kestor& main) { openBigMapWindow(true); }, {}},
        {"raid", [](Kestor& main) { openRaidWindow(1); }, {"raidBg2", "nextBt"}},
        {"tower", [](Kestor& main) { openTowerWindow(); }, {"TowBox_1", "selectRole1"}},
        {"maze", [](Kestor& main) { openMazeWindow(); }, {}},
    };
    for (const auto& test : cases) {
        auto visit = [&] {
            test.open(*main);
            settle();
            step(1);
            for (const char* control : test.pressed) press(control);
            main->closeAllWinodws();
            step(12); // until toasts and requests have ended
            settle();
            return Object::liveCount();
        };
        // This visit isn't counted, because things that are loaded once and kept would look like a
        // leak.
        visit();
        constexpr int kVisits = 8, kTownsfolk = 40; // passers-by who come and go meanwhile
        int first = visit(), last = first;
        for (int i = 0; i < kVisits; ++i) last = visit();
        // Eight visits separate the two counts, so a window that leaves five objects each time
        // adds 40 and fails, as long as the street stays equally full.
        EXPECT_LT(last, first + kTownsfolk) << test.name;
    }
}
