// The orbs that float over the town's defenders.
#include "battle/FightTest.h"
#include "hud/MainUIWin.h"

using Orbs = FightTest;

TEST_F(Orbs, workForEightSecondsWhenTouched)
{
    enterTown();
    openFight(BattleKind::ExpRaid);
    ASSERT_TRUE(wait([&] { return isOn(); }));
    battle().automatic();
    auto& layer = *Common::gpuStage->roleRender->_roleSprite;
    Node* orb = nullptr;
    ASSERT_TRUE(wait([&] {
        for (HeroClip* foe : battle()._enemyArmyArr) foe->setNowHp(std::min(foe->nowHp(), 1));
        for (const char* name : {"stopy", "attacksli"})
            if (Node* found = layer.child(name)) orb = found;
        return orb != nullptr;
    }));
    bool isFreeze = orb->name() == "stopy";
    int attack = leader()._atk;
    for (HeroClip* foe : battle()._enemyArmyArr) foe->maxHp = 1000000, foe->setNowHp(1000000);
    auto acts = [&] {
        return isFreeze ? !battle()._enemyArmyArr.any([](const HeroClip& foe) { return foe._isCanAction; })
                        : leader()._atk > attack;
    };
    Common::mainUIWin->setVisible(false); // the orb may float below the portraits
    orb->setX(leader()._centerX() + 60);
    step();
    tap(orb);
    EXPECT_FALSE(acts());
    step(0.7);
    settle();
    EXPECT_TRUE(acts());
    step(8.5);
    EXPECT_FALSE(acts());
}
