/*
 * Takes a new account from its first entry into the town to level nine or more: a talk task brings
 * the second hero, experience brings the dungeon button, and at the end the client's attack and HP
 * are held against the server's sums.
 */
#include "TownTest.h"

#include "data/RoleObj.h"
#include "data/Rules.h"
#include "data/Team.h"
#include "server/State.h"

/// A new account has one hero and the first buttons; the main line brings the others.
TEST_F(TownTest, aNewAccountStartsSmallAndGrows)
{
    Settings::set("channelUserId", "somebody new");
    server->play("somebody new");
    server->player.set("Step", 0); // without a guide
    enterTown();
    look("beginner");
    EXPECT_EQ(getHighestLv()["Lv"].toInt(), 1);
    EXPECT_FALSE(Common::roleInfoList[2]);
    EXPECT_FALSE(isHaveButton(9)) << "no dungeons yet";
    // Kept from the time with one hero, so the rise is proven without a fixed number.
    int power = Common::userPower;

    recordDeed(*server, TaskSort::ID_2_Talk, 304);
    settle();
    step(1);
    look("a partner joins");
    ASSERT_TRUE(Common::roleInfoList[2]);
    EXPECT_EQ(Common::roleInfoList[2]->Position, 2);
    EXPECT_EQ(Common::roleInfoList[2]->NowHp(), Common::roleInfoList[2]->AllMaxHp()) << "with full HP";
    EXPECT_GT(Common::userPower, power);
    gainExp(*server, 12000);
    settle();
    step(3);
    look("risen");
    EXPECT_GT(Common::roleInfoList[1]->Lv, 8);
    EXPECT_TRUE(isHaveButton(9));
    EXPECT_EQ(Common::roleInfoList[1]->AllAtk(), total(*server, captain(*server), "Atk"));
    EXPECT_EQ(Common::roleInfoList[1]->AllMaxHp(), total(*server, captain(*server), "Hp"));
}
