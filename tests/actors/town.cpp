/*
 * Checks how a hero jumps, walks, shows his name and leaves a trail in the town. The hero is a
 * wrapper around a clip: the fixture puts actor 1's clip at the wrapper's origin and the wrapper
 * on the ground at x 300. The tests drive jumps and walks in small steps and read the position
 * from the wrapper.
 */
#include "actors/ActorTest.h"

#include "data/Game.h"

class Town : public ActorTest
{
protected:
    void SetUp() override
    {
        ActorTest::SetUp();
        frames("1_2", {{}, {}});
        frames("1_100", {{100, "", 44, 70, 22, 68}, {}, {100, "", 50, 90, 20, 85}, {}});
        hero = make<Hero>();
        game()->add(hero);
        hero->_hero = actor(1);
        hero->add(hero->_hero);
        hero->_hero->move(0, 0);
        hero->move(300, hero->_hero->groundY());
    }
    void TearDown() override
    {
        hero->dispose();
        hero = nullptr;
        ActorTest::TearDown();
    }
    Ref<Hero> hero;
};

TEST_F(Town, aHeroJumpsAndLands)
{
    // The second round shows that landing leaves nothing behind that changes the next jump.
    for (int round : {1, 2}) {
        hero->jump();
        double top = 0;
        int steps = 0;
        for (; hero->_hero->_isJumping && steps < 100; ++steps) {
            hero->jumpIng(1 / 60.0);
            // y grows downwards and y + _py is 390 on the ground, so the difference is the height
            // above it.
            top = std::max(top, 390 - hero->y() - hero->_hero->_py);
            EXPECT_EQ(hero->_hero->x(), 0) << "the wrapper moves, not the clip";
        }
        EXPECT_EQ(steps, 48) << round;
        EXPECT_NEAR(top, 196, 1);
        EXPECT_EQ(hero->_hero->_actionType, 1);
        EXPECT_EQ(hero->y() + hero->_hero->_py, 390);
        EXPECT_EQ(hero->_centerX(), 320);
    }
}

TEST_F(Town, aHeroStopsAtHisGoal)
{
    struct Case {
        int goal, order;
        double walked;
    };
    // He stops 79 from the goal: 321 steps take x from 300 to 621 for 700, and 121 steps take it
    // to 179 for 100. At 350 he is near enough without a step.
    for (const Case& c : {Case{700, 2, 321}, Case{350, 2, 0}, Case{100, -2, 121}}) {
        hero->setX(300);
        hero->moveToTargetOrder(c.goal);
        EXPECT_EQ(hero->_hero->_order, c.order);
        // Half the order is the direction, so each check moves him one pixel; the limit of 1000
        // ends a walk that never arrives.
        double walked = 0;
        while (!hero->checkMove() && walked < 1000) hero->setX(300 + ++walked * c.order / 2);
        EXPECT_EQ(walked, c.walked);
        EXPECT_FALSE(hero->_isAutoMoving);
    }

    // The hero stops at the same distance on both sides of the target, whichever way the two face.
    auto target = make<Hero>();
    target->_hero = actor(102);
    target->_hero->move(0, 0);
    target->add(target->_hero);
    hero->_target = target.get();
    auto place = [](Hero& who, int foot, int side) {
        // Facing comes first because the centre used in the next line may depend on it.
        who._hero->face(side);
        who.setX(who.x() + foot - who._centerX());
    };
    for (int from : {100, 250, 430, 700})
        for (int faces : {1, -1}) {
            place(*target, 400, -faces);
            place(*hero, from, faces);
            hero->moveToTargetOrder();
            int side = hero->_hero->_order / 2;
            // The order tells which way he will walk. He is placed again facing that way, so that
            // turning doesn't shift the start.
            place(*hero, from, side);
            while (!hero->checkMove()) hero->setX(hero->x() + side);
            EXPECT_EQ(std::abs(hero->_centerX() - 400), from == 430 ? 30 : 79) << from;
        }
}

TEST_F(Town, namesShowAsTheyWereTyped)
{
    // With user id 99 the eight characters show as typed; with -1 the tags are taken as markup and
    // one character remains, hence the limit of a third.
    hero->_hero->_userId = 99;
    hero->addName("<b>张</b>");
    double typed = hero->_name->textWidth();
    hero->_hero->_userId = -1;
    hero->addName("<b>张</b>");
    EXPECT_LT(hero->_name->textWidth(), typed / 3);
    double line = hero->_name->textHeight();
    hero->addName("Lv.5\n山猪");
    EXPECT_GT(hero->_name->textHeight(), line * 1.7);

    // The name stays over the actor when it turns.
    auto middle = [&] {
        // Both boxes are in the game's coordinates, so the centres stay comparable when the clip
        // is mirrored.
        Rect name = hero->_name->bounds(game()), clip = hero->_hero->bounds(game());
        return name.x + name.width / 2 - clip.x - clip.width / 2;
    };
    EXPECT_NEAR(middle(), 0, 1);
    hero->_hero->_scaleX = -1;
    hero->changeAction(2);
    EXPECT_NEAR(middle(), 0, 1);
}

TEST_F(Town, aHeroLeavesAFadingTrail)
{
    int before = game()->count(), most = 0;
    hero->setPhantom(true);
    // Switching it on twice must not start a second trail, which would exceed the upper limit
    // below.
    hero->setPhantom(true);
    for (int i = 0; i < 30; ++i) {
        step();
        most = std::max(most, game()->count() - before);
    }
    EXPECT_GE(most, 6);
    EXPECT_LE(most, 14) << "one a frame, every other 100 ms";
    hero->setPhantom(false);
    step(0.4);
    EXPECT_EQ(game()->count(), before);
}
