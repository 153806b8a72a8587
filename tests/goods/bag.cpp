/*
 * Drives the bag on a test server: picks a row, uses or sells it, then compares the list, the
 * heroes' HP, the purse and the requests that went out. The first test needs no window and checks
 * the rules that map an item to its use. The others enter the town, open the bag through BagTest
 * and wait with settle() for answers before they look. Canned replies and delays on the server
 * stand for refusals and slow connections, so they have to be set before the tap that they are
 * meant for.
 */
#include "windows/goods/Bag.h"
#include "data/Format.h"
#include "data/TaskSort.h"
#include "goods/GoodsTest.h"
#include "server/State.h"
#include "windows/goods/ItemUses.h"

#include <fmt/format.h>

// Runs each row through useOf() and tipOf(), which look at an item's two sorts and its id.
TEST(ItemUses, theFirstMatchingRuleDecides)
{
    struct Case {
        int itemSort, goodsSort, id;
        ItemUse use;
        const char* tip;
    };
    // Neighbouring rows differ in just what should decide. With GoodsSortId 17, ItemSortId 7 gives
    // LightStones but 0 gives Inlay. With both sorts at 2, id 287 is for the team and 288 for one
    // hero. With sorts 15 and 2, id 359 is a VIP card and 360 leads to the hunt. A new rule placed
    // too early would change one of these.
    const Case cases[] = {
        {7, 17, 0, ItemUse::LightStones, ""},
        {0, 17, 350, ItemUse::Inlay, ""},
        {0, 9, 511, ItemUse::Inlay, ""},
        {2, 2, 287, ItemUse::Team, ""},
        {2, 2, 288, ItemUse::Hero, ""},
        {16, 2, 347, ItemUse::VipCard, ""},
        {15, 2, 359, ItemUse::VipCard, ""},
        {15, 2, 360, ItemUse::Hunt, ""},
        {9, 2, 30, ItemUse::Team, "恢复30点体力"},
        {11, 2, 51, ItemUse::Team, "所有英雄经验增加30"},
        {12, 2, 50, ItemUse::Team, "金币增加30"},
        {13, 2, 52, ItemUse::Team, "所有英雄等级+1"},
        {14, 2, 53, ItemUse::Team, "经验副本挑战次数+1"},
        {1, 2, 28, ItemUse::Hero, ""},
    };
    for (const Case& c : cases) {
        // All rows share BuffNum and Name, so a tip shows which of them it uses: stamina,
        // experience and gold repeat the 30, while the tips for levels and for dungeon attempts
        // say +1 in spite of it.
        Value item = Value::record({{"ItemSortId", c.itemSort},
                                    {"GoodsSortId", c.goodsSort},
                                    {"GoodsId", c.id},
                                    {"BuffNum", 30},
                                    {"Name", "经验副本令"}});
        EXPECT_EQ(int(useOf(item)), int(c.use)) << c.itemSort << " " << c.id;
        EXPECT_EQ(tipOf(item), c.tip);
    }
    // The level comes from the end of the picture's name, and two digits must be read whole:
    // item_vip12 gives 12, not 1 or 2.
    EXPECT_EQ(vipOfCard(Value::record({{"Pic", "item_vip12"}})), 12);
}

class BagTest : public GoodsTest
{
protected:
    // Opens the given tab and waits for its list, since choose() and countOf() read the rows that
    // the window has by then.
    void open(int sort = 2)
    {
        openBagWindow(sort);
        settle();
        step(0.1);
    }
    void choose(const char* name) { tapRow(bag(), "Name", name); }
    /// Asks which hero drinks a potion; the first one needs it.
    void offerPotion()
    {
        Common::roleInfoList[1]->setNowHp(1);
        open();
        choose("生命药水");
        tap("useItemBt");
        step(0.5);
    }
    // Reads the list on the screen, not the server's state, so it also proves that the window was
    // updated. A stack that is used up has no row and counts as 0. If a name had several stacks,
    // the first one would count.
    int countOf(const char* name)
    {
        for (const Value& goods : bag().collection()->list())
            if (goods["Name"].toText() == name) return goods["Num"].toInt();
        return 0;
    }
};

TEST_F(BagTest, itemsAreUsedAndSold)
{
    enterTown();
    Common::roleInfoList[1]->setNowHp(1);
    open();
    look("bag");
    choose("十全大补汤"); // heals all heroes, but uses up only one
    // He is hurt after the first hero and before the use, so that one soup has to heal somebody
    // besides the first hero.
    Common::roleInfoList[2]->setNowHp(1);
    tap("useItemBt");
    settle();
    EXPECT_GT(Common::roleInfoList[2]->NowHp(), 900);
    EXPECT_EQ(countOf("十全大补汤"), 1);
    EXPECT_TRUE(isShown("useItemBox")) << "the box stays open and shows their HP";
    // A second tap on a hero who is healthy again must close the box without using up the last
    // soup.
    tap("roleImg2");
    settle();
    EXPECT_EQ(countOf("十全大补汤"), 1) << "he has been healed already";
    EXPECT_FALSE(isShown("useItemBox"));
    Common::roleInfoList[1]->setNowHp(1);
    choose("生命药水");
    int potions = countOf("生命药水");
    tap("useItemBt");
    step(0.5);
    look("bag-heroes");
    tap("roleImg1");
    settle();
    step(0.2);
    look("bag-healed");
    // The rising text is the window's newest child, so it is the last one. This has to be read
    // before anything else is added to the window.
    const Container& window = *Common::bagWin.window();
    auto* risen = static_cast<Container*>(window.childAt(window.count() - 1));
    EXPECT_TRUE(static_cast<Label*>(risen->childAt(1))->text().starts_with("生命+"));
    EXPECT_GT(Common::roleInfoList[1]->NowHp(), 100);
    EXPECT_EQ(countOf("生命药水"), potions - 1);
    tapBeside();

    choose("金币袋");
    int gold = Common::gameMoney;
    tap("useItemBt");
    settle();
    EXPECT_EQ(Common::gameMoney, gold + 5000);
    look("bag-used");

    choose("肉包子");
    tap("sellBt");
    step(0.4);
    auto* count = static_cast<TextInput*>(find("sellNum"));
    tap(count);
    // The field holds 1 at first and falls back to 1 when it is emptied. A digit typed over that 1
    // replaces it, so 4 gives 4. A 0 typed after the backspace makes 10, which is cut to the 5
    // buns he has.
    count->type("4");
    EXPECT_EQ(count->text(), "4") << "typing replaces the 1";
    count->pressKey(TextInput::Backspace);
    EXPECT_EQ(count->text(), "1");
    count->type("0");
    EXPECT_EQ(count->text(), "5") << "10 is more than he has";
    count->pressKey(TextInput::Backspace);
    count->type("2");
    EXPECT_EQ(count->text(), "2") << "typing also replaces the 1 that he didn't type";
    count->pressKey(TextInput::Backspace);
    // Two steps up from 1 make 3. Of 5 buns 2 remain, and at 30 gold each the sale brings 90.
    tap("addIcon");
    tap("addIcon");
    step(0.1);
    look("bag-sell");
    gold = Common::gameMoney;
    tap("sellItemBt");
    settle();
    step(0.4);
    EXPECT_EQ(countOf("肉包子"), 2);
    EXPECT_EQ(Common::gameMoney, gold + 3 * 30);
    EXPECT_FALSE(isShown("sellItemBox"));
}

TEST_F(BagTest, aPotionShowsItsEffectOnlyWhenItIsUsed)
{
    enterTown();
    offerPotion();
    server->reply(10404, Value()); // no answer yet
    const Container& window = *Common::bagWin.window();
    int before = window.count();
    // The second tap comes while the first is unanswered. Just one child may be added to the
    // window, so the effect isn't shown twice.
    for (int i = 0; i < 2; ++i) tap("roleImg1");
    EXPECT_EQ(window.count(), before + 1);
}

TEST_F(BagTest, aPotionAlsoHealsIfTheBagClosesBeforeTheAnswer)
{
    enterTown();
    offerPotion();
    int potions = owned(*server, 28);
    // The delay leaves time to close the window between the request and its answer. Once the
    // server's stock has dropped, the potion is spent, and the HP must still rise although the
    // window that asked is gone.
    server->delay(1s);
    tap("roleImg1");
    Common::bagWin.window()->closeWin();
    ASSERT_TRUE(wait([&] { return owned(*server, 28) < potions; }));
    double before = Common::roleInfoList[1]->NowHp();
    step(0.6); // he recovers a little by himself, too
    settle();
    // The margin of 200 tells the potion from the little that he recovers by himself in that time.
    EXPECT_GT(Common::roleInfoList[1]->NowHp(), before + 200);
}

TEST_F(BagTest, theTasksItemComesFirstAndTheOthersByKind)
{
    enterTown();
    Value goods = Value::list();
    // The pairs are id and ItemSortId. Id 4 leads because the task targets it, then come 2 (kind
    // 9), 3 (kind 15) and 1 (kind 10). Kinds thus have an order of their own, not that of their
    // numbers.
    for (auto [id, sort] : {std::pair(1, 10), std::pair(2, 9), std::pair(3, 15), std::pair(4, 10)})
        goods.push(Value::record(
            {{"UserBagId", id}, {"GoodsId", id}, {"ItemSortId", sort}, {"GoodsSortId", 2}, {"Pic", "item_hp"}}));
    server->reply(10400, goods);
    city()._taskInfoArr = Value::list({Value::record({{"TaskSortId", TaskSort::ID_16_Bag}, {"TargetId", 4}})});
    open();
    std::string order;
    for (const Value& record : bag().collection()->list()) order += record["GoodsId"].toText();
    EXPECT_EQ(order, "4231");
    // Four goods are filled up to 25 slots. The empty ones have no GoodsId and so add nothing to
    // the order above.
    EXPECT_EQ(bag().collection()->size(), 25);
    EXPECT_EQ(bag().selectedIndex(), 0);
}

TEST_F(BagTest, anEmptySlotChangesNothing)
{
    enterTown();
    open();
    choose("生命药水");
    // The last slot is empty. Neither the tap on it nor reading the list again may take the
    // selection from the potion.
    tap(bag().row(bag().collection()->size() - 1));
    push(10400, Value()); // something is new, so the list is read again
    EXPECT_EQ(text("goodsName"), "生命药水");
}

TEST_F(BagTest, refusalsShowTheReasonAndChangeNothing)
{
    enterTown();
    open();
    choose("肉包子");
    tap("sellBt");
    step(0.4);
    server->reply(10403, -3);
    tap("sellItemBt");
    settle();
    EXPECT_EQ(toast(), selectLanguage("SellGoods3"));
    EXPECT_TRUE(isShown("sellItemBox"));
    tapBeside();
    EXPECT_EQ(countOf("肉包子"), 5);

    server->clearRequests();
    // Level 5 is above the card's 4, so the client refuses by itself and sends nothing. With level
    // 4 on both sides the request does go out, and the refusal comes from the server.
    Common::vipLv = 5;
    choose("VIP4直升卡");
    tap("useItemBt");
    EXPECT_EQ(toast(), "当前Vip等级大于使用卷的Vip等级");
    EXPECT_EQ(sent(10400), "");
    // Sets the client and the server to the same level, otherwise the two would judge the card
    // differently.
    server->player.set("VipLv", Common::vipLv = 4);
    tap("useItemBt");
    settle();
    EXPECT_EQ(toast(), selectLanguage("10404_-4")) << "the card would bring nothing";
    EXPECT_EQ(countOf("VIP4直升卡"), 1);

    server->reply(10404, -1);
    choose("金币袋");
    tap("useItemBt");
    settle();
    EXPECT_EQ(toast(), selectLanguage("10404_-1"));
    EXPECT_EQ(countOf("金币袋"), 2);
    EXPECT_TRUE(isEnabled("useItemBt"));
}

TEST_F(BagTest, someItemsAreUsedInOtherWindows)
{
    enterTown();
    // Each row gives the tab to open, the item, the window that using it opens, and whether the
    // bag stays open behind that window. None of them may send a request of the bag's own block.
    const struct {
        int tab;
        const char *name, *opens;
        bool staysOpen;
    } kCases[] = {{2, "曜晶石", "Activities", true}, {9, "物攻宝石", "Role", false}, {2, "寻宝券", "Treasure", false}};
    for (const auto& c : kCases) {
        open(c.tab);
        choose(c.name);
        server->clearRequests();
        tap("useItemBt");
        settle();
        EXPECT_TRUE(*windowRow(c.opens)->slot) << c.name;
        EXPECT_EQ(bool(Common::bagWin), c.staysOpen) << c.name;
        EXPECT_EQ(sent(10400), "");
        main->closeAllWinodws();
    }
}

TEST_F(BagTest, showsWhatWasBoughtWithItsLightStones)
{
    constexpr int kBook = 51;
    enterTown();
    take(*server, kBook, owned(*server, kBook)); // so that the new ones are a stack that isn't listed yet
    open();
    choose("曜晶石");
    tap("useItemBt");
    settle();
    step(1);
    tapRow(list("lightStoneList"), "goods", kBook);
    step(0.4);
    tap("buyStoneBt");
    settle();
    // The same button name serves both boxes, so it is tapped twice, with time for the first one
    // to close.
    for (int boxes = 2; boxes > 0; --boxes) tap("backBt8"), step(0.4);
    settle();
    ASSERT_FALSE(*windowRow("Activities")->slot);
    EXPECT_EQ(countOf("武学心得"), 2);
}

TEST_F(BagTest, equipmentIsComparedWithWhatItsHeroHas)
{
    enterTown();
    Value goods = Value::list();
    // Odd pieces belong to hero 1 and even ones to nobody in particular. Piece 0 therefore shows
    // its bare number with an arrow, and piece 1 shows the hero's attack before and after.
    for (int i = 0; i < 40; ++i)
        goods.push(Value::record(
            {{"UserBagId", 900 + i},
             {"GoodsSortId", 1},
             {"Name", "龙吟虎啸开天战刃"},
             {"Pic", "equip1_1_5"},
             {"Rank", 5},
             {"EquipLv", 60},
             {"StrengthenLv", i},
             {"RoleId", i % 2 ? 1 : 0},
             {"SellPrice", 123456},
             {"Info",
              "千锤百炼，锋利无匹。传说它出自一位<b>无名铁匠</b>之手，饮过三千妖血，至今寒光不散，佩戴者须心如止水。"},
             {"EffList", Value::list({Value::record({{"EffId", 1}, {"EffName", "物理攻击"}, {"EffNum", 48999}}),
                                      Value::record({{"EffId", 6}, {"EffName", "物理防御"}, {"EffNum", 1}})})}}));
    server->reply(10400, goods);
    open();
    look("bag-for-all");
    EXPECT_EQ(text("abilityNum1"), "<font color='#000000'> ↑ 48999</font>");
    bag().setSelectedIndex(1);
    step(0.1);
    look("bag-compared");
    const RoleObj& hero = *Common::roleInfoList[1];
    EXPECT_EQ(text("abilityNum1"), fmt::format("{} → <font color='#00FF00'>{}</font>", hero.AllAtk(),
                                               hero.getNewEquipAbilityByEffId(1, 48999)));
    EXPECT_NE(text("goodsInfo").find("<b>无名铁匠</b>"), std::string::npos) << "tags stay whole";
    EXPECT_FALSE(isShown("useItemBt"));
    tap("sellBt");
    step(0.4);
    look("bag-sell-equip");
    server->clearRequests();
    tap("sellEquipBt");
    // The chosen row is the second one, so the sale names bag id 900 + 1 and a count of 1.
    EXPECT_EQ(sent(10400), "10403 901|1; ");
}
