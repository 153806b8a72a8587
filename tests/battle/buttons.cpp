// The skill buttons of a stage whose foes do nothing.
#include "battle/BattleFun.h"
#include "battle/FightTest.h"
#include "battle/Jobs.h"
#include "data/RoleObj.h"
#include "data/Team.h"
#include "server/State.h"

class SkillButtons : public FightTest
{
protected:
    static constexpr int kWarrior = 1, kMage = 2, kArcher = 3;

    void SetUp() override
    {
        FightTest::SetUp();
        enterTown();
        enterStage();
        ASSERT_TRUE(wait([&] { return Common::isAllowAction; }));
        battle().jobs->pauses.removeEmeyLister();
        for (HeroClip* foe : battle()._enemyArmyArr) {
            foe->setVisible(true);
            foe->setNowHp(foe->maxHp = 10000000);
        }
    }
    bool stands() { return leader()._actionType == ActionType::Wait; }
    bool lead(int roleId)
    {
        battle().changeLeader(roleId);
        return wait([&] { return leader()._roleId == roleId && stands(); });
    }
    bool isReady(int number)
    {
        MyButton& button = *battle().skillBt(number);
        return button.isEnabled() && button.touchable();
    }
};

TEST_F(SkillButtons, rechargeWithTheirHeroes)
{
    ASSERT_TRUE(lead(kArcher));
    EXPECT_TRUE(isReady(5));
    press("skillBt5");
    ASSERT_TRUE(wait([&] { return stands(); }));
    EXPECT_FALSE(isReady(5));
    step(8);
    ASSERT_TRUE(lead(kWarrior));
    EXPECT_TRUE(isReady(5));
    battle().skillBt(5)->setEnabled(false); // as while he is struck
    ASSERT_TRUE(lead(kArcher));
    EXPECT_FALSE(isReady(5));
    step(0.1);
    step(8);
    ASSERT_TRUE(wait([&] { return stands(); }));
    EXPECT_TRUE(isReady(5)) << "it went on while somebody else led";
    press("skillBt5");
    EXPECT_EQ(leader()._actionType, ActionType::Attack_21);
    ASSERT_TRUE(wait([&] { return stands(); }));
    Ref<HeroClip> archer = &leader();
    battle()._myHero = nullptr;
    BattleFun::clearAllBtnCd();
    battle()._myHero = archer;
    ASSERT_TRUE(lead(kWarrior) && lead(kArcher));
    EXPECT_TRUE(isReady(5));
}

TEST_F(SkillButtons, aimUntilTheyAreReleased)
{
    ASSERT_TRUE(lead(kMage));
    bool hasAimed = false;
    listen(&battle(), "enterFrame", &battle(), [&] { hasAimed |= leader()._actionType == ActionType::Wait2; });
    press("skillBt3", 0.5);
    EXPECT_TRUE(hasAimed);
    EXPECT_EQ(leader()._actionType, ActionType::Attack_21);
    ASSERT_TRUE(wait([&] { return stands(); }));
    EXPECT_FALSE(isReady(3));
    step(8);
    EXPECT_TRUE(isReady(3));

    hasAimed = false;
    heroOf(kMage)->setNowMp(0);
    press("skillBt3", 0.5);
    EXPECT_TRUE(hasAimed && stands()) << "who cannot cast it";
    EXPECT_TRUE(isReady(3)) << "and pays nothing";
}

TEST_F(FightTest, aBlowLeadsOutOfHiding)
{
    addHero(*peer, HeroClass::Assassin, 18);
    for (const Value& hero : peer->player["RoleList"]) {
        bool leads = hero["RoleId"] == HeroClass::Assassin;
        hero.set("Position", int(leads));
        hero.set("IsHead", leads);
    }
    enterTown();
    enterStage();
    ASSERT_TRUE(wait([&] { return Common::isAllowAction; }));
    leader().changeAction(ActionType::Wait2);
    step(0.5);
    ASSERT_EQ(leader().alpha(), 0.5);
    heroOf(HeroClass::Assassin)->setNowMp(0);
    press("skillBt1");
    EXPECT_EQ(leader()._actionType, ActionType::Attack_3);
    EXPECT_EQ(leader().alpha(), 1);
}
