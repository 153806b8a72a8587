/*
 * Gives the hub prepared answers and checks what its panels make of them: which rows can be
 * claimed, which day is selected, whether long texts and many goods fit, and when a button may ask
 * again. A test sets the reply for a request code before it opens the panel, since the panel asks
 * while it opens. An empty reply stands for a server that doesn't answer. The list of activities
 * is shared by the game, so tests change it through pushed messages or directly.
 */
#include "data/Format.h"
#include "events/EventsTest.h"
#include "kit/GoodsItem.h"
#include "kit/Texts.h"
#include "windows/events/Activities.h"

#include <fmt/format.h>

/// What the hub shows for each answer of the server.
class EventStates : public EventsTest
{
protected:
    void open(unsigned panel)
    {
        if (Common::activitiesWin) hub().closeWin();
        openHub(panel);
    }
    // Makes a list of equal goods with a long name and a number of three digits, to fill rows and
    // cards.
    static Value goods(int count = 1)
    {
        Value list = Value::list();
        for (int i = 0; i < count; ++i)
            list.push(Value::record({{"Pic", "material_1"},
                                     {"Name", "万年玄冰精炼石"},
                                     {"Info", "珍贵"},
                                     {"Num", 999},
                                     {"GoodsSortId", 3}}));
        return list;
    }
    /// Claims a reward twice: the first time it is refused, the second time given.
    void answer(int code, int given, const std::function<void()>& claims, const std::string& thanks)
    {
        for (int status : {-2, given}) {
            server->reply(code, status);
            claims();
            EXPECT_EQ(toast(), status < 0 ? selectLanguage(fmt::format("{}_-2", code)) : thanks) << code;
        }
    }
};

TEST_F(EventStates, rewardsAreMarkedOnlyWhenTheyWereGiven)
{
    enterTown();
    Common::userLv = "20";
    Value levels = Value::list(), stages = Value::list();
    // At level 20 the reward for 10 is already taken, the one for 20 is waiting and the one for 21
    // isn't reached yet. The buttons must therefore read "010".
    for (int lv : {10, 20, 21})
        levels.push(Value::record({{"UserLv", lv}, {"IsReceive", lv == 10}, {"GoodsList", goods(7)}}));
    // Five stages with the statuses 0 to 4 and the streets 7 to 11. One more in chapter 21 must
    // not appear in the list.
    for (int status : {0, 1, 2, 3, 4})
        stages.push(Value::record(
            {{"ChapterId", 1}, {"CityStreetId", 7 + status}, {"Status", status}, {"GoodsList", goods(5)}}));
    stages.push(Value::record({{"ChapterId", 21}, {"CityStreetId", 41}, {"Status", 1}}));
    server->reply(12605, Value::record({{"UserLvList", levels}}));
    server->reply(12611, Value::record({{"StreetList", stages}, {"EndTime", "2030-03-08 07:05:00"}}));

    open(UI_LEVEL_REACH_WINDOW);
    List& tiles = list("levelUpList");
    std::string enabled;
    for (int i = 0; i < 3; ++i)
        enabled += static_cast<Button*>(partOf(tiles.row(i), "pickGiftBt"))->isEnabled() ? "1" : "0";
    EXPECT_EQ(enabled, "010");
    press(tiles.row(2));
    // The reward that isn't reached may be looked at, but its window has no button to take it.
    EXPECT_FALSE(find("allWriteBox")->parent() && partOf(find("allWriteBox"), "pickWriteGiftBt")->visible());
    look("long-list");
    press("backBt9"); // the hub was opened on this panel, so it closes
    EXPECT_FALSE(Common::activitiesWin);
    open(UI_LEVEL_REACH_WINDOW);
    answer(
        12606, 20, [&] { press(list("levelUpList").row(1)), press("pickWriteGiftBt"); }, "领取成功！");
    EXPECT_TRUE(row("levelUpList", 1)["IsReceive"].toBool());

    open(UI_SECTION_PASS_WINDOW);
    look("passes");
    List& rows = list("fightMapList");
    ASSERT_EQ(rows.collection()->size(), 5) << "of the first ten chapters";
    // From 2030-03-08 07:05:00 the month, day and hour lose their leading zeros, while the minutes
    // keep theirs.
    EXPECT_EQ(text("monthEnd3") + "/" + text("dayEnd3") + " " + text("timeEnd3"), "3/8 7:05");
    std::string buttons;
    for (int i = 0; i < 5; ++i) buttons += partOf(rows.row(i), "passBt")->visible() ? "1" : "0";
    // Of the statuses 0 to 4, those with 1 and 4 show the button.
    EXPECT_EQ(buttons, "01001");
    // Row 1 is street 7 + 1 = 8 with the status 1. The server answers with the street's number,
    // and the row's status becomes 2.
    answer(
        12612, 8, [&] { press(partOf(rows.row(1), "passBt")); }, "领取成功！");
    EXPECT_EQ(row("fightMapList", 1)["Status"].toInt(), 2);
}

TEST_F(EventStates, theSevenDayGiftSelectsTheDayThatCanBeTaken)
{
    enterTown();
    // The first waiting day is chosen: "ttw...." gives index 2. If none is waiting it is the last
    // one taken, so "tt....." gives 1. With nothing or everything taken it is the first day.
    struct {
        std::string days; // t = taken, w = waiting, . = closed
        int chosen;
        bool canTake;
    } cases[] = {{"ttw....", 2, true},
                 {"tt.....", 1, false},
                 {".......", 0, false},
                 {"ttttttt", 0, false},
                 {"wwwwwww", 0, true}};
    auto chosen = [&] { return list("list_sevenPacksList").selectedIndex(); };
    auto button = [&] { return find("list_rewardList")->parent()->child("btn_receiveRewardBt"); };
    for (const auto& [days, day, canTake] : cases) {
        Value reply = Value::list();
        for (char state : days)
            reply.push(Value::record({{"DayNum", reply.size() + 1},
                                      {"IsReceive", state == 't'},
                                      {"IsTime", state != '.'},
                                      {"GoodsList", goods(3)}}));
        server->reply(12603, reply);
        open(UI_SEVEN_GIFT_WINDOW);
        pass(0.5);
        EXPECT_EQ(chosen(), day) << days;
        EXPECT_EQ(button()->visible(), canTake) << days;
        Node* bar = button()->parent()->child("progress_progressBar");
        double taken = double(std::count(days.begin(), days.end(), 't'));
        // The bar is 439 wide when all seven days are taken; two days give 439 * 2 / 7, about 125.
        // A hidden bar counts as 0.
        EXPECT_NEAR(bar->visible() ? bar->width() : 0, 439 * taken / 7, 1) << days;
    }
    // The finger goes down on the button and lifts 30 to the left of it. This may neither take the
    // gift nor turn to another day.
    for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended})
        Screen::instance().touch(9, phase, button()->toScreen({phase == TouchPhase::Began ? 20.0 : -30.0, 20}));
    pass(1);
    EXPECT_EQ(chosen(), 0) << "the finger has slid off the button";
    // With no answer to come, the button must vanish through the press alone.
    server->reply(12604, Value());
    press(button());
    EXPECT_FALSE(button()->visible()) << "it waits for its answer";

    // A touch closes the enlarged card. Then cards can be touched again, and any other place turns to the next day.
    auto touchCard = [&](int card) { press(list("list_sevenPacksList").row(card)); };
    // A touch on the card that is already enlarged closes it, which leaves no day selected (-1).
    touchCard(0);
    EXPECT_EQ(chosen(), -1);
    touchCard(6);
    EXPECT_EQ(chosen(), 6);
    look("seventh");
    // Another card is touched while the seventh is enlarged. The extra pass gives the change time
    // to finish, and then the touched card is the selected one.
    touchCard(2);
    pass(0.4);
    EXPECT_EQ(chosen(), 2);
    touchCard(6);
    pass(0.4);
    for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended})
        Screen::instance().touch(9, phase, find("img_sevenPacksBg")->toScreen({60, 80}));
    pass(0.4);
    EXPECT_EQ(chosen(), 0) << "after the seventh day comes the first";
    // Opening and closing the info box of a reward lies on top of the cards and must not turn the
    // day.
    press(static_cast<Container*>(find("list_rewardList"))->childAt(0));
    EXPECT_TRUE(isShown("goodsInfoBox"));
    press("goodsInfoBox");
    EXPECT_FALSE(isShown("goodsInfoBox"));
    EXPECT_EQ(chosen(), 0);
}

TEST_F(EventStates, aMissingPanelLeadsBackToTheList)
{
    enterTown();
    // Opened directly on a panel together with the flag of the list, so there is a list to go back
    // to.
    open(UI_FIGHTING_RANK_WINDOW | UI_ENTER_WINDOW);
    hub().backToRoom();
    EXPECT_TRUE(isShown("actRoomBox"));

    // Without this activity the list shows; without an answer also, after a while; without a list the hub closes.
    push(20022, Value::list({Value::record({{"Id", 8}, {"ActivityId", 0}})}));
    EXPECT_EQ(list("actList").collection()->size(), 15) << "it goes from the open list, too";
    push(20022, Value::list({Value::record({{"Id", 99}, {"ActivityId", 9}})}));
    choose(9);
    EXPECT_TRUE(isShown("actRoomBox")) << "a kind without a panel opens nothing";
    open(UI_SUNSHINE_MONEY_WINDOW);
    EXPECT_TRUE(isShown("actRoomBox"));
    // While the panel waits for its answer the list stays hidden; within five seconds it must give
    // up and show the list again.
    server->reply(12605, Value());
    open(UI_LEVEL_REACH_WINDOW);
    EXPECT_FALSE(isShown("actRoomBox"));
    step(5);
    EXPECT_TRUE(isShown("actRoomBox"));
    hub().closeWin();
    Common::activityList = Value();
    openActivitiesWindow(UI_SIGN_WINDOW);
    pass(0.1);
    EXPECT_FALSE(Common::activitiesWin);
}

TEST_F(EventStates, aMarkThatIsSentAgainIsNoNews)
{
    enterTown();
    open(UI_LEVEL_REACH_WINDOW);
    // Returns what the open panel asks after such a message. Earlier requests are dropped first,
    // so an empty text means that the message was no news.
    auto readAfter = [&](const Value& entries) {
        sent();
        push(20022, entries);
        pass(0.2);
        return sent();
    };
    auto mark = [](bool isOn) {
        return Value::list({Value::record({{"Id", 5}, {"ActivityId", 5}, {"IsGrild", isOn}})});
    };
    EXPECT_EQ(readAfter(mark(false)), "");
    EXPECT_EQ(readAfter(mark(true)), "12605 5; ");
    EXPECT_EQ(readAfter(mark(true)), "") << "the server may send it with each answer";
    // The whole list makes the panel read again once, but the same list sent right after it
    // doesn't. An hour later it does again. The list is pushed as a deep copy, so the message
    // shares no data with the list in use.
    EXPECT_EQ(readAfter(deepCopy(Common::activityList)), "12605 5; ") << "a new day";
    EXPECT_EQ(readAfter(deepCopy(Common::activityList)), "");
    Clock::step(3600e3);
    EXPECT_EQ(readAfter(deepCopy(Common::activityList)), "12605 5; ") << "the server may be in another time zone";
}

TEST_F(EventStates, rowsShowWhatAnotherServerOffers)
{
    enterTown();
    // Collects the labels of a row in the order of its children, because they are told apart only
    // by their place.
    auto labels = [this](const char* name, int row) {
        std::vector<Label*> all;
        auto* box = static_cast<Container*>(list(name).row(row));
        for (int i = 0; i < box->count(); ++i)
            if (auto* label = dynamic_cast<Label*>(box->childAt(i))) all.push_back(label);
        return all;
    };
    Value ranks = Value::list();
    // Three kinds of rank: the first is shown by a picture, a single rank as "第2名" and a range as
    // "第3-10名".
    for (auto [first, last] : {std::pair{1, 1}, {2, 2}, {3, 10}})
        ranks.push(Value::record({{"MinRank", first}, {"MaxRank", last}, {"GoodsList", goods(4)}}));
    server->reply(12613, Value::record({{"NowRank", 2}, {"OldRank", 2}, {"RankList", ranks}}));
    open(UI_FIGHTING_RANK_WINDOW);
    EXPECT_EQ(labels("rankActList", 0)[0]->text(), "") << "there is a picture";
    EXPECT_EQ(labels("rankActList", 1)[0]->text(), "第2名");
    EXPECT_EQ(labels("rankActList", 2)[0]->text(), "第3-10名");

    Value offer = goods(1);
    // A price of ten digits, to see whether the label still ends within the card's width of 165.
    offer[0].merge(Value::record({{"NowGameMoney", 1234567890}}));
    server->reply(12630, offer);
    for (unsigned panel : {UI_SIGN_WINDOW, UI_DISCOUNT_SALE_WINDOW}) {
        open(panel);
        // The signing panel is part of the hub itself and has no window of its own, so its badge
        // is looked up in the hub's resources.
        IActivitysSubWindow* hosted = hub().getSubWindowInstance(panel);
        Ref<Texture> badge = hosted ? hosted->window()->selectResByName("res_vip13") // the highest level
                                    : hub().selectResByName("vipDoubleIcon13");
        EXPECT_GT(badge->width(), 0) << panel;
    }
    auto* card = static_cast<Container*>(list("list_commodityList").row(0));
    for (int i = 0; i < card->count(); ++i)
        EXPECT_LE(card->childAt(i)->x() + card->childAt(i)->width(), 165) << "the price stays on its card";

    Value step = Value::record({{"Name", "满十级"}, {"Info", "达到等级后可以领取三百晶石与五千金币的奖励"}});
    server->reply(12632, Value::record({{"UserLvList", Value::list({step})}}));
    open(UI_GROWTH_FUND_WINDOW);
    Label* info = labels("list_growthFundList", 0)[1];
    // The text is measured in the label's own format. It has to be broken or shortened so that it
    // ends before the button.
    EXPECT_LE(widthOf(info->text(), info->format()), 321) << "the button is beside it";
}

TEST_F(EventStates, manyGoodsStayInTheirRow)
{
    server->habits = {};
    enterTown();
    Value stage = Value::record({{"ChapterId", 1}, {"CityStreetId", 7}, {"Status", 1}, {"GoodsList", goods(8)}});
    Value rank = Value::record({{"MinRank", 1}, {"MaxRank", 1}, {"GoodsList", goods(8)}});
    server->reply(12611, Value::record({{"StreetList", Value::list({stage})}}));
    server->reply(12613, Value::record({{"NowRank", 2}, {"OldRank", 2}, {"RankList", Value::list({rank})}}));
    const struct {
        unsigned panel;
        const char* name;
        double end; ///< of the row, or where its button begins
    } cases[] = {{UI_SECTION_PASS_WINDOW, "fightMapList", 610}, {UI_FIGHTING_RANK_WINDOW, "rankActList", 470}};
    for (const auto& [panel, name, end] : cases) {
        open(panel);
        look(std::string("many_") + name);
        auto* row = static_cast<Container*>(list(name).row(0));
        int cells = 0;
        for (int i = 0; i < row->count(); ++i) {
            // A row holds several children; the box of goods is the container whose first child is
            // a goods item. Summing up its cells shows that none of the eight was dropped to make
            // the row fit.
            auto* box = dynamic_cast<Container*>(row->childAt(i));
            if (!box || !box->count() || !dynamic_cast<GoodsItem*>(box->childAt(0))) continue;
            cells += box->count();
            EXPECT_LE(box->x() + box->width(), end) << name;
        }
        EXPECT_EQ(cells, 8) << name;
    }
}

TEST_F(EventStates, aPurchaseShowsWhatItBuys)
{
    enterTown();
    Value offers = goods(2);
    offers[1].set("GoodsSortId", 6); // gold has no info box
    server->reply(12622, Value::record({{"HaveNum", 9}, {"GoodsList", offers}}));
    open(UI_SUNSHINE_MONEY_WINDOW);
    press(list("lightStoneList").row(1));
    EXPECT_FALSE(isShown("stoneBugBox"));
    press(list("lightStoneList").row(0));
    EXPECT_TRUE(isShown("stoneBugBox"));
    // This answer holds only the total. The missing number of stones left has to be shown as 0,
    // not as the 9 from before.
    server->reply(12623, Value::record({{"StonesNum", 9}}));
    press("buyStoneBt");
    EXPECT_EQ(text("nowLightStone") + "/" + text("allLightStone"), "0/9") << "some servers leave out what is 0";
}

TEST_F(EventStates, waitingRewardsAreTaken)
{
    server->habits = {};
    enterTown();
    auto byTile = [this](const char* name) { press(list(name).row(0)), press("pickWriteGiftBt"); };
    auto byButton = [this](const char* name, const char* button) { press(partOf(list(name).row(0), button)); };
    const struct {
        unsigned panel;
        const char* list;
        // Gets the name of the list, so cases with the same way of claiming can share one
        // function.
        std::function<void(const char*)> take;
        const char *request, *mark;
        // The mark expected after the claim: true for the yes-or-no fields, and 2 where a case
        // gives the value of a status.
        Value taken = true;
    } cases[] = {
        {UI_FIGHTING_REACH_WINDOW, "battlePointList", byTile, "12616 6|5000; ", "IsReceive"},
        {UI_CARD_REWARDS_WINDOW, "cardActList", byTile, "12618 7|3; ", "IsReceive"},
        {UI_PAY_MONEY_WINDOW, "list_PayMoneyList", byTile, "12629 16|60; ", "Status", 2},
        {UI_MONTH_CARD_WINDOW, "list_MonthCardList", [&](auto name) { byButton(name, "cardBt"); }, "12627 15|1; ",
         "Status", 2},
        {UI_DISCOUNT_SALE_WINDOW, "list_commodityList",
         [&](auto name) { byButton(name, "saleBt"), press("btn_buybuttenBt"); }, "12631 1; ", "IsBuy"},
    };
    for (const auto& [panel, name, take, request, mark, taken] : cases) {
        open(panel);
        sent();
        take(name);
        EXPECT_EQ(sent(), request);
        EXPECT_EQ(row(name, 0)[mark], taken) << request;
    }
    open(UI_FIGHTING_RANK_WINDOW);
    sent();
    // The second press finds the reward already taken and must send nothing.
    for (int i = 0; i < 2; ++i) press("pickGiftBt");
    EXPECT_EQ(sent(), "12614 4; ");
}

TEST_F(EventStates, aSecondPressPaysNothing)
{
    enterTown();
    change(*server, {{"Money", 2000}});
    settle();
    // Without answers the buttons stay in their waiting state, which is what the presses below
    // examine.
    for (int code : {12602, 12610, 12625, 12636}) server->reply(code, Value()); // no answer yet
    struct {
        unsigned panel;
        const char* button;
        // Whether a confirmation with enterBt1 comes between the press and the request.
        bool asks;
        std::string request;
    } cases[] = {{UI_SIGN_WINDOW, "writeBt", false, "12602 1; "},
                 {UI_SIGN_WINDOW, "writeOldBt", false, "12610; "},
                 {UI_ACT_FATIGUE_WINDOW, "receiveFatigueBt", false, "12625 14; "},
                 {UI_LUCKY_CAT_WINDOW, "btn_buybutten2", true, "12636 20|400; "}};
    for (const auto& [panel, button, asks, request] : cases) {
        open(panel);
        sent();
        // Two presses in a row may send only one request.
        for (int i = 0; i < 2; ++i) {
            press(button);
            if (asks) press("enterBt1");
        }
        EXPECT_EQ(sent(), request);
        // Long enough for the panel to stop waiting. The requests of this time are dropped, so the
        // next check sees the new press alone.
        step(15.5);
        settle();
        sent();
        press(button);
        if (asks) press("enterBt1");
        EXPECT_EQ(sent(), request) << "after a while without an answer the button works again";
    }
    // The server answers, but grants nothing: neither a signature nor a complete month. The button
    // has to stay usable.
    server->reply(12602, Value::record({{"IsRec", false}, {"IsAll", false}}));
    open(UI_SIGN_WINDOW);
    press("writeBt");
    EXPECT_TRUE(static_cast<Button*>(find("writeBt"))->isEnabled());

    server->reply(12602, Value::record({{"IsRec", false}, {"IsAll", true}})); // the month was already complete
    press("writeBt");
    EXPECT_TRUE(isShown("allWriteBox"));
    // The box for the complete month opens, yet no day is counted, because this signature wasn't
    // accepted.
    EXPECT_EQ(text("nowWriteTimes"), "0");
}

TEST_F(EventStates, eachRowWaitsForItsOwnAnswer)
{
    enterTown();
    Value cards = Value::list();
    for (int id : {1, 2})
        cards.push(Value::record({{"PayGameId", id},
                                  {"NeedRMB", id},
                                  {"Status", 1},
                                  {"DayNum", 9},
                                  {"Pic", "monthCard1"},
                                  {"GiftMoney", 50}}));
    server->reply(12640, cards);
    server->reply(12627, Value()); // no answer yet
    open(UI_MONTH_CARD_WINDOW);
    look("month-cards");
    sent();
    // The first card is pressed again while its answer is missing. The other card must not be held
    // up by it, which makes two requests out of three presses.
    for (int card : {0, 1, 0}) press(partOf(list("list_MonthCardList").row(card), "cardBt"));
    EXPECT_EQ(sent(), "12627 15|1; 12627 15|2; ");
}

TEST_F(EventStates, aTakenRewardIsNotOfferedAgain)
{
    enterTown();
    open(UI_LEVEL_REACH_WINDOW);
    press(list("levelUpList").row(0));
    // The answer comes later than the two presses that follow, so the reward can be opened once
    // more while its claim is under way.
    server->delay(1500ms);
    press("pickWriteGiftBt");
    press(list("levelUpList").row(0)); // before the answer
    EXPECT_TRUE(find("pickWriteGiftBt")->visible());
    pass(1.5);
    ASSERT_TRUE(row("levelUpList", 0)["IsReceive"].toBool());
    // The window that was opened again must lose its button when the answer arrives. Looking for a
    // node that isn't there throws.
    EXPECT_THROW(find("pickWriteGiftBt"), std::runtime_error);
}

TEST_F(EventStates, anOpenPanelShowsTheNewDay)
{
    enterTown();
    open(UI_MONTH_CARD_WINDOW);
    auto card = [&] { return static_cast<Button*>(partOf(list("list_MonthCardList").row(0), "cardBt")); };
    press(card());
    ASSERT_FALSE(card()->isEnabled());
    // The panel stays open over midnight. It has to read its data again by itself, which makes the
    // card claimable for the new day.
    Clock::step(24 * 3600e3);
    EXPECT_TRUE(wait([&] { return card()->isEnabled(); }));
}
