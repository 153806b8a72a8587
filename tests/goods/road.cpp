// What the player gains and spends in all windows, and that the street, the next login and the next fight know of it.
#include "city/City.h"
#include "city/Jobs.h"
#include "data/RoleObj.h"
#include "goods/GoodsTest.h"
#include "kestor/Jobs.h"
#include "server/State.h"
#include "windows/goods/Alchemy.h"
#include "windows/goods/Fashionshop.h"
#include "windows/goods/VipUpGrade.h"

class GoodsRoad : public GoodsTest
{
protected:
    /// Goes to somebody in the town and talks to him.
    void visit(int place)
    {
        city().jobs->streets.worldJump(place);
        ASSERT_TRUE(wait([&] { return Common::cityWin && city()._myHero && !main->_mask; }));
        step(0.5);
        tap("talkBt");
        settle();
        step(0.5);
    }
    void close(const char* button)
    {
        tap(button);
        step(0.4);
        settle();
    }
    bool isDressed(const std::string& look)
    {
        return Common::gpuStage->roleRender->_resTextureContainer.contains(look);
    }
};

TEST_F(GoodsRoad, everythingThePlayerGainsIsKnownEverywhere)
{
    enterTown();
    RoleObj& captain = *Common::roleInfoList[1];
    auto purses = [&] { return std::pair(Common::gameMoney, Common::money); };

    // The bag: a potion and a VIP card are used, three buns are sold.
    captain.setNowHp(1);
    city().openBag();
    settle();
    step(0.2);
    tapRow(bag(), "Name", "生命药水");
    tap("useItemBt");
    step(0.4);
    tap("roleImg1");
    settle();
    EXPECT_GT(captain.NowHp(), captain.AllMaxHp() / 4);
    tapBeside();
    tapRow(bag(), "Name", "VIP4直升卡");
    tap("useItemBt");
    settle();
    step(0.2);
    ASSERT_TRUE(Common::vipUpGradeWin);
    Common::vipUpGradeWin.window()->closeWin();
    tapRow(bag(), "Name", "肉包子");
    tap("sellBt");
    step(0.4);
    tap("addIcon");
    tap("addIcon");
    auto [gold, crystals] = purses();
    tap("sellItemBt");
    settle();
    EXPECT_EQ(purses(), std::pair(gold + 90, crystals));
    close("closeBt");

    // The shop, then the cauldron, which needs what the shop sells.
    int stones = owned(*server, 41), refined = owned(*server, 42);
    city().openShopWin();
    settle();
    step(0.2);
    EXPECT_TRUE(isShown("specialShop")) << "VIP4 may enter";
    tap("materialBt");
    settle();
    tapRow(list("shopList"), "Id", 11);
    step(0.4);
    tap("buyItemBt");
    settle();
    step(0.4);
    close("closeBt");
    visit(109);
    ASSERT_TRUE(Common::alchemyWin);
    tapRow(list("alchemyList"), "Id", 1);
    tap("alchemyBt");
    settle();
    EXPECT_EQ(owned(*server, 41), stones + 10 - 5);
    EXPECT_EQ(owned(*server, 42), refined + 1);
    close("closeBt");

    // One draw and ten, one spin and ten
    city().openTreasureWin();
    settle();
    for (const char* draw : {"btn_treasureOneTimeBt", "btn_treasureTenTimeBt"}) {
        tap(draw);
        settle();
        step(2.5);
        close("btn_closeGetItemBt");
    }
    close("btn_closeBt");
    city().openMoneyTree();
    settle();
    gold = Common::gameMoney;
    tap("freeBt1");
    settle();
    step(2.5);
    tap("freeBt2");
    settle();
    step(5.5);
    EXPECT_GE(Common::gameMoney, gold + 11 * Value(text("baseMonsy")).toInt()) << "each spin wins that at least";
    tap("pickTenMoneyBt");
    step(0.4);
    close("closeBt");

    // An outfit for the second hero, and one from the wardrobe for the captain
    visit(303);
    ASSERT_TRUE(Common::fashionshopWin);
    step(0.5);
    tap("wearClothesBt");
    settle();
    tap("role2Bt");
    crystals = Common::money;
    tap("wearClothesBt");
    settle();
    EXPECT_EQ(Common::money, crystals - 529);
    EXPECT_EQ(Common::roleInfoList[2]->FashionId, 2);
    tapBeside();
    EXPECT_FALSE(Common::fashionshopWin);
    ASSERT_TRUE(wait([&] { return isDressed("1_2"); }));
    step(0.5);
    look("goods-street");

    // The next login and the next fight
    auto before = purses();
    int vip = Common::vipLv;
    main->jobs->session.switchAcount();
    step(0.2);
    settle();
    enterTown();
    EXPECT_EQ(purses(), before);
    EXPECT_EQ(Common::vipLv, vip);
    EXPECT_EQ(Common::roleInfoList[2]->FashionId, 2);
    EXPECT_TRUE(isDressed("1_2"));
    city().openBag();
    settle();
    step(0.2);
    Value goods = bag().collection()->list();
    EXPECT_EQ(::find(goods, "Name", "肉包子")["Num"].toInt(), 2);
    EXPECT_TRUE(::find(goods, "Name", "VIP4直升卡").isAbsent());
    close("closeBt");
    enterStage();
    EXPECT_TRUE(isDressed("2_2"));
    look("goods-fight");
}
