/*
 * Checks the windows in which guardians, growth and arrays are strengthened with points, materials
 * or crystals. Tests steer the server: reply fixes an answer, push sends a message unasked, and
 * delay lets answers arrive after the player has selected something else. Then the requests sent
 * and the texts shown are compared with what a player should get. The force and feed windows
 * follow the same rules for prices, so two tests run the same steps in both, taken from kPowers.
 */
#include "BonusTest.h"
#include "server/State.h"
#include "windows/bonus/Feed.h"
#include "windows/bonus/Force.h"
#include "windows/bonus/Magic.h"
#include "windows/goals/Helper.h"
#include "windows/goods/Shop.h"
#include "windows/TipBox.h"

TEST_F(BonusTest, guardiansAreUpgradedWithPowerOrCrystals)
{
    enterTown();
    open([] { openForceWindow(); });
    look("force");
    EXPECT_EQ(text("effectName"), "攻击回复法力");
    // Read before the upgrade, to see below that it has cost something.
    int owned = Value(text("forceNum")).toInt();
    server->clearRequests();
    press("forceImg1");
    EXPECT_EQ(asked(123), "12300 1; ") << "the selected one is requested again";
    press("forceBt");
    EXPECT_EQ(asked(123), "12301 1|0|0; ");
    EXPECT_EQ(text("effectNum"), "3");
    EXPECT_LT(Value(text("forceNum")).toInt(), owned);
    // Six pictures, 0.15 s apart, catch the effect of the upgrade while it is running.
    for (int i = 0; i < 6; ++i) {
        step(0.15);
        look("force-up" + std::to_string(i));
    }

    // An answer for another guardian isn't drawn into the selected one.
    tap("forceBt");
    // There is no settle between the two taps, so the answer for guardian 1 comes when guardian 4
    // is already selected.
    tap("forceImg4");
    settle();
    EXPECT_EQ(text("effectName"), "吸血几率");
    EXPECT_EQ(text("effectAddNum"), "6%");
    look("force-tiger");
    server->clearRequests();
    press("forceBt"); // too expensive, so the price is in crystals
    step(0.4);
    look("force-short");
    press("payForBt");
    answer("enterBt2");
    // The press on forceBt sent no 4|0|0, because the power doesn't suffice. Both requests have 1
    // in the middle; the last number is 1 in the first and 0 in the second, after which the
    // highest level is shown.
    EXPECT_EQ(asked(123), "12301 4|1|1; 12301 4|1|0; ");
    EXPECT_EQ(text("effectAddName"), "已满级");
    EXPECT_EQ(text("forceNum"), "0");
    step(1);
    look("force-highest");

    // The upgrade is tapped while the data of guardian 1 is still on its way, so no box with a
    // price may open.
    server->delay(400ms);
    tap("forceImg1");
    tap("forceBt");
    EXPECT_THROW(find("payForBt"), std::exception) << "its price isn't known yet";
    step(1);
    settle();
    server->delay(0ms);
    press("forceImg4");
    press("forceBt");
    EXPECT_THROW(find("payForBt"), std::exception) << "there is no next level to pay for";

    // A refusal isn't taken for a price.
    server->player.set("guardianPower", 0);
    press("forceImg1");
    // The answer -2 is negative and must not open a box that asks for that many crystals.
    server->reply(12301, -2);
    press("forceBt");
    press("payForBt");
    EXPECT_FALSE(Common::tipBoxWin);
}

TEST_F(BonusTest, growthIsUpgradedWithPowerOrCrystals)
{
    enterTown();
    open([] { openFeedWindow(); });
    look("feed");
    EXPECT_EQ(text("feedLvNow"), "3");
    server->clearRequests();
    press("feedBt");
    EXPECT_EQ(asked(121), "12102 1|0; ");
    EXPECT_EQ(text("feedLv1"), "4");
    for (int i = 0; i < 4; ++i) {
        step(0.15);
        look("feed-up" + std::to_string(i));
    }
    // A late answer changes the tab for which it was requested.
    tap("feedBt");
    tap("feedTypeBt3");
    settle();
    // Two texts in one: tab 1 is at 5 and tab 3 at 0. Tab 1 went from 3 to 4 with the press and to
    // 5 with the tap, though its answer came when tab 3 was open.
    EXPECT_EQ(text("feedLv1") + text("feedLv3"), "50");
    EXPECT_EQ(text("feedName"), "增加队友攻击强度");
    step(1);
    look("feed-third");

    server->reply(12102, 68); // the server asks for crystals
    server->clearRequests();
    press("feedBt");
    server->reply(12102, -1);
    answer("enterBt1");
    // The first request ends in 0 and is answered with a price of 68. Agreeing sends it again with
    // 1 at the end, and the refusal -1 that follows opens no further box.
    EXPECT_EQ(asked(121), "12102 3|0; 12102 3|1; ");
    EXPECT_FALSE(Common::tipBoxWin);

    tap("feedTypeBt4");
    settle();
    press("feedBt");
    step(0.5);
    look("feed-short");
    std::string before = text("myFeedNum");
    press("gotoshopBt");
    // Happens on the server while the shop is open. The number in the feed window has to include
    // it once the shop is closed.
    earn(*server, "originPower", 20);
    Common::equipShopWin.window()->closeWin();
    settle();
    EXPECT_EQ(Value(text("myFeedNum")).toInt(), Value(before).toInt() + 20) << "what was bought there counts at once";
}

// What the two windows have in common: the upgrade button, and another entry that can be selected
// instead.
constexpr struct {
    void (*window)();
    int code; ///< asks for the next level
    const char *upgrade, *other;
} kPowers[] = {{openForceWindow, 12301, "forceBt", "forceImg2"}, {openFeedWindow, 12102, "feedBt", "feedTypeBt2"}};

TEST_F(BonusTest, aPriceIsOnlyAskedForWhatIsStillShown)
{
    enterTown();
    for (const auto& [window, code, upgrade, other] : kPowers) {
        open(window);
        server->reply(code, 68); // crystals
        // In the first round the player stays, in the second he selects the other entry before the
        // price arrives.
        for (bool isLeft : {false, true}) {
            server->delay(400ms);
            tap(upgrade);
            if (isLeft) tap(other);
            step(1);
            settle();
            server->delay(0ms);
            // The box has to open exactly when he has stayed. It is closed before the next round,
            // which would otherwise find it still open.
            EXPECT_EQ(bool(Common::tipBoxWin), !isLeft) << upgrade;
            if (Common::tipBoxWin) Common::tipBoxWin.window()->closeWin();
            step(0.5);
        }
        main->closeAllWinodws();
    }
}

TEST_F(BonusTest, nothingIsUpgradedBeforeItsPriceIsShown)
{
    enterTown();
    for (const auto& [window, code, upgrade, other] : kPowers) {
        open(window);
        server->delay(400ms);
        server->clearRequests();
        tap(other);
        tap(upgrade);
        step(1);
        settle();
        server->delay(0ms);
        // The one request is for the entry just selected. The tap on the upgrade came before the
        // answer and sent nothing.
        EXPECT_EQ(server->requests().size(), 1) << upgrade;
        main->closeAllWinodws();
    }
}

TEST_F(BonusTest, theGrowthWindowWaitsForItsLevels)
{
    enterTown();
    server->reply(12100, Value());
    open([] { openFeedWindow(); });
    push(12101, Value::record({{"Lv", 3}})); // the answer to a window that has been closed
    EXPECT_TRUE(Common::feedWin);
    // An empty list is enough to end the waiting, and the first tab is shown.
    push(12100, Value::list());
    EXPECT_EQ(text("feedName"), "全体加攻击力");
}

TEST_F(BonusTest, arraysAreActivatedAndBrokenThrough)
{
    enterTown();
    open([] { openMagicWindow(); });
    look("magic");
    server->clearRequests();
    press("btn_upMagicBt");
    EXPECT_EQ(text("lbl_roleAtt"), "生命 +400");
    step(0.3);
    look("magic-up");
    press("img_nounlock3");
    step(0.3);
    look("magic-ask");
    answer("enterBt1");
    // 13401 raises array 1, whose bar was full, and 13402 activates array 3.
    EXPECT_EQ(asked(134), "13401 1; 13402 3; ");
    press("btn_upMagicBt"); // its bar is empty
    press("img_nounlock5"); // the player has nobody of that class
    answer("enterBt1");
    EXPECT_EQ(asked(134), "");
    EXPECT_TRUE(Common::helperWin);
    Common::helperWin.window()->closeWin();
    press("btn_openMagicAttBt");
    // Two sums in one string: attack +20 and health +400.
    EXPECT_EQ(text("lbl_magicAtt1") + text("lbl_magicAtt5"), "物攻 +20生命 +400");
    look("magic-sums");

    press("btn_img_closeMagicAttBt");
    press("img_roleimage1");
    // Sets up the highest level with an empty bar, and the next line takes away all goods 42.
    // Neither may keep the button from sending its request.
    featureState(*server, "Magic")[0].merge(Value::record({{"Lv", 30}, {"NowExp", 0}}));
    take(*server, 42, owned(*server, 42));
    readViewsAgain();
    settle();
    server->clearRequests();
    press("btn_upMagicBt");
    EXPECT_EQ(asked(134), "13401 1; ") << "nothing is missing at the highest level";
}

TEST_F(BonusTest, aBreakthroughLeadsToTheFirstMissingThing)
{
    // The array needs 100 experience, 2 stones, 500 gold and 10 crystals, checked in this order.
    // Each case meets one more of them than the case before: 99 experience sends nothing, 1 stone
    // asks for goods 42, 499 gold sends 13901, 9 crystals send 13902, and only the last case sends
    // the breakthrough.
    const struct {
        int exp, stones, gold, crystals;
        const char* asked;
    } cases[] = {
        {99, 0, 0, 0, ""},           {100, 1, 0, 0, "13900 42|3; "}, {100, 2, 499, 9, "13901; "},
        {100, 2, 500, 9, "13902; "}, {100, 2, 500, 10, "13401 1; "},
    };
    enterTown();
    open([] { openMagicWindow(); });
    // The breakthrough of the last case is refused.
    server->reply(13401, -4);
    for (const auto& [exp, stones, gold, crystals, expected] : cases) {
        Value stone = server->goods(42, stones);
        stone.merge(Value::record({{"NeedNum", 2}, {"NowNum", 0}})); // not used by arrays
        push(13400, Value::list({Value::record({{"MagicId", 1},
                                                {"Lv", 1},
                                                {"NowExp", exp},
                                                {"MaxExp", 100},
                                                {"NeedGameMoney", 500},
                                                {"NeedMoney", 10},
                                                {"GoodsInfo", stone}})}));
        Common::gameMoney = gold;
        Common::money = crystals;
        server->clearRequests();
        press("btn_upMagicBt");
        EXPECT_EQ(asked(134), expected) << exp << " " << stones << " " << gold << " " << crystals;
    }
}

TEST_F(BonusTest, whatOneArrayHasUsedUpIsMissingForTheOthers)
{
    // The bar is full at 1 of 1 and no money is asked for, so only the stones decide.
    auto array = [&](int id, int stones) {
        Value stone = server->goods(42, stones);
        stone.set("NeedNum", 2);
        return Value::record({{"MagicId", id}, {"Lv", 1}, {"NowExp", 1}, {"MaxExp", 1}, {"GoodsInfo", stone}});
    };
    enterTown();
    open([] { openMagicWindow(); });
    push(13400, Value::list({array(1, 2), array(3, 2)}));
    // Names only array 1, which now has no stones left. Array 3 was last told of 2, but both draw
    // on the same goods, so it has to ask for more.
    push(13400, Value::list({array(1, 0)}));
    press("img_roleimage3");
    server->clearRequests();
    press("btn_upMagicBt");
    EXPECT_EQ(asked(134), "13900 42|3; ");
}

// While the window still waits for its list it has no page to show, so a pressed tab must not look
// selected.
TEST_F(BonusTest, aTabIsSelectedOnlyTogetherWithItsPage)
{
    enterTown();
    server->reply(12100, Value()); // the window goes on waiting for its list
    open([] { openFeedWindow(); });
    press("feedTypeBt3");
    EXPECT_FALSE(static_cast<ToggleButton*>(find("feedTypeBt3"))->isSelected());
}
