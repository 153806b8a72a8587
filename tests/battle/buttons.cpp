// The skill buttons while the lead passes from one hero to another.
#include "battle/FightTest.h"

TEST_F(FightTest, rechargesBelongToTheirHeroes)
{
    constexpr int kWarrior = 1, kArcher = 3;
    enterTown();
    enterStage();
    MyButton& last = *battle().skillBt(5);
    auto lead = [&](int roleId) {
        for (HeroClip* army : battle()._enemyArmyArr) army->setNowHp(army->maxHp = 10000000);
        battle().changeLeader(roleId);
        return wait([&] { return leader()._roleId == roleId && leader()._actionType == ActionType::Wait; });
    };
    auto isReady = [&] {
        Node* cover = last.child("skillBt5black");
        return last.isEnabled() && last.touchable() && !(cover && cover->visible());
    };
    ASSERT_TRUE(wait([&] { return Common::isAllowAction; }));
    ASSERT_TRUE(lead(kArcher));
    EXPECT_TRUE(isReady());
    press("skillBt5");
    ASSERT_TRUE(wait([&] { return leader()._actionType == ActionType::Wait; }));
    EXPECT_FALSE(isReady());
    ASSERT_TRUE(lead(kWarrior));
    EXPECT_TRUE(isReady());
    step(16);
    last.setEnabled(false); // as while he is struck
    ASSERT_TRUE(lead(kArcher));
    EXPECT_TRUE(isReady());
}
