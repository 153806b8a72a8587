/*
 * Plays the small windows around goals and rewards against a test server whose answers, delays and
 * pushes each test chooses. Most tests enter the town, open a window, tap controls found by name
 * and compare Common, the shown texts or the requests that the server has recorded. Answers and
 * values that a window shows have to be set before it opens. Where requests are counted, the
 * record is emptied just before the taps. Achievements use three codes: 10900 asks for the list,
 * 10901 claims one, and 10902 brings a new one.
 */
#include "city/TownTest.h"
#include "server/State.h"
#include "windows/adventure/raid/Raid.h"
#include "windows/goals/Achieve.h"
#include "windows/goals/BeComeStrong.h"
#include "windows/goals/Daily.h"
#include "windows/goals/First.h"
#include "windows/goals/Guide.h"
#include "windows/goals/Helper.h"
#include "windows/goals/Newssign.h"
#include "windows/goals/OfflineExp.h"
#include "windows/goals/Physical.h"
#include "windows/goods/VipUpGrade.h"
#include "wire/ClientSocket.h"

/// Small windows with a few controls.
class SmallGoals : public TownTest
{
};

TEST_F(SmallGoals, noticesAreReadOneByOne)
{
    enterTown();
    open(openNewssignWindow);
    look("notices");
    auto& list = *static_cast<List*>(find("newsList"));
    // The second notice is tapped below, so a shorter list has to end the test here.
    ASSERT_GE(list.collection()->size(), 2);
    EXPECT_EQ(text("newsTitle"), (*list.collection())[0]["StrTitle"].toText());
    tap(list.row(1));
    EXPECT_EQ(text("newsTitle"), (*list.collection())[1]["StrTitle"].toText());
    tap("iknowBt");
    EXPECT_FALSE(Common::newssignWin);
}

TEST_F(SmallGoals, staminaIsBoughtForCrystals)
{
    enterTown();
    // Taken before the purchase, as the reference for all the checks after it.
    int crystals = Common::money, bought = Common::buyPHNum, stamina = Common::nowPH;
    open(openPhysicalWindow);
    look("stamina");
    EXPECT_EQ(text("lbl_rest_BuyFatigueNum"), std::to_string(Common::maxBuyPHNum - bought));
    tap("btn_addFatigueBt");
    settle();
    EXPECT_FALSE(Common::physicalWin);
    EXPECT_EQ(Common::money, crystals - Common::buyPHNeedMoney);
    EXPECT_EQ(Common::buyPHNum, bought + 1);
    EXPECT_GT(Common::nowPH, stamina);
    open(openPhysicalWindow);
    // Calls the purchase directly, without a tap, while the window is open again. It is the second
    // one, so the number left is the maximum less bought + 2, and the open window has to show it.
    Common::physicalWin->sendBuyFatigue(); // like a press before the window was opened again
    settle();
    EXPECT_EQ(text("lbl_rest_BuyFatigueNum"), std::to_string(Common::maxBuyPHNum - bought - 2));
    // The price is drawn with one picture for each digit, so 100 takes 3. Number and price arrive
    // in one message, and the window has to show the new price.
    push(20000, Value::record({{"buyPHNum", 0}, {"buyPHNeedMoney", 100}}));
    EXPECT_EQ(static_cast<QuadBatch*>(find("qb_fatigueMoneyNum"))->pictureCount(), 3) << "the price after the number";
}

TEST_F(SmallGoals, dailyTasksAreFinishedInOneWindow)
{
    enterTown();
    Common::money = 2000;
    open(openDailyWindow);
    look("daily");
    auto& list = *static_cast<List*>(find("dailyList"));
    // Searched anew each time, because rows move when a task leaves the list. Returns -1 if none
    // fits.
    auto indexOf = [&](auto holds) {
        for (int i = 0; i < list.collection()->size(); ++i)
            if (holds((*list.collection())[i])) return i;
        return -1;
    };
    auto press = [&](int index, const char* button) {
        // A tap needs the button on the screen, so the row is scrolled to 100 below the top, or
        // the list to its start for the first rows. The short step lets the new position take
        // effect.
        list.setScrollY(std::max(0.0, list.row(index)->y() - 100));
        step(0.1);
        tap(static_cast<Container*>(static_cast<Container*>(list.row(index)->childAt(1)))->child(button));
        settle();
    };
    auto isFinished = [](const Value& task) { return task["IsFinish"].toBool(); };

    int tasks = list.collection()->size(), finished = indexOf(isFinished);
    ASSERT_GE(finished, 0) << "signing in is the first";
    press(finished, "goBt");
    // A finished task leaves with a slide, so the count and the next tap have to wait for it.
    step(1.5);
    settle();
    step(1); // until the list has stopped sliding
    EXPECT_EQ(list.collection()->size(), tasks - 1);
    EXPECT_EQ(text("cirNum"), "5");

    // A task is finished for crystals, after a question. Another tap meanwhile pays nothing.
    int other = indexOf([&](const Value& task) { return !isFinished(task); });
    // Taken before the tap and read after it: the value still refers to the list's own record, so
    // it shows the change.
    Value task = (*list.collection())[other];
    int crystals = Common::money;
    press(other, "finishBt");
    // The button only asks; this answer pays.
    tap("enterBt1");
    settle();
    EXPECT_TRUE(task["IsFinish"].toBool());
    EXPECT_LT(Common::money, crystals);

    tap("closeBt");
    EXPECT_FALSE(Common::dailyWin);
}

TEST_F(SmallGoals, chestsOpenAtTheirTotals)
{
    enterTown();
    Value chests = Value::list();
    for (int needed : {30, 60, 90, 110})
        chests.push(
            Value::record({{"Pic", "material_1"}, {"Name", "强化石"}, {"Info", "矿石"}, {"ActiveNum", needed}}));
    chests[0].set("IsReceive", true);
    // With 65 points the chest at 60 can be opened and the one at 90 can't. The one at 30 counts
    // as already taken and gives the colour to compare with.
    server->reply(11300, Value::record({{"ActiveNum", 65}, {"ActiveList", chests}}));
    open(openDailyWindow);
    look("chests");
    auto color = [&](const char* name) { return static_cast<Image*>(find(name))->color(); };
    // Emptied before the early tap, so that a request for the third chest would be found at the
    // end.
    server->clearRequests();
    tap("itemBg3"); // too early, so it shows its contents
    step(1);
    EXPECT_TRUE(find("goodsTipBox")->visible());
    touch(TouchPhase::Began, {5, 5});
    touch(TouchPhase::Ended, {5, 5});
    step(0.4);
    // First a refusal, then a success. The refusal has to leave the chest ready for a second tap.
    for (int status : {-1, 0}) {
        server->reply(11305, status);
        tap("itemBg2");
        settle();
    }
    EXPECT_EQ(color("itemBg2"), color("itemBg1")) << "a refused chest can be opened again";
    std::string sent;
    for (const Request& request : server->requests())
        if (request.code == 11305) sent += request.text() + "; ";
    // Both tries name the chest by its total, 60, and not by its place in the row. The tap on the
    // early chest has sent nothing.
    EXPECT_EQ(sent, "11305 60; 11305 60; ");
}

TEST_F(SmallGoals, achievementsPayOnce)
{
    // Rows are named after SuccessId, but a claim sends Id: achieveItem1 is claimed as 91.
    server->reply(10900, Value::list({Value::record({{"SuccessId", 1}, {"NowNum", 1}, {"Id", 91}}),
                                      Value::record({{"SuccessId", 5}, {"NowNum", 12}, {"Id", 92}}),
                                      Value::record({{"SuccessId", 12}, {"NowNum", 3}, {"Id", 93}})}));
    // The claim gets no answer, so the second tap falls into the time in which the first is still
    // open.
    server->reply(10901, Value());
    enterTown();
    open(openAchieveWindow);
    look("achieve");
    auto button = [&](const char* row) { return static_cast<Container*>(find(row))->child("takeBt"); };
    server->clearRequests();
    tap(button("achieveItem1"));
    tap(button("achieveItem1"));
    step(0.2);
    look("achieve-taken");
    // The same achievement arrives twice and may appear only once.
    for (int i = 0; i < 2; ++i)
        push(10902, Value::list({Value::record({{"SuccessId", 2}, {"NowNum", 0}, {"Id", 94}})}));
    step(1.5);
    look("achieve-next");
    // Rows 1, 2 and 3 stand at 0, 120 and 240. The claimed one has gone, 5 has moved up to the
    // top, and the new 2, which has no progress yet, is last.
    EXPECT_EQ(find("achieveItem5")->y(), 0);
    EXPECT_EQ(find("achieveItem2")->y(), 240);
    EXPECT_EQ(static_cast<Container*>(find("container_achieveBox"))->count(), 3);
    // Two taps, one claim.
    ASSERT_EQ(server->requests().size(), 1u);
    EXPECT_EQ(server->requests()[0].text(), "10901 91");

    tap("tbtn_achieveBt2"); // the server answers that none has been claimed yet
    settle();
    step(0.5);
    // With nothing to show there, the window goes back to the first tab.
    EXPECT_TRUE(static_cast<ToggleButton*>(find("tbtn_achieveBt1"))->isSelected());
    tap(button("achieveItem5"));
    EXPECT_FALSE(Common::achieveWin) << "it leads to where it is done";
}

TEST_F(SmallGoals, achievementsThatCanBeClaimedAreOnTheScreen)
{
    Value all = Value::list();
    // Only number 8 has progress, so it has to come before the seven that precede it in the
    // answer.
    for (int id = 1; id <= 12; ++id)
        all.push(Value::record({{"SuccessId", id}, {"Id", id}, {"NowNum", id == 8 ? 10 : 0}}));
    server->reply(10900, all);
    enterTown();
    open(openAchieveWindow);
    EXPECT_EQ(find("achieveItem8")->y(), 0);
    look("achieve-many");
    EXPECT_LT(find("container_achieveBox")->bounds(Common::achieveWin.window()).bottom(), 455)
        << "the window's frame is below";
}

TEST_F(SmallGoals, theNextAchievementOfASeriesTakesThePlaceOfTheClaimedOne)
{
    // The two victories reach an achievement and also its successor, so the successor can be
    // claimed at once.
    for (int stage : {7, 9}) stageWon(*server, stage, 3);
    enterTown();
    open(openAchieveWindow);
    tap(static_cast<Container*>(find("achieveItem1"))->child("takeBt"));
    // Looked up again on each call and checked for null, because the row exists only after the
    // claim has been answered.
    auto next = [&] { return static_cast<Container*>(find("container_achieveBox"))->child("achieveItem2"); };
    EXPECT_TRUE(wait([&] { return next() && next()->y() == 0; })) << "it can be claimed, too";
}

TEST_F(SmallGoals, claimedAchievementsDontComeBackOnASlowConnection)
{
    for (int stage : {7, 9}) stageWon(*server, stage, 3);
    enterTown();
    open(openAchieveWindow);
    server->delay(Ms(400));
    // Searches in the container and gives null for a missing row, which the last check relies on.
    auto row = [&](const char* name) { return static_cast<Container*>(find("container_achieveBox"))->child(name); };
    tap(static_cast<Container*>(row("achieveItem1"))->child("takeBt")); // the server sends a new list
    step(0.7);
    // The list on its way was made before this claim and may still contain the achievement. Its
    // arrival mustn't bring the row back.
    tap(static_cast<Container*>(row("achieveItem7"))->child("takeBt")); // while the list is on its way
    step(5);
    EXPECT_TRUE(row("achieveItem2"));
    EXPECT_FALSE(row("achieveItem7"));
}

TEST_F(SmallGoals, theListIsReadAgainIfANewAchievementOvertakesIt)
{
    enterTown();
    server->reply(10900, Value()); // no answer yet
    open(openAchieveWindow);
    // The new achievement comes while the window still waits for its first list, so it has to ask
    // once more.
    push(10902, Value::list({Value::record({{"SuccessId", 2}, {"Id", 94}, {"NowNum", 0}})}));
    step(0.1);
    EXPECT_EQ(timesAsked(10900), 2) << "the first answer may not contain it";
}

TEST_F(SmallGoals, anAchievementComesBackIfItsClaimWasLost)
{
    stageWon(*server, 7, 3);
    enterTown();
    open(openAchieveWindow);
    // With no answer the claim stays open until the connection breaks, and the player has received
    // nothing.
    server->reply(10901, Value()); // instead of the reward
    tap(static_cast<Container*>(find("achieveItem1"))->child("takeBt"));
    step(3);
    server->drop();
    ASSERT_TRUE(wait([] { return Common::socketConn->isAlertTip(); }));
    // Confirms the message about the lost connection. After that the row has to be there again, or
    // the reward would be out of reach.
    tap("confirm");
    auto isListed = [&] { return static_cast<Container*>(find("container_achieveBox"))->child("achieveItem1"); };
    EXPECT_TRUE(wait(isListed));
}

TEST_F(SmallGoals, anAchievementComesBackIfItsClaimWasRefused)
{
    stageWon(*server, 7, 3);
    enterTown();
    open(openAchieveWindow);
    server->reply(10901, Value());
    tap(static_cast<Container*>(find("achieveItem1"))->child("takeBt"));
    // The refusal is a general message that doesn't say which claim it means.
    push(20001, "现在不行");
    step(1);
    tap("tbtn_achieveBt2"); // nothing has been claimed, so the first list is shown again
    settle();
    EXPECT_TRUE(static_cast<Container*>(find("container_achieveBox"))->child("achieveItem1"));
}

/// The next row slides to the place of the claimed one, and its button leads to another window.
TEST_F(SmallGoals, aTapSoonAfterAClaimDoesntLeadAway)
{
    server->player.set("VipLv", 0); // or each row has two buttons
    server->player.set("Achievements", Value::record({{"Claimed", Value::list({7, 8})}})); // only one is reached
    enterTown();
    open(openAchieveWindow);
    // Takes the topmost row whatever its name, since that is where the next one slides to.
    tap(static_cast<Container*>(static_cast<Container*>(find("container_achieveBox"))->childAt(0))->child("takeBt"));
    step(1.5);
    look("achieve-claimed");
    // Same place, but now another row's button lies there. 1.5 s after the claim the tap has to be
    // ignored; a second later it counts.
    tapAgain();
    EXPECT_TRUE(Common::achieveWin);
    step(1);
    tapAgain();
    EXPECT_FALSE(Common::achieveWin) << "he has seen it by now";
    // The daily list follows the same rule, and it needs the town without the window that the last
    // tap has opened.
    main->closeAllWinodws();

    open(openDailyWindow);
    tap(static_cast<Container*>(static_cast<List*>(find("dailyList"))->row(0)->childAt(1))->child("goBt"));
    step(1.5);
    settle();
    look("daily-claimed");
    tapAgain();
    EXPECT_FALSE(Common::raidWin);
    step(1);
    tapAgain();
    EXPECT_TRUE(Common::raidWin);
}

TEST_F(SmallGoals, adviceLeadsToItsPlace)
{
    enterTown();
    // The lambda is needed because open() calls its argument without parameters. The 2 chooses the
    // page, which the first entry's GameAideSortId confirms.
    open([] { openHelperWindow(2); });
    look("helper");
    auto& list = *static_cast<List*>(find("helpLisht"));
    EXPECT_EQ((*list.collection())[0]["GameAideSortId"].toInt(), 2);
    tap("butten5");
    step(0.1);
    look("helper-heroes");
    tap("butten3");
    step(0.1);
    tap(static_cast<Container*>(list.row(2))->child("goBt"));
    settle();
    EXPECT_TRUE(Common::achieveWin);
    EXPECT_TRUE(Common::helperWin) << "stays beneath";
    // Closed from the top down: the achievements lie above the advice.
    Common::achieveWin.window()->closeWin();
    Common::helperWin.window()->closeWin();

    open(openbecomestrongWindow);
    look("stronger");
    EXPECT_TRUE(find("gotoAlchemyBt"));
}

TEST_F(SmallGoals, offlineRewardsAreTakenOnce)
{
    enterTown();
    // Set by hand before the window opens. 2000 crystals are enough for doubling the experience at
    // 20, but not for the gold at 3000.
    Common::offlineExpTime = 900;
    Common::offlineGoldTime = 1500;
    Common::money = 2000;
    server->reply(13500, Value::record({{"GetExp", 3600},
                                        {"GetExp_Money", 720000},
                                        {"NeedMoney_Exp", 20},
                                        {"GetGameMoney", 18000},
                                        {"GetGameMoney_Money", 36000},
                                        {"NeedMoney_GameMoney", 3000}}));
    open(openOfflineExpWindow);
    look("offline");
    tap("tbtn_selectExpGem");
    tap("tbtn_selectGoldGem");
    step(0.1);
    look("offline-double");
    server->clearRequests();
    tap("btn_goldGemRewarBt"); // too expensive
    settle();
    // Too few crystals open another window instead of sending a request. It has to go before the
    // next button can be tapped.
    ASSERT_TRUE(Common::guideWin);
    Common::guideWin.window()->closeWin();
    // The refusal leaves the 900 minutes, so the reward can be tried again; only the success sets
    // them to 0.
    for (int status : {-4, 0}) {
        server->reply(13501, status);
        tap("btn_expGemRewardBt");
        settle();
        EXPECT_EQ(Common::offlineExpTime, status ? 900 : 0);
    }
    std::string sent;
    for (const Request& request : server->requests())
        if (request.code / 100 == 135) sent += request.text() + "; ";
    EXPECT_EQ(sent, "13501 1; 13501 1; ");
}

TEST_F(SmallGoals, aNewVipLevelOpensTheOfflineGold)
{
    server->player.set("VipLv", 2);
    enterTown();
    open(openOfflineExpWindow);
    // The level rises while the window is open, so its button has to change without opening the
    // window again.
    change(*server, {{"VipLv", 3}});
    settle();
    // The congratulation lies above and would take the tap.
    Common::vipUpGradeWin.window()->closeWin();
    step(1);
    int before = Common::gameMoney;
    tap("btn_goldFreeRewarBt");
    settle();
    EXPECT_GT(Common::gameMoney, before);
    // Counted after the first tap, so only a message caused by the second one would change it.
    int notices = main->root()->notices->count();
    tapAgain();
    settle();
    EXPECT_EQ(main->root()->notices->count(), notices) << "a double tap isn't told that nothing is left";
}

TEST_F(SmallGoals, theFirstTopUpBringsAGift)
{
    enterTown();
    Common::firstStatus = 0;
    open(openFirstWindow);
    look("first");
    // Status 0 accepts the payment: the window closes and firstStatus becomes 3.
    server->reply(13301, 0);
    tap("btn_payMoneyBt");
    settle();
    EXPECT_FALSE(Common::firstWin);
    EXPECT_EQ(Common::firstStatus, 3);

    Common::firstStatus = 2;
    open(openFirstWindow);
    look("first-daily");
    EXPECT_GT(static_cast<Container*>(find("giftBox"))->count(), 0);
}

/// The bar and the four chests at several totals: "." = too early, "!" = can be opened, "x" = opened.
TEST_F(SmallGoals, activityFillsItsBarAndLightsChests)
{
    enterTown();
    struct {
        int activity, full; ///< px of the bar that are filled, of 300
        // The lengths fit 300 px for 112 points: 89 * 300 / 112 is 238.4, and 500 points stay at
        // 300. One point decides about a chest, as 29 and 30 show.
        const char* chests;
    } cases[] = {{0, 0, "...."},    {29, 77, "...."},   {30, 80, "x..."},
                 {89, 238, "x!.."}, {112, 300, "x!!!"}, {500, 300, "x!!!"}};
    for (const auto& c : cases) {
        Value chests = Value::list();
        for (int needed : {30, 60, 90, 110}) chests.push(Value::record({{"Pic", "material_1"}, {"ActiveNum", needed}}));
        // Set even in the cases without enough points, where the chest still has to look closed:
        // "...." at 0.
        chests[0].set("IsReceive", true);
        server->reply(11300, Value::record({{"ActiveNum", c.activity}, {"ActiveList", chests}}));
        open(openDailyWindow);
        auto* box = static_cast<Container*>(find("cirBox"));
        std::string shown;
        for (int i = 1; i <= 4; ++i) {
            auto* chest = static_cast<Container*>(find("chestBox" + std::to_string(i)));
            // The glow is the chest's last child.
            bool glows = chest->childAt(chest->count() - 1)->visible();
            bool isGrey = static_cast<Image*>(find("itemBg" + std::to_string(i)))->color() != 0xFFFFFF;
            // The glow is asked first, so grey means "opened" only for a chest that doesn't glow.
            shown += glows ? '!' : isGrey ? 'x' : '.';
        }
        EXPECT_EQ(shown, c.chests) << c.activity;
        // The bar's filled length is its height in its own coordinates. One pixel of tolerance
        // covers the rounding.
        EXPECT_NEAR(box->child("dailyExp")->localBounds().height, c.full, 1) << c.activity;
        EXPECT_EQ(box->child("cirNum")->visible(), c.activity > 0);
        Common::dailyWin.window()->closeWin();
    }
}

TEST_F(SmallGoals, offlineRewardsGrowWithTheTimeAway)
{
    enterTown();
    server->reply(13500, Value::record({{"GetExp", 1}, {"GetGameMoney", 1}}));
    // The pairs stand on both sides of a limit where it matters: 575 and 576, then 1439 and 1440.
    // A full day is the last stage, and a longer time adds nothing.
    for (auto [minutes, stage] : {std::pair{1, 1}, {575, 1}, {576, 2}, {900, 3}, {1439, 4}, {1440, 5}, {99999, 5}}) {
        Common::offlineExpTime = Common::offlineGoldTime = minutes;
        openOfflineExpWindow();
        settle();
        for (std::string side : {"exp", "gold"}) {
            // Pictures are compared by their place in the texture, x and then y, since the two
            // references needn't be the same object.
            Ref<Texture> ball =
                Common::offlineExpWin.window()->selectResByName("res_" + side + "ball" + std::to_string(stage));
            EXPECT_EQ(static_cast<Image*>(find("img_" + side + "LayIn"))->texture()->rect().x, ball->rect().x)
                << minutes;
            EXPECT_EQ(static_cast<Image*>(find("img_" + side + "LayIn"))->texture()->rect().y, ball->rect().y)
                << minutes;
        }
        Common::offlineExpWin.window()->closeWin();
    }
}
