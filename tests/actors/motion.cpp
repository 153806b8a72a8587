/*
 * Checks how fighters move and recover: jumps, throws, pushes, stuns, armour and the approach to a
 * target. Most tests put an actor into a queue, hand it to react() with hit values, rules and a
 * direction, and then step the clock while watching the actor's state flags. The expected numbers
 * are steps and pixels of the simulation, so a change to its timing or motion shows up here.
 */
#include "actors/ActorTest.h"

#include "battle/Jobs.h"
#include "data/Common.h"
#include "stage/actors/HitReaction.h"

class Motion : public ActorTest
{
protected:
    void SetUp() override
    {
        ActorTest::SetUp();
        // Actions are registered as "<role>_<action>" before the actor is made. Tests that need
        // further actions add them in the same way.
        for (const char* action : {"1_0", "1_2", "1_99", "1_3"}) frames(action, {{}, {}});
        frames("1_100", {{}, {}, {}, {}});
        fight();
        hero = actor(1);
    }
    void TearDown() override
    {
        hero = nullptr;
        ActorTest::TearDown();
    }
    // Screen y grows downwards, so the difference is positive in the air and 0 on the ground.
    double height() const { return hero->groundY() - hero->y(); }

    Ref<HeroClip> hero;
};

TEST_F(Motion, aJumpFollowsAnArc)
{
    hero->jump();
    double top = 0;
    int steps = 0, highest = 0;
    std::string frames;
    while (hero->_isJumping && steps < 100) {
        step();
        ++steps;
        frames += std::to_string(hero->currentFrame());
        // The small margin keeps rounding noise at the top from moving the highest point to a
        // later step.
        if (height() > top + 1e-6) top = height(), highest = steps;
    }
    EXPECT_NEAR(top, 178.75, 0.01);
    EXPECT_EQ(highest, 25);
    EXPECT_EQ(steps, 52);
    // Index 25 is step 26, the first one after the top. The fall shows frame 0 for four steps,
    // then frames 1, 2 and 3 for two steps each.
    EXPECT_EQ(frames.substr(25, 10), "0000112233");
    EXPECT_EQ(hero->_actionType, 1);
    EXPECT_EQ(height(), 0);
}

TEST_F(Motion, aHitCanThrowAFighterToTheGround)
{
    SkillObj hit{.HitFloat = 60, .HitStand = 300, .HitBack = 300};
    std::vector<Weak<HeroClip>> queue{hero.get()};
    double x = hero->x();
    react(queue, hit, kMelee, -1);
    // react() takes the actors it has dealt with out of the queue, so every call needs a freshly
    // filled one.
    EXPECT_TRUE(queue.empty());
    double top = 0;
    int steps = 0;
    while (hero->_isFloating && steps < 100) {
        step();
        top = std::max(top, height());
        ++steps;
    }
    EXPECT_NEAR(top, 27, 0.01);
    EXPECT_EQ(steps, 27); // hangs for 7 frames, flies for 20
    EXPECT_EQ(hero->_actionType, 99);
    // The last argument of react() is the direction: -1 pushes towards smaller x, 1 towards
    // larger.
    EXPECT_LT(hero->x(), x);
    step(1.1);
    EXPECT_EQ(hero->_actionType, 1) << "gets up by itself";
    EXPECT_FALSE(hero->_isNotAllowAction);
}

TEST_F(Motion, aHitCanPushAFighterBack)
{
    std::vector<Weak<HeroClip>> queue{hero.get()};
    double x = hero->x();
    react(queue, {.HitStand = 2000, .HitBack = 300}, kMelee, 1);
    int steps = 0;
    while (hero->_isBacking && ++steps < 100) step();
    EXPECT_EQ(steps, 26);
    EXPECT_NEAR(hero->x() - x, 179.4, 2.1); // the actor still shakes by 2 px
}

TEST_F(Motion, aPushedFighterNeverLeaps)
{
    // With -2000 the left edge is far away. With 500 the fighter, who starts at 300, is already
    // outside; he must not be put back at the edge in one go, so no step may move him by more than
    // 11 px.
    for (int area : {-2000, 500}) { // the second one has moved on without him
        battle->_minMapX = area;
        std::vector<Weak<HeroClip>> queue{hero.get()};
        react(queue, {.HitFloat = 130, .HitStand = 300, .HitBack = 140}, kMelee, -1);
        for (int steps = 0; hero->_isFloating && steps < 200; ++steps) {
            double x = hero->x();
            step();
            EXPECT_NEAR(hero->x(), x, 11);
        }
    }
}

TEST_F(Motion, blowsDoTheSameAtEveryFrameRate)
{
    // Two neighbouring frames strike, and just the first carries throw values. At 8 frames per
    // second a step lasts 125 ms and reaches from the start into the third frame, so both blows
    // must be found within a single step.
    frames("1_5", {{50}, {50, "IsAtk=1, HitFloat=60, HitStand=300, HitBack=300"}, {50, "IsAtk=1"}, {50}});
    for (double perSecond : {60, 30, 15, 8}) {
        SCOPED_TRACE(perSecond);
        Ref<HeroClip> foe = actor(1, 400);
        battle->foes = {foe};
        battle->said.clear();
        double top = 0;
        // The lambda captures the plain pointer, so it holds no counted reference to the foe.
        listen(foe.get(), "enterFrame", foe, [&, foe = foe.get()] { top = std::max(top, foe->groundY() - foe->y()); });
        hero->changeAction(5);
        for (double time = 0; time < 3; time += 1 / perSecond) {
            // The clock takes milliseconds and the frame takes seconds; both must advance by the
            // same time.
            Clock::step(1000 / perSecond);
            App::instance().frame(1 / perSecond, false);
        }
        EXPECT_EQ(battle->said, "hit hit ");
        // Slow rates sample the arc at fewer points, hence the wide tolerances for height and
        // distance.
        EXPECT_NEAR(top, 28, 2);
        EXPECT_NEAR(foe->x(), 765, 15);
        EXPECT_EQ(foe->_actionType, 1);
        foe->recycle();
    }
}

TEST_F(Motion, fightersWithoutWeightStayInPlace)
{
    hero->_weight = 0;
    std::vector<Weak<HeroClip>> queue{hero.get()};
    Common::newGuideSortId = 1; // in the combo lesson a fighter without weight gets no armour
    Common::step = 36;
    react(queue, {.HitFloat = 60, .HitStand = 300, .HitBack = 300}, kMelee, 1);
    EXPECT_FALSE(hero->_isFloating || hero->_isBacking);
    step(1);
    hero->jump();
    step(1);
    EXPECT_EQ(height(), 0);
    // 300 is where actor() puts a fighter when no x is given.
    EXPECT_NEAR(hero->x(), 300, 1e-6);
}

TEST_F(Motion, meleeSkillsAndArrowsHaveTheirOwnHitRules)
{
    struct Case {
        const char* what;
        HitRules rules;
        // A plain function pointer, so the lambdas below can't capture anything.
        void (*before)(HeroClip&);
        SkillObj hit;
        int action, stand;
        bool locked, floats, slides;
    };
    auto same = [](HeroClip&) {};
    auto lies = [](HeroClip& actor) { actor.changeAction(99); };
    auto stunned = [](HeroClip& actor) { actor._isDizzy = true; };
    auto flies = [](HeroClip& actor) { actor._isAir = true; };
    auto hard = [](HeroClip& actor) { actor._hitRecover = 1000; };
    auto armoured = [](HeroClip& actor) { actor.changeNotBreak(); };
    // The blow has no throw or push values, so a case that floats with it does so because of the
    // victim's state.
    SkillObj blow{.HitStand = 300}, push{.HitFloat = 50, .HitStand = 300, .HitBack = 50};
    // The outcome is read right after react(), without a step. Examples: with a _hitRecover of
    // 1000 a stand of 300 shrinks to 100 for a blow and to 50 for an arrow, and a stun locks the
    // victim but leaves him in action 1 and cancels the slide.
    const Case cases[] = {
        {"a blow", kMelee, same, blow, 0, 300, true, false, false},
        {"a skill", kSkillClip, same, blow, 0, 300, false, false, false},
        {"least pain of a blow", kMelee, hard, blow, 0, 100, true, false, false},
        {"least pain of an arrow", kArrow, hard, blow, 0, 50, false, false, false},
        {"lying", kMelee, lies, push, 99, 300, true, true, false},
        {"in the air", kMelee, flies, blow, 0, 300, true, true, false},
        {"armoured", kMelee, armoured, push, 1, 0, false, false, false},
        {"stunned, blow", kMelee, stunned, push, 1, 0, false, false, false},
        {"stunned, skill", kSkillClip, stunned, push, 1, 300, false, false, false},
        {"stunned, arrow", kArrow, stunned, push, 0, 300, true, true, true},
        {"stun",
         kArrow,
         same,
         {.HitStand = 300, .HitBack = 50, .DizzyRate = 100, .DizzyTime = 500},
         1,
         300,
         true,
         false,
         false},
    };
    for (const Case& c : cases) {
        auto victim = actor(1);
        c.before(*victim);
        std::vector<Weak<HeroClip>> queue{victim.get()};
        react(queue, c.hit, c.rules, 1);
        EXPECT_EQ(victim->_actionType, c.action) << c.what;
        EXPECT_EQ(victim->_standTime, c.stand) << c.what;
        EXPECT_EQ(victim->_isNotAllowAction, c.locked) << c.what;
        EXPECT_EQ(victim->_isFloating, c.floats) << c.what;
        EXPECT_EQ(victim->_isBacking, c.slides) << c.what;
        victim->recycle();
    }
}

TEST_F(Motion, aBossIsStunnedForFiveSecondsAtMost)
{
    auto boss = actor(502);
    boss->_isBoss = true;
    boss->_isWeak = true;
    double stunned = 0;
    // The stun is renewed every half second, yet this must not prolong it beyond the limit. The
    // tolerance accepts an end after 5, 5.5 or 6 seconds, and 20 seconds stop a stun without end.
    while (boss->_notBreakTimer->running() == false && stunned < 20) {
        boss->changeBossDiz();
        EXPECT_TRUE(boss->_isDizzy);
        step(0.5);
        stunned += 0.5;
    }
    EXPECT_NEAR(stunned, 5.5, 0.51);
    EXPECT_FALSE(boss->_isDizzy || boss->_isWeak || boss->_isNotAllowAction);
    // Being weak again is not enough for a new stun while the armour timer runs.
    boss->_isWeak = true;
    boss->changeBossDiz();
    EXPECT_FALSE(boss->_isDizzy) << "in super armour";
}

TEST_F(Motion, furtherHitsDontKeepAFighterDown)
{
    SkillObj hit{.HitFloat = 60, .HitStand = 300};
    // Captures hit by reference, so changes to HitFloat between the calls apply to the next
    // strike.
    auto strike = [&](HeroClip& victim) {
        std::vector<Weak<HeroClip>> queue{&victim};
        react(queue, hit, kMelee, 1);
    };
    hero->changeAction(99);
    step(9 / 60.0);
    strike(*hero);
    step();
    EXPECT_EQ(hero->_actionType, 99) << "down again, as long as the first time";
    EXPECT_TRUE(hero->_isNotAllowAction);
    step(0.9);
    EXPECT_EQ(hero->_actionType, 99);
    // Without a throw the same blow lets the lying fighter get up at once, even before the next
    // step.
    hit.HitFloat = 0;
    strike(*hero);
    EXPECT_EQ(hero->_actionType, 1);

    frames("102_0", {{}, {}});
    auto bat = actor(102);
    // The bat hovers 40 px above the ground. After a throw it goes back to action 1 without
    // staying down, unlike the hero above.
    bat->_distaneY = 40;
    bat->setY(bat->groundY() - 40);
    hit.HitFloat = 60;
    strike(*bat);
    step();
    EXPECT_TRUE(bat->_isFloating);
    step(0.5);
    EXPECT_FALSE(bat->_isFloating || bat->_isNotAllowAction);
    EXPECT_EQ(bat->_actionType, 1);
    EXPECT_EQ(bat->foot().y, 350);
}

TEST_F(Motion, nobodyIsStunnedForever)
{
    for (const char* action : {"1_33", "1_36", "4_0", "4_22", "4_23", "4_31", "3_0", "3_99", "3_100", "701_2"})
        frames(action, {{}, {}});
    struct Case {
        int roleId, action;
        HitRules rules;
        SkillObj hit;
    };
    const Case cases[] = {
        {1, 33, kMelee, {.HitStand = 300}},
        {4, 22, kMelee, {.HitStand = 300}},
        {4, 31, kMelee, {.HitFloat = 60, .HitStand = 300}},
        {701, 2, kArrow, {.HitStand = 300, .HitBack = 50}},
        {1, 100, kMelee, {.DizzyRate = 100, .DizzyTime = 500}},
        {3, 100, kArrow, {.HitStand = 1500}},
    };
    for (const Case& c : cases) {
        auto victim = actor(c.roleId);
        // Action 100 stands for a jump here, and it has to be started with jump() to get the
        // fighter off the ground.
        c.action == 100 ? victim->jump() : victim->changeAction(c.action);
        // The hit has to arrive in the middle of the action, not before its first step.
        step(0.1);
        std::vector<Weak<HeroClip>> queue{victim.get()};
        react(queue, c.hit, c.rules, 1);
        // Four seconds are well beyond the longest stand in the table, 1500 ms, so whatever is
        // still locked or floating would stay so.
        step(4);
        EXPECT_FALSE(victim->_isNotAllowAction) << c.roleId << '_' << c.action;
        EXPECT_FALSE(victim->_isFloating || victim->_actionType == 100) << c.roleId << '_' << c.action;
        EXPECT_EQ(victim->y(), victim->groundY()) << c.roleId << '_' << c.action;
        victim->recycle();
    }
}

TEST_F(Motion, aHitDuringAFreezeEndsAfterIt)
{
    std::vector<Weak<HeroClip>> queue{hero.get()};
    battle->jobs->pauses.stopAll(); // effects still run and hit
    react(queue, {.HitFloat = 60, .HitStand = 300}, kSkillClip, 1);
    // A throw with the same HitFloat is over after 27 steps in aHitCanThrowAFighterToTheGround, so
    // still floating after a second means that the flight is on hold.
    step(1);
    EXPECT_TRUE(hero->_isFloating);
    battle->jobs->pauses.startAll();
    step(3);
    EXPECT_FALSE(hero->_isFloating || hero->_isNotAllowAction);
    EXPECT_EQ(hero->_actionType, 1);
}

TEST_F(Motion, aStunnedFighterRecoversAndGetsArmour)
{
    frames("3_0", {{}, {}});
    frames("3_2", {{}, {}});
    auto archer = actor(3);
    archer->changeAction(2);
    std::vector<Weak<HeroClip>> queue{archer.get()};
    react(queue, {.HitStand = 300}, kArrow, 1);
    EXPECT_EQ(archer->_actionType, 0);
    step(0.4);
    // The archer goes back to the action he was hit in, not to action 1.
    EXPECT_EQ(archer->_actionType, 2);

    hero->changeDizzy(500);
    EXPECT_TRUE(hero->_isDizzy && hero->_isNotAllowAction);
    step(0.6);
    EXPECT_FALSE(hero->_isDizzy || hero->_isNotAllowAction);
    // The stun ends at about 0.5 s and the armour is still on at 10.4 s but gone at 10.6 s, which
    // fits ten seconds counted from the end of the stun.
    step(9.8);
    EXPECT_TRUE(hero->_notBreakTimer->running());
    step(0.2);
    EXPECT_FALSE(hero->_notBreakTimer->running());
}

TEST_F(Motion, fightersApproachTheirTarget)
{
    auto foe = actor(102, 300);
    struct Case {
        int roleId, x;
        double alpha;
        int order;
    };
    // The foe is at 300. An order of -2 leads left, 2 leads right and 1 stays. Role 3 still
    // approaches from 160 px away but stops at 140, while role 1 closes in from 100.
    const Case cases[] = {
        {1, 400, 1, -2}, {1, 200, 1, 2}, {1, 400, 0.5, 1}, // he doesn't approach hidden enemies
        {3, 460, 1, -2}, {3, 140, 1, 2}, {3, 440, 1, 1},   // archers keep their distance
    };
    for (const Case& c : cases) {
        auto npc = actor(c.roleId, c.x - 20);
        npc->_atkArea = 200;
        npc->_targetObjArr = {AIObj::getAIObject()};
        npc->_targetObjArr[0]->_target = foe.get();
        // The same foe serves all cases, so its place and alpha are set anew for each.
        foe->setCenterX(300);
        foe->setAlpha(c.alpha);
        npc->npcAIAction(foe);
        EXPECT_EQ(npc->_order, c.order) << c.roleId << " at " << c.x;
        // The target is kept even when the foe is hidden and the fighter doesn't move.
        EXPECT_EQ(npc->_target, foe.get());
        EXPECT_EQ(npc->_targetObjArr[0]->_hate, 999);
        npc->recycle();
    }
}
