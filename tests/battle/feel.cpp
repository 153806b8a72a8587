// Measures how fights feel; auto-battle plays like a careless player.
#include "battle/FightTest.h"
#include "server/Features.h"

#include <map>

// Plays four fights on auto-battle and holds their length, the leader's losses and the blows that
// foes take within bounds. measure() steps the battle frame by frame and fills seconds, lost and
// foes, which the test reads afterwards. A street other than 0 is pushed by the server; with
// street 0 the fight of the given kind is opened instead.
struct FeelCase {
    const char* name;
    int street, kind;
    bool isBeginner;
    int bosses;
};

class FightFeel : public FightTest, public testing::WithParamInterface<FeelCase>
{
protected:
    struct Foe {
        double came, fell;
        int health, blows;
        bool isBoss;
    };
    /// Counts the hits that each enemy takes, and the share of HP that the leader loses.
    void measure()
    {
        // Healing is not deducted, so lost can exceed 1: with 1000 HP, losing 600, regaining 500
        // and losing 500 again gives 1.1.
        int most = leader().maxHp, health = leader().nowHp(), waves = 0;
        for (; seconds < 300 && inFight() && !battle().isBattleOver(); seconds += 1 / 60.0) {
            step();
            if (server->requests().back().code == 10257) settle();
            waves = timesAsked(10257);
            if (!inFight()) break;
            lost += std::max(health - leader().nowHp(), 0) / double(most);
            health = leader().nowHp();
            for (HeroClip* army : battle()._enemyArmyArr) {
                if (!army->visible()) continue;
                // The wave is part of the key, so an id that comes back in a later wave counts as
                // another enemy. try_emplace() keeps the first entry, and with it the time when
                // the enemy came.
                Foe& foe = foes.try_emplace({waves, army->_id}, Foe{seconds, 0, army->nowHp(), 0, army->_isBoss})
                               .first->second;
                // Counts frames in which HP dropped, so two hits within one frame are one blow.
                if (army->nowHp() < foe.health) ++foe.blows;
                foe.health = army->nowHp();
                if (army->_isDead && !foe.fell) foe.fell = seconds;
            }
        }
    }

    double seconds = 0, lost = 0;
    std::map<std::pair<int, int>, Foe> foes;
};

TEST_P(FightFeel, isNeitherTooShortNorTooHard)
{
    const FeelCase& fight = GetParam();
    if (fight.isBeginner) Settings::set("channelUserId", "somebody new");
    enterTown();
    if (fight.isBeginner) gain(*server, Value::list({server->goods(4002, 1), server->goods(4003, 1)}));
    settle();
    fight.street ? push(10655, fight.street) : openFight(fight.kind);
    ASSERT_TRUE(wait([&] { return inFight(); }));
    battle().automatic();
    measure();
    double blows = 0;
    int soldiers = 0, bosses = 0;
    for (const auto& [id, foe] : foes) {
        if (foe.isBoss) {
            ++bosses;
            // For a boss who still stands fell is 0, so the difference is not positive and this
            // fails.
            EXPECT_GT(foe.fell - foe.came, 25);
            EXPECT_LT(foe.fell - foe.came, fight.street ? 80 : 60) << "the raid's clock";
        } else if (foe.fell) {
            ++soldiers;
            blows += foe.blows;
        }
    }
    EXPECT_EQ(bosses, fight.bosses);
    EXPECT_GT(seconds, fight.isBeginner ? 15 : 25); // the very first fight is short
    EXPECT_LT(seconds, 120);
    EXPECT_LT(lost, 0.8);
    if (!fight.street) return; // the raid has a few guards of all kinds
    // Averages over fallen soldiers: three who took 4, 5 and 6 blows give 5. With none it is 0 /
    // 0, and both checks fail.
    EXPECT_GT(blows / soldiers, 4);
    EXPECT_LT(blows / soldiers, 9);
}

INSTANTIATE_TEST_SUITE_P(, FightFeel,
                         testing::Values(FeelCase{"aBeginnersFirstStreet", 7, 0, true, 0},
                                         FeelCase{"aStreet", 11, 0, false, 0}, FeelCase{"aBoss", 14, 0, false, 1},
                                         FeelCase{"theTeamRaid", 0, BattleKind::TeamRaid, false, 2}),
                         [](const auto& info) { return std::string(info.param.name); });
