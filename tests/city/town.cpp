/*
 * Drives the town against a test server: streets and the people in them, the leader's walks, the
 * ways into a fight and back, and the HUD on several screen sizes. A test prepares the server,
 * enters the town, pushes numbered messages or queues replies, and lets time pass with step,
 * settle or wait. Then it looks up heroes by name, counts requests or asks which windows are open.
 * What the login shall tell has to be set before the town is entered. Common holds state that the
 * town, the battle and the windows share, so some tests put it back at their end.
 */
#include "city/TownTest.h"
#include "kestor/Jobs.h"

#include "battle/Battle.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "city/Kinds.h"
#include "city/Looks.h"
#include "data/RoleObj.h"
#include "data/SQLite.h"
#include "hud/MainUIWin.h"
#include "hud/Notification.h"
#include "platform/app/App.h"
#include "server/Features.h"
#include "stage/actors/ActionType.h"
#include "stage/MapRender.h"
#include "windows/adventure/tower/Tower.h"
#include "windows/goals/Story.h"
#include "windows/goods/Alchemy.h"
#include "windows/goods/VipUpGrade.h"
#include "windows/Setting.h"
#include "windows/social/TeamName.h"
#include "wire/ClientSocket.h"
#include "wire/DataSendPack.h"

#include <fmt/format.h>
#include <set>

/// A fight in which nothing happens. The town closes for it and opens again afterwards.
class StandInBattle : public Battle
{
public:
    // The town must still be open when the fight is made, since its jobs are reached through
    // Common::cityWin.
    StandInBattle() : Battle() { Common::cityWin->jobs->handover.onlyClearCityTexture(); }
    void initialize() override {}
    void finallyClear() override
    {
        // Set before the window closes, so that whatever the closing sets off already finds it
        // true.
        Common::isFromBattle = true;
        closeWin();
    }
};

class Town : public TownTest
{
protected:
    void SetUp() override
    {
        TownTest::SetUp();
        // Later registrations for the same name take the place of this one. Some tests use that to
        // note the data of a fight or to let no battle window open at all.
        WindowMaker("Battle", [](const Value&) { return make<StandInBattle>(); });
    }
    // Takes the names from the layer itself and not from the town's list of heroes, so a figure
    // left behind on the stage shows up too. As a set it ignores order, which makes two moments of
    // a street comparable.
    std::set<std::string> present()
    {
        std::set<std::string> names;
        Container& layer = *Common::gpuStage->roleRender->_roleSprite;
        for (int i = 0; i < layer.count(); ++i) names.insert(layer.childAt(i)->name());
        return names;
    }
    void enterStreet(int place)
    {
        // The argument is an entrance and not the id of a street: 701 leads into street 7, and 502
        // into street 5. The leader can be there while the mask still covers the street, so both
        // are awaited before a test goes on.
        city().jobs->streets.worldJump(place);
        EXPECT_TRUE(wait([&] { return city()._myHero && !main->_mask; }));
    }
};

TEST_F(Town, otherPlayersComeAndGo)
{
    server->habits = {};
    enterTown();
    auto gone = [](int id) { return Value::record({{"HeroId", id}, {"IsDel", true}}); };
    push(10603, Value::list({gone(20011)}));
    EXPECT_FALSE(hero("user_20011"));

    // One outfit is missing, but the other players still appear. The fifth and sixth player get the leader's outfit.
    auto player = [](int id, int roleId, int fashion) {
        return Value::record(
            {{"UserId", id}, {"HeroId", id}, {"RoleId", roleId}, {"FashionId", fashion}, {"RoleSpeed", 6}});
    };
    server->push(10600, Value::list({player(7001, 1, 99), player(7002, 1, 2), player(7003, 1, 3), player(7004, 2, 1),
                                     player(7005, 2, 2), player(7006, 2, 3)}));
    settle();
    EXPECT_FALSE(hero("user_7001"));
    // A look is the class and the outfit joined by an underscore, so 7002 with class 1 and outfit
    // 2 wears 1_2. 7005 asks for 2_2 and 7006 for 2_3, but both end up in 1_1.
    for (auto [name, look] :
         {std::pair{"user_7002", "1_2"}, {"user_7004", "2_1"}, {"user_7005", "1_1"}, {"user_7006", "1_1"}}) {
        ASSERT_TRUE(hero(name)) << name;
        EXPECT_EQ(hero(name)->_hero->_resName, look);
    }
    server->push(10699, Value::list({Value::record({{"HeroId", 7004}, {"X", 300}})}));
    settle();
    // A frame of 0.3 is eighteen times as long as one at 60 frames a second, so a single stride
    // could be longer than the rest of the way. Twelve of them let 7004 arrive and also show
    // whether he stays there.
    for (int i = 0; i < 12; ++i) App::instance().frame(0.3, false);
    EXPECT_NEAR(hero("user_7004")->x(), 300, 10) << "nobody runs past his goal in a long frame";

    server->push(10600, Value::list({player(7007, 3, 1), player(7008, 3, 1)}));
    server->push(10603, Value::list({gone(7007), gone(7008)})); // while their outfit is loading
    // 7008 is announced, removed and announced again before anything has settled. When the
    // pictures of 3_1 arrive they must neither bring back 7007 nor dress 7008, whose last record
    // says 3_3.
    server->push(10600, Value::list({player(7008, 3, 3)}));
    settle();
    EXPECT_FALSE(hero("user_7007"));
    ASSERT_TRUE(hero("user_7008"));
    EXPECT_EQ(hero("user_7008")->_hero->_resName, "3_3") << "he has changed his clothes";

    // The limit is lowered to the number of heroes already there, so 7009 is one too many without
    // filling the street first.
    Common::maxHeroNum = int(city()._otherHeroArr.size());
    server->push(10600, Value::list({player(7009, 1, 1)}));
    settle();
    EXPECT_FALSE(hero("user_7009")) << "the street is full";
}

/// Nobody disappears before the new list is there.
TEST_F(Town, afterAReconnectTheOtherPlayersAreReplaced)
{
    server->habits = {};
    enterTown();
    push(10603, Value::list({Value::record({{"HeroId", 20011}, {"IsDel", true}})}));
    push(10600, Value::list({Value::record({{"UserId", 7001}, {"HeroId", 7001}, {"RoleId", 1}})}));
    ASSERT_TRUE(hero("user_7001") && !hero("user_20011"));
    server->drop(); // meanwhile the first one comes back, and the other one leaves
    ASSERT_TRUE(wait([] { return Common::socketConn->isAlertTip(); }));
    // The empty value holds back the automatic answer. That opens a gap between the request and
    // the new list, in which 7001 must still be standing in the street.
    server->reply(10615, Value()); // its answer comes later
    tap("confirm");
    ASSERT_TRUE(wait([&] { return timesAsked(10615) > 0; }));
    EXPECT_TRUE(hero("user_7001"));
    // Figures are named after HeroId and not after UserId: this record with user 2001 and hero
    // 20011 becomes user_20011. The list replaces the others, so 7001, who isn't in it, has to go.
    push(10600, Value::list({Value::record({{"UserId", 2001}, {"HeroId", 20011}, {"RoleId", 1}})}));
    EXPECT_TRUE(hero("user_20011") && !hero("user_7001"));
}

/// Some servers tell everybody in the street the same, the player included.
TEST_F(Town, messagesAboutOthersMayNameThePlayer)
{
    server->habits = {};
    enterTown();
    Value team = deepCopy(streetState(*server)["Team"]);
    double place = city()._myHero->x();
    server->clearRequests();
    server->reply(10615, Value());
    // The same list comes twice but may cause one request only. The first makes the town ask for
    // the others with 10615, the second counts as the answer, and the number stays at 1 both
    // times.
    for (const char* list : {"the player's own heroes", "the answer"}) {
        push(10600, team);
        EXPECT_EQ(timesAsked(10615), 1) << list;
    }
    // The mark names the leader's own hero and lies 120 to the right of him. Another player would
    // walk there, but the leader follows his own player and must not move at all.
    push(10699, Value::list({Value::record({{"HeroId", ::find(team, "IsHead", true)["HeroId"]}, {"X", place + 120}})}));
    step(1);
    EXPECT_EQ(city()._myHero->x(), place);
}

TEST_F(Town, theLeaderIsThereAlsoIfHeFollowedInTheLastStreet)
{
    enterTown();
    // Only the copy loses its IsHead, so the team pushed last still names the same hero as the
    // leader.
    Value team = deepCopy(streetState(*server)["Team"]), follower = team[0].copy();
    follower.set("IsHead", false);
    // The hero leaves, comes back as a mere follower through the late list, and only then arrives
    // as the leader. That his id is already known by that time must not keep him from becoming
    // _myHero.
    push(10603, Value::list({Value::record({{"HeroId", team[0]["HeroId"]}, {"IsDel", true}})}));
    push(10600, Value::list({follower})); // late, still about the last street
    push(10600, team);
    EXPECT_TRUE(wait([&] { return bool(city()._myHero); }));
}

TEST_F(Town, everyNameCanBeRead)
{
    enterTown();
    for (int x : {700, 1180, 1610}) {
        city()._myHero->setX(x); // into a group of people
        step(1);
        std::vector<Rect> names;
        for (const std::string& name : present())
            if (Hero* one = hero(name); one && one->_name && one->_name->alpha() == 1 && one->_dir == 0)
                names.push_back(one->namePlace(one->_nameLine));
        // Without a minimum the comparison would also pass with an empty list. Eight names give 28
        // pairs, as j stays below i and each pair is met once.
        EXPECT_GE(names.size(), 8u);
        for (size_t i = 0; i < names.size(); ++i)
            for (size_t j = 0; j < i; ++j) EXPECT_FALSE(names[i].intersects(names[j])) << x;
    }
}

TEST_F(Town, otherPlayersStandApart)
{
    enterTown();
    // Somebody who patrols or is in motion may pass close to others, so the distance is demanded
    // only between people who stand and wait.
    auto stands = [](const Hero& one) { return !one._isPatrol && one._hero->_actionType == ActionType::Wait; };
    for (int place : {103, 303, 503}) {
        enterStreet(place);
        // People walk on and stop elsewhere, so each street is looked at nine times and not just
        // once after the arrival.
        for (int i = 0; i < 9; ++i) {
            step(1);
            settle();
            // The pairs are met both ways round, and only the first of the two needs a user id. So
            // a pair is left out only if neither of them has one: the street's own people may
            // stand closer together.
            for (Hero* one : city()._allHeroArr)
                for (Hero* other : city()._allHeroArr)
                    if (one != other && one->_hero->_userId > 0 && stands(*one) && stands(*other))
                        EXPECT_GT(std::abs(one->_centerX() - other->_centerX()), 60) << one->name() << other->name();
        }
    }
}

TEST_F(Town, theTalkButtonSkipsPeopleWithNothingToSay)
{
    enterTown();
    Hero &herbalist = *hero("citynpc_105"), &cauldron = *hero("citynpc_109"), &leader = *city()._myHero.get();
    // Halfway between the two he touches both, as the assertion below confirms, so the button
    // really has a choice. The alchemy window then tells that it took the cauldron.
    leader.setX((herbalist.x() + cauldron.x()) / 2);
    step(0.1);
    ASSERT_TRUE(city::touching(herbalist, leader) && city::touching(cauldron, leader) && !herbalist._movie);
    tap("talkBt");
    settle();
    EXPECT_TRUE(Common::alchemyWin);
}

TEST_F(Town, theLeaderGathersHerbsAndFightsAnEventBoss)
{
    enterTown();
    enterStreet(704); // next to the herb
    // Monsters near the leader can draw him into a fight, which would cut the gathering short.
    for (const char* monster : {"citynpc_702", "citynpc_703"}) city().jobs->actors.deleteHero(hero(monster));
    city().talkToNpc();
    // Cleared after the gathering has begun, so that the first request in the list is the one sent
    // in its course: code 10608 with the herb's number, 704.
    server->clearRequests();
    step(2);
    look("gather");
    step(3);
    settle();
    ASSERT_FALSE(server->requests().empty());
    EXPECT_EQ(server->requests()[0].text(), "10608 704");
    EXPECT_FALSE(hero("citynpc_704"));

    // The boss is placed exactly where the leader stands, so talkToNpc reaches him without a walk.
    server->push(10612, Value::list({Value::record({{"StreetId", 7},
                                                    {"Id", 9001},
                                                    {"ResId", 502},
                                                    {"ResSortId", 13},
                                                    {"MapX", int(city()._myHero->x())},
                                                    {"MapY", 385}})}));
    ASSERT_TRUE(wait([&] { return hero("citynpc_9001"); }));
    EXPECT_EQ(hero("citynpc_9001")->_hero->_resName, "502_1"); // his picture isn't in the atlas of the streets
    settle();
    city().talkToNpc();
    settle();
    tap("enterBt1");
    settle();
    ASSERT_TRUE(Common::battleWin);
    EXPECT_EQ(Common::nowFightHero->_id, 9001);
}

TEST_F(Town, theLeaderWalksToAGuardWhoCameFirst)
{
    enterTown();
    // The guard has to be in the street before there is a leader. So the leader is removed first
    // and requested again only when the guard has settled; his target must then be found on his
    // own arrival.
    city().jobs->actors.deleteHero(city()._myHero.get());
    constexpr int kGuard = 190;
    server->push(10612, Value::list({Value::record({{"StreetId", Common::streetId},
                                                    {"Id", kGuard},
                                                    {"ResId", 204},
                                                    {"ResSortId", 17},
                                                    {"MapX", 900},
                                                    {"MapY", 380}})}));
    settle();
    city().jobs->actors.sendGetRoleAgain();
    ASSERT_TRUE(wait([&] { return city()._myHero && city()._myHero->_target; }));
    EXPECT_EQ(city()._myHero->_target->_id, kGuard);
}

/// Walks to a task two streets away, past other players; plays a story; goes into a fight and back.
TEST_F(Town, isOneLongRoad)
{
    server->habits = {};
    reachTask(*server, 54); // leads to the storyteller
    enterTown();
    look("town1");
    for (const char* name : {"citynpc_101", "citynpc_103", "user_11", "user_91", "user_20011", "dummy_1"})
        EXPECT_TRUE(hero(name)) << name;
    server->push(10699, Value::list({Value::record({{"HeroId", 20011}, {"X", 300}})}));
    EXPECT_TRUE(wait(
        [&] { return std::abs(hero("user_20011")->x() - 300) < 10 && hero("user_20011")->_hero->_actionType == 1; }));

    tap(static_cast<List*>(find("taskList"))->row(0));
    std::vector<int> streets;
    EXPECT_TRUE(wait([&] {
        // Adds a street only if it differs from the last one noted, however often the condition is
        // checked. A way back would show as a further entry, which a set would hide.
        if (streets.empty() || streets.back() != Common::streetId) streets.push_back(Common::streetId);
        return bool(Common::storyWin);
    }));
    EXPECT_EQ(streets, (std::vector{1, 3, 5}));
    EXPECT_TRUE(city::touching(*city()._myHero.get(), *hero("citynpc_504")));
    look("town3");
    Common::storyWin.window()->closeWin();

    // Somebody calls for help on the bridge, one street back.
    reachTask(*server, 53);
    server->push(10604, Value::list({Value::record({{"TaskId", 53},
                                                    {"TaskTypeId", 1},
                                                    {"TaskSortId", 14},
                                                    {"StreetId", 3},
                                                    {"TargetId", 1},
                                                    {"IsAutoMove", true}})}));
    settle();
    tap(static_cast<List*>(find("taskList"))->row(0));
    ASSERT_TRUE(wait([] { return bool(Common::storyWin); }));
    EXPECT_TRUE(hero("citynpc_65")) << "the thief";
    // The scene has the street to itself: while it plays, even the player's leader is gone, and he
    // returns only after it.
    EXPECT_FALSE(city()._myHero);
    push(10600, Value::list({Value::record({{"UserId", 7001}, {"HeroId", 7001}, {"RoleId", 5}})})); // looks like him
    EXPECT_FALSE(hero("user_7001")) << "somebody who isn't part of the story";
    server->clearRequests();
    // The condition does work of its own. Whenever a story window is open it closes it and starts
    // the story's timer, so a scene with several windows runs to its end. Only the leader in an
    // uncovered street ends the wait.
    EXPECT_TRUE(wait([&] {
        if (Common::storyWin) Common::storyWin.window()->closeWin(), city().jobs->story.storyTimerStart(200);
        return city()._myHero && !main->_mask;
    })) << "back among the people";
    EXPECT_TRUE(std::any_of(server->requests().begin(), server->requests().end(),
                            [](auto& sent) { return sent.text() == "10611 1|1"; }));
    EXPECT_EQ(Common::streetId, 3);

    enterStreet(701);
    // Compared again after the town has been closed and reopened. 7001, who joins in between, has
    // to be sent away before that, or the two sets would differ.
    auto before = present();
    look("wild");
    city()._myHero->_hero->_order = 2;
    ASSERT_TRUE(wait([] { return bool(Common::battleWin); }));
    EXPECT_EQ(Common::nowFightHero->_id, 702);
    // A player who arrives during the fight must not join it, so the list of heroes stays at two.
    server->push(10600, Value::list({Value::record({{"UserId", 7001}, {"HeroId", 7001}, {"RoleId", 1}})}));
    settle();
    EXPECT_EQ(city()._allHeroArr.size(), 2u) << "the leader and the monster";
    int vipLv = Common::vipLv;
    // Two levels are gained while the window can't open. Both have to be kept until the town is
    // back.
    for (int more : {1, 2}) push(20000, Value::record({{"vipLv", vipLv + more}}));
    EXPECT_FALSE(Common::vipUpGradeWin) << "it would cover the fight";

    for (Hero* fighter : {city()._myPet.get(), city()._myHero.get(), Common::nowFightHero.get()})
        city().jobs->actors.deleteHero(fighter);
    city().jobs->handover.finallyClear();
    EXPECT_FALSE(Common::cityWin);
    EXPECT_EQ(Common::gpuStage->roleRender->_roleSprite->count(), 0);
    std::set<std::string> looks;
    for (const auto& [look, atlas] : Common::gpuStage->roleRender->_resTextureContainer) looks.insert(look);
    // Clearing the town takes everybody off the stage but doesn't free all the pictures. These
    // five looks stay loaded for later use.
    EXPECT_EQ(looks, (std::set<std::string>{"1_1", "2_1", "3_1", "701_1", "npc_2"}));

    // Set while no town is open, so the celebration has to wait until the street can be seen.
    Common::isShowLvUp = true;
    server->fallSilent(1s); // so that somebody comes together with them, but before them
    server->push(10600,
                 Value::list({Value::record({{"UserId", 7001}, {"HeroId", 7001}, {"RoleId", 3}, {"FashionId", 3}})}));
    // This reward reaches the client before the town is open again. Its notice must be gone from
    // the stage by the time the VIP window shows.
    server->push(20095, Value::record({{"Exp", 144}, {"GameMoney", 360}}));
    main->jobs->scenes.openCity();
    EXPECT_TRUE(wait([&] { return Common::cityWin && city()._myHero; }));
    EXPECT_FALSE(Common::battleWin) << "the street's heroes end it";
    EXPECT_TRUE(hero("user_7001"));
    push(10603, Value::list({Value::record({{"HeroId", 7001}, {"IsDel", true}})}));
    EXPECT_EQ(Common::streetId, 7);
    EXPECT_EQ(present(), before);
    EXPECT_TRUE(wait([] { return !Common::isShowLvUp; })) << "the new level is celebrated";
    ASSERT_TRUE(wait([] { return Common::vipUpGradeWin.isReady(); })) << "and both VIP levels";
    EXPECT_EQ(Common::gpuStage->mainRender->notices->count(), 0) << "the fight's reward would cover them";
    // The window must start from the level before the fight. If only the second message counted,
    // vipLv + 1 would appear as the old level.
    EXPECT_TRUE(static_cast<Image*>(find("originalVipLv"))->texture()->rect() ==
                Common::vipUpGradeWin->selectResByName(fmt::format("res_vip{}", vipLv))->rect());

    Common::isShowLvUp = true;
    openTowerWindow(); // as after a floor of the tower
    // The end of loading normally sets off the celebration. With the tower window open the flag
    // has to stay set, and it is used up only after the windows have closed.
    city().jobs->streets.cityloadFinish();
    step(1);
    EXPECT_TRUE(Common::isShowLvUp) << "it can't be seen below the window";
    main->closeAllWinodws();
    step(1);
    EXPECT_FALSE(Common::isShowLvUp);
}

TEST_F(Town, aJumpDoesntStopTheWayToTheExit)
{
    enterTown();
    Ref<Hero> leader = city()._myHero.get();
    // An exit is a member of the list of heroes too, recognised by its kind. The street entered at
    // login needs at least one, as the result is used at once.
    Hero* exit = *std::ranges::find(city()._allHeroArr, int(ResSort::Road), &Hero::_resSortId);
    leader->_target = exit;
    leader->moveToTargetOrder();
    // He has to be on his way already when he jumps, because the test is about a walk that goes on
    // afterwards.
    step(0.2);
    leader->jump();
    int street = Common::streetId;
    EXPECT_TRUE(wait([&] { return Common::streetId != street; }));
}

TEST_F(Town, theLeaderDoesntLeapWhenHeTurnsAtTheLeftEnd)
{
    enterTown();
    HeroClip& leader = *city()._myHero->_hero;
    // A turn changes the side he faces, and x may change along with it. Only x shifted by _px
    // towards that side tells whether his feet stay where they were.
    auto foot = [&] { return city()._myHero->x() + leader.side() * leader._px; };
    leader._order = Order::RunLeft;
    for (double last = 0; std::exchange(last, foot()) != last;) step(0.2);
    for (auto order : {Order::RunRight, Order::RunLeft}) {
        double end = foot();
        leader._order = order;
        step();
        EXPECT_NEAR(foot(), end, 16);
    }
}

TEST_F(Town, theLeaderAlsoWalksOnAutomaticallyIfNobodyHasAMark)
{
    enterTown();
    enterStreet(701);
    city().automatic();
    // With the answer to 10609 held back, the street gets its people only from the list pushed
    // below. The leader must find a target although no message about a mark ever follows.
    server->reply(10609, Value());
    city().jobs->streets.worldJump(701);
    settle();
    push(10600, deepCopy(streetState(*server)["Team"])); // and no 10601
    EXPECT_TRUE(wait([&] { return city()._myHero && city()._myHero->_target; }));
}

TEST_F(Town, theLeaderCrossesAStageAutomaticallyAndWalksHome)
{
    enterTown();
    server->clearRequests();
    city().jobs->streets.worldJump(801);
    enterStreet(701);                                                   // before the people of the wild have come
    outing(*server).set("Beaten", Value::record({{"7", 7}, {"8", 8}})); // no monsters are left in either street
    // The jump to 801 is overtaken by the one to 701 before it is reported. So of the two codes
    // looked for, a single request may remain: 10609 with 701.
    std::string entered;
    for (const Request& sent : server->requests())
        if (sent.code == 10601 || sent.code == 10609) entered += sent.text() + "; ";
    EXPECT_EQ(entered, "10609 701; ");
    std::vector<int> streets;
    // Waits like wait, but before each check it removes the monsters, so that no fight stops the
    // walk, and notes the streets passed.
    auto peaceful = [&](auto holds) {
        return wait([&] {
            // The loop runs over a copy, because deleteHero changes the list of the town.
            for (Hero* other : City::Heroes(city()._allHeroArr))
                if (other->_resSortId == ResSort::Monster) city().jobs->actors.deleteHero(other);
            if (streets.empty() || streets.back() != Common::streetId) streets.push_back(Common::streetId);
            return holds();
        });
    };
    city().automatic();
    step(0.3);
    city().jobs->actors.changeHeroWait(); // as a lesson would do
    EXPECT_TRUE(peaceful([] { return !Common::hasAiOnMyHero; })) << "it ends with the stage";
    EXPECT_TRUE(peaceful([&] {
        // The order is given again at each check, so that it also holds after a change of street.
        // While the mask is up he is left alone.
        if (Hero* leader = city()._myHero.get(); leader && !main->_mask) leader->_hero->_order = Order::RunLeft;
        return Common::streetId == 1 && city()._myHero;
    }));
    // Automatic walking leads from 7 to 8 and stops at the end of the stage. Running left then
    // leads back through 7 into the city, street 1.
    EXPECT_EQ(streets, (std::vector{7, 8, 7, 1}));
    const auto& looks = Common::gpuStage->roleRender->_resTextureContainer;
    EXPECT_TRUE(looks.contains("npc_1"));
    EXPECT_FALSE(looks.contains("npc_2")) << "each city has its own people";
    EXPECT_TRUE(hero("citynpc_103"));

    enterStreet(502);
    streets.clear();
    EXPECT_TRUE(peaceful([&] {
        if (Hero* leader = city()._myHero.get(); leader && !main->_mask) leader->_hero->_order = Order::RunLeft;
        return Common::streetId == 1 && city()._myHero;
    }));
    EXPECT_EQ(streets, (std::vector{5, 3, 1}));
}

TEST_F(Town, aLoginInTheWildStartsNearItsEntrance)
{
    constexpr int kForest = 7;
    // Has to be set before the login, which tells the town where to open.
    server->player.set("CityStreetId", kForest);
    enterTown();
    Value street = SQLite::rowById("SELECT CityId FROM citystreet WHERE Id = :id", kForest);
    EXPECT_EQ(Common::cityId, street["CityId"].toInt()) << "the city of these people and monsters";
    EXPECT_GT(city()._myHero->x(), 200) << "a short push to the left must not end the stage";
    EXPECT_LT(city()._myHero->x(), 400);
    // The start must be far enough from the monsters as well: a leader who just stands there for a
    // while may not end up in a fight.
    step(3);
    settle();
    EXPECT_FALSE(Common::battleWin);
    look("wild_again");
}

/// The server replaces the leader's figure also when he changes his outfit or pet.
TEST_F(Town, aNewLeaderWalksOnAutomatically)
{
    server->player.set("CityStreetId", 7);
    enterTown();
    // Asks the town for its leader each time, because the message about the new hero puts another
    // figure in his place.
    auto isWalking = [&] { return city()._myHero && city()._myHero->_isAutoMoving; };
    city().automatic();
    ASSERT_TRUE(wait(isWalking));
    DataSendPack::SendData(11601, heroOfClass(*server, HeroClass::Mage)["Id"]);
    settle();
    // Makes sure that the new figure is there. Otherwise the old leader, who is still walking,
    // would satisfy the wait below.
    ASSERT_EQ(city()._myHero->_hero->_roleId, HeroClass::Mage);
    EXPECT_TRUE(wait(isWalking)) << "the stick doesn't steer him now";
}

TEST_F(Town, autoBattleStaysAllowedAfterTheLastMainTask)
{
    constexpr int kForest = 7, kNone = 0;
    // Zero means that no main task is left, and not that the player is still before the first one,
    // so the button has to stay.
    reachTask(*server, kNone);
    server->player.set("CityStreetId", kForest);
    enterTown();
    EXPECT_TRUE(city()._automaticBt->visible());
}

TEST_F(Town, theLastFightOfAStageStartsAgainAfterALogin)
{
    constexpr int kChiefsHall = 14;
    server->player.set("CityStreetId", kChiefsHall);
    server->player.set("IsUpdateName", true);
    // This login leads into a fight, so the test waits for the battle window and not for a leader
    // in a street.
    signIn();
    EXPECT_TRUE(wait([] { return Common::battleWin.isReady(); }));
    EXPECT_EQ(Common::fight.street, kChiefsHall) << "it ends with the report";
    EXPECT_FALSE(Common::activitiesWin || Common::teamNameWin) << "nothing covers it";
}

TEST_F(Town, peopleAreRequestedAgainBeforeTheTownGivesUp)
{
    enterTown();
    for (int code : {10609, 10600}) server->reply(code, Value()); // no answer
    city().jobs->streets.worldJump(701);
    settle();
    // The count runs on from call to call. Not counting what settle takes, there is no request
    // after 4.5 seconds, one after 5.5 and still one after 14.5; after 15.5 the connection is
    // closed. So the people are requested once more after about 5 seconds, and the town gives up
    // after about 15.
    auto asked = [&](double seconds) {
        step(seconds);
        settle();
        return timesAsked(10600);
    };
    EXPECT_EQ(asked(4.5), 0);
    EXPECT_EQ(asked(1), 1);
    EXPECT_EQ(asked(9), 1);
    EXPECT_TRUE(Common::socketConn->isConnect());
    step(1);
    EXPECT_FALSE(Common::socketConn->isConnect());
}

TEST_F(Town, aSlowDeviceKeepsItsConnection)
{
    enterTown();
    city().jobs->streets.refreshStreet(701);
    const std::pair<const char*, std::function<bool()>> loads[] = {
        {"street", [&] { return city().jobs->streets.isUnderWay(); }},
        {"people", [&] { return city().jobs->actors.isLoading(); }},
    };
    for (const auto& [name, isLoading] : loads) {
        // Goes on until this part of the loading has begun. The missing leader proves that the
        // town is still waiting when the clock is moved.
        for (int frames = 0; frames < 300 && !isLoading(); ++frames) step();
        ASSERT_TRUE(isLoading() && !city()._myHero) << name;
        main->jobs->scenes.changeWinMovie(true);
        // The clock and the timers move on without a frame, so the loading stays where it is. Time
        // spent on pictures must not be taken for silence of the server.
        for (int i = 0; i < 4; ++i) Clock::step(5000), runTimers(); // no picture arrives
        EXPECT_TRUE(Common::socketConn->isConnect()) << name;
    }
    EXPECT_TRUE(wait([&] { return city()._myHero && !main->_mask; }));
}

TEST_F(Town, staysCoveredUntilItsStreetIsDrawn)
{
    enterTown();
    city().jobs->streets.worldJump(701);
    // The leader is there and the town is still loading: this is the moment in which it could be
    // uncovered too early.
    ASSERT_TRUE(wait([&] { return bool(city()._myHero); }) && city()._isLoading);
    Common::gpuStage->mapRender->loadBg("street_99");
    // The event goes straight to the town and not through the app. So a hundred frames pass for
    // the town alone, and it must not take their number for a finished picture.
    for (int i = 0; i < 100; ++i) city().dispatch("enterFrame", 1 / 60.0); // the picture hasn't arrived
    EXPECT_TRUE(city()._isLoading);
    EXPECT_TRUE(wait([&] { return !main->_mask; }));
}

TEST_F(Town, playersOfTheLastStreetDontAppearInTheNextOne)
{
    enterTown();
    city().jobs->streets.refreshStreet(701);
    ASSERT_TRUE(city().jobs->streets.isUnderWay());
    city().jobs->actors.sendGetRoleAgain(); // as when the player taps again
    server->push(10600, Value::list({Value::record({{"UserId", 7001}, {"HeroId", 7001}, {"RoleId", 1}})}));
    settle();
    // No request may go out while the street is changing. The list that came in the meantime still
    // belongs to the last street, so 7001 is dropped although the leader arrives.
    EXPECT_EQ(timesAsked(10600), 0);
    EXPECT_FALSE(hero("user_7001"));
    EXPECT_TRUE(city()._myHero);

    server->clearRequests();
    server->reply(10609, Value()); // the server takes its time
    city().jobs->streets.worldJump(302);
    ASSERT_TRUE(wait([&] { return timesAsked(10609) == 1; }));
    // Two lists arrive before the answer about the new street. The first doesn't contain the
    // player's team and counts as news from the last street; the second does, brings the leader
    // and leads to one request for the others.
    push(10600, Value::list({Value::record({{"UserId", 7001}, {"HeroId", 7001}, {"RoleId", 1}})}));
    push(10600, deepCopy(streetState(*server)["Team"]));
    EXPECT_TRUE(wait([&] { return city()._myHero && timesAsked(10615) == 1; }));
    EXPECT_FALSE(hero("user_7001"));
}

TEST_F(Town, bossesLookInTheStreetAsInFights)
{
    enterTown();
    enterStreet(1402);
    ASSERT_TRUE(hero("citynpc_1402"));
    // The boss has the id 1402 but wears 502_1, so his look can't be derived from his id.
    EXPECT_EQ(hero("citynpc_1402")->_hero->_resName, "502_1");
}

TEST_F(Town, aBossWhoLeavesWhileHisPicturesLoadDoesntCome)
{
    enterTown();
    // Hands the message straight to the town, so it has been dealt with when the call returns.
    // That way the second message surely meets a boss whose pictures are still loading.
    auto tell = [&](int code, const Value& boss) { city().dataReceive(code, Value::list({boss})); };
    tell(10612, Value::record({{"StreetId", Common::streetId}, {"Id", 9001}, {"ResId", 502}, {"ResSortId", 13}}));
    ASSERT_TRUE(city().jobs->actors.isLoading());
    // A kind of 0 takes somebody out of the street. Here it must also cancel a figure that hasn't
    // appeared yet.
    tell(10602, Value::record({{"Id", 9001}, {"ResSortId", 0}}));
    ASSERT_TRUE(wait([&] { return !city().jobs->actors.isLoading(); }));
    EXPECT_FALSE(hero("citynpc_9001"));
}

TEST_F(Town, monstersStayInTheirPlacesOnSlowDevices)
{
    enterTown();
    enterStreet(701);
    const Hero& monster = *hero("citynpc_703");
    // 300 frames of 0.25 make 75 seconds, each frame fifteen times as long as at 60 a second. The
    // place is checked after every frame, so a monster that leaps away and returns is noticed too.
    for (int i = 0; i < 300; ++i) {
        App::instance().frame(0.25, false);
        ASSERT_NEAR(monster.x(), monster._initX, 250);
    }
}

TEST_F(Town, nobodyAttacksWhileAWindowIsOpen)
{
    enterTown();
    enterStreet(701);
    openVipUpGradeWindow(1, 2);
    settle();
    hero("citynpc_702")->setX(city()._myHero->x());
    step(3);
    EXPECT_FALSE(Common::battleWin);
    // Opened before the other window is closed, so there is no moment without one. Closing one of
    // two windows must not let the monsters loose.
    openSettingWindow();
    Common::vipUpGradeWin.window()->closeWin();
    settle();
    step(3);
    EXPECT_FALSE(Common::battleWin);
    ASSERT_TRUE(Common::settingWin);
    Common::settingWin.window()->closeWin();
    // The fight starts once the last window is gone, which also proves that the monster was close
    // enough all the time.
    EXPECT_TRUE(wait([] { return bool(Common::battleWin); }));
}

TEST_F(Town, eachKindOfFightStartsWithItsData)
{
    std::string fight;
    WindowMaker("Battle", [&](const Value&) {
        const Fight& f = Common::fight;
        // Written down at the moment the battle window is requested. "5,0,215..2038,54/2,0" reads
        // as kind 5, id 0, the range from 215 to 2038, task 54 at step 2, and street 0.
        fight = fmt::format("{},{},{}..{},{}/{},{}", f.kind, f.id, f.left, f.right, f.userTask, f.step, f.street);
        return Ref<BaseUI>();
    });
    enterTown();
    // Zero names no street, so no fight may start and the task list has to stay.
    server->push(10655, 0);
    settle();
    EXPECT_EQ(fight, "");
    EXPECT_TRUE(find("taskList"));

    struct Case {
        std::function<void()> enter;
        const char* fight;
    };
    // The cases follow each other without a reset, so they also show that nothing is left over
    // from the fight before: the second sets street 9, and the third has 0 there again.
    for (const Case& c : {
             Case{[&] { city().jobs->handover.sendGoFightByNew(3); }, "9,3,215..2038,0/0,0"},
             {[&] { server->push(10655, 9); }, "1,0,0..0,0/0,9"},
             {[&] { city().jobs->handover.sendGoFightByGuild(15, 27); }, "15,27,215..2038,0/0,0"},
             {[&] { city().jobs->handover.sendGoFightByStory(54, 2); }, "5,0,215..2038,54/2,0"},
         }) {
        c.enter();
        settle();
        EXPECT_EQ(fight, c.fight);
    }
    // Unlike the data of the fight, this number from the second case outlives the two fights after
    // it.
    EXPECT_EQ(Common::groupCityStreetId, 9);

    main->jobs->scenes.openCity();
    EXPECT_TRUE(wait([&] { return city()._myHero && !main->_mask; })) << "a fight that never began gives the town back";
    EXPECT_TRUE(find("taskList"));
}

TEST_F(Town, theTeamIsNamedAfterTheFight)
{
    enterTown();
    push(10655, 7);
    ASSERT_TRUE(Common::battleWin);
    // The request to name the team comes in the middle of the fight. It has to be kept and not
    // dropped, because the window is expected as soon as the fight is cleared.
    push(20008, 0);
    step(2);
    EXPECT_FALSE(Common::teamNameWin) << "it would cover the fight";
    Common::battleWin->finallyClear();
    EXPECT_TRUE(wait([] { return bool(Common::teamNameWin); }));
}

/// A dialogue that leads to a fight closes the town first.
TEST_F(Town, takesItsPassersByAlong)
{
    WindowMaker("Battle", [](const Value&) { return Ref<BaseUI>(); });
    enterTown();
    ASSERT_TRUE(Dummy::isAdd);
    // The only line of this dialogue carries IsAtk, so opening it leads straight to the fight. The
    // town must close although the maker above returns no battle window.
    openStoryWindow(54, 1, 103, Value::list({Value::record({{"IsAtk", true}})}));
    settle();
    ASSERT_FALSE(Common::cityWin);
    EXPECT_FALSE(Dummy::isAdd) << "their pictures are freed";
}

TEST(Dummy, fillsQuietStreets)
{
    for (int real : {0, 10})
        for (int i = 0; i < 50; ++i) {
            EXPECT_GE(Dummy::wanted(real), 5);
            EXPECT_LE(Dummy::wanted(real), 9);
        }
    EXPECT_EQ(Dummy::wanted(15), 5);
    for (int real : {20, 31}) EXPECT_EQ(Dummy::wanted(real), 0);
}

TEST(Looks, areKeptWhileSomebodyNeedsThem)
{
    // Both heroes wear outfit 2, but only the first has a position other than 0. So 1_2 is needed
    // in an ordinary battle and 3_2 isn't.
    for (auto [roleId, position] : {std::pair{1, 1}, {3, 0}}) {
        auto hero = make<RoleObj>();
        hero->RoleId = roleId;
        hero->FashionId = 2;
        hero->Position = position;
        Common::roleInfoList[roleId] = hero;
    }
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
        EXPECT_EQ(city::staysInBattle(c.look), c.battle) << c.look;
        // A fight of this kind can bring in heroes who aren't the player's own, so here each of
        // the six looks has to stay, even 1_1 and 3_2.
        Common::fight.kind = BattleKind::GuildChallenge;
        EXPECT_EQ(city::staysInBattle(c.look), c.borrowing) << c.look;
        Common::fight = {};
        EXPECT_EQ(city::staysAfterJump(c.look), c.jump) << c.look;
        Common::fight.kind = BattleKind::Arena;
        EXPECT_EQ(city::staysAfterJump(c.look), c.arena) << c.look;
        // The kind of fight changes both answers, so it is reset before the next look is tried.
        Common::fight = {};
    }
    // The list is shared with the other tests, which must not find these two heroes.
    Common::roleInfoList = {};
}

// Other screens --------------------------------------------------------------------------------------------------

class OtherScreens : public TownTest, public testing::WithParamInterface<std::pair<int, int>>
{
protected:
    void SetUp() override
    {
        // The size has to be known before the base class sets up, so that the HUD is laid out for
        // this screen from the start.
        std::tie(device.width, device.height) = GetParam();
        TownTest::SetUp();
        enterTown();
    }
};

TEST_P(OtherScreens, haveTheHudAtTheirEdges)
{
    const Rect screen = GpuStage::screen();
    struct Case {
        const char* name;
        /// Expected distance to the edge of the screen; -1 = depends on the shape of the screen.
        double left, top, right, bottom;
    };
    for (const Case& c : {Case{"leaderImg", 6, 5, -1, -1},
                          {"addMoneyBt", 352, 5, -1, -1},
                          {"chatBt", 0, -1, -1, 104},
                          {"openLvUiBox", -1, 171, 7, -1},
                          {"navBt", -1, -1, 0, 2}}) {
        Rect place = find(c.name)->bounds(nullptr);
        // Gaps count inwards from each edge, so a control that sticks out gets a negative one. The
        // navBt has to touch the right edge and end 2 above the bottom.
        const std::pair<double, double> gaps[] = {{c.left, place.x - screen.x},
                                                  {c.top, place.y - screen.y},
                                                  {c.right, screen.right() - place.right()},
                                                  {c.bottom, screen.bottom() - place.bottom()}};
        for (auto [wanted, gap] : gaps)
            if (wanted >= 0) EXPECT_NEAR(gap, wanted, 0.01) << c.name;
    }
    bool isOpen = Common::isNavigationOpen;
    tap("navBt"); // takes touches where it is drawn
    EXPECT_NE(Common::isNavigationOpen, isOpen);
}

TEST_P(OtherScreens, letASecondTapCloseTheSmallBoxesOverTheBar)
{
    tap("navBt");
    step(1);
    for (auto [button, box] : {std::pair{"groupBt", "groupBox"}, {"groupBt2", "adventureBox"}})
        for (bool opens : {true, false}) {
            tap(button);
            step(0.5);
            EXPECT_EQ(isShown(box), opens) << box;
        }
}

/// The place of a control in the design's units. The button of the bar counts as if it weren't rotated.
static Rect placeOf(const Node& control)
{
    // Keeps the centre of the rotated bounds and puts the control's own size around it. Bounds
    // from 40 to 140 around a control 60 wide give 40 + (100 - 60) / 2 = 60, so it reaches from 60
    // to 120, and the centre stays at 90.
    Rect around = control.bounds(&*Common::gpuStage), own = control.localBounds();
    return {around.x + (around.width - own.width) / 2, around.y + (around.height - own.height) / 2, own.width,
            own.height};
}

using Places = std::vector<std::pair<std::string, Rect>>;

/// Adds all buttons, portraits and signs that are shown below a node.
static void findControls(const Node& node, Places& found)
{
    static const std::set<std::string> kSigns{"gamemoneyBg", "moneyBg",     "fatigueIcon", "miniMapBox2",
                                              "taskList",    "openLvUiBox", "timeGiftImg"};
    // A hidden node hides everything below it, so its children aren't searched either.
    if (!node.visible()) return;
    bool isPortrait = node.parent() == Common::mainUIWin->_mainBox;
    // The search stops at a control. Its own parts lie inside it and would otherwise be reported
    // as overlapping it.
    if (isPortrait || dynamic_cast<const Button*>(&node) || kSigns.contains(node.name()))
        return void(found.emplace_back(node.name(), placeOf(node)));
    if (auto* box = dynamic_cast<const Container*>(&node))
        for (int i = 0; i < box->count(); ++i) findControls(*box->childAt(i), found);
}

TEST_P(OtherScreens, haveAPlaceForEachControl)
{
    Common::buttonList = SQLite::query("SELECT * FROM newcontrols WHERE BackgroundId = 9");
    Common::isMailShow = true;
    // The call switches the bar, so it is made only if the bar is open. Both streets are then
    // measured with the bar closed.
    if (Common::isNavigationOpen) city().changeButton();
    for (int entrance : {701, 103}) { // the wild and the town
        city().jobs->streets.worldJump(entrance);
        ASSERT_TRUE(wait([&] { return city()._myHero && !main->_mask; }));
        // These come and go during play. They are all shown at once, so that the most crowded case
        // is measured.
        for (Node* optional : std::initializer_list<Node*>{city()._channelEntryBt, city()._downBt, city()._talkBt})
            optional->setVisible(true);
        // These two belong to the wild. Shown in the town as well, they could be reported for
        // overlaps that don't occur in play.
        for (Node* outside : std::initializer_list<Node*>{city()._automaticBt, city()._doubleHitBt})
            outside->setVisible(Common::isCityOut);
        step(1);
        look(fmt::format("hud_{}_{}", Common::isCityOut ? "wild" : "town", device.width));
        Places controls{{"news", placeOf(Notification::getInstance())}};
        findControls(city(), controls);
        findControls(*Common::mainUIWin->_mainBox, controls);
        // Compares addresses and not names, so a control is skipped only against itself, and two
        // controls of the same name are still compared.
        for (const auto& [upper, place] : controls)
            for (const auto& [lower, other] : controls)
                if (&place != &other) EXPECT_FALSE(place.intersects(other)) << upper << " lies on " << lower;
    }
}

// The width is about 1.78, 2.22 and 1.33 times the height, so the HUD is tried on a common, a very
// wide and a rather square screen.
INSTANTIATE_TEST_SUITE_P(All, OtherScreens,
                         testing::Values(std::pair(854, 480), std::pair(1600, 720), std::pair(1024, 768)));
