// The answer to a request is lost, most often to a payment. Afterwards the game shows the true state.
#include "battle/phases/Start.h"
#include "data/Rules.h"
#include "data/Team.h"
#include "goods/GoodsTest.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "parkour/Parkour.h"
#include "parkour/ParkourDataModel.h"
#include "parkour/ParkourRoad.h"
#include "parkour/ParkourView.h"
#include "platform/io/Json.h"
#include "server/Features.h"
#include "server/State.h"
#include "stage/ItemMovie.h"
#include "windows/adventure/arena/Arena.h"
#include "windows/adventure/raid/Raid.h"
#include "windows/adventure/tower/Tower.h"
#include "windows/bonus/Card.h"
#include "windows/bonus/Force.h"
#include "windows/events/Activities.h"
#include "windows/goals/Achieve.h"
#include "windows/goals/Daily.h"
#include "windows/goals/First.h"
#include "windows/goals/Story.h"
#include "windows/goods/Bag.h"
#include "windows/goods/VipUpGrade.h"
#include "windows/heroes/role/Role.h"
#include "windows/social/Mail.h"
#include "wire/ClientSocket.h"
#include "wire/DataSendPack.h"

#include <fmt/format.h>

// Starts each test in the town and offers the steps that the tests share. The usual path is
// lose(): the server carries out a request, the line breaks before the answer, and the player
// confirms the reconnect. Then the test compares the client's values in Common, or the texts on
// the screen, with the server's own record. Tests that need another moment for the break call
// cut() or drop() themselves.
class LostAnswer : public GoodsTest
{
protected:
    void SetUp() override
    {
        GoodsTest::SetUp();
        enterTown();
    }
    void press(const char* name)
    {
        // The pause lets a window or box that opens on this tap be ready for the next one.
        tap(name);
        settle();
        step(0.4);
    }
    /// The heroes have what the player paid for.
    void expectTrueValues()
    {
        EXPECT_EQ(Common::forceAddHpNoBattle, server->player["ForceAddHpNoBattle"].toInt());
        for (const RoleObj* hero : ::team())
            for (int effect = 1; effect <= 7; ++effect)
                EXPECT_EQ(hero->getAbilityByEffId(effect),
                          total(*server, heroOfClass(*server, hero->RoleId), statOf(effect)))
                    << hero->RoleId << nameOf(effect);
    }
    /// The last request with this code.
    std::string asked(int code)
    {
        std::string last;
        for (const Request& request : server->requests())
            if (request.code == code) last = request.text();
        // Emptied after reading, so a second call returns "" unless the request was sent again.
        server->clearRequests();
        return last;
    }
    /// Presses once. The connection breaks before the answer to `code` arrives, and the player reconnects.
    void lose(int code, const std::function<void()>& press)
    {
        // The wait below looks for 10099, the request of a reconnect. One left over from an
        // earlier loss would end it too soon.
        server->clearRequests();
        server->cut(code, GameServer::Cut::After);
        press();
        // A failed ASSERT leaves just this method, and the calling test goes on. The code is
        // printed to show which loss it was.
        ASSERT_TRUE(wait([&] {
            if (Common::socketConn->isAlertTip()) tap("confirm");
            return timesAsked(10099) > 0;
        })) << code;
        step(1);
        settle();
    }
    /// Waits for the gift. The answer is lost.
    void takeOnlineGift()
    {
        // 20 times 15 seconds. One jump of 300 seconds could be taken for a sleep of the device,
        // which another test brings about with a single large step of the clock.
        for (int i = 0; i < 20; ++i) { // five minutes
            Clock::step(15e3);
            step(0.1);
            settle();
        }
        step(2.5);
        tap("timeGiftBt");
        settle();
        step(1);
        lose(12621, [&] { tap("pickWriteGiftBt"); });
        // The server has counted the gift although the client heard nothing of it. The tests that
        // follow rest on this difference.
        ASSERT_EQ(today(*server)["OnlineGifts"].toInt(), 1);
    }
    ParkourDataModel& enterRun()
    {
        open([] { openRaidWindow(); });
        press("raidBg1");
        tap("gotoRaidBt1");
        // EXPECT and not ASSERT, because ASSERT can't be used in a function that returns a value.
        EXPECT_TRUE(wait([] { return Common::parkourScene && Common::parkourScene->dataModel->is(HERO_RUN); }));
        // The reference points into the scene and is valid as long as the scene exists.
        return *Common::parkourScene->dataModel;
    }
};

/// All visible texts without the digits of clocks, and the selection and scroll position of all lists.
static std::string seenIn(const Node& node)
{
    // A hidden node hides its children too, so they are not visited.
    if (!node.visible()) return "";
    std::string all;
    if (auto* text = dynamic_cast<const TextNode*>(&node)) {
        all = text->text() + " ";
        // "00:01:05" becomes "::", so two readings at different times are equal. Other numbers in
        // a text with a colon are dropped as well, and a change in them isn't noticed here.
        if (all.find(':') != all.npos) std::erase_if(all, [](char c) { return isdigit(c); });
    }
    // The position is rounded to whole units, so a tiny rest of scrolling makes no difference. The
    // rows of the list are added below, as for other containers.
    if (auto* list = dynamic_cast<const List*>(&node))
        all = fmt::format("[{} {} {:.0f} {:.0f}] ", list->name(), list->selectedIndex(), list->scrollX(),
                          list->scrollY());
    if (auto* box = dynamic_cast<const Container*>(&node))
        for (int i = 0; i < box->count(); ++i) all += seenIn(*box->childAt(i));
    return all;
}

/// The device sleeps before the answer comes.
TEST_F(LostAnswer, isNoneThatComesAfterASleep)
{
    open(openForceWindow);
    server->delay(400ms);
    server->push(20000, Value::record({{"money", Common::money}})); // arrives after the press
    tap("forceImg3");
    // 0.3 of the 0.4 seconds of delay have passed, so the answer is still on its way when the
    // clock jumps ahead by ten minutes.
    step(0.3);
    Clock::step(600e3);
    step(3);
    EXPECT_EQ(text("effectName"), "暴击伤害") << "of the guardian that was chosen";
}

/// Many places of the game, each with something to pay for, take or use.
TEST_F(LostAnswer, allWindowsShowTheTrueState)
{
    joinGuild(*server, guilds(*server)[2], 2);
    Value mercenary = featureState(*server, "Mercenary");
    mercenary.set("Id", 14);
    featureState(*server, "Tower").merge(Value::record({{"Best", 5}, {"Now", 1}}));
    for (const Value& mail : featureState(*server, "Mail")) // others are gone once they were read
        if (mail["Goods"].empty()) mail.set("Goods", Value::list({server->goods(28, 1)}));
    for (int goods : {32, 41, 42, 43}) gain(*server, server->goods(goods, 60), Told::Silently);
    countToday(*server, "Activity", 100);
    countToday(*server, "Raid 21", 2);
    recordDeed(*server, TaskSort::ID_1_KillArmy, 101, 5000);
    // Plenty of each balance. A deed refused for lack of money would change nothing on the server
    // and fail the check below that its request was sent.
    change(*server, {{"VipLv", 6}, {"GameMoney", 9000000}, {"Money", 90000}, {"ArenaDot", 9000}, {"NowSp", 100}});
    settle();

    using Deed = std::function<void()>;
    // These helpers just build the action. The table is filled before its windows are open, so
    // nothing may be looked up until the action runs.
    auto by = [this](const char* name) -> Deed { return [=, this] { press(name); }; };
    auto hasJustCome = [&] { mercenary.set("Since", Clock::unixSeconds()); }; // or he may earn something meanwhile
    auto row = [this](const char* name, int index) -> Deed {
        return [=, this] {
            tap(list(name).row(index));
            settle();
            step(0.4);
        };
    };
    auto event = [this](int kind) -> Deed { return [=, this] { tapRow(list("actList"), "ActivityId", kind); }; };
    // Takes the first achievement whose goal is reached, for example 5 of 5. If there is none it
    // does nothing, and the check for a sent request fails.
    auto achievement = [&] {
        auto* rows = static_cast<Container*>(find("container_achieveBox"));
        for (int i = 0; i < rows->count(); ++i)
            if (auto* one = static_cast<Container*>(rows->childAt(i));
                one->data["NowNum"].toInt() >= one->data["NeedNum"].toInt())
                return tap(one->child("takeBt"));
    };
    // One row for each place. The bag, for example, first selects an item; then "sellBt" opens the
    // box and "sellItemBt" sends 10403. A row without a code pays for nothing and is checked just
    // for staying the same after a reconnect. The same layout may appear several times with other
    // choices.
    const struct {
        const char* layout;
        int argument;
        std::vector<Deed> choose; ///< what the player selects first, other than the default
        int code = 0;
        std::vector<Deed> deed = {}; ///< the last of them sends the request
    } places[] = {
        {"Bag", 2, {[&] { tapRow(bag(), "Name", "肉包子"); }}, 10403, {by("sellBt"), by("sellItemBt")}},
        {"Role", 2, {by("clothesImg_1"), by("btn_goStrengthenBt")}, 10113, {by("btn_strengthenBt")}},
        {"Role", 1, {by("btn_newClothesBt"), by("img_clothesImg3")}, 10151, {by("btn_buyClothesBt")}},
        {"Skill", 1, {by("heroHead_4"), by("skill_431")}, 11101, {by("upSkillBt")}},
        {"Skill", 1, {by("frendSkillBt"), by("heroHead_2")}, 11131, {by("frendSkillUpBt")}},
        {"Skill", 1, {by("frendSkillBt"), by("heroHead_4")}, 11133, {by("lockimg2"), by("enterBt1")}},
        {"Pet", 0, {row("list_petHeadList", 1), by("btn_petLvUp")}, 13802, {by("btn_petLvUpBt")}},
        {"Pet", 0, {row("list_petHeadList", 1), by("btn_petOrderGoods")}, 13804, {by("btn_petAdvancedBt")}},
        {"Card", 0, {row("cardList", 4)}, 11804, {by("cardLvUpBt")}},
        {"Card", 0, {by("takeCardBt")}, 11805, {by("refreshBt"), by("enterBt1")}},
        {"Magic", 0, {by("img_roleimage1")}, 13401, {by("btn_upMagicBt")}},
        {"Force", 0, {by("forceImg2")}, 12301, {by("forceBt")}},
        {"Feed", 0, {by("feedTypeBt2")}, 12102, {by("feedBt")}},
        {"EquipShop", 0, {by("materialBt"), [&] { step(6); }}, 10803, {row("shopList", 2), by("buyItemBt")}},
        {"Alchemy", 0, {row("alchemyList", 2)}},
        {"Alchemy", 0, {[&] { tapRow(list("alchemyList"), "Id", 1); }}, 11002, {by("alchemyBt")}},
        {"Fashionshop", 0, {by("role2Bt")}, 12801, {by("wearClothesBt")}},
        {"Treasure", 0, {}, 14001, {by("btn_treasureOneTimeBt")}},
        {"MoneyTree", 0, {}, 12701, {by("freeBt2")}},
        {"Daily", 0, {}, 11305, {by("itemBg2")}},
        {"Achieve", 0, {}, 10901, {achievement}},
        {"Mail", 0, {}},
        {"Mail", 0, {}, 12502, {by("pickGoodsBt")}},
        {"Chat", 0, {[&] { static_cast<TextInput*>(find("chatTxt"))->setText("早"); }}},
        {"Guild", 0, {by("guildActBt")}},
        {"Guild", 0, {hasJustCome, by("guildHireBt")}, 13016, {by("comebackBt"), by("pickResultPointBt")}},
        {"Employ", 0, {}},
        {"Guild3", 0, {by("btn_inviteBt")}},
        {"Arena", 0, {by("rolePvpBt"), by("playerStand4")}},
        {"Arena", 2, {}, 12051, {row("pkShopList", 1), by("pvpBuyBt")}},
        {"BigMap", 0, {by("box_7")}},
        {"Raid", -1, {by("raidBg2"), by("nextBt")}},
        {"Raid", -1, {by("raidBg1"), by("buyPropsBt")}, 11928, {by("propsBt1")}},
        {"Raid", -1, {by("raidBg3")}, 11920, {by("refreshBt3"), by("enterBt1")}},
        {"Tower", 0, {by("TowBox_1"), by("selectRole3")}},
        {"Tower", 0, {}, 13202, {by("fastSweepBt"), by("btn_gotoSweepBt")}},
        {"Maze", 0, {[&] { tap(static_cast<PageList*>(find("mazePicList"))->list()->row(0)); }}},
        {"Maze",
         0,
         {[&] { tap(static_cast<PageList*>(find("mazePicList"))->list()->row(0)); }, by("enterMazeBt")},
         12909,
         {by("buyTimeBt"), by("buyTiemsBt")}},
        {"OfflineExp", 0, {}, 13501, {by("btn_expFreeRewarBt")}},
        {"Role", 1, {by("btn_recastBt")}, 10123, {by("recastBt")}},
        {"Role", 1, {by("ringImg_1")}}, // an item that can advance to a better one
        {"Role", 1, {by("btn_goMakeStone"), by("img_addStone5"), row("list_allStoneList", 0), by("btn_easyToAddBt")}},
        {"Activities", 0, {event(5)}, 12606, {row("levelUpList", 0), by("pickWriteGiftBt")}},
        {"Activities", 0, {event(8), row("lightStoneList", 0)}, 12623, {by("buyStoneBt")}},
        {"Activities", 0, {event(19)}, 12634, {by("btn_buybutten1Bt"), by("enterBt1")}},
        {"Skill", 1, {by("heroHead_4"), by("skill_422")}},
        {"Role", 2, {by("btn_goInsertStone"), by("img_addInsertStone1")}},
        {"Guild", 0, {by("managGuildBt")}},
        {"Guild", 0, {by("guildActBt"), by("vs100Bt")}},
        {"Activities", 0, {event(15)}},
        {"Activities", 0, {event(16)}},
        {"Activities", 0, {event(18)}},
        {"Activities", 0, {event(20), [&] { static_cast<TextInput*>(find("txt_moneyNum"))->setText("50"); }}},
        {"Activities", int(UI_SIGN_WINDOW), {}, 12610, {by("writeOldBt")}},
        {"Activities", int(UI_SEVEN_GIFT_WINDOW), {}, 12604, {by("btn_receiveRewardBt")}},
        {"Bag", 2, {[&] { tapRow(bag(), "Name", "肉包子"); }, by("sellBt")}},
    };
    for (const auto& place : places) {
        SCOPED_TRACE(fmt::format("{} {}", place.layout, place.code));
        // Opens the window and repeats the player's choices. It runs again after each loss, so the
        // choices must be possible more than once.
        auto enter = [&] {
            openWindow(place.layout, {place.argument});
            settle();
            step(1);
            settle();
            for (const Deed& act : place.choose) act();
            settle();
            step(1);
        };
        auto seen = [&] {
            BaseUI* window = windowRow(place.layout)->slot->window();
            // A window that was lost in the reconnect is reported as a difference instead of being
            // read through a null pointer.
            return window ? seenIn(*window) : "closed";
        };
        auto leave = [&] {
            main->closeAllWinodws();
            // Closes the window itself if closing all of them has left it open. Otherwise the next
            // enter() might show the old one with its old contents.
            if (BaseUI* window = windowRow(place.layout)->slot->window()) window->closeWin();
            step(1);
        };
        enter();
        std::string before = seen();
        server->drop(); // messages sent meanwhile are lost too: all is read again, and the window stays as it is
        pass(4);
        EXPECT_EQ(seen(), before);
        for (auto cut : {GameServer::Cut::Before, GameServer::Cut::After}) {
            if (!place.code) break;
            // The whole player as text, so that a change of whatever kind can be noticed without
            // knowing what the deed costs.
            std::string kept = toJson(server->player);
            for (const Deed& act : place.deed) {
                // The cut is set right before the last action. Those before it prepare the request
                // and need a working line.
                if (&act == &place.deed.back()) server->cut(place.code, cut);
                act();
            }
            pass(8);
            // After a cut "after", the server must have changed. This keeps a row from passing
            // when its buttons no longer send anything. A cut "before" proves nothing here, as the
            // request wasn't carried out.
            EXPECT_TRUE(cut == GameServer::Cut::Before || toJson(server->player) != kept)
                << "the request was never sent";
            expectTrueValues();
            // The window as it stands after the reconnect is compared with the same window closed,
            // opened again and brought to the same selection. What differs had not been brought up
            // to date.
            std::string after = seen();
            leave();
            enter();
            EXPECT_EQ(after, seen()) << "the window shows the true state";
        }
        leave();
    }
}

TEST_F(LostAnswer, whoPressesAgainAtOnceDoesntPayAgain)
{
    open([] { openWindow("Skill", {1}); });
    press("frendSkillBt");
    std::string level = text("frendSkillLv");
    server->delay(400ms);
    server->cut(11131, GameServer::Cut::After);
    press("frendSkillUpBt");
    // Read after the first press, so the first payment is already taken off. The same amount at
    // the end means that there was no second one.
    Value gold = server->player["GameMoney"];
    ASSERT_TRUE(wait([&] {
        bool isShown = text("frendSkillLv") != level;
        // The player presses in each round until the new level shows, including the time between
        // the reconnect and the late answer.
        if (!isShown) tap(Common::socketConn->isAlertTip() ? "confirm" : "frendSkillUpBt");
        return isShown;
    }));
    step(1);
    EXPECT_EQ(server->player["GameMoney"], gold);
}

TEST_F(LostAnswer, whoComesBackToATabPaysOnlyWhatItShowsByThen)
{
    open([] { openWindow("Skill", {1}); });
    server->delay(400ms);
    server->cut(11101, GameServer::Cut::After);
    press("upSkillBt");
    // The upgrade is already paid at this point; from here on nothing more may be spent.
    int gold = server->player["GameMoney"].toInt();
    server->clearRequests();
    ASSERT_TRUE(wait([&] {
        if (Common::socketConn->isAlertTip()) tap("confirm");
        // 11100 asks for the skills again after the reconnect. With the delay of 400 ms there is
        // time to change the tab before its answer.
        return timesAsked(11100) > 0;
    }));
    tap("frendSkillBt"); // the answer arrives while the skills are hidden
    step(1);
    tap("heroSkillBt");
    // The player has seen the new level and its price for just 0.3 seconds. A press this early
    // must not buy the next level.
    step(0.3);
    tap("upSkillBt");
    step(2);
    EXPECT_EQ(server->player["GameMoney"].toInt(), gold);
}

/// The prizes that the windows would have shown appear as notices.
TEST_F(LostAnswer, thePrizesAppearAsNotices)
{
    stageWon(*server, 7, 3);
    const struct {
        const char* layout;
        int argument;
        std::vector<const char*> way; ///< the last button sends the request
        int code;
        const char* won;
    } games[] = {{"MoneyTree", 0, {"freeBt2"}, 12701, "金币"},
                 {"Activities", int(UI_LUCKY_CAT_WINDOW), {"btn_buybutten2", "enterBt1"}, 12636, "晶石"},
                 {"BigMap", 0, {"box_7", "sweepBt1"}, 11505, "经验"}};
    for (const auto& game : games) {
        openWindow(game.layout, {game.argument});
        settle(), step(1);
        // Set before the whole way, as only the last button sends this code.
        server->cut(game.code, GameServer::Cut::After);
        for (const char* button : game.way) press(button);
        bool isTold = false;
        // Looks four times a second for up to 10 seconds, because a notice may have gone again by
        // the time of a single late look.
        for (int i = 0; i < 40 && !isTold; ++i) {
            pass(0.25);
            isTold = Common::itemMovie && seenIn(*Common::itemMovie).find(game.won) != std::string::npos;
        }
        EXPECT_TRUE(isTold) << game.layout;
        main->closeAllWinodws();
        pass(4);
    }
}

TEST_F(LostAnswer, aClosedPanelStaysClosed)
{
    open([] { openActivitiesWindow(); });
    for (int kind : {1, 13}) { // the sign-in and the gift codes
        tapRow(list("actList"), "ActivityId", kind);
        step(0.5);
        // The sign-in panel is closed by the player before the gift codes are opened. Reading
        // everything again must not bring it back.
        if (kind == 1) Common::activitiesWin->backToRoom();
        step(0.5);
    }
    static_cast<TextInput*>(find("theInputBox"))->setText("QINGLAN");
    server->reply(12624, Value()); // no answer
    press("enterNumBt");
    push(20000, Value::record({{"gameMoney", 5}})); // another message, so the connection is alive
    // Long enough for the game to give up waiting for the answer. After that the closed panel has
    // to stay closed, and the typed code must still be there.
    pass(16);
    EXPECT_FALSE(isShown("dailyWriteBox"));
    EXPECT_EQ(static_cast<TextInput*>(find("theInputBox"))->text(), "QINGLAN");
}

/// The window shows a gem before the answer arrives. The gem stays if the server has set it, and disappears if not.
TEST_F(LostAnswer, aGemStaysIfTheServerHasSetIt)
{
    // The order matters: after "before" the place of the gem is empty again, so the second round
    // can start in the same way.
    for (auto cut : {GameServer::Cut::Before, GameServer::Cut::After}) {
        open([] { openRoleWindow(); });
        press("btn_goInsertStone");
        press("img_addInsertStone1");
        server->cut(10118, cut);
        tap(list("list_allStoneList").row(0));
        settle();
        // The name is read while the answer is still missing. It is what must remain in one case
        // and go in the other.
        std::string name = text("lbl_stoneName1");
        EXPECT_NE(name, "");
        pass(10);
        EXPECT_EQ(text("lbl_stoneName1"), cut == GameServer::Cut::After ? name : "");
        main->closeAllWinodws();
        step(1);
    }
}

TEST_F(LostAnswer, theReplacementOfCardsEnds)
{
    open([] { openCardWindow(); });
    tapRow(list("cardList"), "CardName", "云伯");
    step(0.4);
    press("equipBt"); // the same property: an equipped card has to be replaced
    // The next tap on a card names the one to replace and sends 11807. The answer to it is lost.
    server->cut(11807, GameServer::Cut::After);
    tapRow(list("cardList"), "CardName", "青泥怪");
    pass(10);
    server->clearRequests();
    tapRow(list("cardList"), "CardName", "云伯");
    // A tap on a card has to select it again. If the window were still replacing, this tap would
    // send 11807 once more.
    EXPECT_EQ(asked(11807), "");
    EXPECT_EQ(text("cardName"), "云伯");
}

/// The last potion is used up, and the bag has selected another item.
TEST_F(LostAnswer, noOtherItemIsUsed)
{
    // With one piece in each stack, using the potion empties its stack and the bag has to select
    // something else.
    for (const Value& stack : server->player["Bag"]) stack.set("Num", 1);
    open([] { openBagWindow(); });
    tapRow(bag(), "Name", "生命药水");
    press("useItemBt");
    server->cut(10404, GameServer::Cut::After);
    // Choosing the hero sends the request. If the box stayed open after the loss, a further tap
    // would use whatever is selected by then.
    press("roleImg1");
    pass(6);
    EXPECT_FALSE(isShown("useItemBox"));
}

TEST_F(LostAnswer, theDuelistsStaySelected)
{
    open([] { openArenaWindow(3); });
    // The opponent and the team are chosen before the line breaks, and nothing is chosen again
    // afterwards.
    for (const char* name : {"playerStand5", "battleTeamHead1", "tou3"}) press(name);
    server->drop();
    pass(4);
    press("gotoRolePvpBt");
    // The request must still carry the choices. What follows the bar isn't compared.
    EXPECT_TRUE(asked(12053).starts_with("12053 14,12,13|"));
}

TEST_F(LostAnswer, aVipCardStillCounts)
{
    constexpr int kCard = 350;
    open([] { openBagWindow(); });
    tapRow(bag(), "GoodsId", kCard);
    lose(10404, [&] { tap("useItemBt"); });
    // The card is in the shown bag exactly if the server still has one, whether or not the player
    // owned several.
    EXPECT_EQ(findRow(bag().collection()->list(), "GoodsId", kCard) >= 0, owned(*server, kCard) > 0);
    EXPECT_EQ(Common::vipLv, server->player["VipLv"].toInt());
    ASSERT_TRUE(Common::vipUpGradeWin);
    Common::vipUpGradeWin.window()->closeWin();
    // A second loss with an unrelated request. The new level is known by now, so the reconnect
    // must not announce it again.
    lose(20006, [] { DataSendPack::SendData(20006); });
    EXPECT_FALSE(Common::vipUpGradeWin) << "the message was shown already";
}

/// The server answers earlier requests before the line breaks.
TEST_F(LostAnswer, aNewGuildAndANewVipLevelAreToldAgain)
{
    server->delay(2s);
    for (int i = 0; i < 2; ++i) DataSendPack::SendData(20006);
    // 0.9 and 0.5 seconds pass before the line breaks, less than the delay of 2. The news of the
    // guild and of the level is therefore still on its way and gets lost.
    step(0.9);
    joinGuild(*server, guilds(*server)[0]);
    change(*server, {{"VipLv", 6}});
    step(0.5);
    server->drop();
    // From here on the answers come at once, so the 4 seconds below are enough for the reconnect.
    server->delay(0s);
    pass(4);
    EXPECT_EQ(Common::userGuildId, ownGuild(*server)["Id"].toInt());
    EXPECT_EQ(Common::vipLv, 6);
}

TEST_F(LostAnswer, aPaidTaskIsStillFinished)
{
    constexpr int kTask = 2;
    open(openDailyWindow);
    // Taken from the client's list before the loss and checked after it, so the row that a window
    // may hold has to be updated, not just a new list.
    Value task = ::find(Common::dailyTaskList, "Id", kTask);
    lose(11302, [&] { askOnce(Common::dailyWin.window(), nullptr, 11302, {kTask, 0}, [](const Value&) {}); });
    ASSERT_GE(today(*server)["Finished"].indexOf(kTask), 0);
    EXPECT_TRUE(task["IsFinish"].toBool()) << "he has paid for it";
}

TEST_F(LostAnswer, theNextTaskComesAfterATalk)
{
    // A loss without a talk comes first, to show that a reconnect alone doesn't send 10601.
    lose(20006, [] { DataSendPack::SendData(20006); });
    EXPECT_EQ(timesAsked(10601), 0) << "the server may take it for an arrival";

    city()._taskList->setSelectedIndex(0);
    ASSERT_TRUE(wait([] { return Common::storyWin.isReady(); }));
    lose(10701, [this] {
        // The number of taps depends on the length of the talk; 20 is the limit, so that a story
        // that doesn't end can't block the test.
        for (int i = 0; i < 20 && Common::storyWin; ++i) tap("talkDownBox"), settle();
        openBagWindow();
    });
    // lose() empties the list of requests at its start, so both are counted from this talk on.
    for (int code : {10601, 10604}) EXPECT_EQ(timesAsked(code), 1) << code;
}

/// If the story has gone on meanwhile, the town asks for its people again. The server would take that for the end of
/// the fight.
TEST_F(LostAnswer, aFightMayBeginBeforeTheTasksCome)
{
    server->habits = Habits("mute");
    server->drop();
    // The story moves on while the line is down, and the client can't know it until the tasks
    // arrive.
    reachTask(*server, Common::nowTaskId + 1);
    ASSERT_TRUE(wait([] { return Common::socketConn->isAlertTip(); }));
    // Keeps the answer with the tasks away long enough for the fight to begin before it.
    server->delay(600ms);
    tap("confirm");
    // The fight must start in this gap: the tasks have been asked for and haven't come.
    ASSERT_TRUE(wait([] { return awaitsAnswer(Common::cityWin.window(), {10604}); }));
    battle::startFight(BattleKind::Tower, BattleKind::Tower * 100 + 1);
    // Emptied after the start of the fight, so the counts show what the late tasks set off.
    server->clearRequests();
    pass(3);
    EXPECT_EQ(timesAsked(10200), 1);
    EXPECT_EQ(timesAsked(10601), 0);
}

/// After the reconnect the server doesn't tell them again; 1: it has the street built again.
TEST_F(LostAnswer, theTasksAreListed)
{
    int task = Common::nowTaskId;
    for (int answer : {0, 1}) {
        // Both answers to the reconnect are tried, since the street is kept in one case and built
        // again in the other.
        server->reply(10099, answer);
        main->jobs->session.backLogin();
        // The list of tasks gets lost as well, so the game has to ask for it a second time.
        server->cut(10604, GameServer::Cut::After);
        comeBack();
        pass(4);
        ASSERT_TRUE(wait([&] { return inStreet(); }));
        EXPECT_EQ(Common::nowTaskId, task) << answer;

        server->drop();
        // Now the task changes during the break. `task` keeps the new number, which the next round
        // starts with.
        reachTask(*server, ++task);
        pass(4);
        ASSERT_TRUE(wait([&] { return inStreet(); }));
        EXPECT_EQ(Common::nowTaskId, task) << answer;
    }
}

TEST_F(LostAnswer, theNextOnlineGiftStillComes)
{
    takeOnlineGift();
    EXPECT_FALSE(city()._timeGiftBt->visible()) << "this gift was taken, and the next one comes later";
}

TEST_F(LostAnswer, thePlayerIsNotAskedToTopUpAgain)
{
    // Set in the server's record without a message, so the client still believes that nothing was
    // paid.
    server->player.set("HasPaid", true);
    open(openFirstWindow);
    lose(13301, [&] { tap("btn_payMoneyBt"); });
    EXPECT_NE(Common::firstStatus, 0);
}

TEST_F(LostAnswer, theDailyGiftIsOfferedOnce)
{
    constexpr int kButton = 16, kDaily = 2;
    addButton(*server, std::to_string(kButton));
    server->player.set("HasPaid", true);
    change(*server, {{"PayStatus", kDaily}});
    settle();
    open(openFirstWindow);
    lose(13301, [&] { tap("btn_getrewardBt"); });
    // The second press finds the gift already taken. It has to close the window and remove the
    // button, not offer the gift once more.
    tap("btn_getrewardBt");
    settle();
    EXPECT_FALSE(Common::firstWin) << "the gift was taken";
    EXPECT_FALSE(isHaveButton(kButton));
}

// The server tells nothing after the reconnect -----------------------------------------------------------------

TEST_F(LostAnswer, aTaskThatWasPaidUnnoticedBringsItsReward)
{
    constexpr int kTask = 2;
    server->habits = Habits("mute");
    open(openDailyWindow);
    Value task = ::find(Common::dailyTaskList, "Id", kTask);
    auto finish = [&] { Common::dailyWin->finishNow(nullptr, task), settle(); };
    // The first call leads to the question that "enterBt1" confirms inside lose().
    finish();
    lose(11302, [&] { tap("enterBt1"); });
    // Read after the loss, so the price is already taken off.
    int crystals = server->player["Money"].toInt();
    // The client still takes the task for unfinished. The second attempt may cost nothing and has
    // to bring the reward, which the server notes under "Claimed".
    finish();
    EXPECT_EQ(server->player["Money"].toInt(), crystals);
    EXPECT_GE(today(*server)["Claimed"].indexOf(kTask), 0);
}

TEST_F(LostAnswer, anOnlineGiftThatWasTakenUnnoticedMakesWayForTheNext)
{
    server->habits = Habits("mute");
    takeOnlineGift();
    // The silent server has left the gift on offer. Pressing again must clear it away although the
    // server has nothing more to give for it.
    tap("pickWriteGiftBt");
    settle();
    EXPECT_FALSE(city()._timeGiftBt->visible());
}

TEST_F(LostAnswer, whoHasToppedUpMeanwhileCanPay)
{
    constexpr int kTask = 2, kCrystals = 500;
    server->habits = Habits("mute");
    for (int answer : {1, 0}) { // 1: the street is built again
        server->reply(10099, answer);
        // The client learns that it has nothing. This is the outdated balance it will hold after
        // the break.
        change(*server, {{"Money", 0}});
        settle();
        server->drop();
        // Set while the line is down, and no message tells of it.
        server->player.set("Money", kCrystals);
        pass(4);
        ASSERT_TRUE(wait([&] { return inStreet(); }));
        // The client can't know the 500 crystals, so it must not refuse by its old balance of 0.
        // The decision is left to the server.
        EXPECT_TRUE(canPay({.crystals = kCrystals})) << answer;
    }
    open(openDailyWindow);
    Common::dailyWin->finishNow(nullptr, ::find(Common::dailyTaskList, "Id", kTask));
    settle();
    press("enterBt1");
    EXPECT_LT(server->player["Money"].toInt(), kCrystals);
    // The payment also brings the true balance back to the client.
    EXPECT_EQ(Common::money, server->player["Money"].toInt());
    change(*server, {{"Money", 0}});
    settle();
    // From now on the client may refuse by itself again, down to a single crystal.
    EXPECT_FALSE(canPay({.crystals = 1})) << "the balance is known again";
    server->drop();
    pass(4);
    // The doubt about the balance began with the last break and belongs to this session. It must
    // not follow the player into the next login.
    main->jobs->session.switchAcount();
    settle(), step(1);
    enterTown();
    EXPECT_FALSE(canPay({.crystals = 1})) << "the next player's is known from the start";
}

/// A letter and an achievement came with the lost messages.
TEST_F(LostAnswer, newRewardsAreMarkedAfterAReconnect)
{
    constexpr int kStage = 23;
    featureState(*server, "Mail").clear();
    Common::isMailShow = false;
    // The number already waiting, since the check below is about the increase.
    int waiting = Common::achieveNum;
    // The line breaks before the two stages are won, so the client receives no message about
    // either.
    server->drop();
    stageWon(*server, kStage, 3);
    stageWon(*server, 7, 3);
    pass(6);
    EXPECT_TRUE(Common::isMailShow);
    // Two stages were won, but only one achievement is added.
    EXPECT_EQ(Common::achieveNum, waiting + 1);
}

TEST_F(LostAnswer, takenRewardsAreNoLongerMarked)
{
    constexpr int kSignIn = 1;
    openActivitiesWindow(UI_SIGN_WINDOW);
    settle();
    step(0.5);
    lose(12602, [&] { tap("writeBt"); });
    // Looked up after the loss, as the reconnect may have replaced the list.
    EXPECT_FALSE(::find(Common::activityList, "ActivityId", kSignIn)["IsGrild"].toBool());
}

/// After a lost connection a request is sent again. The server has already done it, which is no refusal.
TEST_F(LostAnswer, aRepeatedRequestIsNotShownAsRefused)
{
    open([] { openMailWindow(); });
    lose(12502, [&] { tap("pickGoodsBt"); });
    // The text tells that the mail no longer exists. The server may well answer so to the repeated
    // request, but the player has his goods and must not read it.
    EXPECT_NE(toast(), "该邮件已不存在");
    Common::mailWin->closeWin();

    open(openAchieveWindow);
    lose(10901, [&] {
        tap(static_cast<Container*>(static_cast<Container*>(find("container_achieveBox"))->childAt(0))
                ->child("takeBt"));
    });
    // Here the refusal would say that the achievement isn't reached yet.
    EXPECT_NE(toast(), "该成就尚未达成");
}

/// Otherwise the last monsters wouldn't count for the reward.
TEST_F(LostAnswer, theLastDeathArrivesBeforeTheResultOfTheFight)
{
    server->clearRequests();
    // The delay keeps the first message unanswered when the line breaks.
    server->delay(1s);
    tell(10253, {1, 1001, 0});
    server->drop();
    settle();
    // Sent while the line is down. It has to wait behind the death that is still open.
    tell({19002, 19000}, {1, 0});
    pass(8);
    std::string order;
    for (const Request& request : server->requests())
        if (request.code == 10253 || request.code == 19002) order += request.text() + "; ";
    // Both arrive once, in the order in which they happened.
    EXPECT_EQ(order, "10253 1|1001|0; 19002 1|0; ");
}

/// After a reconnect during a fight the server sends the heroes again, but the fight keeps its own team.
TEST_F(LostAnswer, theFightKeepsItsTeam)
{
    Common::mainUIWin->jobs->lineup.changeTeamInfo({4, 2});
    // Which request is lost doesn't matter here; it is the reconnect that brings the heroes again.
    lose(20006, [] { DataSendPack::SendData(20006); });
    // Hero 4 leads because he was named first in the team above.
    EXPECT_EQ(getLeaderRole()->RoleId, 4);
    EXPECT_EQ(Common::mainUIWin->getRolePos(1), 0);
}

/// The item is used up once, and the shown number is right.
TEST_F(LostAnswer, theRunShowsHowManyItemsAreLeft)
{
    constexpr int kMagnet = 404;
    gain(*server, server->goods(kMagnet, 3), Told::Silently);
    ParkourDataModel& run = enterRun();
    lose(10256, [&] { run.requestUseGoods(kMagnet); });
    // `run` refers into the scene, so the scene must still exist before it is read.
    ASSERT_TRUE(Common::parkourScene);
    // Compared with the server's number and not with a fixed 2. Using the magnet twice would also
    // differ from a client that counted one.
    EXPECT_EQ(run.initParkourData["ItemMagnetNum"].toInt(), owned(*server, kMagnet));
}

TEST_F(LostAnswer, theRunPausesUntilTheReconnect)
{
    enterRun();
    server->drop();
    ASSERT_TRUE(wait([] { return Common::socketConn->isAlertTip(); }));
    // Measured once the question is shown, as the hero may run on until then.
    double before = Common::parkourScene->view->road->distance();
    step(3);
    EXPECT_EQ(Common::parkourScene->view->road->distance(), before);
}

TEST_F(LostAnswer, aHiredHeroIsPaidOnce)
{
    joinGuild(*server, guilds(*server)[2]);
    settle();
    open([] { openRaidWindow(); });
    press("raidBg3");
    press("raidRoom3_1");
    Value hire;
    for (const Value& other : people(*server))
        if (hire.isAbsent() && other["Online"].toBool() && other["Lv"].toInt() <= server->player["UserLv"].toInt() + 8)
            hire = other["Heroes"][0];
    constexpr int kOffer = 500000; // the server's id for an offer is that of its hero and this
    // Hero 12, for example, is offered as 500012.
    std::string offer = std::to_string(hire["Id"].toInt() + kOffer);
    auto start = [&] { Common::raidWin->employGoToRaid("," + offer + ",", "11"); };
    int gold = server->player["GameMoney"].toInt();
    lose(11911, start);
    // The first request gets lost before a fight begins, and up to then the hired hero costs
    // nothing.
    EXPECT_EQ(server->player["GameMoney"].toInt(), gold) << "the fight hasn't begun";
    start();
    ASSERT_TRUE(wait([] { return bool(Common::battleWin); }));
    step(1);
    settle();
    // Twice the sum of both powers: 300 and 50 would cost 700. The difference must be exactly
    // this, so neither the lost attempt nor the second one may add to it.
    int price = 2 * (hire["Power"].toInt() + hire["SkillPower"].toInt());
    EXPECT_EQ(gold - server->player["GameMoney"].toInt(), price);
}

/// The fight was begun with another team than the usual one. Paying revives the heroes who fought.
TEST_F(LostAnswer, theTeamOfTheFightIsRevived)
{
    open([] { openTowerWindow(); });
    // Hero 4 is chosen for this fight alone, which makes him differ from the usual team.
    for (const char* control : {"TowBox_1", "selectRole4", "fightTowerBt"}) press(control);
    ASSERT_TRUE(wait([&] { return inFight(); }));
    for (HeroClip* army : battle()._myArmyArr) kill(*battle()._enemyArmyArr.first(), *army);
    ASSERT_TRUE(wait([&] { return Common::battleReportWin && isShown("addHp"); }));
    // Without attack the foes can't beat the revived team again before the checks below.
    for (HeroClip* foe : battle()._enemyArmyArr) foe->_atk = foe->_mAtk = 0;
    lose(19004, [&] { tap("addHp"); });
    // Time for the revival to take effect after the reconnect.
    step(5);
    settle();
    EXPECT_FALSE(Common::fight.isLost) << "he has just paid";
    ASSERT_TRUE(inFight() && battle()._myHero);
    // If the usual team had been revived, another hero would stand here.
    EXPECT_EQ(battle()._myHero->_roleId, 4);
}
