// Servers refuse requests with a status, with a text alone, or without a word. Each can then be sent again.
#include "AdventureTest.h"

#include "server/Features.h"
#include "windows/adventure/arena/Arena.h"
#include "windows/adventure/bigmap/BigMap.h"
#include "windows/adventure/maze/Maze.h"
#include "windows/adventure/raid/Raid.h"
#include "windows/adventure/tower/Tower.h"

// Sends the same request three times to a server that refuses it, and checks that the client
// neither pays for it nor stays locked. A Wish names the request, the window to open and the
// controls that lead to it; the test body is the same for all of them. It first prepares stages,
// stars and a maze that make the controls available. The expected count of exactly one request per
// round finds both a locked button and a doubled request.
struct Wish {
    const char* name;
    int code;
    std::function<void()> open;
    std::vector<const char*> way; ///< the controls that lead to the request; the last one sends it
};

// GoogleTest finds this by the type of the parameter and prints the name in its messages instead
// of the raw bytes.
static void PrintTo(const Wish& wish, std::ostream* out) { *out << wish.name; }

class RefusedWish : public AdventureTest, public testing::WithParamInterface<Wish>
{
};

TEST_P(RefusedWish, costsNothingAndCanBeRepeated)
{
    const auto& [name, code, open, way] = GetParam();
    server->player.set("VipLv", 9);
    for (int stage : {7, 9, 11, 13})
        for (bool isElite : {false, true}) stageWon(*server, stage, 3, isElite);
    featureState(*server, "Maze")
        .merge(Value::record({{"Id", 1}, {"NowPosi", 11}, {"StepNum", 20}, {"PastList", Value::list({11})}}));
    enterTown();
    Common::userPower = 99999;
    int crystals = Common::money, stamina = Common::nowPH;
    // A status, then silence, then a status again: the third round shows that a request without an
    // answer is given up and can be repeated.
    for (const Value& answer : {Value(-1), Value(), Value(-1)}) {
        server->reply(code, answer);
        open();
        pass(1);
        server->clearRequests();
        // With the box still open, the controls before the last one are skipped, as pressing them
        // again could lead elsewhere. The last one is pressed in any case.
        bool isNear = isShown(way.back()); // its box stays open after a refusal
        for (const char* control : way)
            if (control == way.back() || (!isNear && isShown(control))) press(control), pass(1);
        EXPECT_EQ(timesAsked(code), 1) << "after " << answer.toText();
        if (answer.isAbsent()) push(20001, "现在不行");
        ASSERT_TRUE(wait([&] { return inStreet(); }));
        // After a status one second is enough. Without an answer the client has to give up by
        // itself, for which it gets 16 s.
        pass(answer.isAbsent() ? 16 : 1); // until the client waits no longer
    }
    EXPECT_EQ(Common::money, crystals);
    EXPECT_EQ(Common::nowPH, stamina);
}

static void openElite() { openBigMapWindow(false, 0, 1, 1); }
static void openStages() { openBigMapWindow(); }
static void openDungeons() { openRaidWindow(); }
static void openDuels() { openArenaWindow(3); }

// Two rows may share a code, as the single and the repeated sweep do with 11505, but the names
// have to differ because the test names are made from them.
INSTANTIATE_TEST_SUITE_P(
    , RefusedWish,
    testing::Values(Wish{"stage", 11502, openStages, {"box_7", "btn_flyMapBt"}},
                    Wish{"sweep", 11505, openStages, {"box_7", "sweepBt1"}},
                    Wish{"sweeps", 11505, openStages, {"box_7", "repeatedlySweepBt1"}},
                    Wish{"eliteStage", 11503, openElite, {"box_7", "flyMapBt", "fightBt"}},
                    Wish{"starChest", 11504, openElite, {"starReward1", "getRewardBt"}},
                    Wish{"goldRun", 10225, openDungeons, {"raidBg1", "gotoRaidBt1"}},
                    Wish{"runItem", 11928, openDungeons, {"raidBg1", "buyPropsBt", "propsBt1"}},
                    Wish{"trial", 11925, openDungeons, {"raidBg2", "enterRaidBt1"}},
                    Wish{"room", 11911, openDungeons, {"raidBg3", "raidRoom3_1"}},
                    Wish{"floor", 13204, openTowerWindow, {"TowBox_1", "selectRole1", "fightTowerBt"}},
                    Wish{"maze", 12901, openMazeWindow, {"enterMazeBt"}},
                    Wish{"mazeSteps", 12909, openMazeWindow, {"enterMazeBt", "buyTimeBt", "buyTiemsBt"}},
                    Wish{"duel", 12053, openDuels, {"playerStand5", "gotoRolePvpBt"}},
                    Wish{"moreDuels", 12007, openDuels, {"addPkTime"}}),
    [](const auto& info) { return std::string(info.param.name); });
