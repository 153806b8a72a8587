/*
 * Plays the town's daily tasks, achievements, stamina purchases, offline rewards and gift buttons
 * through their real windows, and compares what the client shows with what the server holds. The
 * fixture's helpers find a task by its id, scroll to its row and tap there; each test enters the
 * town before it opens a window. Some tests hold back, cut or replace the server's answers, others
 * move the clock, to check that a reward still counts once and that open windows follow the
 * change. The longest one collects rewards from one window after another and signs in again to
 * compare them.
 */
#include "city/TownTest.h"
#include "data/RoleObj.h"
#include "data/Rules.h"
#include "data/Team.h"
#include "kit/Ask.h"
#include "server/State.h"
#include "windows/bonus/Feed.h"
#include "windows/goals/Achieve.h"
#include "windows/goals/Daily.h"
#include "windows/goals/First.h"
#include "windows/goals/Guide.h"
#include "windows/goals/OfflineExp.h"
#include "windows/goals/Physical.h"
#include "wire/ClientSocket.h"

/// Everything that the goals bring stays with the player, also after a new login.
class Day : public TownTest
{
protected:
    List& tasks() { return *static_cast<List*>(find("dailyList")); }
    // Gives the index in the list's data, or -1 if the task isn't listed, which the tests take as
    // the sign that it is settled.
    int rowOf(int taskId)
    {
        const Collection& rows = *tasks().collection();
        for (int i = 0; i < rows.size(); ++i)
            if (rows[i]["TaskId"].toInt() == taskId) return i;
        return -1;
    }
    // The task has to be listed, because the index from rowOf goes straight to row().
    void press(int taskId, const char* button)
    {
        Control* row = tasks().row(rowOf(taskId));
        // Brings the row to the top of the list, and the short step lets the scrolling take effect
        // before the tap.
        tasks().setScrollY(row->y());
        step(0.1);
        tap(static_cast<Container*>(row->childAt(1))->child(button));
        settle();
    }
    // The same button leads to a task's window while the task is open and pays once it is done, so
    // call this only for a finished task.
    void takeReward(int taskId)
    {
        press(taskId, "goBt");
        step(2);
        settle();
        EXPECT_EQ(rowOf(taskId), -1) << taskId;
    }
    int captainLv() { return getLeaderRole()->Lv; }
};

TEST_F(Day, finishesTheTaskThatWasPressedLast)
{
    constexpr int kRaid = 902, kGoldWheel = 904;
    enterTown();
    open(openDailyWindow);
    server->delay(600ms);
    for (int task : {kRaid, kGoldWheel}) press(task, "finishBt");
    step(1);
    // Without this, front() would be a request from opening the window or from the two presses,
    // not the one that the confirmation sends.
    server->clearRequests();
    tap("enterBt1");
    step(1);
    EXPECT_EQ(server->requests().front().text(), "11302 4|0");
}

TEST_F(Day, finishesATaskWhoseAnswerWasLost)
{
    constexpr int kSignIn = 901;
    enterTown();
    open(openDailyWindow);
    server->cut(11301, GameServer::Cut::After);
    press(kSignIn, "goBt");
    // The condition runs again and again, so it also confirms the alert about the lost connection,
    // whenever that appears.
    EXPECT_TRUE(wait([&] {
        if (Common::socketConn->isAlertTip()) tap("confirm");
        return rowOf(kSignIn) < 0;
    }));
    step(2);
    // Signing in is worth 5, so a reward that was counted again after the reconnection would show
    // 10.
    EXPECT_EQ(text("cirNum"), "5") << "it counts once";
}

TEST_F(Day, forgetsATaskThatOnlyItsWindowIsTold)
{
    constexpr int kSignIn = 901;
    enterTown();
    open(openDailyWindow);
    // The empty answer says nothing about the task, so only the push below can tell the client
    // that it is done.
    server->reply(11301, Value());
    press(kSignIn, "goBt");
    push(11304, Value::list({Value::record({{"TaskId", kSignIn}, {"UserTaskId", 0}})}));
    EXPECT_FALSE(awaitsAnswer(Common::dailyWin.window(), {11301}));
    main->closeAllWinodws();
    open(openDailyWindow);
    EXPECT_EQ(rowOf(kSignIn), -1);
}

/// The total may come before the news that the task is done.
TEST_F(Day, countsATaskOnce)
{
    constexpr int kSignIn = 901;
    enterTown();
    // The server's total already holds the 5 for this task; the push must remove the row without
    // making it 10.
    today(*server).set("Activity", 5);
    open(openDailyWindow);
    push(20025, Value::list({Value::record({{"TaskId", kSignIn}, {"UserTaskId", 0}})}));
    step(2);
    settle();
    EXPECT_EQ(rowOf(kSignIn), -1);
    EXPECT_EQ(text("cirNum"), "5");
}

TEST_F(Day, bringsRewardsThatAreKept)
{
    enum Task { SignIn = 901, Raid = 902, GoldWheel = 904, Cultivate = 909 };
    enterTown();
    EXPECT_EQ(timesAsked(13100), 1) << "the notices opened by themselves";

    // A task leads to its window, and pays when it has been done there.
    open(openDailyWindow);
    takeReward(SignIn);
    press(Cultivate, "goBt");
    ASSERT_TRUE(Common::feedWin);
    step(0.6);
    tap("feedBt");
    settle();
    Common::feedWin.window()->closeWin();
    look("day-done");
    takeReward(Cultivate);
    // 5 for signing in and 8 for the second task.
    EXPECT_EQ(text("cirNum"), "13");

    // Another task is finished for crystals; the next one is too expensive.
    press(Raid, "finishBt");
    tap("enterBt1");
    settle();
    takeReward(Raid);
    // Leaves exactly 5 crystals, too few for the next task, so the guide window opens instead.
    spend(*server, "Money", Common::money - 5);
    settle();
    press(GoldWheel, "finishBt");
    tap("enterBt1");
    settle();
    ASSERT_TRUE(Common::guideWin);
    Common::guideWin.window()->closeWin();
    earn(*server, "Money", 1000);
    // The task is now done by the deed itself, not by paying to finish it.
    recordDeed(*server, TaskSort::ID_32_UseMoneyTree);
    settle();
    takeReward(GoldWheel);
    look("day-chest");

    int potions = owned(*server, 28);
    tap("itemBg1");
    settle();
    EXPECT_EQ(owned(*server, 28), potions + 5);
    step(0.2);
    look("day-opened");
    Common::dailyWin.window()->closeWin();

    // The second achievement is claimed, the third moves up.
    server->player.set("Achievements", Value::record({{"Claimed", Value::list({7, 8})}})); // the fourth isn't reached
    recordDeed(*server, TaskSort::ID_1_KillArmy, 101, 50);
    open(openAchieveWindow);
    auto* rows = static_cast<Container*>(find("container_achieveBox"));
    int listed = rows->count();
    ASSERT_GE(listed, 3);
    // Claiming takes the middle row out of its container, and the last one is still read
    // afterwards, so both are held by reference.
    Ref<Node> middle = rows->childAt(1), last = rows->childAt(2);
    // Keeps the id behind the prefix, such as "5" from "achieveItem5", for the comparison after
    // the new login.
    std::string taken = middle->name().substr(std::string("achieveItem").size());
    int crystals = Common::money;
    tap(static_cast<Container*>(middle.get())->child("takeBt"));
    step(1.5);
    EXPECT_EQ(last->y(), 120);
    EXPECT_EQ(rows->count(), listed - 1) << "it was the last one of its series";
    EXPECT_GT(Common::money, crystals);
    Common::achieveWin.window()->closeWin();

    // Stamina can be bought until the server refuses.
    for (int left = 4; left >= 0; --left) {
        // The window is opened anew for each purchase; the label runs from 4 down to 0, and the
        // last tap comes when nothing is left.
        open(openPhysicalWindow);
        EXPECT_EQ(text("lbl_rest_BuyFatigueNum"), std::to_string(left));
        tap("btn_addFatigueBt");
        settle();
    }

    // The reward for the time offline.
    server->player.set("OfflineTime_Exp", 6000);
    open(openOfflineExpWindow);
    tap("tbtn_selectExpGem");
    step(0.1);
    look("day-away");
    const RoleObj* captain = getLeaderRole();
    // Worked out before the claim, since that changes the captain's level: 6000 * 4 * 2 adds 48000
    // to his present experience.
    int promised = OfflineExp::getRoleAddExpAfterLv(captain->RoleId, captain->Lv, captain->NowExp() + 6000 * 4 * 2);
    EXPECT_GT(promised, captain->Lv);
    tap("btn_expGemRewardBt");
    settle();
    EXPECT_EQ(captainLv(), promised);
    tap("btn_goldFreeRewarBt");
    settle();
    Common::offlineExpWin.window()->closeWin();
    EXPECT_FALSE(isHaveButton(39));

    // Ends the session, so the values checked below have to come from the server again.
    push(10099, -11); // somebody else signed in
    step(0.1);
    tap("confirm");
    enterTown();
    EXPECT_EQ(captainLv(), promised);
    EXPECT_EQ(Common::buyPHNum, Common::maxBuyPHNum);
    EXPECT_FALSE(isHaveButton(39));
    open(openDailyWindow);
    // The 13 from before and 25 for the two tasks that were taken after it.
    EXPECT_EQ(text("cirNum"), "38");
    EXPECT_EQ(rowOf(Cultivate), -1);
    EXPECT_NE(static_cast<Image*>(find("itemBg1"))->color(), static_cast<Image*>(find("itemBg2"))->color());
    Common::dailyWin.window()->closeWin();
    open(openAchieveWindow);
    rows = static_cast<Container*>(find("container_achieveBox"));
    // Slows the answer for the second tab, so that the claim below is made while the first list is
    // still shown.
    server->delay(500ms);
    tap("tbtn_achieveBt2");
    tap(static_cast<Container*>(rows->childAt(0))->child("takeBt")); // before the answer arrives
    wait([&] { return !rows->visible(); });
    look("day-claimed");
    auto claimed = static_cast<List*>(find("list_achieveList"))->collection();
    // The server's list began with 7 and 8, so the one claimed before the new login is third, at
    // index 2.
    EXPECT_EQ((*claimed)[2]["id"].toText(), taken);
    EXPECT_EQ(claimed->size(), server->player["Achievements"]["Claimed"].size());
}

/// The windows close before they get their answers.
TEST_F(Day, hasAButtonForEachGiftThatCanBeTaken)
{
    constexpr int kFirst = 16, kOffline = 39;
    // Adds two truth values: 0 means that neither button is there, 2 that both are.
    auto hasButtons = [] { return isHaveButton(kFirst) + isHaveButton(kOffline); };
    server->player.set("HasPaid", true);
    enterTown();
    ASSERT_EQ(hasButtons(), 2);
    // Each answer now takes half a second, longer than the windows stay open after the taps.
    server->delay(500ms);
    open(openFirstWindow);
    tap("btn_payMoneyBt");
    Common::firstWin.window()->closeWin();
    open(openOfflineExpWindow);
    for (const char* button : {"btn_expFreeRewarBt", "btn_goldFreeRewarBt"}) tap(button);
    Common::offlineExpWin.window()->closeWin();
    step(1);
    open(openOfflineExpWindow); // it is empty
    EXPECT_TRUE(wait([&] { return !hasButtons(); }));
    Common::offlineExpWin.window()->closeWin();
    // Twenty minutes pass at once, enough for a new offline reward but not for the other gift.
    Clock::step(20 * 60 * 1000.0);
    EXPECT_TRUE(wait([&] { return isHaveButton(kOffline); })) << "the device slept";
    Clock::step(24 * 3600 * 1000.0);
    EXPECT_TRUE(wait([&] { return hasButtons() == 2; })) << "there are new ones";
}

TEST_F(Day, startsAgainAtMidnight)
{
    constexpr int kSignIn = 901;
    countToday(*server, "Stamina", 3);
    enterTown();
    EXPECT_EQ(Common::buyPHNum, 3);
    open(openDailyWindow);
    takeReward(kSignIn);
    // The window stays open over midnight, so this same label has to change without being opened
    // again.
    auto* activity = static_cast<Label*>(find("cirNum"));
    EXPECT_EQ(activity->text(), "5");
    // A whole day crosses midnight whatever the time was at the start.
    Clock::step(24 * 3600 * 1000.0);
    EXPECT_TRUE(wait([] { return Common::buyPHNum == 0; }));
    EXPECT_FALSE(activity->visible()) << "none yet";
    EXPECT_GE(rowOf(kSignIn), 0);
}
