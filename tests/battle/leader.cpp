// Who leads the team in a fight, and whom the player steers.
#include "battle/FightTest.h"
#include "battle/Jobs.h"
#include "data/Team.h"
#include "server/State.h"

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
