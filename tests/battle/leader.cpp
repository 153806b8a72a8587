// Who leads the team in a fight, and whom the player steers.
#include "battle/FightTest.h"
#include "battle/Jobs.h"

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
