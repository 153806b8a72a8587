#include "city/TownTest.h"

/// Windows of a handful of controls.
class SmallGoals : public TownTest
{
protected:
    std::string text(const char* label) { return static_cast<Label*>(find(label))->text(); }
};

TEST_F(SmallGoals, noticesAreReadOneByOne)
{
    enterTown();
    main->openNewssignWindow();
    settle();
    step(0.1);
    look("notices");
    auto& list = *static_cast<List*>(find("newsList"));
    ASSERT_GE(list.collection()->size(), 2);
    EXPECT_EQ(text("newsTitle"), (*list.collection())[0]["StrTitle"].toText());
    tap(list.row(1));
    EXPECT_EQ(text("newsTitle"), (*list.collection())[1]["StrTitle"].toText());
    tap("iknowBt");
    EXPECT_FALSE(Common::newssignWin);
}

TEST_F(SmallGoals, staminaIsBoughtForCrystals)
{
    enterTown();
    int crystals = Common::money, bought = Common::buyPHNum, stamina = Common::nowPH;
    main->openPhysicalWindow();
    settle();
    step(0.1);
    look("stamina");
    EXPECT_EQ(text("lbl_rest_BuyFatigueNum"), std::to_string(Common::maxBuyPHNum - bought));
    tap("btn_addFatigueBt");
    settle();
    EXPECT_FALSE(Common::physicalWin);
    EXPECT_EQ(Common::money, crystals - Common::buyPHNeedMoney);
    EXPECT_EQ(Common::buyPHNum, bought + 1);
    EXPECT_GT(Common::nowPH, stamina);
}
