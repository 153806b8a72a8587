// The chapter map: from the gate into a stage and back, elite stages, sweeps, and the world map.
#include "AdventureTest.h"

#include "city/Jobs.h"
#include "data/EliteLimitType.h"
#include "data/Inter.h"
#include "data/RoleObj.h"
#include "server/Features.h"
#include "windows/adventure/bigmap/BigMap.h"
#include "windows/adventure/ChapterTaskTip.h"
#include "windows/goals/Physical.h"
#include "windows/goals/Story.h"
#include "windows/TipBox.h"
#include "wire/ClientSocket.h"

// Fixture for the tests of the chapter map. Server, windows and touch helpers come from
// AdventureTest. Most tests first give the server its state or a prepared answer and then open the
// map, because the map draws what the server's lists contain.
class ChapterMap : public AdventureTest
{
protected:
    // Opens the view of one chapter; the world map needs true as the first argument and is opened
    // directly by its own test. It also returns if the server was told to stay silent, so a test
    // can look at a map without its list.
    void openMap(int chapter = 0, bool isElite = false)
    {
        openBigMapWindow(false, 0, chapter, isElite);
        settle();
        step(0.4);
    }
    /// Waits until the connection is lost, then reconnects.
    void reconnect()
    {
        // A fatal assertion leaves only this helper, not the test that called it. After a timeout
        // the test therefore runs on, and later failures may be mere consequences of this one.
        ASSERT_TRUE(wait([] { return Common::socketConn->isAlertTip(); }));
        step(0.1);
        press("confirm");
        step(1);
    }
};

TEST_F(ChapterMap, leadsFromTheGateIntoAStageAndHomeAgain)
{
    server->play("player");
    reachTask(*server, 56); // the first stage
    enterTown();
    city().jobs->streets.worldJump(102);
    ASSERT_TRUE(wait([&] { return inStreet(); }));
    // Nothing here opens the map. The hero has to run to the gate by himself, and the wait below
    // ends only when that has brought up the window.
    city()._myHero->_hero->_order = Order::RunLeft;
    ASSERT_TRUE(wait([&] { return Common::bigMapWin.isReady(); }));
    step(1);
    look("map_task");
    // Stage 9 stays locked until stage 7 is won; the same box is checked again after the victory.
    EXPECT_FALSE(find("box_9")->touchable());
    EXPECT_EQ(static_cast<Container*>(find("box_7"))->count(), 2) << "marked by the task";

    // The stage has two streets. The second one is resumed after the player has left it.
    press("box_7");
    // Read before the start, so that the check after the fight measures what starting the stage
    // has cost: 6 points.
    int stamina = Common::nowPH;
    press("btn_flyMapBt");
    fightToTheEnd();
    EXPECT_EQ(Common::nowPH, stamina - 6);
    EXPECT_TRUE(Common::hasAiOnMyHero) << "also in the next street";
    city().jobs->streets.worldJump(103);
    ASSERT_TRUE(wait([&] { return inStreet() && !Common::isCityOut; }));
    openMap();
    press("box_7");
    // Drops the requests made by opening the map, so that requests()[0] below is the one that
    // resumes the stage.
    server->clearRequests();
    press("btn_flyMapBt");
    look("map_resume");
    press("enter3Bt");
    fightToTheEnd();
    // Resuming asks for street 8, the second one, with a 1 behind it. A fresh start of the same
    // stage would send 7|0.
    EXPECT_EQ(server->requests()[0].text(), "11502 8|1");

    city().jobs->streets.worldJump(103);
    ASSERT_TRUE(wait([&] { return inStreet() && !Common::isCityOut; }));
    openMap();
    look("map_cleared");
    EXPECT_TRUE(find("box_9")->touchable());
    press("box_7");
    stamina = Common::nowPH;
    // Each result has to be closed before the next sweep. Three sweeps at 6 points each make the
    // 18 checked below.
    for (int i = 0; i < 3; ++i) {
        press("sweepBt1");
        press("closeSweepBt");
    }
    EXPECT_EQ(Common::nowPH, stamina - 18);

    // The elite stage: two heroes and no potions.
    press("btn_closeFace");
    press("tbtn_superMonsterBt");
    press("box_7");
    press("flyMapBt");
    // This tap takes the warrior out and the next one puts hero 3 in his place. The team then
    // lacks its leader, so fightBt must not begin a fight.
    press("rolebg1"); // the warrior is chosen already, since he must lead here
    press("role3");
    press("fightBt");
    EXPECT_FALSE(Common::battleWin);
    press("rolebg1");
    // Hero 1 is tapped twice on purpose. The second tap must neither add him again nor remove him:
    // the fight below has exactly two heroes, and he leads them.
    for (const char* hero : {"role1", "role1", "role2"}) press(hero);
    look("map_team");
    press("fightBt");
    ASSERT_TRUE(wait([&] { return inFight(); }));
    step(1);
    look("elite_fight");
    EXPECT_EQ(battle()._myArmyArr.size(), 2);
    EXPECT_EQ(leader()._roleId, 1);
    // find() throws if there is no such control, which is how these tests check that something is
    // absent.
    EXPECT_ANY_THROW(find("hpImg")) << "potions aren't allowed";
    fightToTheEnd();
    city().jobs->streets.worldJump(103);
    ASSERT_TRUE(wait([&] { return inStreet() && !Common::isCityOut; }));
    // An elite stage changes the series, the limits and the team for its duration. Back in the
    // town all of it must be undone, even the place of hero 3, who wasn't taken along.
    EXPECT_FALSE(Common::series == Series::Elite);
    EXPECT_TRUE(Common::eliteLimits.canUseHp);
    EXPECT_TRUE(Common::roleInfoList[1]->IsHead);
    EXPECT_EQ(Common::roleInfoList[3]->Position, 3);
}

TEST_F(ChapterMap, canBeUsedWithoutItsPicture)
{
    enterTown();
    // An empty Value keeps the server silent, so the map gets neither a stage list nor a picture.
    // The close button has to work all the same.
    server->reply(11500, Value());
    openMap(9); // a dungeon, which has none
    press("btn_close2");
    EXPECT_FALSE(Common::bigMapWin);
}

TEST_F(ChapterMap, offersAsManySweepsAsStaminaAndVipLevelAllow)
{
    server->player.set("VipLv", 0);
    enterTown();
    stageWon(*server, 7, 3);
    // The button for repeated sweeps needs VIP level 1 and stamina for at least two sweeps. 13
    // points allow two, and one sweep leaves 7, enough for just one. 67 points allow eleven, 11
    // only one, and 12 two again, so the last two checks lie on either side of the limit.
    change(*server, {{"NowPH", 13}}); // a sweep costs 6
    openMap();
    press("box_7");
    EXPECT_FALSE(isShown("repeatedlySweepBt1"));
    change(*server, {{"VipLv", 1}});
    settle();
    EXPECT_TRUE(isShown("repeatedlySweepBt1"));
    readNews();
    press("sweepBt1");
    press("closeSweepBt");
    EXPECT_FALSE(isShown("repeatedlySweepBt1"));
    change(*server, {{"NowPH", 67}}); // he has bought some
    settle();
    EXPECT_TRUE(isShown("repeatedlySweepBt1"));
    change(*server, {{"NowPH", 11}});
    settle();
    EXPECT_FALSE(isShown("repeatedlySweepBt1"));
    // No change is sent from the test here. The countdown runs out during the steps, and the
    // button must react to the point it brings just as it does to news from the server.
    Common::nextReplyTime = 1; // a point recovers by itself
    step(3);
    EXPECT_EQ(Common::nowPH, 12);
    EXPECT_TRUE(isShown("repeatedlySweepBt1"));
}

TEST_F(ChapterMap, aSweepIsAlsoAnsweredByItsResultsAlone)
{
    enterTown();
    stageWon(*server, 7, 3);
    // The direct answer to the sweep is withheld. The results pushed as 11506 must fill the window
    // by themselves and also leave the button ready for a second sweep.
    server->reply(11505, Value());
    openMap();
    press("box_7");
    server->clearRequests();
    Value many = Value::list();
    // Eight goods are enough to test the width of the row, which must stay within 320.
    for (int i = 0; i < 8; ++i) many.push(server->goods(41));
    // The two values differ, so a window that still shows the first result fails in the second
    // round.
    for (int exp : {5, 6}) {
        press("sweepBt1");
        push(11506, Value::list({Value::record({{"Exp", exp}, {"Goodslist", many}})}));
        EXPECT_EQ(text("ExpNum"), std::to_string(exp));
        EXPECT_LE(find("dropBox")->width(), 320);
        step(3);
        look("swept_many_goods");
        press("closeSweepBt");
    }
    EXPECT_EQ(asked(115), "11505 7|0|1; 11505 7|0|1; ");
}

TEST_F(ChapterMap, aNewVipLevelOffersTheSweepOfAnEliteStageWithOneStar)
{
    server->player.set("VipLv", 1);
    enterTown();
    stageWon(*server, 7, 3);
    stageWon(*server, 7, 1, true);
    openMap(0, true);
    press("box_7");
    EXPECT_FALSE(isShown("sweepBt2"));
    // The level rises while the stage is open. The button must appear at once, without closing and
    // opening the window.
    change(*server, {{"VipLv", 2}});
    settle();
    EXPECT_TRUE(isShown("sweepBt2"));
}

TEST_F(ChapterMap, requestsTheStreetThatTheTaskNeeds)
{
    auto task = [](int street) { return Value::list({Value::record({{"StreetId", street}, {"TaskSortId", 2}})}); };
    // Stage 7 consists of streets 7 and 8, and left is the street where the player stopped. A task
    // for street 8 leads straight there. A task for street 7 with street 8 left over brings up a
    // question: enter3Bt goes on in 8, renewBt starts again in 7. In the other cases the stage
    // starts in 7 without a question.
    const struct {
        Value tasks;
        int left;
        const char *answer, *asked;
    } cases[] = {
        {Value::list(), 8, nullptr, "11502 7|0; "}, {task(9), 8, nullptr, "11502 7|0; "},
        {task(0), 8, nullptr, "11502 7|0; "},       {task(8), 0, nullptr, "11502 8|0; "},
        {task(7), 8, "enter3Bt", "11502 8|1; "},    {task(7), 8, "renewBt", "11502 7|0; "},
    };
    enterTown();
    server->reply(11502, Value()); // no fight begins
    for (const auto& test : cases) {
        Value stage = Value::record({{"CityStreetId", 7}, {"RecordCityStreetId", test.left}});
        server->reply(11500, Value::record({{"ChapterId", 1}, {"StreetList", Value::list({stage})}}));
        // The tasks are put straight into the client, after enterTown() and before the map opens,
        // so each case replaces those of the case before.
        city()._taskInfoArr = test.tasks;
        openMap();
        press("box_7");
        server->clearRequests();
        press("btn_flyMapBt");
        if (test.answer) press(test.answer);
        EXPECT_EQ(asked(115), test.asked);
        // The window must go before the next round, so that openMap() starts from the new stage
        // list.
        Common::bigMapWin.window()->closeWin();
    }
    openMap();
    press("box_7");
    // The last case, the one with the question, is still set up. With 5 points, one less than a
    // stage costs, the button must open the stamina window instead and send nothing.
    Common::nowPH = 5;
    server->clearRequests();
    press("btn_flyMapBt");
    EXPECT_EQ(asked(115), "");
    EXPECT_TRUE(Common::physicalWin);
}

TEST_F(ChapterMap, refusalsAndLateAnswersChangeNothing)
{
    enterTown();
    for (int stage : {7, 9}) stageWon(*server, stage, 3);
    for (int stage : {7, 9}) stageWon(*server, stage, 3, true);

    server->reply(11507, Value()); // the elite list arrives after the return to the normal tab
    openMap();
    press("tbtn_superMonsterBt");
    press("tbtn_commonMonsterBt");
    // This list names another chapter and belongs to the tab that was left. If it were drawn, the
    // star chests would appear and box_11, open since stage 9 was won, would be gone.
    push(11507, Value::record({{"ChapterId", 2}, {"MaxStar", 9}}));
    EXPECT_ANY_THROW(find("starBinBox"));
    EXPECT_TRUE(find("box_11")->touchable());
    press("chapterSwitchBt2"); // the chapter isn't finished
    EXPECT_TRUE(find("box_11"));
    Common::bigMapWin.window()->closeWin();

    // The chest needs 4 stars and the list grants 6, so it can be taken. With no second chest in
    // the list, starReward2 must not exist.
    Value chest = Value::record({{"StarNum", 4}, {"GoodsList", Value::list()}});
    Value stage = Value::record({{"CityStreetId", 9},
                                 {"IsAtk_Elite", true},
                                 {"Star_Elite", 1},
                                 {"RoleList", Value::list({Value::record({{"RoleId", 2}})})}});
    server->reply(11507, Value::record({{"ChapterId", 1},
                                        {"MaxStar", 12},
                                        {"NowStar_Elite", 6},
                                        {"StarList_Elite", Value::list({chest})},
                                        {"StreetList", Value::list({stage})}}));
    // Negative answers are refusals. The chest has to stay until the 0 further down accepts the
    // request, and the refused start must leave the team window usable.
    server->reply(11504, -1);
    server->reply(11503, -3);
    openMap(1, true);
    EXPECT_ANY_THROW(find("starReward2")) << "the server names one chest";
    press("starReward1");
    press("getRewardBt");
    EXPECT_TRUE(find("getRewardBt")) << "the chest is still there";
    server->reply(11504, 0);
    press("getRewardBt");
    EXPECT_ANY_THROW(find("getRewardBt"));

    press("box_9");
    press("flyMapBt");
    server->clearRequests();
    press("fightBt");
    EXPECT_EQ(asked(115), "") << "no hero was picked";
    // The stage admits only hero 2. The tap on hero 1 has no effect and the second tap on hero 2
    // changes nothing, so the request names a single hero: 9|2,.
    for (const char* hero : {"role1", "role2", "role2"}) press(hero);
    press("fightBt");
    EXPECT_EQ(asked(115), "11503 9|2,; ");
    // A refused start must not leave the elite rules behind, or the next ordinary fight would be
    // held under them.
    EXPECT_FALSE(Common::series == Series::Elite);
    EXPECT_TRUE(find("fightBt"));
    Common::bigMapWin.window()->closeWin();
    EXPECT_TRUE(Common::eliteLimits.canUseHp);
}

TEST_F(ChapterMap, aChestIsTakenOnceEvenIfTheListIsReloaded)
{
    enterTown();
    for (bool isElite : {false, true})
        for (int stage : {7, 9}) stageWon(*server, stage, 3, isElite);
    openMap(1, true);
    press("starReward1");
    // The chest is already open on the screen when the line breaks. Its button is pressed only
    // after the reconnect, and the reloaded list must not offer the same chest again.
    server->drop();
    reconnect();
    press("getRewardBt");
    press("starReward1");
    EXPECT_ANY_THROW(find("getRewardBt"));
}

TEST_F(ChapterMap, tappingATabRequestsItsChapter)
{
    enterTown();
    // All four stages have to be won, since the switch to chapter 2 is refused as long as the
    // first chapter is unfinished.
    for (int stage : {7, 9, 11, 13}) stageWon(*server, stage, 3);
    openMap();
    press("chapterSwitchBt2");
    ASSERT_TRUE(find("box_23"));
    // Chapter 2 is on display, but each tap must ask for chapter 1. The last tab is tapped twice:
    // the second tap has to send its request again and must not switch the tab off.
    for (const char* tab : {"tbtn_commonMonsterBt", "tbtn_superMonsterBt", "tbtn_superMonsterBt"}) {
        server->clearRequests();
        press(tab);
        // The sixth character, right after "tbtn_", tells the tabs apart: c for the common stages,
        // s for the others.
        EXPECT_EQ(asked(115), tab[5] == 'c' ? "11500 1; " : "11507 1; ");
        EXPECT_TRUE(static_cast<MyToggleButton*>(find(tab))->isSelected());
    }
}

TEST_F(ChapterMap, aChapterIsNotCalledUnfinishedBeforeItsListHasCome)
{
    enterTown();
    server->reply(11500, Value()); // no answer yet
    openMap();
    press("chapterSwitchBt2");
    EXPECT_NE(toast(), Inter::BigMap_OverNoOver);
    // This list has a chapter but no stages won. Only now is it known that the chapter is
    // unfinished, so the same tap may say so.
    push(11500, Value::record({{"ChapterId", 1}}));
    press("chapterSwitchBt2");
    EXPECT_EQ(toast(), Inter::BigMap_OverNoOver);
}

TEST_F(ChapterMap, noStarIsLostDuringTheLoadingPicture)
{
    enterTown();
    main->root()->starTimeDown(9, 9, 3);
    step(1.1);
    main->_cityLoading = make<Container>();
    // Ten seconds pass under the picture and all three stars must remain. Once it is gone, one of
    // them is lost within the next three seconds.
    for (int i = 0; i < 20; ++i) step(0.5);
    EXPECT_EQ(Common::superRaidStar, 3);
    main->_cityLoading = nullptr;
    for (int i = 0; i < 6; ++i) step(0.5);
    EXPECT_EQ(Common::superRaidStar, 2);
}

TEST_F(ChapterMap, aReconnectEndsAnEliteStage)
{
    enterTown();
    stageWon(*server, 7, 3);
    openMap(1, true);
    for (const char* control : {"box_7", "flyMapBt", "role3", "fightBt"}) press(control);
    ASSERT_TRUE(wait([&] { return inFight(); }));
    EXPECT_FALSE(Common::eliteLimits.canUseHp);
    // The line was never cut here; the message alone must end the fight, lead back to the town and
    // restore the limits and the leader. The star countdown hangs on the root, not in the fight,
    // so it has to be removed as well.
    push(10099, 1); // the server has accepted the reconnect
    ASSERT_TRUE(wait([&] { return inStreet(); }));
    EXPECT_TRUE(Common::eliteLimits.canUseHp);
    EXPECT_TRUE(Common::roleInfoList[1]->IsHead);
    EXPECT_FALSE(main->root()->child("starTimeDown"));
}

TEST_F(ChapterMap, anEliteStageCanBeRequestedAgainAfterALostAnswer)
{
    enterTown();
    stageWon(*server, 7, 3);
    openMap(1, true);
    for (const char* control : {"box_7", "flyMapBt"}) press(control);
    // The server has already begun the stage when its answer is lost. The second request therefore
    // meets a stage that is underway there, and must still lead to one fight with a team that
    // isn't doubled.
    server->cut(11503, GameServer::Cut::After);
    tap("fightBt");
    reconnect();
    press("fightBt");
    ASSERT_TRUE(wait([&] { return inFight(); }));
    EXPECT_EQ(battle()._myArmyArr.size(), 1);
    EXPECT_EQ(outing(*server)["Elite"].toInt(), 7);
    EXPECT_EQ(ChapterTaskTip::instance().taskType, ChapterTaskType::TYPE_102);
}

TEST_F(ChapterMap, theGoalOfAnEliteStageComesWithItsFight)
{
    enterTown();
    stageWon(*server, 7, 3);
    openMap(1, true);
    for (const char* control : {"box_7", "flyMapBt"}) press(control);
    server->delay(1s);
    tap("fightBt");
    main->closeAllWinodws(); // on a slow line the stage doesn't begin any more
    // Two seconds, twice the delay, so that the late answer does arrive. It must not put up the
    // goal, since the fight it belongs to never comes.
    for (int i = 0; i < 20; ++i) step(0.1), settle();
    EXPECT_FALSE(ChapterTaskTip::instance().parent()) << "another fight would show it";
}

TEST_F(ChapterMap, onASlowLineTheStageThatWasStartedFirstIsFought)
{
    enterTown();
    for (int stage : {7, 9}) stageWon(*server, stage, 3);
    openMap(1, true);
    press("box_7");
    press("flyMapBt");
    server->delay(5s);
    server->clearRequests();
    // While the start of stage 7 is still unanswered, the player backs out and tries stage 9. Only
    // the first request may be sent, and the fight must keep the limits of stage 7 although those
    // of stage 9 were looked at last.
    for (const char* control : {"fightBt", "closeSelectRoleBt", "closeEliteBt", "box_9", "flyMapBt", "fightBt"})
        press(control);
    ASSERT_TRUE(wait([&] { return inFight(); }));
    EXPECT_EQ(asked(115), "11503 7|1,; ");
    EXPECT_EQ(Common::streetId, 7);
    EXPECT_FALSE(Common::eliteLimits.canUseHp) << "the other stage allows potions";
}

TEST_F(ChapterMap, theWorldMapLeadsToTheNextTown)
{
    enterTown();
    for (int stage : {7, 9, 11, 13}) stageWon(*server, stage, 3);
    openBigMapWindow(true);
    settle();
    step(0.4);
    press("img_city3"); // not open yet
    EXPECT_FALSE(Common::tipBoxWin);
    press("img_city2");
    look("travel");
    press("enterBt1");
    // The player may count as being in a street before he leaves, so only the new chapter shows
    // that the journey is over.
    ASSERT_TRUE(wait([&] { return inStreet() && Common::chapterId == 2; }));
    step(1);
    look("second_town");
    EXPECT_EQ(Common::streetId, 21);
    city().jobs->hud.chapterExplain();
    step(0.2);
    look("chapter_explained");
    press("__bg");
    EXPECT_ANY_THROW(find("__bg"));
}

TEST_F(ChapterMap, theMainTasksContinueInTheNextTown)
{
    server->play("player");
    reachTask(*server, 60); // the first task in that town
    for (int stage : {7, 9, 11, 13}) stageWon(*server, stage, 3);
    enterTown();
    // Taps the first row of the task list, which holds the main task. The list is looked up anew
    // each time because the town changes in between.
    auto chooseTask = [&] {
        tap(static_cast<List*>(find("taskList"))->row(0));
        settle();
        step(0.5);
    };
    chooseTask();
    ASSERT_TRUE(wait([&] { return Common::bigMapWin.isReady(); }));
    press("img_city2");
    press("enterBt1");
    ASSERT_TRUE(wait([&] { return inStreet() && Common::chapterId == 2; }));
    step(1);
    // The task takes two talks. The first one ends in a fight, and after it the same task has to
    // be chosen again to hear the rest.
    for (bool isInterrupted : {true, false}) {
        chooseTask();
        ASSERT_TRUE(wait([&] { return Common::storyWin.isReady(); }));
        // The limit of 30 taps keeps a story that doesn't close from hanging the test.
        for (int i = 0; i < 30 && Common::storyWin; ++i) {
            tap(Common::storyWin.window());
            settle();
        }
        if (isInterrupted) fightToTheEnd();
    }
    ASSERT_TRUE(wait([&] { return inStreet() && Common::nowTaskId == 61; }));
    step(1);
    chooseTask();
    ASSERT_TRUE(wait([&] { return Common::bigMapWin.isReady(); }));
    step(1);
    look("map_task2");
    EXPECT_EQ(static_cast<Container*>(find("box_23"))->count(), 2) << "marked by the task";
}

TEST_F(ChapterMap, aTaskLeadsToItsStageAlsoFromAnotherTown)
{
    server->play("player");
    reachTask(*server, 61);
    for (int stage : {7, 9, 11, 13}) stageWon(*server, stage, 3);
    enterTown();
    // Stage 23 belongs to chapter 2. The task must open that chapter's map although the player is
    // still in the first town, without a journey there.
    ASSERT_EQ(Common::chapterId, 1);
    tap(static_cast<List*>(find("taskList"))->row(0));
    ASSERT_TRUE(wait([&] { return Common::bigMapWin.isReady(); }));
    step(1);
    press("box_23");
    press("btn_flyMapBt");
    ASSERT_TRUE(wait([&] { return inFight(); }));
    EXPECT_EQ(Common::streetId, 23);
}
