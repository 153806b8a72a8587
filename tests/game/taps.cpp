// Fingers tap twice by accident, and on a fast connection the first tap is answered before the second one lands.
#include "goods/GoodsTest.h"
#include "server/State.h"
#include "windows/events/Panels.h"

TEST_F(GoodsTest, aDoubleTapPaysOnceUnlessPlayersTapOnPurpose)
{
    const struct {
        const char* window;
        unsigned argument;
        // Rows are chained: with several names each opens the next, and just the last one sends
        // the request counted by code.
        std::vector<const char*> way; ///< the last button pays; of a list, the first row is tapped
        int code;
        bool isEachMeant;
    } cases[] = {
        {"Activities", UI_SIGN_WINDOW, {"writeOldBt"}, 12610, false},
        {"Activities", UI_SUNSHINE_MONEY_WINDOW, {"lightStoneList", "buyStoneBt"}, 12623, false},
        {"Pet", 0, {"btn_petOrderGoods", "btn_petAdvancedBt"}, 13804, false},
        {"Skill", 1, {"frendSkillBt", "frendSkillUpBt"}, 11131, true},
    };
    server->habits = {};
    enterTown();
    change(*server, {{"Money", 9000}});
    for (int goods : {41, 42, 43}) gain(*server, server->goods(goods, 60), Told::Silently);
    featureState(*server, "Pets")[0].set("Lv", 30);
    for (const auto& row : cases) {
        SCOPED_TRACE(row.way.back());
        openWindow(row.window, {int(row.argument)});
        for (const char* control : row.way) {
            settle();
            step(0.6);
            // Cleared before each tap, so the count later starts with the paying tap and leaves
            // out requests of the way there.
            server->clearRequests();
            if (control == row.way.back()) server->delay(100ms);
            auto* rows = dynamic_cast<List*>(find(control));
            tap(rows ? rows->row(0) : find(control));
        }
        // Counts since the last clearing, not since the previous call. Three quick taps give 1 (or
        // 3 where each is meant), and the tap after the pause makes it 2 (or 4).
        auto paid = [&] {
            step(0.3);
            settle();
            return timesAsked(row.code);
        };
        step(0.1);
        touch(TouchPhase::Began, _tapped);
        step(0.2); // the answer comes while the finger is down
        touch(TouchPhase::Ended, _tapped);
        step(0.15);
        tapAgain();
        EXPECT_EQ(paid(), row.isEachMeant ? 3 : 1);
        step(0.3);
        // With the wait inside paid() the pause is at least 0.6 seconds, long enough to count as a
        // new decision.
        tapAgain();
        EXPECT_EQ(paid(), row.isEachMeant ? 4 : 2) << "a tap after a pause is meant";
        server->delay(0ms);
        main->closeAllWinodws();
    }
}

TEST_F(GoodsTest, aDungeonOpensOnASlowConnectionWhileThePlayerTapsOn)
{
    enterTown();
    openWindow("Raid", {});
    settle();
    step(0.6);
    server->delay(1s);
    tap("raidBg1");
    // Up to ten taps 0.2 seconds apart span two seconds, twice the server's delay. The tap after a
    // step still lands when the button has appeared during that step, so the opened window has to
    // survive it.
    for (int taps = 0; taps < 10 && !isShown("gotoRaidBt1"); ++taps) step(0.2), tapAgain();
    EXPECT_TRUE(isShown("gotoRaidBt1"));
}
