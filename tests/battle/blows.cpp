// What hits, skills and projectiles do to their targets, in a real fight.
#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "city/TownTest.h"
#include "data/RoleObj.h"
#include "platform/time/FrameClock.h"
#include "stage/actors/ArrowClip.h"
#include "stage/actors/HeroClip.h"

// A street fight in which only the hero acts. He stands at 400 facing right, one foe is 60 ahead
// of him at 460, and the other foes wait at 1200, where a test can fetch them.
class Blows : public TownTest
{
protected:
    void SetUp() override
    {
        TownTest::SetUp();
        enterTown();
        server->push(10655, 7);
        // The battle window can exist before its hero does, and the mask may still cover the
        // screen, so all three conditions are needed before the fighters are touched.
        ASSERT_TRUE(wait([&] { return Common::battleWin && battle()._myHero && !main->_mask; }));
        hero = battle()._myHero.get();
        for (HeroClip* army : battle()._allArmyArr)
            if (army != hero) army->_roleSpeed = 0.001, army->_atkArea = 0; // the others neither walk nor attack
        // Health of 100000 lets the foes outlast the blows of a test and gives loss() a fixed
        // number to subtract from.
        for (HeroClip* foe : battle()._enemyArmyArr) {
            foe->setVisible(true);
            foe->setCenterX(1200);
            foe->maxHp = 100000;
            foe->setNowHp(100000);
        }
        foe = battle()._enemyArmyArr.first();
        stand(400);
        foe->setCenterX(460);
    }
    Battle& battle() { return *Common::battleWin.get(); }
    void stand(int x)
    {
        hero->face(1);
        hero->setCenterX(x);
    }
    // Only meaningful for enemies, because SetUp gives nobody else 100000 health.
    int loss(const HeroClip* army) { return 100000 - army->nowHp(); }
    /// Waits until the hero stands again.
    void endAction()
    {
        // The limit of 600 steps keeps a hero who is stuck in an action from hanging the test.
        for (int i = 0; i < 600 && hero->_actionType != 1; ++i) step();
    }

    HeroClip *hero = nullptr, *foe = nullptr;
};

TEST_F(Blows, hurtAtOnceAndPushAway)
{
    double before = foe->foot().x;
    tap("skillBt1");
    step(0.1);
    EXPECT_GT(loss(foe), 0) << "a tenth of a second after the press";
    EXPECT_EQ(foe->_actionType, ActionType::Stand);
    ASSERT_TRUE(foe->selectObj(hero));
    // The foe keeps an entry for each attacker he knows; after the first blow its hate must equal
    // the damage taken.
    EXPECT_EQ(foe->selectObj(hero)->_hate, loss(foe));
    endAction();
    EXPECT_GT(foe->foot().x, before + 10);

    // A sword wave passes through everybody and hits each one twice.
    HeroClip* last = battle()._enemyArmyArr.last();
    last->setCenterX(700);
    stand(400);
    hero->setNowMp(hero->maxMp);
    int hits = 0;
    // Counts the steps in which health fell, not the damage. The attack starts inside the loop,
    // after the first reading of hp, so an immediate hit would count too.
    for (int hp = last->nowHp(), i = 0; i < 180; ++i) {
        if (i == 0) hero->changeAction(ActionType::Attack_27);
        step();
        hits += last->nowHp() < hp;
        hp = last->nowHp();
    }
    EXPECT_EQ(hits, 2);
    EXPECT_TRUE(battle()._arrowArr.empty());
}

/// A fighter's own blow may hit in the frame in which he dies.
TEST_F(Blows, whoStrikesAsHeDiesStillFalls)
{
    auto foes = battle()._enemyArmyArr.size();
    // No step lies between the killing and the foe's own blow, so he strikes while his death is
    // under way. His reach of 200 covers the hero 60 away. The blow must not cancel the death: he
    // still has to leave the enemy list.
    battle().jobs->deaths.killArmy(hero, foe);
    foe->_skillObj = {.HitHeight = 400, .HitLeft = 200, .HitRight = 200};
    battle().attackAction(foe);
    EXPECT_TRUE(wait([&] { return battle()._enemyArmyArr.size() < foes; }));
}

TEST_F(Blows, anAimedShotHitsNobodyElse)
{
    HeroClip* last = battle()._enemyArmyArr.last();
    last->setCenterX(700);
    hero->setNowMp(hero->maxMp);
    hero->changeAction(ActionType::Attack_27);
    ASSERT_TRUE(wait([&] { return !battle()._arrowArr.empty(); }));
    // The flag can only be set once the shot is in the air, hence the wait for it. From then on it
    // must fly past the enemy at 700 without harming him.
    battle()._arrowArr[0]->_isAimed = true; // its target has left the fight
    ASSERT_TRUE(wait([&] { return battle()._arrowArr.empty(); }));
    EXPECT_EQ(loss(last), 0);
}

TEST_F(Blows, shotsPassThroughSpectators)
{
    foe->_isLooker = true;
    hero->setNowMp(hero->maxMp);
    hero->changeAction(ActionType::Attack_27);
    ASSERT_TRUE(wait([&] { return !battle()._arrowArr.empty(); }));
    // A shot that stops at its first target would end at 460 if the spectator counted as one.
    // Damage to an enemy at 1200 therefore proves that it went through him.
    battle()._arrowArr[0]->_isHinder = true; // it stops at the first target
    while (!battle()._arrowArr.empty()) step();
    EXPECT_EQ(loss(foe), 0);
    EXPECT_TRUE(battle()._enemyArmyArr.any([&](const HeroClip& army) { return loss(&army) > 0; }))
        << "behind the spectator";
}

TEST_F(Blows, theLightFollowsTheHeroWhileALessonPausesTheFight)
{
    battle()._holds.insert(battle::Hold::Lesson);
    // Moves the hero 300 to the right while the hold is on; a single step must be enough for the
    // light to catch up.
    stand(700);
    step();
    const Node& light = *battle()._roleLight;
    // x() is the left edge of the light, so half its width is added to get the centre that belongs
    // over his feet.
    EXPECT_NEAR(light.x() + light.width() / 2, hero->foot().x, 1);
}

TEST_F(Blows, hitsOfHiredPartnersCountInACombo)
{
    HeroClip* partner = battle()._myArmyArr.last();
    partner->_userId = 0;
    partner->setCenterX(foe->_centerX());
    partner->_skillObj = {.HitHeight = 400, .HitLeft = 30, .HitRight = 30};
    // The order matters, since the hit counter isn't reset between the rounds: the blow outside a
    // combo must leave it at 0, and the one inside must raise it to 1. The bool is compared as
    // that number.
    for (bool isCombo : {false, true}) {
        battle().jobs->combo.isUnderWay = isCombo;
        partner->_isHiting = false;
        battle().attackAction(partner);
        EXPECT_EQ(battle()._nowHitNum, isCombo);
    }
    battle().jobs->combo.isUnderWay = false;
}

TEST_F(Blows, afterimagesAreAsLargeAsTheHero)
{
    Container* actors = Common::gpuStage->roleRender->_roleSprite;
    // An afterimage lies at the very bottom of the actors and isn't a Clip, unlike the fighters.
    // As long as the lowest child is a Clip, there is no image yet and the result is null.
    auto lastImage = [&] { return dynamic_cast<Clip*>(actors->childAt(0)) ? nullptr : actors->childAt(0); };
    tap("skillBt1");
    for (int i = 0; i < 60 && !lastImage(); ++i) step();
    ASSERT_TRUE(lastImage());
    EXPECT_NEAR(lastImage()->width(), hero->width(), 1);
    EXPECT_NEAR(lastImage()->height(), hero->height(), 1);
}

TEST_F(Blows, iceStopsAnEnemyUntilItMelts)
{
    ASSERT_TRUE(foe->parent());
    std::vector<Weak<HeroClip>> victims{foe};
    // The last argument tells the two halves of the skill apart: false freezes the victims, true
    // thaws them.
    battle().jobs->lastingSkills.doSkillHandler(hero, HeroClass::Archer, ActionType::Attack_32, victims, false);
    EXPECT_FALSE(foe->_isCanAction);
    EXPECT_TRUE(foe->_isNotAllowAction);
    // Both action flags and the game clock have to change together. A foe who got his flags back
    // but not his place on the clock would fail the checks after the thaw.
    EXPECT_FALSE(gameClock().contains(foe));
    battle().jobs->lastingSkills.doSkillHandler(hero, HeroClass::Archer, ActionType::Attack_32, victims, true);
    EXPECT_TRUE(foe->_isCanAction);
    EXPECT_FALSE(foe->_isNotAllowAction);
    EXPECT_TRUE(gameClock().contains(foe));

    // The same for an enemy on the ground, whose frames are set by hand.
    foe->changeAction(ActionType::Down);
    battle().jobs->lastingSkills.doSkillHandler(hero, HeroClass::Archer, ActionType::Attack_32, victims, false);
    battle().jobs->lastingSkills.doSkillHandler(hero, HeroClass::Archer, ActionType::Attack_32, victims, true);
    // The thaw must not start the playback of an action that didn't play by itself before the ice.
    EXPECT_FALSE(foe->playing());
}

/// Even for those who stand still all the time.
TEST_F(Blows, theMagesShieldProtectsTheTeamForFiveSeconds)
{
    HeroClip* mage = nullptr;
    for (HeroClip* army : battle()._myArmyArr)
        if (army->_roleId == HeroClass::Mage) mage = army;
    ASSERT_TRUE(mage);
    // The expected protection is read from the mage's own skill row, so the test holds when the
    // table is rebalanced.
    double promised = mage->skillRow(ActionType::Attack_23)["DefPer"].toReal();
    ASSERT_GT(promised, 0);
    mage->changeAction(ActionType::Attack_23);
    ASSERT_TRUE(wait([&] { return hero->_defPer > 0; }));
    EXPECT_EQ(hero->_defPer, promised);
    // Looks at 4.5 and at 5.1 seconds after the shield was first seen, which brackets its end at
    // five.
    step(4.5);
    EXPECT_EQ(hero->_defPer, promised);
    step(0.6);
    EXPECT_EQ(hero->_defPer, 0);
}

TEST_F(Blows, skillsCostMp)
{
    RoleObj& stored = *Common::roleInfoList[1].get();
    constexpr int kSpin = ActionType::Attack_16, kLeap = ActionType::Attack_25;
    int spin = hero->skillRow(kSpin)["Mp"].toInt(), leap = hero->skillRow(kLeap)["Mp"].toInt();
    ASSERT_GT(spin, 0);
    Common::isAutoUseMp = false;
    // Returns the mp spent, or -1 if the cast was refused. Mp is set anew each time, but the
    // memory of earlier casts stays, so the order of the calls below matters.
    auto cast = [&](int action, double mp) {
        hero->setNowMp(mp);
        bool allowed = battle().jobs->casting.useMp(hero, action);
        return allowed ? int(mp - hero->nowMp()) : -1;
    };
    EXPECT_EQ(cast(kSpin, spin), -1) << "the last point is not spent";
    EXPECT_EQ(cast(kSpin, spin + 1), spin);
    // What the hero spends in the fight must also reach his stored role, here the 1 left of spin +
    // 1.
    EXPECT_EQ(stored.NowMp(), 1);
    EXPECT_EQ(cast(kSpin, 300), 0) << "the second use is free";
    EXPECT_EQ(cast(kLeap, 300), leap);
    // The free use is gone and a leap came between, so the spin costs its full price again.
    EXPECT_EQ(cast(kSpin, 300), spin);
    EXPECT_EQ(cast(ActionType::Attack_3, 1), 0);
    hero->skillRow(kLeap).set("IsLockTarget", true);
    hero->_target = nullptr;
    // The same 300 mp paid for a leap above, so the refusal comes from the missing target.
    EXPECT_EQ(cast(kLeap, 300), -1);
}
