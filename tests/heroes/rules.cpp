/*
 * Checks the decisions behind the hero windows as plain functions: which box follows a change of
 * an item, when recasting is finished, how remaining time is written and how a skill looks. The
 * input is built as records with the fields that the server would send, so no window or connection
 * is needed. Two of the tests run through tables, and a failure names the row by its index.
 */
#include "data/Game.h"
#include "game/ControllerTest.h"
#include "windows/heroes/role/EquipRankBar.h"
#include "windows/heroes/role/Fashions.h"
#include "windows/heroes/role/Recast.h"
#include "windows/heroes/role/Worn.h"
#include "windows/heroes/skill/SkillRecord.h"

#include <fmt/format.h>

// Rules without a screen.

static Value item(int lv, int most, int better)
{
    return Value::record({{"StrengthenLv", lv}, {"MaxLv", most}, {"AutoEquipId", better}});
}

TEST(HeroRules, aChangedItemDecidesWhichBoxFollows)
{
    using enum role::Next;
    // Level 8 of 8 with a better item leads from strengthening to advancing, but with 0 as the
    // better item to nothing. Recasting and inlaying stay open whatever the level.
    const struct {
        Value item;
        role::OpenBoxes open;
        role::Next next;
    } kCases[] = {
        {item(3, 8, 1112), {.strengthen = true}, Strengthen},
        {item(3, 8, 1112), {.advance = true}, Strengthen}, // it has just become a better one
        {item(3, 8, 1112), {}, Nothing},
        {item(8, 8, 1112), {.strengthen = true}, Advance},
        {item(8, 8, 0), {.strengthen = true}, Nothing}, // there is nothing better
        {item(8, 8, 1112), {.recast = true}, Recast},
        {item(3, 8, 1112), {.recast = true}, Recast},
        {item(8, 8, 1112), {.inlay = true}, Inlay},
    };
    for (const auto& row : kCases)
        EXPECT_EQ(int(role::nextAfter(row.item, row.open)), int(row.next)) << "case " << &row - kCases;
}

TEST(HeroRules, recastingEndsWhenAllLinesAreAtTheirLimit)
{
    auto effect = [](int gained) { return Value::record({{"WashNum", gained}, {"MaxWashNum", 30.7}}); };
    auto isDone = [](Value effects) { return role::isFullyRecast(Value::record({{"EffList", effects}})); };
    // Whole numbers count: 30 is full for a limit of 30.7, 29 isn't. One unfinished line keeps the
    // item unfinished.
    EXPECT_TRUE(isDone(Value::list({effect(30)})));
    EXPECT_FALSE(isDone(Value::list({effect(30), effect(29)})));
}

TEST(HeroRules, lentOutfitsShowTheTimeLeft)
{
    // From an hour up the text gives hours and minutes: 172740 seconds are 47 hours and 59
    // minutes. Below that it gives minutes and seconds, so 3599 becomes 59:59.
    EXPECT_EQ(role::timeLeft(2 * 86400 - 60), "剩余时间:47:59");
    EXPECT_EQ(role::timeLeft(3599), "剩余时间:59:59");
    EXPECT_EQ(role::timeLeft(0), "剩余时间:已到期");
}

TEST(HeroRules, aSkillShowsWhetherItCanBeUpgraded)
{
    constexpr int kGold = 500;
    struct {
        int lv;
        bool isUp;
        int heroLv, needLv, price;
        SkillLook look;
        SkillStep step;
    } constexpr kCases[] = {
        {0, false, 5, 9, 0, {.isDark = true, .badge = SkillLook::None}, {1, 0}},
        {0, false, 9, 9, 0, {.color = SkillLook::kNotReady}, {1, 0}},
        {3, false, 9, 9, 500, {.color = SkillLook::kReady}, {4, 0}},
        {3, false, 9, 9, 501, {.color = SkillLook::kNotReady}, {4, 0}},
        {4, false, 8, 9, 100, {.color = SkillLook::kNotReady}, {5, 1}},
        {5, true, 9, 9, 100, {.badge = SkillLook::Breakthrough}, {5, 0}},
        {5, false, 9, 9, 100, {.color = SkillLook::kReady}, {6, 0}},
        {20, true, 50, 9, 100, {.badge = SkillLook::Breakthrough}, {20, 0}},
        {20, false, 50, 9, 100, {.color = SkillLook::kNotReady}, {20, 0, true}},
    };
    for (const auto& row : kCases) {
        Value skill = Value::record({{"Lv", row.lv},
                                     {"IsUp", row.isUp},
                                     {"NowRoleLv", row.heroLv},
                                     {"NeedLv", row.needLv},
                                     {"NeedGameMoney", row.price}});
        EXPECT_EQ(lookOf(skill, kGold), row.look) << "case " << &row - kCases;
        EXPECT_EQ(nextStep(skill), row.step) << "case " << &row - kCases;
    }
}
