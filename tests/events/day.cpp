/*
 * Plays through the events as a player meets them in the course of a day: the gifts at login, the
 * panels behind the town's button, the online gift that comes after five minutes, and the change
 * to the next day. Expected amounts are read from the server's record of the player as well as
 * from the screen. The long test is one chain, in which each step relies on the balance, the marks
 * and the open window that the step before has left.
 */
#include "events/EventsTest.h"
#include "kestor/Jobs.h"

#include "battle/Battle.h"
#include "battle/phases/Start.h"
#include "battle/report/LeaveFight.h"
#include "city/City.h"
#include "platform/io/Settings.h"
#include "windows/events/Activities.h"
#include "windows/goals/Guide.h"
#include "windows/goals/Newssign.h"
#include "windows/TipBox.h"

class EventsDay : public EventsTest
{
protected:
    // Twenty steps of 15 seconds make the 300 seconds of the waiting time. The clock jumps, and a
    // short pass after each jump lets the game notice it.
    void awaitOnlineGift()
    {
        for (int i = 0; i < 20; ++i) { // five minutes, with heartbeats
            Clock::step(15e3);
            pass(0.1);
        }
        pass(2.5); // after a stall touches are ignored for a moment
    }
    // Expects the hub to be closed beforehand and leaves it closed, as taking the gift shuts the
    // window.
    void takeOnlineGift()
    {
        awaitOnlineGift();
        press("timeGiftBt");
        look("online");
        int potions = owned(*server, 28);
        press("pickWriteGiftBt");
        EXPECT_EQ(owned(*server, 28), potions + 5);
        EXPECT_FALSE(Common::activitiesWin);
    }
};

/// All events of a day: what opens at the login, then one event after the other from the town's button.
TEST_F(EventsDay, allGiftsOfADayCanBeTaken)
{
    // Sets the balance to this amount instead of adding to it, and waits until the game knows it.
    auto crystals = [&](int count) {
        change(*server, {{"Money", count}});
        settle();
    };
    // Reads the mark from the shared list of activities, not from the screen, so it also works
    // while the hub is closed.
    auto glows = [](int kind) { return ::find(Common::activityList, "ActivityId", kind)["IsGrild"].toBool(); };
    Settings::set("accountService", server->address() + "account/");

    signIn();
    ASSERT_TRUE(wait([&] { return Common::activitiesWin && hub().getSubWindowInstance(UI_SEVEN_GIFT_WINDOW); }));
    if (Common::newssignWin) Common::newssignWin.window()->closeWin();
    pass(0.6);
    look("login");
    int potions = owned(*server, 28);
    press("btn_receiveRewardBt");
    EXPECT_EQ(owned(*server, 28), potions + 10);
    pass(1);
    // The first press has given 10 potions for the first day. After the second no gift is waiting,
    // so the mark goes out.
    press("btn_receiveRewardBt"); // already the second day
    EXPECT_FALSE(glows(2));
    press("btn_closeBt");
    ASSERT_FALSE(Common::activitiesWin) << "no list is open below";
    ASSERT_TRUE(wait([&] { return Common::cityWin && city()._myHero && !main->_mask; }));

    press("actBt");
    choose(1);
    press("writeBt");
    EXPECT_EQ(text("nowWriteTimes"), "1");
    EXPECT_FALSE(glows(1));
    // Signing for a missed day costs 50. With 49 the press opens the guide to ways of earning
    // crystals and signs nothing.
    crystals(49);
    press("writeOldBt");
    ASSERT_TRUE(Common::guideWin);
    List& ways = list("list_guideList");
    // The list belongs to the guide, which closes when the right row is pressed. The window is
    // therefore checked before the list is touched again.
    for (int i = 0; Common::guideWin && i < ways.collection()->size(); ++i)
        if (row("list_guideList", i)["Type"].toInt() == GuideType::TYPE_14_ACTIVITY) press(partOf(ways.row(i), "goBt"));
    ASSERT_TRUE(Common::activitiesWin) << "back to the list";
    EXPECT_FALSE(isShown("dailyWriteBox"));
    crystals(50);
    choose(1);
    press("writeOldBt");
    EXPECT_EQ(text("nowWriteTimes"), "2");
    EXPECT_EQ(Common::money, 0);
    press("backBt1");

    choose(5);
    int stones = owned(*server, 41);
    press(list("levelUpList").row(0));
    look("rewards");
    press("pickWriteGiftBt");
    EXPECT_EQ(owned(*server, 41), stones + 10);
    EXPECT_TRUE(row("levelUpList", 0)["IsReceive"].toBool());
    press("backBt6");

    choose(8); // the player has 12 light stones, one unit costs 5
    press(rowOf("lightStoneList", "Id", 1));
    // Drops the requests made so far, so that the next call returns just those of the purchase.
    sent();
    // The number ends at 2, which costs 2 * 5 = 10 of the 12 stones. The 2 that remain don't pay
    // for another unit, so the second press on the buy button sends nothing.
    for (const char* button : {"addNum", "addNum", "redusNum", "addNum", "buyStoneBt", "buyStoneBt"}) press(button);
    EXPECT_EQ(sent(), "12623 8|1|2; ") << "not enough light stones for the second time";
    EXPECT_EQ(text("nowLightStone") + "/" + text("allLightStone"), "2/12");
    EXPECT_EQ(text("buyNum"), "2");
    look("stones");
    hub().backToRoom();
    pass(0.4);

    // The level is set on the server and in the running game at once, without waiting for a
    // message.
    server->player.set("VipLv", Common::vipLv = 2);
    crystals(600);
    choose(19);
    press("btn_buybutten1Bt");
    press("enterBt1");
    EXPECT_FALSE(find("list_growthFundList")->parent()->child("btn_buybutten1Bt")->visible());
    press(partOf(list("list_growthFundList").row(0), "fundBt"));
    EXPECT_EQ(Common::money, 600);
    press("btn_closeBt");

    choose(20);
    auto* stake = static_cast<TextInput*>(find("txt_moneyNum"));
    stake->setFocus();
    stake->type("999");
    EXPECT_EQ(stake->text(), text("lbl_bigMoneyNum")) << "the most he may give";
    stake->clearFocus();
    // Giving the field the focus anew lets 100 take the place of the old amount, as the request
    // further down shows.
    stake->setFocus();
    stake->type("100");
    // A gift of another player arrives while the panel is open and must appear in the first row.
    push(12638, Value::record({{"Name", "<b>别人</b>"}, {"Money", 5}}));
    EXPECT_EQ(row("list_billList", 0)["Money"].toInt(), 5);
    press("btn_buybutten2");
    sent();
    press("enterBt1");
    EXPECT_EQ(sent(), "12636 20|100; ");
    EXPECT_EQ(text("lbl_timeLable"), "剩余时间:01:00:00");
    // The request has started a pause of one hour. During it the button asks for no confirmation
    // and sends nothing; closing the panel sends 12637.
    press("btn_buybutten2");
    EXPECT_FALSE(Common::tipBoxWin) << "it recovers";
    press("btn_closeBt");
    EXPECT_EQ(sent(), "12637 20; ");

    choose(13);
    write("theInputBox", "QINGSHI");
    press("enterNumBt");
    EXPECT_TRUE(isShown("actRoomBox") && !isShown("actNumBox"));

    choose(11);
    press("lockPhoneBox");
    write("inputNum", "13800000000");
    press("sendMessageBt");
    // The wrong code comes first and must leave the role unbound. The right one is read from the
    // server's memory, as no message reaches a real phone.
    for (const char* code : {"wrong", "right"}) {
        write("inputPw", code == std::string("right") ? server->memory["PhoneCode"]["Code"].toText() : code);
        press("confirmLockBt");
        EXPECT_EQ(Common::isBindRole, code == std::string("right"));
    }
    EXPECT_TRUE(glows(11));
    pass(0.7); // taps right after a change don't close anything
    press("closeBt");
    choose(11);
    press("pickPhoneGift");
    EXPECT_FALSE(glows(11));
    press("changePhone");
    write("inputNewNum", "13900000000");
    // Without the old number the press only shows a hint. The code is read after the second press,
    // which has everything it needs.
    press("sendTelMessage3");
    EXPECT_EQ(toast(), "未输入手机号码或者验证码");
    write("inputOldNum", "13800000000");
    press("sendTelMessage3");
    write("inputNewPw", server->memory["PhoneCode"]["Code"].toText());
    press("changeLockBt");
    EXPECT_EQ(server->player["Phone"].toText(), "13900000000");
    hub().closeWin();

    takeOnlineGift();

    main->jobs->session.backLogin();
    pass(1);
    // The flag is cleared by hand, so that after the new login it can only be true because the
    // server said so.
    Common::isBindRole = false;
    enterTown();
    EXPECT_TRUE(Common::isBindRole);
    for (int kind : {1, 2, 11}) EXPECT_FALSE(glows(kind)) << kind;
}

TEST_F(EventsDay, onlineGiftsComeAgainAfterMidnight)
{
    // Four gifts are the whole day's share, so the countdown in the town is hidden until the date
    // changes.
    countToday(*server, "OnlineGifts", 4);
    enterTown();
    EXPECT_FALSE(city()._giftCostTime->visible()) << "all were taken";
    Clock::step(24 * 3600e3);
    ASSERT_TRUE(wait([&] { return city()._giftCostTime->visible(); }));
    takeOnlineGift();
}

TEST_F(EventsDay, aNewDayTakesNoStaminaThatTheScreenHasCounted)
{
    enterTown();
    // The screen is now one point ahead of the server. The message of the new day must not set it
    // back.
    int counted = ++Common::nowPH; // a point has recovered since the last request
    server->beginDay();
    settle();
    EXPECT_EQ(Common::nowPH, counted);
}

TEST_F(EventsDay, anOnlineGiftIsFollowedByTheNextAlsoIfItsAnswerWasMissed)
{
    enterTown();
    awaitOnlineGift();
    int potions = owned(*server, 28);
    // In the first round the answer takes a second and the hub closes before it arrives. In the
    // second the gift is asked for again without delay. Together they may bring only 5 potions,
    // and the next countdown has to run.
    for (bool isMissed : {true, false}) {
        press("timeGiftBt");
        server->delay(isMissed ? 1000ms : 0ms);
        press("pickWriteGiftBt");
        if (isMissed) hub().closeWin();
        pass(1.5);
        server->delay(0ms);
    }
    EXPECT_EQ(owned(*server, 28), potions + 5) << "given once";
    EXPECT_TRUE(city()._giftCostTime->visible());
}

TEST_F(EventsDay, anOnlineGiftIsAwaitedDuringFights)
{
    enterTown();
    battle::startFight(BattleKind::ExpRaid, BattleKind::ExpRaid * 100 + 1);
    ASSERT_TRUE(wait([] { return Common::battleWin && !Common::cityWin; }));
    server->beginDay();
    pass(200);
    battle::leaveFight(battle::Destination::Home);
    ASSERT_TRUE(wait([] { return bool(Common::cityWin); }));
    pass(1);
    // 200 of the 300 seconds have passed in the fight, which leaves 100, or "01:40", and a little
    // less after the way home. Texts of this form have a fixed width, so comparing them as strings
    // orders them by time.
    EXPECT_LT(text("giftCostTime"), "01:40");
}

/// The time in which the device sleeps brings no online gift, and open windows are read again.
TEST_F(EventsDay, whoeverWakesTheGameSeesWhatIsTrueByNow)
{
    Clock::hold(Clock::unixSecondsOf({2023, 11, 14, 10, 50}));
    enterTown();
    openHub(UI_ACT_FATIGUE_WINDOW);
    ASSERT_EQ(text("fatigueTextTime1"), "11") << "when the next gift comes";
    // The clock jumps from 10:50 to 11:10 without frames in between. The gift of 11 o'clock has
    // then come, and the panel must name 17 as the next hour.
    Clock::step(20 * 60e3);
    EXPECT_TRUE(wait([&] { return text("fatigueTextTime1") == "17"; }));
    EXPECT_TRUE(city()._giftCostTime->visible());
}
