/*
 * Opens the panels of the events hub one after the other from its list and returns from each to
 * the list. For each kind of activity a table holds the request that opening it sends, and how to
 * recognise the open panel: by a box inside the hub or by a window of its own.
 */
#include "events/EventsTest.h"

#include "windows/events/Activities.h"
#include "windows/events/SubWindow.h"

TEST_F(EventsTest, everyPanelOpensFromTheListAndLeadsBack)
{
    enterTown();
    openHub();
    look("events-list");
    struct {
        // A case without a box is looked up by its flag instead. An empty request means that the
        // panel opens without asking the server.
        int kind;
        const char *request, *box; // without a box it is a window of its own
        unsigned flag = 0;
    } cases[] = {
        {1, "12601; ", "dailyWriteBox"},
        {3, "12611 3; ", "fightMapBox"},
        {4, "12613 4; ", "battleKingBox"},
        {5, "12605 5; ", "levelUpBox"},
        {6, "12615 6; ", "battlePointUpBox"},
        {7, "12617 7; ", "cardBox"},
        {8, "12622 8; ", "lightStoneBox"},
        {13, "", "actNumBox"},
        {14, "12639 14; ", "fatigueActBox"},
        {2, "12603 2; ", nullptr, UI_SEVEN_GIFT_WINDOW},
        {11, "", nullptr, UI_BINGDING_WINDOW},
        {15, "12640 15; ", nullptr, UI_MONTH_CARD_WINDOW},
        {16, "12628 16; ", nullptr, UI_PAY_MONEY_WINDOW},
        {18, "12630; ", nullptr, UI_DISCOUNT_SALE_WINDOW},
        {19, "12632 19; ", nullptr, UI_GROWTH_FUND_WINDOW},
        {20, "12635 20; ", nullptr, UI_LUCKY_CAT_WINDOW},
    };
    for (auto [kind, request, box, flag] : cases) {
        sent();
        choose(kind);
        EXPECT_EQ(sent(), request);
        look("events-" + std::to_string(kind));
        // The two bindings are copied into captures of their own, since not every compiler lets a
        // lambda capture structured bindings directly.
        auto isOpen = [&, box = box, flag = flag] {
            return box ? isShown(box) : bool(hub().getSubWindowInstance(flag));
        };
        EXPECT_TRUE(isOpen()) << kind;
        hub().backToRoom();
        step(0.4);
        EXPECT_FALSE(isOpen()) << kind;
        EXPECT_TRUE(isShown("actRoomBox"));
    }
    choose(15);
    tap("btn_closeMonthCardBt");
    // Four more taps within a second hit the place where the closed window's button was. The list
    // below must ignore them, yet answer the later press on its own close button.
    for (int i = 0; i < 4; ++i) step(0.25), tapAgain();
    ASSERT_TRUE(Common::activitiesWin) << "whoever taps on closes nothing else";
    press("closeBt");
    EXPECT_FALSE(Common::activitiesWin);
}
