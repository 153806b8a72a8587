/*
 * Checks the pure rules of a fight with exact numbers, without a window or a server. FightRules
 * sets up one attacker, one enemy and one hit, and damage() feeds them to damageOf. Some tests
 * change single values between their checks, so later numbers build on earlier lines. The fixture
 * also writes to Common, which is shared, so SetUp sets these values again before each test. The
 * Scroll and Outcome tests need no fixture.
 */
#include "battle/attacks/Damage.h"
#include "battle/phases/Outcome.h"
#include "battle/view/Scroll.h"
#include "data/Common.h"
#include "stage/actors/ActorState.h"
#include "stage/actors/SkillClip.h"

#include <climits>
#include <gtest/gtest.h>

namespace
{

constexpr int kPlayer = 7;

struct FightRules : testing::Test {
    void SetUp() override
    {
        Common::userId = kPlayer;
        Common::forceCrit = 2;
        Common::aiSkillTrend = 30;
        attacker._atk = 200;
        attacker._mAtk = 50;
        attacker._skillObj.Atk = 1.2;
        attacker._roleId = foe._roleId = 1;
        foe._def = foe._mDef = 100;
        hit.MinHit = 50;
    }
    int damage(double factor = 1, Spread spread = {}) { return damageOf(attacker, foe, hit, factor, spread); }

    ActorState attacker, foe;
    SkillObj hit;
};

} // namespace

TEST_F(FightRules, damage)
{
    // 200 * 1.2 + 50 gives an attack of 290, minus a defence of 100: 190. The factor multiplies
    // the attack before the defence is taken off, so 2 gives 580 - 100 = 480.
    EXPECT_EQ(damage(), 190);
    EXPECT_EQ(damage(2), 480);
    EXPECT_EQ(damage(3), 770);
    EXPECT_EQ(comboDamage(30, damage()), 191);

    foe._def = 0;
    EXPECT_EQ(damage(), 289) << "no defence counts as 1";
    foe._defPer = 40;
    EXPECT_EQ(damage(), 250);

    foe._def = 1000000;
    attacker._atk = 100;
    // The defence now exceeds the attack, and a least damage remains: 50, half of _atk. The spread
    // still applies: 50 * 1.09 = 54.5, cut to 54.
    EXPECT_EQ(damage(1, {1, 0.9}), 45);
    EXPECT_EQ(damage(1, {1, 1.09}), 54);
    EXPECT_EQ(damage(2), 80);

    foe._atkType = 2; // a magic enemy defends with magic; a magic attacker also attacks with it
    EXPECT_EQ(damage(), 70);
    attacker._roleId = 4;
    EXPECT_EQ(damage(), 25);
    attacker._mAtk = 2000000000;
    EXPECT_EQ(damage(1, {1, 3}), INT_MAX) << "whatever the server says, a hit never heals";
}

TEST_F(FightRules, partnersHitHarderThanTheirValues)
{
    attacker._userId = kPlayer;
    // 290 * 1.3 - 100 = 277. The leader of the same player doesn't get this bonus.
    EXPECT_EQ(damage(), 277);
    attacker._isLeader = true;
    EXPECT_EQ(damage(), 190);
}

TEST_F(FightRules, criticalHits)
{
    EXPECT_EQ(critFactor(attacker, 0), 1) << "before the value is set";
    attacker._crit = 250;
    attacker._lv = 10;
    EXPECT_DOUBLE_EQ(critChance(attacker), 0.35);
    EXPECT_EQ(critFactor(attacker, 0.34), 2);
    EXPECT_EQ(critFactor(attacker, 0.35), 1);

    Common::forceCrit = 2.6;
    EXPECT_EQ(critFactor(attacker, 0), 2);
    attacker._userId = kPlayer;
    attacker._isLeader = true;
    // Of these attackers only the player's own leader gets the larger forceCrit. A value of 0.5
    // would weaken the hit, so 2 stays.
    EXPECT_EQ(critFactor(attacker, 0), 2.6);
    Common::forceCrit = 0.5;
    EXPECT_EQ(critFactor(attacker, 0), 2);
    attacker._roleId = 501;
    EXPECT_EQ(critFactor(attacker, 0), 1);
}

TEST_F(FightRules, comboBonus)
{
    constexpr int kCases[][2] = {{1, 1000},   {29, 1000},  {30, 1010},  {50, 1030}, {90, 1050},
                                 {149, 1050}, {150, 1080}, {329, 1100}, {330, 1120}};
    for (auto [count, damage] : kCases) EXPECT_EQ(comboDamage(count, 1000), damage) << count;
}

TEST_F(FightRules, hitBoxReachesForwardAndABitBehind)
{
    // The limits are exclusive. Facing right from x 500, the hit reaches from above 480 to below
    // 600; facing left it is mirrored, from above 400 to below 520.
    hit.HitLeft = 20;
    hit.HitRight = 100;
    hit.HitHeight = 80;
    struct {
        int side;
        double x, y;
        bool isHit;
    } cases[] = {{1, 599, 390, true},  {1, 600, 390, false},  {1, 481, 390, true},  {1, 480, 390, false},
                 {-1, 401, 390, true}, {-1, 400, 390, false}, {-1, 519, 390, true}, {-1, 520, 390, false},
                 {1, 550, 311, true},  {1, 550, 310, false}};
    for (const auto& c : cases)
        EXPECT_EQ(inHitBox(hit, c.side, {500, 390}, {c.x, c.y}), c.isHit) << c.side << ' ' << c.x;
}

TEST_F(FightRules, hitsOnSeveralEnemiesPauseLonger)
{
    // The pause grows with the number of foes to the power of 0.3: for 2 it is 70 * 1.23 = 86. In
    // the air it is a tenth, cut to a whole number.
    constexpr int kCases[][3] = {{1, 70, 7}, {2, 86, 8}, {3, 97, 9}, {5, 113, 11}, {10, 139, 13}};
    for (auto [foes, ground, air] : kCases) {
        EXPECT_EQ(hitStop(0.07, foes, false), ground);
        EXPECT_EQ(hitStop(0.07, foes, true), air);
    }
}

TEST(Scroll, followsFasterTheFurtherItIs)
{
    constexpr int kCases[][2] = {{6, 6}, {10, 3}, {120, 18}, {170, 25}, {174, 20}, {200, 20}};
    for (auto [gap, step] : kCases) {
        EXPECT_DOUBLE_EQ(scrollStep(-100, -100 - gap, 1 / 60.0), -100 - step) << gap;
        EXPECT_DOUBLE_EQ(scrollStep(-100, -100 + gap, 1 / 60.0), -100 + step) << gap;
    }
    EXPECT_DOUBLE_EQ(scrollStep(-100.5, -120.25, 1 / 120.0), -102) << "keeps its fraction";
    EXPECT_EQ(scrollStep(0, -30, 0.5), -30);
}

TEST(Scroll, staysOnTheMap)
{
    // The view is 854 px wide: 427 - 600 = -173 puts x 600 in its middle, and 854 - 2000 = -1146
    // is the last place. The map of 700 px below is narrower, so its left edge is kept.
    EXPECT_EQ(scrollInside(scrollTo(600), 0, 2000), -173);
    EXPECT_EQ(scrollInside(scrollTo(100), 0, 2000), 0);
    EXPECT_EQ(scrollInside(scrollTo(1900), 0, 2000), -1146);
    for (double x : {0, 500, 700, 2000}) EXPECT_EQ(scrollInside(scrollTo(x), 300, 1000), -300) << x;
}

TEST(Outcome, whoDecidesAFight)
{
    // A field that is left out keeps its default, so {} is a fight with nobody left to beat.
    const struct {
        const char* what;
        Standing now;
        Outcome outcome;
    } kCases[] = {
        {"a partner falls", {.ownFell = true, .foesLive = true}, Outcome::Open},
        {"the leader falls", {.ownFell = true, .leaderLives = false, .foesLive = true}, Outcome::Lost},
        {"the town falls", {.ownFell = true, .townStands = false, .foesLive = true}, Outcome::Lost},
        {"a foe falls", {.foesLive = true, .wavesLeft = true}, Outcome::Open},
        {"the last one of a wave", {.wavesLeft = true}, Outcome::NextWave},
        {"the last one", {}, Outcome::Won},
        {"team raid, waves left", {.wavesLeft = true, .isTeamRaid = true}, Outcome::Open},
        {"team raid, harder ones left", {.isTeamRaid = true, .lastDifficulty = false}, Outcome::Open},
        {"team raid, done", {.isTeamRaid = true}, Outcome::Won},
    };
    for (const auto& c : kCases) EXPECT_EQ(int(outcomeOf(c.now)), int(c.outcome)) << c.what;
}
