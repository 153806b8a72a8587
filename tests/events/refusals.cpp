// Whatever the hub's windows ask for may be refused: with a status, or only with a text. Afterwards they show what they
// showed before, nothing was paid, and the same press asks again.
#include "Chance.h"
#include "events/EventsTest.h"
#include "platform/io/Settings.h"

class EventRefusals : public EventsTest
{
protected:
    // Starts with a fresh hub, so nothing that waits in the last case's window reaches the next
    // one.
    void open(unsigned panel)
    {
        if (Common::activitiesWin) hub().closeWin();
        openHub(panel);
        pass(0.5);
    }
};

TEST_F(EventRefusals, leaveEverythingAsItWas)
{
    server->habits = {};
    enterTown();
    change(*server, {{"Money", 5000}, {"GameMoney", 500000}, {"VipLv", 4}, {"IsBindRole", true}});
    pass(1);
    // These helpers press nothing yet. They return functions, because the table is built before
    // any panel is open and its buttons don't exist until then.
    auto button = [this](const char* name) { return [=, this] { press(name); }; };
    auto confirmed = [this](const char* name) { return [=, this] { press(name), press("enterBt1"); }; };
    auto tile = [this](const char* rows) { return [=, this] { press(list(rows).row(0)), press("pickWriteGiftBt"); }; };
    auto inRow = [this](const char* rows, const char* name) {
        return [=, this] { press(partOf(list(rows).row(0), name)); };
    };
    // The panel to open, the code of the request that will be refused, and the presses that send
    // it.
    const struct {
        unsigned panel;
        int code;
        std::function<void()> ask;
    } cases[] = {
        {UI_SIGN_WINDOW, 12602, button("writeBt")},
        {UI_SIGN_WINDOW, 12610, button("writeOldBt")},
        {UI_LEVEL_REACH_WINDOW, 12606, tile("levelUpList")},
        {UI_PAY_MONEY_WINDOW, 12629, tile("list_PayMoneyList")},
        {UI_ACT_FATIGUE_WINDOW, 12625, button("receiveFatigueBt")},
        {UI_MONTH_CARD_WINDOW, 12627, inRow("list_MonthCardList", "cardBt")},
        {UI_DISCOUNT_SALE_WINDOW, 12631, [&] { inRow("list_commodityList", "saleBt")(), press("btn_buybuttenBt"); }},
        {UI_GROWTH_FUND_WINDOW, 12634, confirmed("btn_buybutten1Bt")},
        {UI_GROWTH_FUND_WINDOW, 12633, inRow("list_growthFundList", "fundBt")},
        {UI_LUCKY_CAT_WINDOW, 12636, confirmed("btn_buybutten2")},
        {UI_BINGDING_WINDOW, 12619, button("pickPhoneGift")},
    };
    for (const auto& [panel, code, ask] : cases) {
        open(panel);
        // Recorded once for the panel: all three refusals must lead back to this same state.
        Seen before = seenIn(&hub());
        // First a refusal with the status -2, then two without an answer. The third round proves
        // that the button works again after a refusal that came only as a text.
        for (bool hasStatus : {true, false, false}) {
            SCOPED_TRACE(fmt::format("{} {}", code, hasStatus));
            server->reply(code, hasStatus ? Value(-2) : Value());
            sent();
            ask();
            // Only the beginning is compared, so the request's arguments and any requests after it
            // don't matter here.
            EXPECT_TRUE(sent().starts_with(std::to_string(code)));
            // A text doesn't tell which request it belongs to. The panel gives up waiting after
            // some 15 seconds, so 16 have to pass before it can be compared.
            if (!hasStatus) push(20001, "现在不行"), pass(16);
            pass(2);
            expectSame(before, seenIn(&hub()));
        }
    }
    EXPECT_EQ(Common::money, 5000);
    EXPECT_EQ(Common::gameMoney, 500000);
}

TEST_F(EventRefusals, aPhoneIsBoundOnceAlsoByADoubleTap)
{
    Settings::set("accountService", server->address() + "account/");
    enterTown();
    open(UI_BINGDING_WINDOW);
    press("lockPhoneBox");
    write("inputNum", "13800000000");
    press("sendMessageBt");
    write("inputPw", server->memory["PhoneCode"]["Code"].toText());
    tap("confirmLockBt");
    // Three further taps at the same place, a tenth of a second apart, while the first request may
    // still be under way or just answered.
    for (int i = 0; i < 3; ++i) step(0.1), tapAgain();
    pass(1);
    EXPECT_TRUE(Common::isBindRole);
    EXPECT_EQ(toast(), "手机绑定成功") << "the code isn't sent again, which would be wrong by now";
}
