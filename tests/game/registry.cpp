/*
 * Checks how outside values reach the game's state: Common by name through writeCommon, a role's
 * fields by key through store or by its setters, and a callback through apply. Common is global,
 * so whatever one case writes there stays for the next. The role case therefore sets perHp to 0
 * and ArenaTimes to 1 when it has finished with them.
 */
#include "data/Common.h"
#include "data/EliteLimitType.h"
#include "data/Members.h"
#include "data/Records.h"
#include "data/RoleObj.h"

#include <climits>
#include <gtest/gtest.h>

TEST(Common, storesKnownValuesFromTheServerAndSkipsOthers)
{
    struct Case {
        const char* name;
        Value value;
        bool stored;
    };
    // The order matters: money takes 120, then the text "130", and must still be 130 after "many"
    // and a list are refused.
    const Case cases[] = {
        {"money", 120, true},       {"money", "130", true},
        {"money", "many", false},   {"money", Value::list(), false},
        {"gameMain", 1, false},     {"bagWin", Value(), false},
        {"nothing", 5, false},      {"forceCrit", 150, true},
        {"isVipForever", 1, true},  {"userName", "张三", true},
        {"buttonList", 7, false},   {"aiAtkTrend", 9, true},
        {"aiSkillTrend", 10, true}, {"Fps", 1, false},
        {"userLv", 12, true},       {"activityList", Value::list({1}), true},
        {"ArenaTimes", 0, false},   {"nowBatter", 2'000'000'000, false}, // a fight divides by it, and counts up to it
    };
    for (const Case& c : cases) EXPECT_EQ(writeCommon(c.name, c.value), c.stored) << c.name;
    EXPECT_EQ(Common::money, 130);
    EXPECT_EQ(Common::forceCrit, 150);
    EXPECT_TRUE(Common::isVipForever);
    EXPECT_EQ(Common::userName, "张三");
    // The number 12 arrives, but the field holds text.
    EXPECT_EQ(Common::userLv, "12");
    EXPECT_EQ(Common::aiSkillTrend, 10);
    EXPECT_TRUE(Common::buttonList.isList());
}

TEST(RoleObj, keepsCurrentValuesWithinTheirLimits)
{
    auto role = make<RoleObj>();
    role->setNowHp(77);
    EXPECT_EQ(role->NowHp(), 77) << "no maximum yet";
    role->MaxHp = 1000;
    role->setNowHp(1500);
    EXPECT_EQ(role->NowHp(), 1000);
    role->setNowHp(-5);
    EXPECT_EQ(role->NowHp(), 0);
    role->setNowExp(-3);
    EXPECT_EQ(role->NowExp(), -3);

    // The limit is a share of the maximum: 0.5 * 1000 = 500, so 800 is cut and 499 fits.
    Common::eliteLimits.perHp = 0.5;
    role->setNowHp(800);
    EXPECT_EQ(role->NowHp(), 500);
    role->setNowHp(499);
    EXPECT_EQ(role->NowHp(), 499);
    Common::eliteLimits.perHp = 0;

    Common::ArenaTimes = 2;
    role->EquipHp = 200;
    // (1000 + 200) * 2 = 2400. Trying on 300 instead of 200 gives 2400 - 200 + 300 = 2500; the
    // exchange isn't doubled.
    EXPECT_EQ(role->AllMaxHp(), 2400);
    EXPECT_EQ(role->getNewEquipAbilityByEffId(4, 300), 2500);
    EXPECT_EQ(role->getAbilityByEffId(8), 0);
    EXPECT_EQ(role->getNewEquipAbilityByEffId(8, 6), 6);
    Common::ArenaTimes = 1;
    role->EquipHp = role->MaxHp = INT_MAX;
    EXPECT_EQ(role->AllMaxHp(), INT_MAX) << "extreme numbers don't overflow";
}

TEST(RoleObj, storesCurrentValuesLastAndSkipsUnknownKeys)
{
    auto role = make<RoleObj>();
    role->MaxHp = 100;
    // NowHp stands before MaxHp here. Stored in this order, 900 would be cut to the old maximum of
    // 100.
    role->store(Value::record({{"NowHp", 900},
                               {"Nonsense", 1},
                               {"Atk", Value::list()},
                               {"MaxHp", 1000},
                               {"Lv", 12.9},
                               {"IsHead", 1},
                               {"BuffList", Value::list({5})},
                               {"Name", "巡"}}));
    EXPECT_EQ(role->NowHp(), 900);
    EXPECT_EQ(role->Lv, 12);
    EXPECT_TRUE(role->IsHead);
    EXPECT_EQ(role->BuffList.size(), 1);
    EXPECT_EQ(role->Name, "巡");
    EXPECT_EQ(role->Atk, 0);
}

TEST(CallBackObject, passesTheBoundArgumentsFirst)
{
    std::string heard;
    auto call = make<CallBackObject>([&](const Value& args) { heard = args.join(","); }, Value::list({1, 2}));
    call->apply({3});
    call->apply({4});
    // The 3 of the first call must not stay among the bound arguments, or this would be "1,2,3,4".
    EXPECT_EQ(heard, "1,2,4");
    make<CallBackObject>()->apply({3});
}
