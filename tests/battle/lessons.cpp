// The touches that the guide waits for in a fight, with a guide that only counts its steps.
#include "battle/FightTest.h"
#include "battle/Jobs.h"
#include "city/Jobs.h"
#include "data/LocalStorageSession.h"
#include "data/NewGuideSort.h"
#include "game/CountingGuide.h"
#include "kestor/Jobs.h"
#include "platform/display/Touch.h"
#include "server/State.h"
#include "stage/actors/HeroClip.h"
#include "windows/goals/NewGuide.h"

// Adds nothing to FightTest; the name of its own puts these tests into a separate suite.
class Lessons : public FightTest
{
};

// Every row of the table sets the leader at rest, puts the guide on one step and hands one touch
// of a skill button to guideTouched. It then compares the action that began and the steps that the
// guide counted at once.
TEST_F(Lessons, startTheSkillThatTheGuidePointsAt)
{
    enterTown();
    enterStage();
    auto guide = make<CountingGuide>();
    Common::newGuideWin.set(guide);
    // The others hardly move and have no reach, so that nobody interrupts the leader while the
    // cases run one after another in the same fight.
    for (HeroClip* army : battle()._allArmyArr)
        if (army != &leader()) army->_roleSpeed = 0.001, army->_atkArea = 0;
    const struct {
        int button, sort, step;
        TouchPhase phase;
        // Two rows differ in the phase alone: button 2 at step 4 of Battle_2 does nothing on
        // Moved, but on Began it starts action 25 and counts one step.
        int action, steps; ///< 0 = no skill begins
    } kCases[] = {
        {4, NewGuideSort::Battle, 22, TouchPhase::Began, 15, 0}, // the guide goes on when the attack has ended
        {4, NewGuideSort::Battle, 22, TouchPhase::Began, 15, 0}, // he was interrupted, so he casts again
        {4, NewGuideSort::Battle, 24, TouchPhase::Began, 33, 1},
        {4, NewGuideSort::Battle_1, 10, TouchPhase::Began, 33, 1},
        {2, NewGuideSort::Battle_1, 5, TouchPhase::Began, 25, 0},
        {2, NewGuideSort::Battle_2, 4, TouchPhase::Moved, 0, 0},
        {2, NewGuideSort::Battle_2, 4, TouchPhase::Began, 25, 1},
        {2, NewGuideSort::Battle_2, 6, TouchPhase::Began, 27, 1},
    };
    for (const auto& c : kCases) {
        SCOPED_TRACE(std::to_string(c.sort) + " " + std::to_string(c.step));
        // The skill of the case before may have left him in the air or locked, and then the next
        // one couldn't begin. The flags and the height are therefore put back by hand.
        leader()._isJumping = leader()._isAir = leader()._isNotAllowAction = false;
        leader().setY(leader().groundY());
        for (int i = 0; i < 2; ++i) leader().changeAction(ActionType::Wait); // a flying kick has to land first
        Common::newGuideSortId = c.sort;
        Common::step = c.step;
        // The counter starts again at 0, so c.steps is what this one touch adds and not a running
        // sum.
        guide->steps = 0;
        battle().guideTouched(*battle().skillBt(c.button), {.phase = c.phase});
        EXPECT_EQ(leader()._actionType, c.action ? c.action : ActionType::Wait + 0);
        EXPECT_EQ(guide->steps, c.steps);
    }
    // These are globals that outlive the test. Left as they are, they would put the next fight
    // into the middle of a lesson.
    Common::newGuideSortId = Common::step = 0;
    Common::newGuideWin.clear();
}

/// An attack of a partner doesn't count for the guide.
TEST_F(Lessons, waitForAnAttackOfTheLeader)
{
    // Each partner makes the very attack that would end the step if the leader made it, and the
    // guide must still have counted nothing once it is over.
    enterTown();
    enterStage();
    auto guide = make<CountingGuide>();
    Common::newGuideWin.set(guide);
    Common::newGuideSortId = NewGuideSort::Battle_1;
    Common::step = 6; // ends with attack 15
    // The hold and stopFight put the fight to rest, so that no attack interferes with those that
    // are started by hand below.
    battle()._holds.insert(battle::Hold::Lesson);
    battle().jobs->timers.stopFight();
    for (HeroClip* army : battle()._myArmyArr) {
        if (army == &leader()) continue;
        army->changeAction(ActionType::Attack_15);
        // Without this check a partner who never began his attack would pass the test too. The + 0
        // makes a plain value of the constant, since the macro binds its arguments by reference.
        ASSERT_EQ(army->_actionType, ActionType::Attack_15 + 0);
    }
    step(4);
    EXPECT_EQ(guide->steps, 0);
    // A step like this one is counted when the attack ends, so the zero above means something only
    // if no attack is still going on.
    for (const HeroClip* army : battle()._myArmyArr)
        EXPECT_FALSE(ActionType::isAttack(army->_actionType)) << army->_roleId;
    Common::newGuideSortId = Common::step = 0;
    Common::newGuideWin.clear();
}

/// The skills that he is taught may carry him far.
TEST_F(Lessons, keepTheLeaderInThePicture)
{
    enterTown();
    enterStage();
    // The fight is held, yet the picture has to go on following him.
    battle()._holds.insert(battle::Hold::Lesson);
    battle()._maxMapX = 2000; // wider than the screen
    leader().setCenterX(1500);
    step(2);
    // His place in the field plus the shift of the field is his place on the screen: at 1500 with
    // a shift of -1000 he would be seen at 500.
    double x = leader()._centerX() + Common::gpuStage->roleRender->x();
    EXPECT_TRUE(x > 0 && x < Common::screenWidth) << x;
}

/// Before the fight the new skills fly to their buttons.
TEST_F(Lessons, newSkillsFlyToTheirButtons)
{
    // Stands in the records below. When Common::newGuideSortId takes this value, the leader has
    // arrived and the skills are being shown.
    static constexpr int kUntaught = 44;
    enterTown();
    auto skill = [](int id, const char* picture, int button) {
        return Value::record({{"NewGuideSortId", kUntaught},
                              {"NewGuideStep", 1},
                              {"SkillId", id},
                              {"Pic", picture},
                              {"buttonNum", button}});
    };
    Common::getNewGuideSkillArr = Value::list({skill(125, "skillBt1_25", 3), skill(127, "skillBt1_27", 4)});
    // The stored choice is on and has to be there before the stage is entered. It must not take
    // effect while the skills are shown, so hasAiOnMyHero is false at first and true again
    // afterwards.
    LocalStorageSession::localStorageSession().setLocalObject(Battle::HASAIONMYHERO, true);
    enterStage();
    EXPECT_FALSE(main->isActivate()) << "touches are locked on his way";
    EXPECT_FALSE(Common::hasAiOnMyHero);
    ASSERT_TRUE(wait([&] { return Common::newGuideSortId == kUntaught; }));
    // The place where he stops is about 460, and the touches that were locked on his way are free
    // again there.
    EXPECT_NEAR(leader()._centerX(), 460, 40);
    EXPECT_TRUE(main->isActivate());
    step(1);
    look("learned");
    ASSERT_TRUE(wait([&] { return Common::getNewGuideSkillArr.empty(); })) << "without a guide the fight begins";
    Common::newGuideSortId = Common::step = 0;
    step(0.1);
    EXPECT_TRUE(Common::hasAiOnMyHero) << "as the player has chosen";
    // Auto-battle is on by now, so this press turns it off and leaves the leader to the joystick.
    press("automaticBt");
    battle().jobs->pauses.removeEmeyLister(); // or a hit may stop him
    step(0.5);
    // Half a second of steering to the right has to move him more than 50, which proves that the
    // control really came back to the player.
    double x = leader()._centerX();
    steer(1);
    step(0.5);
    EXPECT_GT(leader()._centerX(), x + 50);
    steer(0);
    step(0.1);

    Common::getNewGuideSkillArr = Value::list({skill(125, "skillBt1_25", 3)});
    // The way has no length, so his arrival has to be noticed without a single step. Otherwise the
    // touches would stay locked and the skills would never be shown.
    battle().jobs->lessons.myHeroMoveTo(leader()._centerX()); // he is already there
    EXPECT_TRUE(main->isActivate());
    EXPECT_TRUE(wait([&] { return Common::getNewGuideSkillArr.empty(); }));
}

/// New skills may come while auto-battle is on and the leader is far from the place where they are shown.
TEST_F(Lessons, autoBattleStopsWhileNewSkillsOfTheNextWaveAreShown)
{
    enterTown();
    enterStage();
    press("automaticBt");
    ASSERT_TRUE(Common::hasAiOnMyHero);
    // The list is filled in the middle of a wave, so it isn't looked at before the next one
    // begins.
    Common::getNewGuideSkillArr = Value::list({Value::record(
        {{"NewGuideSortId", 44}, {"NewGuideStep", 1}, {"SkillId", 125}, {"Pic", "skillBt1_25"}, {"buttonNum", 3}})});
    int wave = battle()._battleInfo["NowRound"].toInt();
    // A higher round alone isn't enough, as its number may change before the fight is on again.
    // Both are awaited, and then auto-battle must be off.
    ASSERT_TRUE(wait([&] { return battle()._battleInfo["NowRound"].toInt() > wave && battle().isOn(); }));
    EXPECT_FALSE(Common::hasAiOnMyHero);
    ASSERT_TRUE(wait([&] { return Common::getNewGuideSkillArr.empty(); }));
    EXPECT_TRUE(Common::hasAiOnMyHero);
    EXPECT_TRUE(main->isActivate());
    EXPECT_TRUE(wait([&] { return leader()._order != Order::Wait; })) << "he fights on by himself";
    Common::newGuideSortId = Common::step = 0;
}

/// The new skills are the warrior's, so nobody else shows them.
TEST_F(Lessons, autoBattleIsOnFromTheStartIfAnotherHeroLeads)
{
    Value warrior = heroOfClass(*server, 1), mage = heroOfClass(*server, 2);
    // The order matters: the warrior takes the mage's position while the mage still has it. The
    // other way round both would stand at 1. This also comes before enterTown, so that the client
    // gets the mage as its leader from the start.
    warrior.merge(Value::record({{"IsHead", false}, {"Position", mage["Position"]}}));
    mage.merge(Value::record({{"IsHead", true}, {"Position", 1}}));
    enterTown();
    // A skill id is enough here, since the record should never be shown.
    Common::getNewGuideSkillArr = Value::list({Value::record({{"SkillId", 125}})});
    LocalStorageSession::localStorageSession().setLocalObject(Battle::HASAIONMYHERO, true);
    enterStage();
    ASSERT_TRUE(wait([&] { return isOn(); }));
    EXPECT_TRUE(Common::hasAiOnMyHero);
    EXPECT_TRUE(find("automaticBt")->visible());
}

/// Another player of the device may have left it on.
TEST_F(Lessons, autoBattleIsOffBeforeTheTaskThatBringsItsButton)
{
    enterTown();
    // The HUD is told of the earlier task by hand, and the stored choice is switched on after
    // that. The fight has to go by the task and not by what is stored.
    Common::nowTaskId = 26;
    city().jobs->hud.changeAutomaticBt();
    LocalStorageSession::localStorageSession().setLocalObject(Battle::HASAIONMYHERO, true);
    enterStage();
    ASSERT_TRUE(wait([&] { return isOn(); }));
    EXPECT_FALSE(Common::hasAiOnMyHero);
}

// The street and the task are set when the fight is already open, so taskAction is called
// directly. A second later the attack has sent out its arrows, and after 3.2 seconds in all it is
// over.
TEST_F(Lessons, theMageOpensTheFightOfOneTask)
{
    constexpr int kStreet = 396, kTask = 11;
    enterTown();
    enterStage();
    HeroClip* mage = fighter(HeroClass::Mage);
    Common::streetId = kStreet;
    Common::nowTaskId = kTask;
    battle().jobs->lessons.taskAction();
    EXPECT_EQ(mage->_actionType, ActionType::Attack_22 + 0);
    step(1);
    look("task_fight");
    EXPECT_FALSE(battle()._arrowArr.empty()) << "stars fall";
    step(2.2);
    EXPECT_NE(mage->_actionType, ActionType::Attack_22 + 0);
}

// The enemy stands within reach at three rows of the guide. At 22 he must do nothing, at 36 and 40
// he must choose to strike.
TEST_F(Lessons, enemiesAttackOnlyFromTheComboLessonOn)
{
    enterTown();
    enterStage();
    HeroClip& foe = *battle()._enemyArmyArr.first();
    Common::fight.kind = BattleKind::Guide;
    Common::newGuideSortId = NewGuideSort::Battle;
    for (auto [row, strikes] : {std::pair{22, false}, {36, true}, {40, true}}) {
        Common::step = row;
        // Everything that the choice may depend on is set anew for each row. As his order is put
        // back to Wait, a later Action3 can come from otherAction alone.
        foe.stopAction();
        foe.setVisible(true);
        foe.setCenterX(leader()._centerX() + 60);
        foe.face(-1);
        foe._target = &leader();
        foe._order = Order::Wait;
        battle().jobs->armies.otherAction(0);
        EXPECT_EQ(foe._order == Order::Action3, strikes) << row;
    }
    Common::newGuideSortId = Common::step = 0;
}

/// A row of the guide may point at any control of the fight.
TEST_F(Lessons, ignoreTouchesOnOtherControls)
{
    enterTown();
    enterStage();
    // No lesson waits for this control, so the call has to return without doing anything, and the
    // fight stays open.
    battle().jobs->lessons.touched(*battle()._doublehit2, {.phase = TouchPhase::Began});
    EXPECT_TRUE(inFight());
}

// A skill takes power, so an unchanged nowMp after five seconds means that none was used.
TEST_F(Lessons, partnersUseNoSkillsWhileTheFightIsPaused)
{
    enterTown();
    enterStage();
    ASSERT_TRUE(wait([&] { return isOn(); }));
    HeroClip &partner = *battle()._myArmyArr.last(), &foe = *battle()._enemyArmyArr.first();
    foe.setVisible(true);
    // The assignment inside the call raises the maximum first. With so much health the enemy
    // outlives both halves of the test.
    foe.setNowHp(foe.maxHp = 1000000);
    foe.setCenterX(partner._centerX() + 30);
    partner.changeAction(ActionType::Wait);
    partner._target = &foe;
    Common::aiSkillLuck = 1000;
    battle()._holds.insert(battle::Hold::Lesson);
    double power = partner.nowMp();
    step(5);
    EXPECT_EQ(partner.nowMp(), power);
    // Nothing but the hold changes here. That the power now drops proves that the hold kept him
    // back, and not the distance or the luck.
    battle()._holds.erase(battle::Hold::Lesson);
    EXPECT_TRUE(wait([&] { return partner.nowMp() < power; }));
}

/// Otherwise his attacks would carry him out of the area, since nothing keeps him in.
TEST_F(Lessons, keysDoNothingWhileTheFightIsPaused)
{
    enterTown();
    enterStage();
    // Presses the key for a tenth of a second and lets it go, so that the next call is a new
    // press, and tells whether the leader is attacking.
    auto strikes = [&] {
        Screen::instance().key('J', true);
        step(0.1);
        Screen::instance().key('J', false);
        return ActionType::isAttack(leader()._actionType);
    };
    battle()._holds.insert(battle::Hold::Lesson);
    EXPECT_FALSE(strikes());
    battle()._holds.erase(battle::Hold::Lesson);
    // The hold is gone before the phase is set, so each of the two is shown to block the key by
    // itself. The last call then proves that the key works at all.
    battle()._phase = battle::Phase::CountsDown;
    EXPECT_FALSE(strikes()) << "he doesn't attack during the countdown either";
    battle()._phase = battle::Phase::Fights;
    EXPECT_TRUE(strikes());
}
