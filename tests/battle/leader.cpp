// Who leads the team in a fight, and whom the player steers.
#include "battle/FightTest.h"
#include "battle/Jobs.h"
#include "data/Team.h"
#include "server/State.h"
#include "windows/heroes/Team.h"

TEST_F(FightTest, onlyTheLeaderIsSteered)
{
    enterTown();
    enterStage();
    for (int role : {HeroClass::Mage, HeroClass::Archer, HeroClass::Warrior}) {
        battle().jobs->partners.changeLeader(role);
        for (bool isAuto : {false, true}) {
            for (const HeroClip* army : battle()._myArmyArr) {
                EXPECT_EQ(army->_isLeader, army->_roleId == role) << army->_roleId;
                EXPECT_EQ(battle().isUserControl(*army), !isAuto && army->_roleId == role) << army->_roleId;
            }
            battle().automatic();
        }
    }
}

/// After the reconnect the server sends the heroes as it knows them, and only then hears of the new leader.
TEST_F(FightTest, aNewLeaderStaysWhenTheConnectionBreaks)
{
    enterTown();
    enterStage();
    server->cut(11601, GameServer::Cut::Before);
    battle().jobs->partners.changeLeader(HeroClass::Mage);
    pass(3);
    EXPECT_EQ(captain(*server)["RoleId"].toInt(), HeroClass::Mage);
    EXPECT_EQ(getLeaderRole()->RoleId, HeroClass::Mage) << "in the HUD";
}

TEST_F(FightTest, aRefusedLeaderOnlyLeadsUntilTheFightEnds)
{
    enterTown();
    int before = getLeaderRole()->RoleId;
    for (const Value& refusal : {Value(-1), Value()}) { // the second one isn't answered
        server->reply(11601, refusal);
        openFight(BattleKind::Invasion);
        ASSERT_TRUE(wait([&] { return inFight(); }));
        battle().jobs->partners.changeLeader(HeroClass::Mage);
        EXPECT_EQ(getLeaderRole()->RoleId, HeroClass::Mage);
        openBattleReportWindow(1, 12);
        ASSERT_TRUE(wait([&] { return inStreet(); }));
        EXPECT_EQ(getLeaderRole()->RoleId, before) << refusal.toText();
    }
}

/// The town that waits for the server's consent closes when the fight comes.
TEST_F(FightTest, aNewLeaderIsConfirmedBeforeTheFight)
{
    enterTown();
    openTeamWindow();
    settle();
    step(0.1);
    server->reply(11601, Value()); // no answer yet
    for (const char* card : {"roleInfoBg1", "roleInfoBg2"}) tap(card);
    settle();
    ASSERT_EQ(timesAsked(11601), 1);
    int before = getLeaderRole()->RoleId;
    openFight(BattleKind::Invasion);
    pass(5);
    push(11601, 0);
    EXPECT_TRUE(wait([&] { return inFight(); }));
    EXPECT_NE(getLeaderRole()->RoleId, before);
}
