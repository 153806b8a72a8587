// The chapter map: from the gate into a stage and home again, its elite form, sweeps, the world.
#include "battle/FightTest.h"
#include "data/EliteLimitType.h"
#include "data/RoleObj.h"
#include "server/Tasks.h"

class ChapterMap : public FightTest
{
protected:
    void openMap(int chapter = 0, bool isElite = false)
    {
        main->openBigMapWindow(false, 0, chapter, isElite);
        settle();
        step(0.4);
    }
    std::string text(const char* label) { return static_cast<Label*>(find(label))->text(); }
    void press(const char* control)
    {
        tap(control);
        settle();
        step(0.4);
    }
    void clear(std::initializer_list<int> stages, int stars = 3, bool elite = false)
    {
        for (int stage : stages) stageWon(*peer, stage, stars, elite);
    }
};

TEST_F(ChapterMap, leadsFromTheGateIntoAStageAndHomeAgain)
{
    peer->play("player");
    peer->player.set("Task", 5); // the first stage
    enterTown();
    city().worldJump(102);
    ASSERT_TRUE(wait([&] { return inStreet(); }));
    city()._myHero->_hero->_order = Order::RunLeft;
    ASSERT_TRUE(wait([&] { return Common::bigMapWin.isReady(); }));
    step(1);
    look("map_task");
    EXPECT_FALSE(find("box_9")->touchable());
    EXPECT_EQ(static_cast<Container*>(find("box_7"))->count(), 2) << "marked by the task";

    // Two streets: the second one as a run that was left.
    auto fight = [&] {
        ASSERT_TRUE(wait([&] { return inFight(); }));
        if (!Common::hasAiOnMyHero) FightTest::press("automaticBt");
        ASSERT_TRUE(wait([&] { return inStreet(); }) || wait([&] { return inStreet(); }));
    };
    press("box_7");
    int stamina = Common::nowPH;
    press("btn_flyMapBt");
    fight();
    EXPECT_EQ(Common::nowPH, stamina - 6);
    city().worldJump(103);
    ASSERT_TRUE(wait([&] { return inStreet() && !Common::isCityOut; }));
    openMap();
    press("box_7");
    peer->forget();
    press("btn_flyMapBt");
    look("map_resume");
    press("enter3Bt");
    fight();
    EXPECT_EQ(peer->sent()[0].text(), "11502 8|1");

    city().worldJump(103);
    ASSERT_TRUE(wait([&] { return inStreet() && !Common::isCityOut; }));
    openMap();
    look("map_cleared");
    EXPECT_TRUE(find("box_9")->touchable());
    press("box_7");
    stamina = Common::nowPH;
    for (int i = 0; i < 3; ++i) {
        press("sweepBt1");
        press("closeSweepBt");
    }
    EXPECT_EQ(Common::nowPH, stamina - 18);

    // The elite form: two heroes, and no potion.
    press("btn_closeFace");
    press("tbtn_superMonsterBt");
    press("box_7");
    press("flyMapBt");
    for (const char* hero : {"role3", "role3", "role2"}) press(hero);
    look("map_team");
    press("fightBt");
    ASSERT_TRUE(wait([&] { return inFight(); }));
    step(1);
    look("elite_fight");
    EXPECT_EQ(battle()._myArmyArr.size(), 2);
    EXPECT_EQ(leader()._roleId, 3);
    EXPECT_ANY_THROW(find("hpImg")) << "the potion";
    fight();
    city().worldJump(103);
    ASSERT_TRUE(wait([&] { return inStreet() && !Common::isCityOut; }));
    EXPECT_FALSE(Common::isSuperRaid);
    EXPECT_TRUE(EliteLimitType::canUseHp);
    EXPECT_TRUE(Common::roleInfoList[1]->IsHead);
    EXPECT_EQ(Common::roleInfoList[3]->Position, 3);
}
