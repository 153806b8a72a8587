/*
 * Drives the tower window by pressing its controls by name and reading its labels. Every test puts
 * the tower's state on the test server before it opens the window, then lets replies settle before
 * it looks.
 */
#include "windows/adventure/tower/Tower.h"
#include "AdventureTest.h"
#include "server/State.h"

TEST_F(AdventureTest, aSweepOfTheTowerCoversTheClearedFloors)
{
    server->player.set("Tower", Value::record({{"Now", 1}, {"Best", 2}, {"Dead", Value::list()}}));
    enterTown();
    openTowerWindow();
    settle();
    step(1);
    press("fastSweepBt");
    EXPECT_EQ(text("lbl_towerNumStart") + "-" + text("lbl_towerNumEnd"), "1-2");
    press("btn_gotoSweepBt");
    step(3);
    // Best is 2, so floors 1 and 2 give two rows, and the closing row makes three.
    EXPECT_EQ(static_cast<List*>(find("sweepReportList"))->collection()->size(), 3) << "with the row that ends it";
}

TEST_F(AdventureTest, aTowerIsSweptOnceAfterEachReset)
{
    server->player.set("Tower", Value::record({{"Now", 1}, {"Best", 2}, {"Dead", Value::list()}}));
    enterTown();
    openTowerWindow();
    settle();
    step(1);
    // The server doesn't send the state of the tower again.
    server->reply(13202, Value::list({Value::record({{"Layer", 1}}), Value::record({{"Layer", 2}})}));
    server->reply(13203, 0);
    for (int sweeps = 0; sweeps < 2; ++sweeps) {
        press("fastSweepBt");
        EXPECT_EQ(text("lbl_towerNumStart") + "-" + text("lbl_towerNumEnd"), "1-2");
        press("btn_gotoSweepBt");
        press("btn_closeReportBt");
        press("fastSweepBt");
        // The box must stay hidden here, since the sweep is used up until the next two presses
        // reset the tower.
        EXPECT_FALSE(isShown("container_sweepBox"));
        press("fightAgainBt");
        press("enterBt1");
    }
}

TEST_F(AdventureTest, theTowerEndsAtTheFloorThatTheServerNames)
{
    enterTown();
    server->reply(13200, Value::record({{"Layer", 12}, {"NowLayer", 11}, {"MaxLayer", 10}}));
    openTowerWindow();
    settle();
    step(2);
    // Being on floor 11 of 12 leaves two floors, hence a second box but no third.
    EXPECT_TRUE(isShown("TowBox_2"));
    EXPECT_FALSE(isShown("TowBox_3"));
}

TEST_F(AdventureTest, openWindowsShowTheNewDay)
{
    countToday(*server, "TowerFights", 10);
    enterTown();
    openTowerWindow();
    settle();
    ASSERT_EQ(text("fightNum"), "0");
    // Milliseconds of one full day, so midnight passes whatever the starting hour; the window
    // stays open meanwhile.
    Clock::step(24 * 3600e3);
    EXPECT_TRUE(wait([&] { return text("fightNum") == "10"; }));
}
