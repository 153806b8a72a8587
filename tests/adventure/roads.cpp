// All other ways into a fight: opened by hand, refused, fought, and back home with one attempt less or one floor more.
#include "AdventureTest.h"

#include "city/Jobs.h"
#include "data/RoleObj.h"
#include "server/State.h"
#include "windows/adventure/raid/Raid.h"
#include "windows/adventure/tower/Tower.h"

#include <set>

// Walks through four kinds of fights from the window to the town and compares what is left before
// and afterwards. A Road lists the controls, the expected team, the request and the change of the
// counter, so one test body serves all of them. The controls in a way include a choice that starts
// no fight, before the one that does. The order matters: the counter is read first, then the
// request log is cleared, then the fight is opened, so that the log holds nothing from the first
// look.
struct Road {
    const char* name;
    void (*open)(Kestor& main);
    std::vector<const char*> way;  ///< the controls that lead to the fight
    std::set<int> team;            ///< the player's side, including the altar that it defends
    std::vector<const char*> back; ///< the controls that show what is left
    const char *left, *before, *after;
    int block;
    const char* asked;
    const char* cleared; ///< the key under which the server stores the cleared difficulty
};

static void PrintTo(const Road& road, std::ostream* out) { *out << road.name; }

class AdventureRoads : public AdventureTest, public testing::WithParamInterface<Road>
{
};

TEST_P(AdventureRoads, leadIntoAFightAndHome)
{
    const Road& road = GetParam();
    server->play("player");
    // Hero 2 is dead in the tower, so a team with him is refused there. The best floor 2 makes 3
    // the floor to fight for, and a victory makes it 4.
    server->player.set("Tower", Value::record({{"Now", 1}, {"Best", 2}, {"Dead", Value::list({2})}}));
    enterTown();
    // Used both for the way into the fight and for the look at the counter. The pause gives the
    // window time to be ready for the presses.
    auto open = [&](const std::vector<const char*>& way) {
        road.open(*main);
        settle();
        step(1.5);
        for (const char* control : way) press(control);
    };
    open(road.back);
    EXPECT_EQ(text(road.left), road.before);
    main->closeAllWinodws();
    server->clearRequests();
    open(road.way);
    ASSERT_TRUE(wait([&] { return inFight(); }));
    // Collected from the figures on the stage and not from the request, so it shows who really
    // fights. A set makes the order irrelevant.
    std::set<int> team;
    for (HeroClip* hero : battle()._myArmyArr) team.insert(hero->_roleId);
    EXPECT_EQ(team, road.team);
    fightToTheEnd();
    // Searched within the log, because the rest of an exp or material request and later requests
    // of the same block may follow.
    EXPECT_NE(asked(road.block).find(road.asked), std::string::npos) << asked(road.block);
    // If the fight leaves the player outside the city, he is taken back to street 103; otherwise
    // he is there already.
    if (Common::isCityOut) city().jobs->streets.worldJump(103);
    ASSERT_TRUE(wait([&] { return inStreet() && !Common::isCityOut; }));
    // The trial is fought by one hero and the tower by heroes 1 and 3. In the town the usual
    // captain and places must be back.
    EXPECT_TRUE(Common::roleInfoList[1]->IsHead);
    EXPECT_EQ(Common::roleInfoList[2]->Position, 2);
    main->closeAllWinodws();
    open(road.back);
    look(std::string("road_") + road.name);
    EXPECT_EQ(text(road.left), road.after);
    // The tower stores no difficulty here and has a null key, so this is skipped for it.
    if (road.cleared) EXPECT_EQ(featureState(*server, "Dungeons")[road.cleared].toInt(), 1);
}

// Gives the window's opener the signature that Road::open asks for.
static void raid(Kestor& main) { openRaidWindow(); }
static void tower(Kestor& main) { openTowerWindow(); }

// In a new dungeon the rooms 3_3 and 4_2 and the second trial are still closed, so pressing them
// must not prevent the first room from opening. In the tower the first request, 12, carries the
// dead hero 2; optHero1 takes him out again, and 11,13 with heroes 1 and 3 leads to the fight.
// That is why two requests are expected there and the team is 1 and 3.
INSTANTIATE_TEST_SUITE_P(, AdventureRoads,
                         testing::Values(Road{"exp",
                                              raid,
                                              {"raidBg3", "raidRoom3_3", "raidRoom3_1"},
                                              {1, 2, 3, 3010},
                                              {"raidBg3"},
                                              "raidTime3",
                                              "2",
                                              "1",
                                              119,
                                              "11911 21|1|,,,|",
                                              "Hard 21"},
                                         Road{"material",
                                              raid,
                                              {"raidBg4", "raidRoom4_2", "raidRoom4_1"},
                                              {1, 2, 3},
                                              {"raidBg4"},
                                              "raidTime4",
                                              "2",
                                              "1",
                                              119,
                                              "11913 22|1|,,,|",
                                              "Hard 22"},
                                         Road{"trial",
                                              raid,
                                              {"raidBg2", "enterRaidBt2", "enterRaidBt1"},
                                              {1},
                                              {"raidBg2"},
                                              "roleRaidTime",
                                              "3",
                                              "2",
                                              119,
                                              "11925 1|41; ",
                                              "Hard 9 1"},
                                         Road{"tower",
                                              tower,
                                              {"TowBox_3", "selectRole2", "fightTowerBt", "optHero1", "selectRole1",
                                               "selectRole3", "fightTowerBt"},
                                              {1, 3},
                                              {},
                                              "towerNum",
                                              "3",
                                              "4",
                                              132,
                                              "13204 12,; 13204 11,13,; ",
                                              nullptr}),
                         [](const auto& info) { return std::string(info.param.name); });
