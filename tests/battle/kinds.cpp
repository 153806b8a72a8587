// A fight of each kind, opened from the town and fought to its end.
#include "battle/Kinds.h"
#include "battle/FightTest.h"
#include "wire/DataSendPack.h"

#include <fmt/format.h>

struct KindCase {
    int kind;
    const char* name;
    const char* asked; ///< the first requests of the fight, each kind once in a row
};

class FightKinds : public FightTest, public testing::WithParamInterface<KindCase>
{
protected:
    /// Some fights take no auto-battle.
    void playByHand()
    {
        for (int i = 0; i < 6000 && Common::battleWin; ++i) {
            if (inFight() && Common::isAllowAction && !Common::isBattleOver && std::abs(approach()) < 120)
                press(i % 12 ? "skillBt1" : "skillBt2");
            step(0.05);
        }
    }
};

TEST_P(FightKinds, isOpenedFoughtAndEnded)
{
    enterTown();
    peer->forget();
    battle::openFight(GetParam().kind);
    ASSERT_TRUE(wait([&] { return inFight(); }));
    step(4);
    look(fmt::format("kind_{}", GetParam().name));
    if (Common::isArena || Common::isGuildBattle)
        playByHand();
    else
        press("automaticBt");
    if (!inStreet() && Common::battleWin) look(fmt::format("stuck_{}", GetParam().name));
    ASSERT_TRUE(wait([&] { return inStreet(); })) << asked();
    EXPECT_EQ(asked().substr(0, 18), GetParam().asked);
    EXPECT_TRUE(asked().ends_with("19002 "));
    EXPECT_EQ(Common::ArenaTimes, 1);
    EXPECT_FALSE(Common::isArena || Common::isStop || Common::isBattleOver);
}

INSTANTIATE_TEST_SUITE_P(, FightKinds,
                         testing::Values(KindCase{BattleKind::Arena, "arena", "10200 10253 19002 "},
                                         KindCase{BattleKind::ArenaTeams, "arenaTeams", "10200 10253 19002 "},
                                         KindCase{BattleKind::ExpRaid, "expRaid", "10200 10253 10257 "},
                                         KindCase{BattleKind::MaterialRaid, "materialRaid", "10200 10253 10257 "},
                                         KindCase{BattleKind::Maze, "maze", "10200 10253 19002 "},
                                         KindCase{BattleKind::GuildChallenge, "guildChallenge", "10200 10256 10253 "},
                                         KindCase{BattleKind::Tower, "tower", "10200 10253 19002 "},
                                         KindCase{BattleKind::TeamRaid, "teamRaid", "10200 10253 10257 "}),
                         [](const auto& info) { return std::string(info.param.name); });

/// Fights that go on after their result was shown.
class FightGoesOn : public FightTest
{
protected:
    struct Report : BaseUI {
        Report() : BaseUI("BattleReport", false) {}
    };
    void SetUp() override
    {
        FightTest::SetUp();
        WindowMaker("BattleReport", [this](const Value& arguments) {
            told = arguments;
            return make<Report>();
        });
    }
    void open(int kind)
    {
        enterTown();
        battle::openFight(kind);
        ASSERT_TRUE(wait([&] { return inFight(); }));
        step(1);
        press("automaticBt");
    }
    Value told;
};

TEST_F(FightGoesOn, onTheNextFloorOfTheTower)
{
    open(BattleKind::Tower);
    ASSERT_TRUE(wait([&] { return bool(Common::battleReportWin); }));
    EXPECT_EQ(told[0].toInt(), 1);
    step(3);
    DataSendPack::SendData(10200, BattleKind::Tower * 100 + 2);
    ASSERT_TRUE(wait([&] { return !Common::battleReportWin && inFight(); }));
    step(2);
    look("tower_2");
    EXPECT_FALSE(battle()._enemyArmyArr.empty());
    ASSERT_TRUE(wait([&] { return bool(Common::battleReportWin); })) << "won once more";
    battle().closeWin();
    Common::battleReportWin.window()->closeWin();
    ASSERT_TRUE(wait([&] { return inStreet(); }));
}

TEST_F(FightGoesOn, whenABeatenTeamRises)
{
    open(BattleKind::MaterialRaid);
    ASSERT_TRUE(wait([&] {
        if (battle()._myHero) leader().setNowHp(1);
        for (HeroClip* army : battle()._myArmyArr) army->_atk = army->_mAtk = 0; // nobody wins without him
        return bool(Common::battleReportWin);
    }));
    EXPECT_EQ(told[0].toInt(), 0);
    step(3);
    battle().reliveSort = 1;
    DataSendPack::SendData(19004);
    ASSERT_TRUE(wait([&] { return !Common::battleReportWin && inFight(); }));
    EXPECT_EQ(leader().nowHp(), leader().maxHp);
    look("risen");
    ASSERT_TRUE(wait([&] { return bool(Common::battleReportWin); }));
    EXPECT_EQ(told[0].toInt(), 1);
}
