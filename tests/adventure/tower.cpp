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
    EXPECT_EQ(static_cast<List*>(find("sweepReportList"))->collection()->size(), 3) << "with the row that ends it";
}
