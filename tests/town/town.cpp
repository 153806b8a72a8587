#include "town/TownTest.h"

#include "childwin/Story.h"
#include "common/RoleObj.h"
#include "module/Battle.h"
#include "module/city/Looks.h"
#include "module/city/Meeting.h"

#include <set>

/// Fights nothing: the town gives way to it and comes back.
class StandInBattle : public Battle
{
public:
    // Takes over the part of a fight's start that concerns the town: the dummies go if there are
    // any, and the town drops its textures while its window still exists.
    StandInBattle() : Battle(1, 0, 0, 0)
    {
        if (Dummy::isAdd) Dummy::getInstance().clearAll();
        Common::cityWin->onlyClearCityTexture();
    }
    // The flag is set before the window closes, so it already holds for whatever the closing sets
    // off.
    void finallyClear() override
    {
        Common::isFromBattle = true;
        closeWin();
    }
};

class Town : public TownTest
{
protected:
    // Each WindowMaker is a temporary that ties a name to a function, so opening the window by
    // that name creates the object given here.
    void SetUp() override
    {
        TownTest::SetUp();
        WindowMaker("Story", [](const Value&) { return make<Story>(0, 0, 0, Value(), false, false); });
        WindowMaker("Battle", [](const Value&) { return make<StandInBattle>(); });
    }
    // Collects names in a set, so that two visits to a street can be compared whatever order the
    // heroes were added in.
    std::set<std::string> present()
    {
        std::set<std::string> names;
        Container& layer = *Common::gpuStage->roleRender->_roleSprite;
        for (int i = 0; i < layer.count(); ++i) names.insert(layer.childAt(i)->name());
        return names;
    }
    // Waits for the player's hero and for the mask to go; before that the street isn't ready for
    // orders.
    void enterStreet(int place)
    {
        city().worldJump(place);
        EXPECT_TRUE(wait([&] { return city()._myHero && !main->_mask; }));
    }
};

TEST_F(Town, leadsThroughTwoExitsToATask)
{
    peer->memory.set("task", 3); // asks for the storyteller
    enterTown();
    look("town1");
    for (const char* name : {"citynpc_101", "citynpc_103", "user_11", "user_91", "user_2101", "dummy_1"})
        EXPECT_TRUE(hero(name)) << name;

    // The target has to be set before the jump, as the walk starts from these three values once
    // the street is there.
    Common::isReadyAutoMove = true;
    Common::autoMoveStreetId = 5;
    Common::autoMoveTargetId = 504;
    std::vector<int> streets;
    city().worldJump(103);
    // The condition is asked again and again, so it doubles as a recorder: a street is noted only
    // when it differs from the last one. Seeing 1, 1, 3, 3, 5 gives 1, 3, 5. The story window ends
    // the walk.
    EXPECT_TRUE(wait([&] {
        if (streets.empty() || streets.back() != Common::streetId) streets.push_back(Common::streetId);
        return bool(Common::storyWin);
    }));
    EXPECT_EQ(streets, (std::vector{1, 3, 5}));
    EXPECT_TRUE(city::touching(*TownTest::city()._myHero.get(), *hero("citynpc_504")));
    look("town3");
}

TEST_F(Town, seesOthersComeAndGo)
{
    enterTown();
    // This reference is good only until the message with IsDel takes the hero away; it must not be
    // used after that.
    Hero& other = *hero("user_2101");
    peer->push(10699, Value::list({Value::record({{"HeroId", 2101}, {"X", 300}})}));
    EXPECT_TRUE(wait([&] { return std::abs(other.x() - 300) < 10 && other._hero->_actionType == 1; }));
    peer->push(10603, Value::list({Value::record({{"HeroId", 2101}, {"IsDel", true}})}));
    settle();
    EXPECT_FALSE(hero("user_2101"));

    // One look cannot be had: the others come all the same.
    auto player = [](int id, int fashion) {
        return Value::record({{"UserId", id}, {"HeroId", id}, {"RoleId", 1}, {"FashionId", fashion}, {"RoleSpeed", 6}});
    };
    peer->push(10600, Value::list({player(7001, 99), player(7002, 2)}));
    settle();
    EXPECT_FALSE(hero("user_7001"));
    EXPECT_TRUE(hero("user_7002"));
}

TEST_F(Town, givesWayToAFightAndComesBack)
{
    enterTown();
    enterStreet(701);
    auto before = present();
    look("wild");
    // The order is written straight into the hero in place of a player's touch; the town has to do
    // the rest until the battle window opens.
    city()._myHero->_hero->_order = 2;
    ASSERT_TRUE(wait([] { return bool(Common::battleWin); }));
    EXPECT_EQ(Common::nowFightHero->_id, 702);
    EXPECT_EQ(city()._allHeroArr.size(), 2u) << "the leader and the monster";

    for (Hero* fighter : {city()._myPet.get(), city()._myHero.get(), Common::nowFightHero.get()})
        city().deleteHero(fighter);
    city().finallyClear(1);
    EXPECT_FALSE(Common::cityWin);
    EXPECT_EQ(Common::gpuStage->roleRender->_roleSprite->count(), 0);
    // Exactly these looks may outlive the town. One more would be a texture that nobody frees, one
    // less a texture that was dropped too early.
    std::set<std::string> looks;
    for (const auto& [look, atlas] : Common::gpuStage->roleRender->_resTextureContainer) looks.insert(look);
    EXPECT_EQ(looks, (std::set<std::string>{"1_1", "2_1", "3_1", "701_1", "npc_2"}));

    main->openCity();
    EXPECT_TRUE(wait([&] { return Common::cityWin && city()._myHero; }));
    EXPECT_FALSE(Common::battleWin) << "the street's heroes end it";
    EXPECT_EQ(Common::streetId, 7);
    EXPECT_EQ(present(), before);
}

TEST(Looks, stayWithWhoeverNeedsThem)
{
    // Role 1 has a place in the line-up and role 3 has position 0, none. Both wear fashion 2, so
    // "1_2" and "3_2" differ only in whether their hero fights.
    for (auto [roleId, position] : {std::pair{1, 1}, {3, 0}}) {
        auto hero = make<RoleObj>();
        hero->RoleId = roleId;
        hero->FashionId = 2;
        hero->Position = position;
        Common::roleInfoList[roleId] = hero;
    }
    // The expected answers in the order of the checks: staysInBattle for battle kinds 1 and 15,
    // then staysAfterJump outside and inside the arena.
    struct Case {
        const char* look;
        bool battle, borrowing, jump, arena;
    };
    for (const Case& c : {Case{"1_2", true, true, false, true}, // fights
                          {"3_2", false, true, false, false},   // stays at home
                          {"1_1", false, true, false, false},   // worn by somebody else
                          {"12_1", true, true, false, false},
                          {"npc_2", true, true, true, true},
                          {"citynpc", false, true, true, true}}) {
        EXPECT_EQ(city::staysInBattle(c.look, 1), c.battle) << c.look;
        EXPECT_EQ(city::staysInBattle(c.look, 15), c.borrowing) << c.look;
        EXPECT_EQ(city::staysAfterJump(c.look), c.jump) << c.look;
        Common::isArena = true;
        EXPECT_EQ(city::staysAfterJump(c.look), c.arena) << c.look;
        // Reset within the round, or the next look would be judged as in the arena from its first
        // check on.
        Common::isArena = false;
    }
    // The list is global and would otherwise pass these two heroes on to later tests.
    Common::roleInfoList = {};
}
