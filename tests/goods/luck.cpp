/*
 * Tests the treasure draws and the wheel of gold: when a try is free, what is sent for it, and
 * when the next one may start. A draw is request 14001, its prizes arrive as 14002 and the state
 * of the free draws as 14000. The wheel asks with 12701, gets its prizes under the same code, and
 * reads its state with 12700. In both requests the number before the bar is how many tries are
 * wanted, and the one after it is 1 for a free try and 0 for a paid one. Many cases turn on the
 * gap between a prize and the state that follows it.
 */
#include "data/Format.h"
#include "goods/GoodsTest.h"
#include "server/State.h"
#include "windows/goods/MoneyTree.h"
#include "windows/goods/Treasure.h"

#include <numbers>

class LuckTest : public GoodsTest
{
protected:
    // Builds one prize of the wheel. Its amount grows with the multiplier, so row(8) is 800 gold
    // with a CritNum of 8.
    Value row(int times)
    {
        return Value::record({{"Pic", "gameMoney"}, {"Name", "金币"}, {"Num", 100 * times}, {"CritNum", times}});
    }
};

TEST_F(LuckTest, drawsAreFreeAfterAWhileOrWithATicket)
{
    enterTown();
    openTreasureWindow();
    settle();
    step(0.2);
    look("treasure");
    server->reply(14001, 0);
    // Seconds until one and until ten draws are free, then the tickets. With 9 seconds left both
    // are paid for, unless there is a ticket, which covers the single draw but not the ten.
    const struct {
        int untilOne, untilTen, tickets;
        const char* sent;
    } kCases[] = {
        {0, 0, 0, "14001 1|1; 14001 10|1; "},
        {9, 9, 0, "14001 1|0; 14001 10|0; "},
        {9, 9, 3, "14001 1|1; 14001 10|0; "},
    };
    for (const auto& c : kCases) {
        push(14000, Value::record({{"Time1", c.untilOne}, {"Time10", c.untilTen}, {"ItemNum", c.tickets}}));
        server->clearRequests();
        tap("btn_treasureOneTimeBt");
        tap("btn_treasureTenTimeBt");
        settle();
        EXPECT_EQ(sent(14000), c.sent);
    }
    EXPECT_EQ(text("lbl_oneTimeBackWards"), "00:00:09后免费(券:3)");
    // The last case left 9 seconds, so 10 are enough for both countdowns to run out without news
    // from the server.
    step(10);
    EXPECT_EQ(text("lbl_oneTimeBackWards"), "本次免费(券:3)");
    EXPECT_EQ(text("lbl_TenTimeBackWards"), "(本次免费)");
}

TEST_F(LuckTest, whoIsRefusedAFreeDrawCanPayForTheNext)
{
    enterTown();
    // The treasure uses one button for free and paid draws, while the wheel has one for each.
    const struct {
        void (*open)();
        int state, draw;
        const char *free, *paid;
    } kCases[] = {
        {openTreasureWindow, 14000, 14001, "btn_treasureOneTimeBt", "btn_treasureOneTimeBt"},
        {openMoneyTreeWindow, 12700, 12701, "freeBt1", "costbuttenBt"},
    };
    for (const auto& c : kCases) {
        c.open();
        settle();
        step(0.4);
        server->reply(c.draw, -2);
        // One record serves both windows. The wait of 600 seconds tells the client that nothing is
        // free now, so its next request must end in 0. If it kept its old belief, it would ask for
        // a free try again and be refused for ever.
        server->reply(c.state, Value::record({{"Time1", 600}, {"BuyMoney1", 600}, {"NeedMoney", 10}, {"MaxNum", 9}}));
        tap(c.free);
        settle();
        step(1);
        settle();
        server->reply(c.draw, 0);
        server->clearRequests();
        tap(c.paid);
        settle();
        EXPECT_EQ(server->requests().at(0).text(), std::to_string(c.draw) + " 1|0");
        main->closeAllWinodws();
    }
}

TEST_F(LuckTest, theNextDrawWaitsUntilThePrizeIsShown)
{
    enterTown();
    openTreasureWindow();
    settle();
    push(14002, Value::list({server->goods(28)}));
    step(1);
    tap("btn_oneMoneBt");
    push(14002, Value::list({server->goods(28)}));
    server->clearRequests();
    // After 0.4 seconds the prize is still being shown and a tap sends nothing. One second later
    // the same tap draws again, and the state is asked for after it.
    for (auto [wait, sends] : {std::pair{0.4, ""}, {1.0, "14001 1|1; 14000; "}}) {
        step(wait);
        tapAgain();
        settle();
        EXPECT_EQ(sent(14000), sends);
    }
}

TEST_F(LuckTest, theNextDrawMayFollowThePrizeEvenWithoutAStatus)
{
    enterTown();
    // The draw itself is left unanswered and only the prize arrives. That has to be enough to free
    // the button, first in the window and then in the box of prizes.
    server->reply(14001, Value());
    openTreasureWindow();
    settle();
    server->clearRequests();
    for (const char* button : {"btn_treasureOneTimeBt", "btn_oneMoneBt"}) {
        tap(button);
        push(14002, Value::list({server->goods(28)}));
        step(1);
    }
    EXPECT_EQ(sent(14000), "14001 1|1; 14000; 14001 1|1; 14000; ");
}

TEST_F(LuckTest, theNextDrawIsOnlyShownAsFreeOnceThatIsKnown)
{
    enterTown();
    openTreasureWindow();
    settle();
    for (auto [tickets, price] : {std::pair{0, "88"}, {2, "0"}}) {
        server->delay(0ms);
        push(14000, Value::record({{"Time1", 0}}));
        server->reply(14000, Value::record({{"Time1", 600}, {"ItemNum", tickets}}));
        // The state that calls the draw free goes out at once, but the one after the prize is
        // slow. After one second it is unknown, so the full 88 is shown. After two it is known,
        // and 2 tickets make the price 0.
        server->delay(800ms);
        push(14002, Value::list({server->goods(28)}));
        step(1);
        EXPECT_EQ(text("lbl_moneyNum2"), "88") << "it may cost that much";
        step(1);
        EXPECT_EQ(text("lbl_moneyNum2"), price);
    }
}

TEST_F(LuckTest, prizesAppearOneByOne)
{
    enterTown();
    openTreasureWindow();
    settle();
    tap("btn_treasureTenTimeBt");
    settle();
    EXPECT_FALSE(isEnabled("btn_oneMoneBt"));
    List& prizes = list("list_getItemList");
    ASSERT_EQ(prizes.collection()->size(), 10);
    // Looks at about 0.31, 0.71, 1.11 and 1.51 seconds. A prize counts as seen as soon as its
    // alpha is above 0.
    for (int seen : {2, 4, 7, 9}) { // the upper row, then the lower one
        step(seen == 2 ? 0.31 : 0.4);
        look("treasure-" + std::to_string(seen));
        int shown = 0;
        for (int i = 0; i < 10; ++i) shown += prizes.row(i)->alpha() > 0;
        EXPECT_EQ(shown, seen);
    }
    step(1);
    EXPECT_TRUE(isEnabled("btn_oneMoneBt"));
    EXPECT_EQ(text("lbl_moneyNum2"), "780");
    // Five seconds remain and six pass, so the price in the open box drops from 780 to 0 by the
    // countdown alone.
    push(14000, Value::record({{"Time10", 5}}));
    step(6);
    EXPECT_EQ(text("lbl_moneyNum2"), "0") << "they are free by now";
    push(14000, Value::record({{"Time10", 99}}));
    server->reply(14001, -1);
    server->clearRequests();
    tap("btn_oneMoneBt");
    settle();
    EXPECT_EQ(sent(14000), "14001 10|0; ");
    EXPECT_EQ(toast(), selectLanguage("14001_-1"));
    EXPECT_TRUE(isEnabled("btn_oneMoneBt"));
    tap("btn_closeGetItemBt");
    step(0.4);
    EXPECT_FALSE(isShown("container_getItemListBg"));
}

TEST_F(LuckTest, thePointerStopsAtTheMultiplier)
{
    enterTown();
    openMoneyTreeWindow();
    settle();
    step(0.2);
    look("wheel");
    // Multiplier and the angle at which the pointer rests, in steps of 60 degrees. 1 and 3 share
    // the field at 300.
    const std::pair<int, int> kRests[] = {{10, 0}, {8, 60}, {6, 120}, {4, 180}, {2, 240}, {1, 300}, {3, 300}};
    auto angle = [&] { return find("gotoMoney")->rotation() * 180 / std::numbers::pi; };
    for (auto [times, degrees] : kRests) {
        server->reply(12701, Value::list({row(times)}));
        tap("freeBt1");
        step(0.5);
        EXPECT_FALSE(isEnabled("tenbuttenBt"));
        step(1.8);
        // The pointer may stop up to about a degree short. Adding 1 before the remainder keeps
        // 359.5 from being read as far away from 0: it becomes 0.5, which is what is expected for
        // 10.
        EXPECT_NEAR(std::fmod(angle() + 1, 360), degrees + 0.5, 0.6) << times;
        EXPECT_TRUE(isEnabled("tenbuttenBt"));
        if (times == 8) look("wheel-crit");
    }
    server->reply(12701, Value());
    tap("freeBt1");
    tap("freeBt1"); // pressed twice: the prize of the first press still arrives
    push(12701, Value::list({row(6)}));
    push(12701, -3);
    EXPECT_FALSE(isEnabled("tenbuttenBt"));
    step(2.3);
    // A whole turn of 360 plus the 120 of multiplier 6. The refusal of the second press must
    // neither stop this turn nor unlock the buttons early.
    EXPECT_NEAR(angle(), 480, 1);
    EXPECT_TRUE(isEnabled("tenbuttenBt"));
    // A status without a prize, be it a refusal or 0, puts the pointer back to 0 and frees the
    // buttons at once.
    for (int status : {-1, 0}) {
        server->reply(12701, status);
        tap("freeBt1");
        settle();
        EXPECT_TRUE(isEnabled("tenbuttenBt"));
        EXPECT_EQ(angle(), 0);
        step(0.1);
        EXPECT_EQ(angle(), 0);
    }
    EXPECT_EQ(toast(), selectLanguage("12701_-1"));
    server->reply(12701, Value()); // no answer
    tap("freeBt1");
    // Without any answer the buttons stay locked for 14 seconds, and by 16 the window has given up
    // waiting.
    step(14);
    EXPECT_FALSE(isEnabled("tenbuttenBt"));
    step(2);
    settle();
    EXPECT_TRUE(isEnabled("tenbuttenBt"));
    EXPECT_EQ(angle(), 0);
}

TEST_F(LuckTest, noSpinCostsMoreThanTheButtonSays)
{
    enterTown();
    auto setPrice = [&](int crystals) {
        server->reply(12700, Value::record({{"NeedMoney", crystals}, {"MaxNum", 9}, {"BuyMoney1", 600}}));
    };
    setPrice(10);
    openMoneyTreeWindow();
    settle();
    step(0.4);
    setPrice(20); // and the server doesn't tell it by itself
    server->reply(12701, Value::list({row(2)}));
    server->delay(300ms);
    tap("costbuttenBt");
    ASSERT_TRUE(wait([&] { return isEnabled("costbuttenBt"); }));
    // In the first round the button still says 10 and the tap must send nothing, as the server
    // would take 20. In the second the new price is shown, and the tap spins once.
    for (std::string price : {"10", "20"}) {
        EXPECT_EQ(text("costMoney"), price);
        server->clearRequests();
        tap("costbuttenBt");
        step(0.4);
        settle();
        EXPECT_EQ(timesAsked(12701), price == "20") << "before, the next price was on its way";
    }
}

TEST_F(LuckTest, aPlayerWhoTapsOnAfterAFreeSpinBuysNone)
{
    enterTown();
    openMoneyTreeWindow();
    settle();
    server->clearRequests();
    tap("freeBt1");
    // Twelve taps in 3.6 seconds outlast the turn of about 2.3, so some fall on the moment when
    // the paid button takes over.
    for (int taps = 0; taps < 12; ++taps) step(0.3), tapAgain();
    EXPECT_EQ(sent(12700), "12701 1|1; 12700; ");
    EXPECT_TRUE(isEnabled("costbuttenBt"));
}

TEST_F(LuckTest, theNextSpinIsOnlyShownAsFreeOnceThatIsKnown)
{
    enterTown();
    openMoneyTreeWindow();
    settle();
    step(0.4);
    server->reply(12701, Value::list({row(2)}));
    server->delay(800ms);
    tap("freeBt1");
    ASSERT_TRUE(wait([&] { return isEnabled("costbuttenBt"); }));
    EXPECT_FALSE(isShown("freeBt1")) << "a tap on it would do nothing, and the next one might pay";
    step(1);
    EXPECT_TRUE(isShown("freeBt1"));
}

TEST_F(LuckTest, spinsThatHaveBecomeFreeAreNotPaidFor)
{
    // Ten spins become free in 60 seconds. The clock jumps that far while the question about
    // paying is open, so the answer must spin for free and leave the crystals alone.
    featureState(*server, "Free").set("ten spins", Clock::unixSeconds() + 60);
    enterTown();
    openMoneyTreeWindow();
    settle();
    step(0.4);
    int crystals = Common::money;
    tap("tenbuttenBt");
    step(0.4);
    Clock::step(60e3);
    step(2); // after a stall touches are ignored for a moment
    tap("enterBt1");
    settle();
    step(1);
    EXPECT_EQ(timesAsked(12701), 1);
    EXPECT_EQ(Common::money, crystals);
}

TEST_F(LuckTest, theOpenWheelTurnsAgainOnceThereAreMoreSpins)
{
    void (*const causes[])(GameServer&) = {
        [](GameServer& server) { today(server).remove("Spins"), server.beginDay(); },
        [](GameServer& server) { gainVip(server, 0, 9); },
    };
    enterTown();
    for (auto bringSpins : causes) {
        // Uses up the day's spins, including those that the VIP level adds. It is computed anew
        // for each cause, because the previous one may have changed that level.
        countToday(*server, "Spins", 12 + vip(*server, Privilege::GoldWheel));
        openMoneyTreeWindow();
        settle();
        for (const char* button : {"costbuttenBt", "tenbuttenBt"}) EXPECT_FALSE(isEnabled(button)) << button;
        bringSpins(*server);
        settle();
        for (const char* button : {"costbuttenBt", "tenbuttenBt"}) EXPECT_TRUE(isEnabled(button)) << button;
        main->closeAllWinodws();
    }
}

TEST_F(LuckTest, answersToOneSpinAndToTenAreNotMixedUp)
{
    enterTown();
    openMoneyTreeWindow();
    settle();
    server->reply(12701, Value());
    tap("freeBt1");
    tap("freeBt2");
    Value ten = Value::list();
    for (int i = 0; i < 10; ++i) ten.push(row(i % 2 ? 2 : 1));
    // Both requests are open, and the prizes are told apart by their number. The single one is
    // shown first while the ten wait, so the list has one row.
    push(12701, Value::list({row(4)}));
    push(12701, ten);
    List& rows = list("pickMoneyList");
    EXPECT_EQ(rows.collection()->size(), 1);
    step(2.6);
    look("wheel-ten");
    EXPECT_EQ(rows.collection()->size(), 6);
    // 540 is one turn plus the 180 of multiplier 4. The six rows by then belong to the ten, which
    // replace the single row: the list ends with 10, not 11.
    EXPECT_NEAR(find("gotoMoney")->rotation() * 180 / std::numbers::pi, 540, 1);
    step(3);
    EXPECT_EQ(rows.collection()->size(), 10);
    tap("pickTenMoneyBt");
    step(0.4);
    EXPECT_TRUE(isEnabled("costbuttenBt"));
    tap("numberOfTimes");
    EXPECT_TRUE(Common::moneyTreeWin);
    tapBeside();
    EXPECT_FALSE(Common::moneyTreeWin);
}
