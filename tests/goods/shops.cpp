/*
 * Tests the places where the player spends: the shop and its shelves, the cauldron, the outfits
 * and the VIP window. Each test opens one window in the town, taps its way through a purchase and
 * compares the requests, the message and what the window shows afterwards. The server's answers
 * are often replaced or delayed to reach refusals, repeated taps and answers that come too late.
 * Stock and materials are changed on the server itself, so that the window has to learn of them by
 * asking or by being told.
 */
#include "data/Format.h"
#include "data/GoodsSort.h"
#include "data/Inter.h"
#include "goods/GoodsTest.h"
#include "server/State.h"
#include "windows/goals/Guide.h"
#include "windows/goods/Alchemy.h"
#include "windows/goods/Fashionshop.h"
#include "windows/goods/Shop.h"
#include "windows/goods/Treasure.h"
#include "windows/goods/Vip.h"
#include "windows/goods/VipUpGrade.h"

#include <fmt/format.h>

// The client checks just the price of a single piece and leaves the rest to the server, whose
// refusal here is -2.
TEST_F(GoodsTest, thePriceOfOnePieceIsNeededWhateverIsTyped)
{
    enterTown();
    openEquipShopWindow();
    settle();
    step(0.2);
    look("shop");
    // Article 1 costs 60 gold and article 5 costs 15 crystals. 59 gold, or 14 crystals beside
    // plenty of gold, send nothing and open the guide. 60 gold are enough to ask for 5 pieces. An
    // empty field is sent as 0, and a number too long for an int as 2147483647.
    const struct {
        int article, gold, crystals;
        const char *typed, *sent;
    } kCases[] = {
        {1, 59, 0, "1", ""},                                           // not enough gold: shows how to get some
        {5, 9999, 14, "1", ""},        {1, 60, 0, "5", "10803 1|5; "}, // the server decides
        {5, 0, 15, "", "10803 5|0; "}, {1, 60, 0, "99999999999999999999", "10803 1|2147483647; "},
    };
    server->reply(10803, -2);
    for (const auto& c : kCases) {
        SCOPED_TRACE(c.typed);
        Common::gameMoney = c.gold;
        Common::money = c.crystals;
        tapRow(list("shopList"), "Id", c.article);
        step(0.4);
        server->clearRequests();
        static_cast<TextInput*>(find("buyNum"))->setText(c.typed);
        find("buyNum")->dispatch("change");
        // The button is looked up once, before the box begins to close, because the later presses
        // are meant for a box that is on its way out.
        Node* buy = find("buyItemBt");
        for (int press = 0; press < 3; ++press, step(0.1)) tap(buy);
        EXPECT_EQ(sent(10800), c.sent) << "quick taps buy nothing else";
        if (*c.sent) EXPECT_EQ(toast(), selectLanguage("10803_-2"));
        // The guide opens in just those cases where nothing was sent. It is closed again so that
        // the next article can be tapped.
        EXPECT_EQ(bool(Common::guideWin), !*c.sent);
        if (Common::guideWin) {
            Common::guideWin.window()->closeWin();
            tapBeside();
        }
        step(0.4);
        EXPECT_FALSE(isShown("itemInfoBox"));
    }
}

TEST_F(GoodsTest, onASlowConnectionArticlesCanBeBoughtAgainButNotOutfits)
{
    enterTown();
    openEquipShopWindow();
    settle();
    // With both purchases left unanswered, the test sees what the window lets through while it
    // waits.
    for (int code : {10803, 12801}) server->reply(code, Value()); // no answer yet
    server->clearRequests();
    for (int times = 0; times < 2; ++times) {
        tapRow(list("shopList"), "Id", 1);
        step(0.4);
        tap("buyItemBt");
        step(0.4);
        // A second tap at the same place falls on a box that is closing or gone, so each round
        // adds a single request.
        tapAgain();
        step(0.4);
        EXPECT_FALSE(isShown("itemInfoBox"));
    }
    EXPECT_EQ(sent(10800), "10803 1|1; 10803 1|1; ");
    Common::equipShopWin.window()->closeWin();

    openFashionShopWindow();
    settle();
    server->clearRequests();
    // The first outfit is still waiting for its answer, so the second tap shows the message
    // instead of sending 12801 again.
    for (const char* role : {"role2Bt", "role3Bt"}) {
        tap(role);
        tap("wearClothesBt");
    }
    EXPECT_EQ(sent(12800), "12801 3; ");
    EXPECT_EQ(toast(), Inter::FashionShop_WaitServerBack);
}

TEST_F(GoodsTest, shelvesAreEmptiedAndRestocked)
{
    enterTown();
    change(*server, {{"VipLv", 6}});
    settle();
    // The new level opens a window of its own, which would lie over the shop.
    Common::vipUpGradeWin.window()->closeWin();
    openEquipShopWindow(15);
    settle();
    step(0.2);
    look("shop-black-market");
    for (const Value& article : list("shopList").collection()->list())
        EXPECT_NE(article["GoodsSortId"].toInt(), GoodsSort::Equip) << "has no purchase box";
    tap("materialBt");
    settle();
    int gold = Common::gameMoney;
    tapRow(list("shopList"), "Id", 11);
    step(0.4);
    // One press up and one down must leave the amount as it was. The purchase then costs 1200 gold
    // and takes the whole stock, from 10 to 0.
    tap("plusBt");
    tap("subtraction1");
    look("shop-buy");
    tap("buyItemBt");
    settle();
    step(0.4);
    look("shop-bought");
    EXPECT_EQ(Common::gameMoney, gold - 1200);
    Value shelf = list("shopList").collection()->list();
    EXPECT_EQ(::find(shelf, "Id", 11)["Num"].toInt(), 0);
    Shop& shop = *static_cast<Shop*>(Common::equipShopWin.window());
    // The answer to a refresh decides what follows: -2 shows its message and asks nothing, 20
    // opens a question, and 0 after the player agrees means that the shelf is read again.
    server->reply(10806, -2);
    shop.refreshShop();
    settle();
    EXPECT_EQ(toast(), selectLanguage("10806_-2"));
    EXPECT_FALSE(isShown("enterBt1"));
    server->reply(10806, 20);
    shop.refreshShop();
    settle();
    server->reply(10806, 0);
    // Forgets what was sold on this shelf today, so that reading it again finds all 10 pieces.
    today(*server)["Sold"].set("2", Value::list());
    tap("enterBt1");
    settle();
    auto isFull = [&] { return ::find(list("shopList").collection()->list(), "Id", 11)["Num"].toInt() == 10; };
    EXPECT_TRUE(isFull());
    // This list comes without belonging to the shelf on the screen. If the window took it, the
    // articles shown would vanish.
    push(10800, Value::record({{"GoodsList", Value::list()}}));
    EXPECT_TRUE(isFull()) << "it was another shelf";
}

TEST_F(GoodsTest, aNewVipLevelOpensItsShelfInTheOpenShop)
{
    enterTown();
    openEquipShopWindow();
    settle();
    // Leaves the first shelf, so that a shop which starts over at the new level would be noticed:
    // article 11 would be missing.
    tap("materialBt");
    settle();
    EXPECT_FALSE(isShown("balckShopBt"));
    change(*server, {{"VipLv", 6}});
    settle();
    EXPECT_TRUE(isShown("balckShopBt"));
    EXPECT_FALSE(::find(list("shopList").collection()->list(), "Id", 11).isAbsent()) << "the chosen shelf stays";
}

TEST_F(GoodsTest, whatCanBeBoughtAgainIsNotMarkedAsSold)
{
    constexpr int kPotion = 28;
    enterTown();
    // Turns an ordinary potion into article 1 at 60 gold and makes it the only one on the shelf.
    // Answer 1 to the purchase must leave its Num at 1, whereas the sold out article in the test
    // above ends at 0.
    Value potion = server->goods(kPotion);
    potion.merge(Value::record({{"Id", 1}, {"GameMoney", 60}}));
    server->reply(10800, Value::record({{"GoodsList", Value::list({potion})}}));
    server->reply(10803, 1);
    openEquipShopWindow();
    settle();
    tapRow(list("shopList"), "Id", 1);
    step(0.4);
    tap("buyItemBt");
    settle();
    EXPECT_EQ((*list("shopList").collection())[0]["Num"].toInt(), 1);
}

TEST_F(GoodsTest, aShelfIsFoundWhicheverOthersThePlayerHas)
{
    enterTown();
    // The kinds that the player has, and what is asked then. Shelf 4 is requested wherever it
    // stands in the list, so the window may not take the position for the kind. Without a 4 the
    // request falls back to shelf 0.
    const std::pair<Value, const char*> cases[] = {{Value::list({1, 2, 4}), "10805; 10800 4; "},
                                                   {Value::list({4, 1}), "10805; 10800 4; "},
                                                   {Value::list({1, 2}), "10805; 10800 0; "}};
    for (const auto& [kinds, asked] : cases) {
        server->reply(10805, kinds);
        server->clearRequests();
        openEquipShopWindow(GoodsSort::BlackMarket);
        settle();
        EXPECT_EQ(sent(10800), asked);
        Common::equipShopWin.window()->closeWin();
    }
}

TEST_F(GoodsTest, theCauldronMakesWhatItHasMaterialsFor)
{
    enterTown();
    openCookWindow();
    settle();
    step(0.2);
    look("alchemy");
    List& recipes = list("alchemyList");
    // How often a recipe can still be made according to the list on the screen. The recipe is
    // looked up by its Id each time, since the records may be replaced.
    auto left = [&](int id) { return ::find(recipes.collection()->list(), "Id", id)["Num"].toInt(); };
    int times = left(1);
    tapRow(recipes, "Id", 1);
    server->clearRequests();
    tap("alchemyBt");
    settle();
    step(0.3);
    look("alchemy-made");
    EXPECT_EQ(left(1), times - 1);
    // The number after the bar is 0 when materials are used and 1 when crystals pay for what is
    // missing. The recipe is read again after each success.
    EXPECT_EQ(sent(11000), "11002 1|0; 11001 1; ");
    server->reply(11002, -4);
    tap("alchemyBt");
    settle();
    EXPECT_EQ(toast(), selectLanguage("11002_-4"));
    EXPECT_EQ(left(1), times - 1);
    EXPECT_TRUE(isEnabled("alchemyBt"));

    // The answer about the materials takes 400 ms, so the first tap on the button comes too early
    // and must send nothing. Once it is there, the same tap asks whether to pay.
    server->delay(400ms);
    server->clearRequests();
    tapRow(recipes, "Id", 2); // a material is missing
    tap("alchemyBt");
    step(1);
    server->delay(0ms);
    EXPECT_EQ(sent(11000), "11001 2; ") << "whether there is enough isn't known yet";
    tap("alchemyBt");
    step(0.4);
    look("alchemy-pay");
    server->clearRequests();
    tap("payStoneAlchemy");
    settle();
    EXPECT_EQ(sent(11000), "11002 2|1; 11001 2; ");
    step(0.4);
    // Without this right the button leads to the box about VIP instead of the one for paying.
    Common::vipIsAllowBuyAlchemy = false;
    tap("alchemyBt");
    step(0.4);
    look("alchemy-vip");
    tap("closeVipBox");
    step(0.4);
    tap("alchemyMaterialBox1");
    step(0.4);
    look("alchemy-source");
    EXPECT_TRUE(isShown("gotoMapAlchemyBt"));
}

TEST_F(GoodsTest, theCauldronCountsNothingAsThereThatTheServerLeavesOut)
{
    enterTown();
    // A material that the player doesn't have then arrives without its number, which must read as
    // 0 and not as what the last recipe had.
    server->habits = Habits("lean"); // leaves out what is 0
    openCookWindow();
    settle();
    step(0.2);
    tapRow(list("alchemyList"), "Id", 2);
    EXPECT_EQ(text("alchemyMaterialNum2"), "0/1");
}

TEST_F(GoodsTest, theCauldronHasWhatWasFoundOnTheMap)
{
    enterTown();
    openCookWindow();
    settle();
    step(0.2);
    tapRow(list("alchemyList"), "Id", 1);
    tap("alchemyMaterialBox1");
    step(0.4);
    tap("gotoMapAlchemyBt");
    settle();
    ASSERT_TRUE(Common::bigMapWin);
    int had = owned(*server, 41);
    // Adds the material on the server while the map lies over the cauldron. Closing the map has to
    // bring the new number, or the player would see the old one.
    gain(*server, server->goods(41));
    Common::bigMapWin.window()->closeWin();
    step(0.1);
    settle();
    EXPECT_TRUE(text("alchemyMaterialNum1").starts_with(std::to_string(had + 1))) << text("alchemyMaterialNum1");
}

TEST_F(GoodsTest, theCauldronShowsOnlyWhatItHasMade)
{
    enterTown();
    openCookWindow();
    settle();
    step(0.2);
    server->reply(11001, Value()); // no answer yet
    tap("alchemyBt");
    settle();
    const Container& window = *Common::alchemyWin.window();
    int before = window.count();
    // Another recipe is chosen while the first is being made. The two lists that arrive then must
    // not show a finished product, which would add a child to the window.
    tap(list("alchemyList").row(1));
    for (int answer = 0; answer < 2; ++answer) push(11001, Value::list());
    EXPECT_EQ(window.count(), before);
}

TEST_F(GoodsTest, theCauldronCountsInAListThatWasReadAgainMeanwhile)
{
    enterTown();
    openCookWindow();
    settle();
    step(0.3);
    List& recipes = list("alchemyList");
    tapRow(recipes, "Id", 1);
    settle();
    Value again = Value::list();
    // Copies the records, so that a count taken down in the old list wouldn't show up in the new
    // one and hide the mistake.
    for (const Value& recipe : recipes.collection()->list()) again.push(recipe.copy());
    int chosen = recipes.selectedIndex(), left = again[chosen]["Num"].toInt();
    server->delay(300ms);
    tap("alchemyBt");
    step(0.1);
    // Swaps the list 0.1 seconds after the tap, while the answer still needs 300 ms. The count
    // must go down in the records that are shown now, not in those from the time of the tap.
    recipes.setItems(again);
    step(1);
    settle();
    EXPECT_EQ((*recipes.collection())[chosen]["Num"].toInt(), left - 1);
}

TEST_F(GoodsTest, outfitsAreBoughtWornOrWonElsewhere)
{
    enterTown();
    openFashionShopWindow();
    settle();
    step(0.3);
    look("outfits");
    server->clearRequests();
    tap("wearClothesBt"); // already owned
    settle();
    // Wearing an owned outfit must be the first request of its block. Others may follow it.
    EXPECT_EQ(sent(10100).find("10152 11|12; "), 0);
    EXPECT_EQ(Common::roleInfoList[1]->FashionId, 2);

    tap("role2Bt");
    step(0.3);
    look("outfits-for-crystals");
    server->reply(12801, -2);
    tap("wearClothesBt");
    settle();
    EXPECT_EQ(toast(), selectLanguage("12801_-2"));
    EXPECT_TRUE(isShown("noBuy1"));

    tap("role5Bt"); // the player has nobody of that class
    // Nobody can wear this outfit, but the button still leads on: after the question the hunt
    // opens and the outfits close.
    tap("buyClothes");
    settle();
    tap("enterBt1");
    settle();
    EXPECT_TRUE(Common::treasureWin);
    EXPECT_FALSE(Common::fashionshopWin);
}

TEST_F(GoodsTest, aGiftsCaptionIsOnTheButtonOfItsOutfit)
{
    server->reply(12800, Value::list({Value::record({{"CityShopId", 1}, {"GoodsId", 12}, {"From", 2}}),
                                      Value::record({{"CityShopId", 3}, {"GoodsId", 22}, {"From", 1}})}));
    enterTown();
    openFashionShopWindow();
    settle();
    step(0.3);
    EXPECT_EQ(find("noBuy3")->x(), find("wearClothesBt")->x());
    // Going to another hero and back puts the gift on the right, and its caption has to move
    // along. If it stayed, it would lie on the button of the other outfit.
    for (const char* role : {"role2Bt", "role1Bt"}) tap(role); // a single outfit changes sides each time
    EXPECT_EQ(find("noBuy3")->x(), find("buyClothes")->x());
    EXPECT_TRUE(isShown("noBuy1")) << "the outfit on the left still has its own";
}

TEST_F(GoodsTest, outfitsForCrystalsShowTheirPriceOnBothSides)
{
    // The left outfit has another source and a price of 0, the right one costs 588. Each side has
    // its own price label, so the right one must appear even though the left one is hidden.
    server->reply(12800,
                  Value::list({Value::record({{"CityShopId", 1}, {"GoodsId", 12}, {"From", 3}, {"Money", 0}}),
                               Value::record({{"CityShopId", 2}, {"GoodsId", 13}, {"From", 1}, {"Money", 588}})}));
    enterTown();
    openFashionShopWindow();
    settle();
    step(0.3);
    look("outfit-for-crystals-on-the-right");
    EXPECT_EQ(text("costGameMoney2"), "588");
    EXPECT_FALSE(isShown("costGameMoney")) << "that one comes from a treasure hunt";
}

TEST_F(GoodsTest, theVipWindowShowsWhatEachLevelAllows)
{
    enterTown();
    openVipWindow(false);
    settle();
    step(0.3);
    look("vip");
    // 260 of 1000 points leave 740 to pay, and the bar of 307 is filled to 26 percent, about 79.8.
    EXPECT_EQ(text("lbl_vipExp"), "260/1000");
    EXPECT_EQ(text("lbl_vipNeedMoney"), "740");
    EXPECT_NEAR(find("progress_vipexp")->width(), 307 * 0.26, 0.01);
    tap("btn_lookVipPowerBt");
    step(0.1);
    look("vip-page");
    Vip& vip = *static_cast<Vip*>(Common::vipWin.window());
    // Each tap goes one level down. Below 1 it goes round to 13, the highest.
    for (int page : {2, 1, 13}) {
        tap("btn_nowVipListBt");
        EXPECT_EQ(vip.nowVIPInfoLv(), page);
    }
    push(20000, Value::record({{"vipLv", 13}}));
    step(0.2);
    look("vip-up");
    EXPECT_TRUE(Common::vipUpGradeWin);
    // The same level arrives twice. A single tap on the close button must be enough, so the second
    // message may not open the window again.
    push(20000, Value::record({{"vipLv", 13}}));
    tap("closeBt");
    EXPECT_FALSE(Common::vipUpGradeWin);
    step(0.1);
    // At level 13 there is nothing left to reach, so the box with the missing amount gives way to
    // the one for the full level.
    EXPECT_TRUE(isShown("container_fullVipBox"));
    EXPECT_FALSE(isShown("container_needMoneyBox"));
}
