// The answer to a payment is lost. Afterwards each window shows the true state of what the player was looking at.
#include "goods/GoodsTest.h"
#include "server/State.h"
#include "stage/ItemMovie.h"
#include "windows/adventure/arena/Arena.h"
#include "windows/bonus/Card.h"
#include "windows/events/Activities.h"
#include "windows/goods/Bag.h"
#include "windows/heroes/role/Role.h"
#include "wire/ClientSocket.h"

#include <fmt/format.h>

class LostAnswers : public GoodsTest
{
protected:
    void press(const char* name)
    {
        tap(name);
        settle();
        step(0.4);
    }
    /// Waits, and reconnects when the game asks for it.
    void pass(double seconds)
    {
        for (int i = 0; i < seconds * 4; ++i) {
            if (Common::socketConn->isAlertTip()) tap("confirm");
            step(0.25);
            settle();
        }
    }
    /// The last request with this code.
    std::string asked(int code)
    {
        std::string last;
        for (const Request& request : server->requests())
            if (request.code == code) last = request.text();
        server->clearRequests();
        return last;
    }
};

/// All visible texts without the digits of clocks, and the selection and scroll position of all lists.
static std::string seenIn(const Node& node)
{
    if (!node.visible()) return "";
    std::string all;
    if (auto* text = dynamic_cast<const TextNode*>(&node)) {
        all = text->text() + " ";
        if (all.find(':') != all.npos) std::erase_if(all, [](char c) { return isdigit(c); });
    }
    if (auto* list = dynamic_cast<const List*>(&node))
        all = fmt::format("[{} {} {:.0f} {:.0f}] ", list->name(), list->selectedIndex(), list->scrollX(),
                          list->scrollY());
    if (auto* box = dynamic_cast<const Container*>(&node))
        for (int i = 0; i < box->count(); ++i) all += seenIn(*box->childAt(i));
    return all;
}

/// Many places of the game, each with something to pay for, take or use.
TEST_F(LostAnswers, leaveNoWindowWithWrongContents)
{
    server->player.set("VipLv", 6);
    enterTown();
    joinGuild(*server, guilds(*server)[2], 2);
    featureState(*server, "Mercenary").merge(Value::record({{"Id", 14}, {"Since", Clock::unixSeconds()}}));
    featureState(*server, "Tower").merge(Value::record({{"Best", 5}, {"Now", 1}}));
    for (int goods : {32, 41, 42, 43}) gain(*server, server->goods(goods, 60), Told::Silently);
    countToday(*server, "Activity", 100);
    countToday(*server, "Raid 21", 2);
    recordDeed(*server, TaskSort::ID_1_KillArmy, 101, 5000);
    change(*server, {{"GameMoney", 9000000}, {"Money", 90000}, {"ArenaDot", 9000}, {"NowSp", 100}});
    settle();

    using Deed = std::function<void()>;
    auto by = [this](const char* name) -> Deed { return [=, this] { press(name); }; };
    auto row = [this](const char* name, int index) -> Deed {
        return [=, this] {
            tap(list(name).row(index));
            settle();
            step(0.4);
        };
    };
    auto event = [this](int kind) -> Deed { return [=, this] { tapRow(list("actList"), "ActivityId", kind); }; };
    auto achievement = [&] {
        auto* rows = static_cast<Container*>(find("container_achieveBox"));
        for (int i = 0; i < rows->count(); ++i)
            if (auto* one = static_cast<Container*>(rows->childAt(i));
                one->data["NowNum"].toInt() >= one->data["NeedNum"].toInt())
                return tap(one->child("takeBt"));
    };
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
        {"Feed", 0, {by("feedTypeBt3")}, 12102, {by("feedBt")}},
        {"EquipShop", 0, {by("materialBt"), [&] { step(6); }}, 10803, {row("shopList", 2), by("buyItemBt")}},
        {"Alchemy", 0, {row("alchemyList", 2)}},
        {"Alchemy", 0, {[&] { tapRow(list("alchemyList"), "Id", 1); }}, 11002, {by("alchemyBt")}},
        {"Fashionshop", 0, {by("role2Bt")}, 12801, {by("wearClothesBt")}},
        {"Treasure", 0, {}, 14001, {by("btn_treasureOneTimeBt")}},
        {"MoneyTree", 0, {}, 12701, {by("freeBt2")}},
        {"Daily", 0, {}, 11305, {by("itemBg2")}},
        {"Achieve", 0, {}, 10901, {achievement}},
        {"Mail", 0, {row("mailList", 1)}},
        {"Mail", 0, {}, 12502, {by("pickGoodsBt")}},
        {"Chat", 0, {[&] { static_cast<TextInput*>(find("chatTxt"))->setText("早"); }}},
        {"Guild", 0, {by("guildActBt")}},
        {"Guild", 0, {by("guildHireBt")}, 13016, {by("comebackBt"), by("pickResultPointBt")}},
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
            return window ? seenIn(*window) : "closed";
        };
        auto leave = [&] {
            main->closeAllWinodws();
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
            std::string kept = toJson(server->player);
            for (const Deed& act : place.deed) {
                if (&act == &place.deed.back()) server->cut(place.code, cut);
                act();
            }
            pass(8);
            EXPECT_TRUE(cut == GameServer::Cut::Before || toJson(server->player) != kept)
                << "the request was never sent";
            std::string after = seen();
            leave();
            enter();
            EXPECT_EQ(after, seen()) << "the window shows the true state";
        }
        leave();
    }
}

/// The prizes that the windows would have shown appear as notices.
TEST_F(LostAnswers, dontHideThePrizes)
{
    enterTown();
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
        server->cut(game.code, GameServer::Cut::After);
        for (const char* button : game.way) press(button);
        bool isTold = false;
        for (int i = 0; i < 40 && !isTold; ++i) {
            pass(0.25);
            isTold = Common::itemMovie && seenIn(*Common::itemMovie).find(game.won) != std::string::npos;
        }
        EXPECT_TRUE(isTold) << game.layout;
        main->closeAllWinodws();
        pass(4);
    }
}

TEST_F(LostAnswers, dontReopenPanels)
{
    enterTown();
    openActivitiesWindow();
    settle();
    step(0.5);
    for (int kind : {1, 13}) { // the sign-in and the gift codes
        tapRow(list("actList"), "ActivityId", kind);
        step(0.5);
        if (kind == 1) Common::activitiesWin->backToRoom();
        step(0.5);
    }
    static_cast<TextInput*>(find("theInputBox"))->setText("QINGLAN");
    server->reply(12624, Value()); // no answer
    press("enterNumBt");
    push(20000, Value::record({{"gameMoney", 5}})); // another message, so the connection is alive
    pass(16);
    EXPECT_FALSE(isShown("dailyWriteBox"));
    EXPECT_EQ(static_cast<TextInput*>(find("theInputBox"))->text(), "QINGLAN");
}

/// The window shows a gem before the answer arrives. The gem stays if the server has set it, and disappears if not.
TEST_F(LostAnswers, keepGemsThatTheServerHasSet)
{
    enterTown();
    for (auto cut : {GameServer::Cut::Before, GameServer::Cut::After}) {
        openRoleWindow();
        settle();
        press("btn_goInsertStone");
        press("img_addInsertStone1");
        server->cut(10118, cut);
        tap(list("list_allStoneList").row(0));
        settle();
        std::string name = text("lbl_stoneName1");
        EXPECT_NE(name, "");
        pass(10);
        EXPECT_EQ(text("lbl_stoneName1"), cut == GameServer::Cut::After ? name : "");
        main->closeAllWinodws();
        step(1);
    }
}

TEST_F(LostAnswers, endTheReplacementOfCards)
{
    enterTown();
    openCardWindow();
    settle();
    tapRow(list("cardList"), "CardName", "云伯");
    step(0.4);
    press("equipBt"); // the same property: an equipped card has to be replaced
    server->cut(11807, GameServer::Cut::After);
    tapRow(list("cardList"), "CardName", "青泥怪");
    pass(10);
    server->clearRequests();
    tapRow(list("cardList"), "CardName", "云伯");
    EXPECT_EQ(asked(11807), "");
    EXPECT_EQ(text("cardName"), "云伯");
}

/// The last potion is used up, and the bag has selected another item.
TEST_F(LostAnswers, dontUseUpAnotherItem)
{
    enterTown();
    for (const Value& stack : server->player["Bag"]) stack.set("Num", 1);
    openBagWindow();
    settle();
    tapRow(bag(), "Name", "生命药水");
    press("useItemBt");
    server->cut(10404, GameServer::Cut::After);
    press("roleImg1");
    pass(6);
    EXPECT_FALSE(isShown("useItemBox"));
}

TEST_F(LostAnswers, keepTheSelectedDuelists)
{
    enterTown();
    openArenaWindow(3);
    settle();
    for (const char* name : {"playerStand5", "battleTeamHead1", "tou3"}) press(name);
    server->drop();
    pass(4);
    press("gotoRolePvpBt");
    EXPECT_TRUE(asked(12053).starts_with("12053 14,12,13|"));
}
