// A dungeon with picked heroes, and the old line-up after it.
#include "adventure/AdventureTest.h"
#include "data/Team.h"
#include "server/State.h"

class PickedTeam : public AdventureTest
{
};

TEST_F(PickedTeam, goesHomeAsTheOldLineup)
{
    enterTown();
    joinGuild(*peer, guilds(*peer)[0]);
    settle();
    Common::userPower = 99999;
    std::string before = IncClass::strByRoleList();
    int life = heroOf(1)->AllMaxHp();
    for (bool isHired : {false, true}) {
        main->openRaidWindow();
        settle();
        step(0.4);
        press("raidBg3");
        press("raidRoom3_1");
        press("employRole1");
        if (isHired) {
            press("mercenaryLabel");
            tap(static_cast<List*>(find("employList"))->row(0));
            settle();
            step(0.4);
        }
        press("fightBt");
        if (isHired) press("enterBt1");
        fightToTheEnd();
        EXPECT_EQ(IncClass::strByRoleList(), before) << isHired;
        EXPECT_EQ(heroOf(1)->AllMaxHp(), life) << isHired;
    }
}
