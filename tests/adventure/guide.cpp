// What the new-player guide points at here, and how far a touch there helps it on.
#include "AdventureTest.h"

#include "game/CountingGuide.h"
#include "server/Tasks.h"
#include "windows/adventure/bigmap/BigMap.h"
#include "windows/adventure/raid/Raid.h"
#include "windows/adventure/tower/Tower.h"
#include "windows/goals/NewGuide.h"

namespace
{

// One way through a window. The steps hold one number more than there are targets: "4 5 6 8 11 "
// belongs to four touches, and "2 2 " means that the touch doesn't move the guide.
struct Lesson {
    int sort, step;
    void (*open)(Kestor& main);
    // The slot and not the window, because the window doesn't exist until open() has run.
    const WindowSlot& window;
    std::vector<const char*> targets; ///< touched one after the other
    const char* steps;                ///< of the guide, before and after each
};

} // namespace

TEST_F(AdventureTest, theGuideKnowsItsWay)
{
    auto map = [](Kestor& main) { openBigMapWindow(); };
    auto elite = [](Kestor& main) { openBigMapWindow(false, 0, 1, 1); };
    auto tower = [](Kestor& main) { openTowerWindow(); };
    auto raid = [](Kestor& main) { openRaidWindow(); };
    const Lesson lessons[] = {
        {NewGuideSort::OpenMasterMap, 0, map, Common::bigMapWin, {"tbtn_superMonsterBt"}, "4 5 "},
        {NewGuideSort::OpenMasterMap,
         7,
         elite,
         Common::bigMapWin,
         {"box_7", "flyMapBt", "role2", "role3"},
         "4 5 6 8 11 "},
        {NewGuideSort::OpenTower, 0, tower, Common::towerWin, {"TowBox_1", "selectRole1", "selectRole3"}, "2 4 6 8 "},
        {NewGuideSort::ExpRaid, 0, raid, Common::raidWin, {"raidBg3"}, "2 2 "},
    };
    enterTown();
    stageWon(*peer, 7, 3);
    for (const Lesson& lesson : lessons) {
        // Takes the place of the real guide in the global slot, so the windows report to it and
        // the test can read its count.
        auto guide = make<CountingGuide>();
        main->root()->add(guide);
        Common::newGuideWin.set(guide);
        // Sort and step are set before the window opens, because the first number is taken before
        // any touch.
        Common::newGuideSortId = lesson.sort;
        Common::step = lesson.step;
        lesson.open(*main);
        settle();
        step(1);
        std::string steps = std::to_string(guide->steps) + " ";
        for (const char* target : lesson.targets) {
            ASSERT_TRUE(lesson.window.window()->getUiButton(target)) << target;
            // The touch goes where the finger points and not to the target's own position, so a
            // finger that points elsewhere doesn't help the guide on.
            Touch touch{.point = guide->finger};
            lesson.window.window()->guideProcess(&touch);
            settle();
            step(0.5);
            steps += std::to_string(guide->steps) + " ";
        }
        EXPECT_EQ(steps, lesson.steps) << lesson.sort;
        main->closeAllWinodws();
        // These are globals and would otherwise carry this lesson over into the next one.
        Common::newGuideSortId = Common::step = 0;
        // Closing all windows may have closed the guide too; the local reference keeps the object
        // valid for this call.
        if (Common::newGuideWin) guide->closeWin();
    }
}
