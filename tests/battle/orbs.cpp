// The orbs that float over the town's defenders.
#include "battle/FightTest.h"
#include "battle/Jobs.h"

using Orbs = FightTest;

// Runs twice, with the orb in either half of the field, since a control lying there could swallow
// the tap. The first effect ends by its time, the second by a new round.
TEST_F(Orbs, workForEightSecondsOrUntilTheNextRound)
{
    enterTown();
    openFight(BattleKind::ExpRaid);
    ASSERT_TRUE(wait([&] { return isOn(); }));
    battle().automatic();
    RoleRender& field = *Common::gpuStage->roleRender;
    // Orbs come under two names; the result is null if neither is there.
    auto find = [&] {
        Node* orb = field._roleSprite->child("stopy");
        return orb ? orb : field._roleSprite->child("attacksli");
    };
    ASSERT_TRUE(wait([&] {
        // Enemies who fall easily bring the first orb. The minimum leaves those who are already at
        // 0 dead.
        for (HeroClip* foe : battle()._enemyArmyArr) foe->setNowHp(std::min(foe->nowHp(), 1));
        return find();
    }));
    int attack = leader()._atk;
    // From here on nobody may fall, or the round would end by itself.
    for (HeroClip* foe : battle()._enemyArmyArr) foe->maxHp = 1000000, foe->setNowHp(1000000);
    for (double x : {200, 600}) { // the joystick's area covers the left half of the field, the jump area the right one
        if (!find()) battle().jobs->orbs.nextRound(2);
        settle();
        Node* orb = find();
        bool isFreeze = orb->name() == "stopy";
        auto acts = [&] {
            return isFreeze ? !battle()._enemyArmyArr.any([](const HeroClip& foe) { return foe._isCanAction; })
                            : leader()._atk > attack;
        };
        orb->move(x - field.x(), 150); // below the portraits
        tap(orb);
        EXPECT_FALSE(acts());
        step(0.7);
        settle();
        EXPECT_TRUE(acts()) << x;
        x == 200 ? step(8.5) : battle().jobs->orbs.nextRound(1);
        EXPECT_FALSE(acts()) << "it ends with its time, and with the round";
    }
}
