// A whole fight as it is played: through the gate into a stage, through its waves, and back into the street.
#include "battle/Battle.h"
#include "battle/FightTest.h"
#include "battle/Jobs.h"
#include "battle/report/BattleReport.h"
#include "battle/report/LeaveFight.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "data/NewGuideSort.h"
#include "data/RoleObj.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "kestor/Jobs.h"
#include "kit/Edges.h"
#include "server/Features.h"
#include "stage/actors/HitReaction.h"

#include <set>

// Fixture for whole fights. fightByHand steers the leader and presses his buttons, while the tests
// on auto-battle press automaticBt and wait. looks() names the textures held by the role renderer,
// so that a test can prove that none are left.
class FightRoad : public FightTest
{
protected:
    /// Fights until the next wave is requested. Returns the leader's actions.
    std::set<int> fightByHand()
    {
        std::set<int> actions;
        bool hasCast = false;
        // Ends as soon as 10257 has been asked. The limit of 1500 rounds of 0.05 s, 75 s in the
        // game, keeps a fight that never gets there from hanging the test.
        for (int i = 0; i < 1500 && inFight() && !timesAsked(10257); ++i) {
            int way = approach();
            if (i == 0) press("jumpBox");
            // The skill is pressed once, after Attack_4 has been seen and while the leader's
            // action is no higher than Run. In that round it takes the place of the normal attack.
            bool casts = !hasCast && actions.contains(ActionType::Attack_4) && leader()._actionType <= ActionType::Run;
            if (casts)
                press("skillBt2");
            else if (std::abs(way) < 120)
                press("skillBt1");
            hasCast = hasCast || casts;
            // Recorded both before and after the step, so that an action which the press has begun
            // and the step ends isn't missed.
            actions.insert(leader()._actionType);
            step(0.05);
            actions.insert(leader()._actionType);
        }
        steer(0);
        return actions;
    }
    void enterStageWithAnArcher()
    {
        for (const Value& hero : server->player["RoleList"]) {
            bool leads = hero["RoleId"].toInt() == HeroClass::Archer;
            hero.merge(Value::record({{"IsHead", leads}, {"Position", int(leads)}}));
        }
        enterTown();
        enterStage();
    }

    std::set<std::string> looks()
    {
        std::set<std::string> names;
        for (const auto& [look, atlas] : Common::gpuStage->roleRender->_resTextureContainer) names.insert(look);
        return names;
    }
};

TEST_F(FightRoad, leadsThroughTheGateAndTwoWavesAndBack)
{
    enterTown();
    server->clearRequests();
    enterStage();
    EXPECT_EQ(asked(), "11502 10207 ");
    EXPECT_FALSE(Common::cityWin);
    EXPECT_EQ(battle()._myArmyArr.size(), 3);
    look("fight_1_stands");

    std::set<int> actions = fightByHand();
    look("fight_2_wave");
    for (int action : {ActionType::Run + 0, ActionType::Attack_3 + 0, ActionType::Attack_4 + 0, ActionType::Jump + 0})
        EXPECT_TRUE(actions.contains(action)) << action;
    // The projection counts actions from Attack_Max upwards as 0, so the highest attack is found
    // even if the set also holds larger numbers that are no attacks.
    EXPECT_GT(*std::ranges::max_element(actions, {}, [](int a) { return a < ActionType::Attack_Max ? a : 0; }), 14)
        << "a skill";

    leader().setNowHp(leader().maxHp / 2);
    press("hpImg");
    step(0.2);
    EXPECT_EQ(leader().nowHp(), leader().maxHp);
    EXPECT_EQ(asked(), "11502 10207 10253 10257 10256 ");

    server->clearRequests();
    press("automaticBt");
    ASSERT_TRUE(wait([&] { return !Common::battleWin || battle().isBattleOver(); }));
    look("fight_3_won");
    double x = 0;
    ASSERT_TRUE(wait([&] {
        // Overwritten in each check while the leader exists, so x keeps his last position in the
        // fight. In the street the hero must stand within 60 px of it.
        if (Common::battleWin && battle()._myHero) x = leader()._centerX();
        return inStreet();
    }));
    look("fight_4_home");
    EXPECT_TRUE(asked().ends_with("10257 10253 19002 ")) << asked();
    EXPECT_NEAR(city()._myHero->_centerX(), x, 60);

    enterStage();
    press("automaticBt"); // auto-battle was still on
    step(2);
    // Logging out in the middle of a fight must clear the fighters, the skill effects and the
    // textures from the shared stage. The enterTown at the end shows that a new game can start
    // afterwards.
    main->jobs->session.switchAcount();
    step(0.2);
    settle();
    EXPECT_FALSE(Common::battleWin);
    EXPECT_TRUE(Common::loginWin);
    EXPECT_EQ(Common::gpuStage->roleRender->_roleSprite->count(), 0);
    EXPECT_TRUE(Common::gpuStage->mainRender->skillEffectArr.empty());
    EXPECT_TRUE(looks().empty());
    enterTown();
}

/// Impatient players keep attacking while the fight loads.
TEST_F(FightRoad, whoStrikesBeforeTheFightHasComeStrikesAtOnce)
{
    enterTown();
    server->push(10655, 7);
    while (!main->_mask) step();
    // Fixed before the loop and in screen coordinates, so that the taps don't depend on a button
    // already being there.
    const Point attack = Screen::instance().gameStage()->toScreen().apply(atEdge({775, 400}, "right bottom"));
    bool strikes = false;
    int fights = 0; // frames
    // Taps in every twelfth frame from the start. Up to 1800 frames may pass in all, but once the
    // fight is on, a blow must follow within 30 frames, in which at least two taps fall.
    for (int i = 0; i < 1800 && fights < 30 && !strikes; ++i) {
        if (i % 12 == 0)
            for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) Screen::instance().touch(2, phase, attack);
        step();
        if (!isOn()) continue;
        ++fights;
        strikes = ActionType::isAttack(leader()._actionType);
    }
    EXPECT_TRUE(strikes);
}

TEST_F(FightRoad, whoIsPushedWhileABlowHoldsHimWalksAfterwards)
{
    enterTown();
    enterStage();
    battle().jobs->pauses.removeEmeyLister();
    double x = leader()._centerX();
    // The hold lasts 500 ms. After 0.4 s he still stands, although the stick is pushed; after 1 s
    // he has had half a second to walk, without the stick being moved again.
    leader().noActionTime(500);
    steer(1);
    step(0.4);
    EXPECT_NEAR(leader()._centerX(), x, 5);
    step(0.6);
    EXPECT_GT(leader()._centerX(), x + 60);
}

TEST_F(FightRoad, theLeaderStopsWhenAutoBattleIsTurnedOff)
{
    enterTown();
    enterStage();
    battle().jobs->pauses.removeEmeyLister();
    press("automaticBt");
    ASSERT_TRUE(wait([&] { return leader()._actionType == ActionType::Run; }));
    press("automaticBt");
    double x = leader()._centerX();
    step(1);
    EXPECT_NEAR(leader()._centerX(), x, 20);
}

TEST_F(FightRoad, anArcherOnAutoBattleRunsOnAfterALateArrow)
{
    enterStageWithAnArcher();
    press("automaticBt");
    // With the wave dead, auto-battle sends him on to the next one. The arrow has to hit while
    // _autoMoveX is set, since it is this run that the blow interrupts.
    for (HeroClip* foe : battle()._enemyArmyArr) kill(leader(), *foe);
    ASSERT_TRUE(wait([&] { return leader()._autoMoveX && leader()._actionType == ActionType::Run; }));
    std::vector<Weak<HeroClip>> victims{&leader()};
    react(victims, {.HitStand = 300}, kArrow, 1);
    EXPECT_EQ(leader()._actionType, ActionType::Stand);
    EXPECT_TRUE(wait([&] { return timesAsked(10257); })) << "the next wave";
}

/// A blow has thrown him against the edge behind him.
TEST_F(FightRoad, aLeaderOnAutoBattleTurnsAtTheEdgeAndGoesOn)
{
    enterTown();
    enterStage();
    press("automaticBt");
    for (HeroClip* foe : battle()._enemyArmyArr) kill(leader(), *foe);
    leader().setCenterX(battle()._minRoleX + 300); // far from the next wave
    ASSERT_TRUE(wait([&] { return inFight() && leader()._autoMoveX; }));
    // He faces left at the leftmost place, with the way on to his right. If he kept running where
    // he faces, he would never reach the next wave.
    leader().face(-1);
    leader().setX(battle()._minRoleX);
    EXPECT_TRUE(wait([&] { return timesAsked(10257); })) << "the next wave";
}

TEST_F(FightRoad, aRunningPartnerStopsWhenHeBecomesTheLeader)
{
    enterTown();
    enterStage();
    battle().jobs->pauses.removeEmeyLister();
    HeroClip& partner = *battle()._myArmyArr.last();
    // The partner gets both a running action and an order to run right. Neither may outlive the
    // change, because the player, who now leads him, isn't steering.
    partner.run(1);
    partner._order = Order::RunRight;
    battle().jobs->partners.changeLeader(partner._roleId);
    ASSERT_EQ(&leader(), &partner);
    double x = leader()._centerX();
    step(1);
    EXPECT_NEAR(leader()._centerX(), x, 20);
}

/// He walks on automatically although a thumb still holds the stick.
TEST_F(FightRoad, autoWalkStartsWhileAThumbHoldsTheStick)
{
    enterTown();
    Common::isCityOut = true;
    steer(1);
    step(0.3);
    city().jobs->autoWalk.changeAiState();
    ASSERT_TRUE(Common::hasAiOnMyHero && city()._myHero->_isAutoMoving);
    double x = city()._myHero->x();
    step(0.3);
    EXPECT_GT(std::abs(city()._myHero->x() - x), 20);
    steer(0);
}

TEST_F(FightRoad, canLeadToTheLeft)
{
    enterTown();
    enterStage();
    Battle& fight = battle();
    // The fight was built for a walk to the right, so what depends on the direction is set by
    // hand: getDisRoleX runs after _dir has changed, the area becomes the right part of the map,
    // and the team moves into it.
    fight._dir = Common::cityDir = -1; // as in a street that begins at its right end
    fight.jobs->rounds.getDisRoleX();
    fight._minMapX = fight._minRoleX = 850;
    fight._maxMapX = fight._maxRoleX = 2000;
    for (HeroClip* army : fight._myArmyArr) army->setX(1800);
    for (HeroClip* foe : fight._enemyArmyArr) kill(leader(), *foe);
    server->clearRequests();
    press("automaticBt");
    ASSERT_TRUE(wait([&] { return timesAsked(10257) && !fight._enemyArmyArr.empty(); }));
    EXPECT_LT(leader()._centerX(), 1300);
    EXPECT_TRUE(wait([&] { return inStreet(); }));
}

TEST_F(FightRoad, releasingAKeyStopsTheLeaderAlsoInALesson)
{
    enterTown();
    enterStage();
    battle().jobs->pauses.removeEmeyLister();
    for (int lesson : {0, +NewGuideSort::Battle}) {
        Common::newGuideSortId = lesson;
        double x = leader()._centerX();
        Screen::instance().key('D', true);
        step(0.3);
        Screen::instance().key('D', false);
        step(0.1);
        // Measured 0.1 s after the release. By then the run must have covered more than 20 px, and
        // at most 30 px may follow in the next half second.
        double end = leader()._centerX();
        EXPECT_GT(end, x + 20) << lesson;
        step(0.5);
        EXPECT_NEAR(leader()._centerX(), end, 30) << lesson;
    }
    Common::newGuideSortId = 0;
}

TEST_F(FightRoad, theLeaderRunsOnIfASkillIsPressedWhileAKeyIsHeld)
{
    enterTown();
    enterStage();
    ASSERT_TRUE(wait([&] { return isOn(); }));
    Screen::instance().key('D', true);
    press("skillBt1");
    EXPECT_EQ(Common::mainUIWin->jobs->input.heading(), 1);
    Screen::instance().key('D', false);
}

TEST_F(FightRoad, keysMoveNobodyInTheTown)
{
    enterTown();
    enterStage();
    Screen::instance().key('D', true); // held until after the end of the fight
    step(0.3);
    battle::leaveFight(battle::Destination::Home);
    ASSERT_TRUE(wait([&] { return inStreet(); }));
    // D is still down here, yet the hero may not move at all: the values are compared exactly. A,
    // pressed only in the street, must have no effect either.
    double x = city()._myHero->x();
    step(0.5);
    EXPECT_EQ(city()._myHero->x(), x);
    Screen::instance().key('D', false);
    Screen::instance().key('A', true);
    step(0.5);
    EXPECT_EQ(city()._myHero->x(), x);
    Screen::instance().key('A', false);
}

TEST_F(FightRoad, theFightIsLostIfTheLeaderFallsAfterTheLastEnemyOfAWave)
{
    enterTown();
    enterStage();
    Common::isAutoUseHp = false;
    // The Ref keeps the last enemy alive as an object even if the fight drops him from its list,
    // because he still has to serve as the killer.
    Ref<HeroClip> last = battle()._enemyArmyArr.last();
    for (HeroClip* foe : battle()._enemyArmyArr) kill(leader(), *foe);
    ASSERT_TRUE(last->_isDead);
    kill(*last, leader());
    ASSERT_TRUE(leader()._isDead);
    EXPECT_TRUE(wait([&] { return bool(Common::battleReportWin); }));
}

TEST_F(FightRoad, thePetStopsBesideTheLeaderInSlowMotion)
{
    enterTown();
    enterStage();
    HeroClip& pet = *battle()._myPet.get();
    pet.setCenterX(500);
    for (HeroClip* foe : battle()._enemyArmyArr) foe->freeze();
    // At six frames a second each step is long, so a running pet could pass its goal in one frame,
    // turn, and pass it again.
    Screen::instance().setFrameRate(6);
    // The places lie alternately to the right and left of the one before, so the pet has to turn
    // each time. 40 frames give it 6.7 s, during which it must stay between 150 and 850.
    for (int place : {700, 400, 650, 350}) {
        leader().setCenterX(place);
        for (int i = 0; i < 40; ++i) {
            App::instance().frame(1 / 6.0, false);
            ASSERT_NEAR(pet._centerX(), 500, 350);
        }
        EXPECT_NEAR(pet._centerX(), leader()._centerX(), 150);
    }
}

TEST_F(FightRoad, thePetFacesTheEnemyThatItAttacks)
{
    for (const Value& pet : featureState(*server, "Pets")) pet.set("PetSortId", 3); // attacks one enemy
    enterTown();
    enterStage();
    HeroClip& pet = *battle()._myPet.get();
    leader().setCenterX(700);
    for (int side : {1, -1}) {
        pet._skillRate = 101;
        for (int i = 0; i < 400 && pet._actionType != ActionType::Attack_11; ++i) {
            for (HeroClip* foe : battle()._enemyArmyArr) foe->setCenterX(pet._centerX() + side * 200);
            step();
        }
        EXPECT_EQ(pet._actionType, ActionType::Attack_11);
        EXPECT_EQ(pet._scaleX, side);
        // Lets the attack end. With Attack_11 still running, the loop for the other side would
        // stop at once and the pet would be checked with its old direction.
        step(1);
    }
}

TEST_F(FightRoad, nobodyIsThrownOutOfReach)
{
    enterTown();
    push(10655, 11);
    ASSERT_TRUE(wait([&] { return inFight(); }));
    HeroClip& foe = *battle()._enemyArmyArr.first();
    foe.face(-1);
    foe.setCenterX(battle()._maxRoleX + 200);
    step(0.1);
    EXPECT_LT(foe._centerX(), battle()._maxRoleX - 100);
}

/// Each of his shots pushes him back.
TEST_F(FightRoad, anArcherWithHisBackToTheEdgeStaysOnTheScreen)
{
    enterStageWithAnArcher();
    ASSERT_TRUE(wait([&] { return isOn(); }));
    for (HeroClip* foe : battle()._enemyArmyArr) {
        foe->freeze();
        foe->setNowHp(INT_MAX);
        foe->setCenterX(battle()._minRoleX + 300);
    }
    leader().face(1);
    leader().setCenterX(battle()._minRoleX + 100);
    for (bool isAuto : {false, true}) {
        if (isAuto) press("automaticBt");
        for (int i = 0; i < 150; ++i) isAuto ? step(0.1) : press("skillBt1", 0.1);
        EXPECT_GT(leader()._centerX(), battle()._minRoleX) << isAuto;
    }
}

TEST_F(FightRoad, partnersWhoAreBehindRunToTheNextWave)
{
    enterTown();
    enterStage();
    ASSERT_TRUE(wait([&] { return isOn(); }));
    for (HeroClip* foe : battle()._enemyArmyArr) kill(leader(), *foe);
    ASSERT_TRUE(wait([&] { return battle()._enemyArmyArr.empty(); }));
    // First the leader stands 150 px from the edge and his partners 300 px behind him, so 150 px
    // outside. Then he stands on the edge itself and they are 40 px outside.
    for (auto [edge, place] : {std::pair{150, 300}, {0, 40}}) { // px behind the leader, who may stand at the very edge
        for (HeroClip* army : battle()._myArmyArr) {
            army->face(1);
            if (army != &leader()) army->setCenterX(leader()._centerX() - place);
        }
        battle()._minRoleX = leader()._centerX() - edge;
        for (int i = 0; i < 30; ++i) {
            std::map<HeroClip*, double> from;
            for (HeroClip* army : battle()._myArmyArr) from[army] = army->foot().x;
            step(1 / 60.0);
            // 16 px in 1/60 s allow a fast run but no leap, also on the way back into the area.
            for (auto [army, x] : from) EXPECT_NEAR(army->foot().x, x, 16) << army->_roleId;
        }
    }
}

/// The last enemy dies to the left of the leader, who is so near the end that the area moves on at once.
TEST_F(FightRoad, nobodyLeapsWhenTheAreaMovesOn)
{
    enterTown();
    enterStage();
    ASSERT_TRUE(wait([&] { return isOn(); }));
    HeroClip* last = battle()._enemyArmyArr.last();
    for (HeroClip* foe : battle()._enemyArmyArr)
        if (foe != last) kill(leader(), *foe);
    ASSERT_TRUE(wait([&] { return battle()._enemyArmyArr.size() == 1; }));
    // The leader will stand 350 px before the right limit, his partners 300 px behind him and the
    // last enemy 400 px behind him. The old left limit is kept to prove later that the area has
    // moved.
    int area = battle()._minMapX, x = battle()._maxMapX - 350;
    for (HeroClip* army : battle()._myArmyArr) {
        army->changeAction(ActionType::Wait);
        army->face(-1);
        army->setCenterX(army == &leader() ? x : x - 300);
    }
    last->setCenterX(x - 400);
    last->setNowHp(0);
    battle().jobs->deaths.killArmy(&leader(), last);
    for (int i = 0; i < 60; ++i) {
        if (i == 10) { // and a hit at the edge
            std::vector<Weak<HeroClip>> victims{&leader()};
            leader().face(1);
            react(victims, {.HitStand = 200, .HitBack = 100}, kMelee, -1);
        }
        std::map<HeroClip*, double> from;
        for (HeroClip* army : battle()._allArmyArr) from[army] = army->foot().x;
        step();
        for (HeroClip* army : battle()._allArmyArr) EXPECT_NEAR(army->foot().x, from[army], 16) << army->_roleId;
    }
    EXPECT_GT(battle()._minMapX, area);
    // The partners begin at x - 300, so they may go less than 50 px towards the dead enemy.
    for (HeroClip* army : battle()._myArmyArr) EXPECT_GT(army->foot().x, x - 350) << "nobody runs on to the dead";
}

TEST_F(FightRoad, aMissingWaveIsRequestedAgainAndComesOnce)
{
    enterTown();
    enterStage();
    server->reply(10257, Value()); // no answer
    press("automaticBt");
    EXPECT_TRUE(wait([&] { return timesAsked(10257) == 2; }));
    press("automaticBt");
    sendWave(*server, 1);
    ASSERT_TRUE(wait([&] { return !battle()._enemyArmyArr.empty(); }));
    int foes = battle()._enemyArmyArr.size();
    // The same wave once more, like a late answer to the first request. The number may fall, as
    // enemies can die, but not grow.
    sendWave(*server, 1);
    step(2);
    EXPECT_LE(battle()._enemyArmyArr.size(), foes);
}

TEST_F(FightRoad, aRefusedStartIsNoDefeat)
{
    enterTown();
    server->clearRequests();
    server->push(10655, 3); // a street without a stage
    // Both must hold: right after the push the player may still be in the street, so inStreet()
    // alone could be true too early.
    ASSERT_TRUE(wait([&] { return timesAsked(10207) && inStreet(); }));
    EXPECT_EQ(asked(), "10207 ");
    EXPECT_FALSE(Common::fight.isLost);

    server->reply(10207, Value()); // no answer
    server->clearRequests();
    server->push(10655, 7);
    ASSERT_TRUE(wait([&] { return timesAsked(10207); }));
    EXPECT_TRUE(wait([&] { return inStreet(); }));
}

/// The next fight would close its window again.
TEST_F(FightRoad, aNewVipLevelIsCelebratedWhenTheLeaderStands)
{
    enterTown();
    city().jobs->streets.worldJump(701);
    ASSERT_TRUE(wait([&] { return inStreet(); }));
    steer(1);
    step(0.3);
    // The postfix ++ stores the old level and raises the current one, for example 3 before and 4
    // now. This difference is what makes the celebration due.
    Common::vipLvBefore = Common::vipLv++; // as after a fight during which a payment has arrived
    // The stick is still pushed, so the hero walks on into the next fight. The window must not
    // open on the way.
    city().jobs->streets.cityloadFinish();
    ASSERT_TRUE(wait([&] { return inFight(); }));
    EXPECT_FALSE(Common::vipUpGradeWin);
    steer(0);
    battle::leaveFight(battle::Destination::Home);
    ASSERT_TRUE(wait([&] { return inStreet(); }));
    main->closeAllWinodws();
    EXPECT_TRUE(wait([] { return Common::vipUpGradeWin.isReady(); }));
    push(10655, 7); // a fight begins while he reads
    ASSERT_TRUE(wait([&] { return inFight(); }));
    EXPECT_FALSE(Common::vipUpGradeWin);
    EXPECT_EQ(Common::vipLvBefore, Common::vipLv - 1) << "he can read on afterwards";
}
