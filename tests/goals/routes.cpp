/*
 * Checks where the choices in the advice, achievement and lost-fight windows lead. The fixture
 * enters the town and then replaces the makers of the other windows with ones that append the
 * layout's name and arguments to a text. A test makes a choice, then reads and empties this text,
 * so each check sees only its own choice. Routes that end at the town's task list open no window
 * and are checked by notices and the finger. The last test calls the level calculation directly,
 * with costs from the game's database.
 */
#include "city/Jobs.h"
#include "city/TownTest.h"
#include "data/SQLite.h"
#include "data/TaskSort.h"
#include "native/update/UpdateInfo.h"
#include "windows/goals/Achieve.h"
#include "windows/goals/AchieveListItem_Achieve.h"
#include "windows/goals/BeComeStrong.h"
#include "windows/goals/Helper.h"
#include "windows/goals/OfflineExp.h"

/// Windows that lead to others. The others don't open; only their names and arguments are written down.
class Routes : public TownTest
{
protected:
    // The town is entered before the makers are replaced, so it comes up with the real ones. The
    // three layouts left out are those whose controls the tests operate.
    void SetUp() override
    {
        TownTest::SetUp();
        enterTown();
        for (const WindowRow& row : windowRows()) {
            // The maker is called long after this loop, so it keeps its own copy of the name. It
            // returns an empty reference, so no window comes of it.
            std::string layout = row.layout;
            if (layout == "Helper" || layout == "Achieve" || layout == "Becomestrong") continue;
            WindowMaker(row.layout, [this, layout](const Value& arguments) {
                opened += layout + " " + arguments.join(",") + "; ";
                return Ref<BaseUI>();
            });
        }
    }
    // Reading also empties the text, so each window is reported once.
    std::string said() { return std::exchange(opened, {}); }
    std::string opened;
};

TEST_F(Routes, adviceLeadsToItsWindow)
{
    // The arguments are joined by commas, and a window without arguments leaves only the space
    // after its name. Routes 17 and 102 both open BigMap and differ in the last argument. Route 99
    // leads nowhere.
    const std::pair<int, const char*> cases[] = {
        {4, "Role 1,0,0; "},
        {14, "Skill 1,0,false; "},
        {16, "Daily ; "},
        {17, "BigMap false,0,2,0; "},
        {21, "Card 0; "},
        {22, "Raid 3; "},
        {24, "Feed ; "},
        {26, "Vip ; "},
        {27, "Role 1,0,3; "},
        {28, "Force ; "},
        {30, "MoneyTree ; "},
        {36, "Activities 1; "},
        {39, "Guild 1; "},
        {44, "Tower ; "},
        {54, "Magic ; "},
        {56, "Pet ; "},
        {55, "Role 1,0,0; "}, // a side task
        {99, ""},
        {100, "Role 1,0,1; "},
        {101, "Role 1,0,2; "},
        {102, "BigMap false,0,2,1; "},
    };
    openHelperWindow(0);
    settle();
    auto& list = *static_cast<List*>(find("helpLisht"));
    EXPECT_EQ((*list.collection())[0]["GameAideSortId"].toInt(), 1);
    for (auto [route, expected] : cases) {
        list.setItems(Value::list({Value::record({{"BackGroundId", route}, {"RoleId", 3}, {"ChapterId", 2}})}));
        // The row is chosen twice on purpose: choosing the one that is already selected has to
        // lead there again, so the expected text appears doubled.
        list.setSelectedIndex(0);
        list.setSelectedIndex(0);
        EXPECT_EQ(said(), std::string(expected) + expected) << route;
    }
    EXPECT_TRUE(Common::helperWin);
    // Route 43 is judged by the state of the update, not by a window.
    list.setItems(Value::list({Value::record({{"BackGroundId", 43}})}));
    list.setSelectedIndex(0);
    EXPECT_FALSE(Common::updateInfo->isUpdateZIP()) << "all is installed";

    city::TaskList& tasks = Common::cityWin->jobs->tasks;
    const Value story = Value::record({{"TaskId", 71}, {"TaskTypeId", 1}}),
                side = Value::record({{"TaskId", 81}, {"TaskTypeId", 2}, {"TaskSortId", TaskSort::ID_4_Intensify}});
    // TaskTypeId 1 is the story and 2 a side task. Route 55 opens the window of a side task and
    // gives a message if there is only the story; route 103 is the other way round and needs the
    // story. The last case has to stay last, because it closes the window whose list the loop
    // uses.
    const struct {
        int route;
        Value tasks;
        const char* expected;
        bool isTold; ///< that such tasks are done
    } ends[] = {
        {55, Value::list({side}), "Role 1,0,0; ", false},
        {55, Value::list({story}), "", true},
        {103, Value::list({side}), "", true},
        {103, Value::list(), "", true},
        {103, Value::list({side, story}), "", false}, // the finger points at it
    };
    for (const auto& end : ends) {
        // The notices are counted below, and one left from the case before would turn an expected
        // 0 into 1.
        step(6); // until the last message has gone
        tasks.getTaskList(end.tasks);
        list.setItems(Value::list({Value::record({{"BackGroundId", end.route}})}));
        list.setSelectedIndex(0);
        EXPECT_EQ(said(), end.expected) << end.route << end.tasks.size();
        EXPECT_EQ(main->root()->notices->count(), end.isTold) << end.route << end.tasks.size();
    }
    EXPECT_FALSE(Common::helperWin) << "the finger points at the town's list";
    step(0.1);
    EXPECT_GT(find("fingerclick")->y(), 55) << "at the second task, which belongs to the story";
}

TEST_F(Routes, achievementsLeadToTheirWindow)
{
    // Route 17 passes its tool on only in some cases: series 10 with tool 9 gives "9,1", while
    // tool 9999, or series 2 with tool 9, gives zeros. Routes 23 and 230 both open "Arena 0" and
    // are told apart by the page in showArenaUiId, 3 or 4.
    struct {
        int route, series, tool;
        const char* opened;
        int arenaPage = 0;
    } cases[] = {
        {4, 0, 0, "Role 1,0,0; "},
        {12, 0, 0, ""},
        {14, 0, 0, "Skill 1,0,false; "},
        {16, 0, 0, "Daily ; "},
        {17, 10, 9, "BigMap false,9,1,0; "},
        {17, 10, 9999, "BigMap false,0,0,0; "},
        {17, 23, 9999, "BigMap false,0,0,0; "},
        {17, 2, 9, "BigMap false,0,0,0; "},
        {21, 0, 0, "Card 0; "},
        {22, 0, 0, "Raid -1; "},
        {23, 0, 0, "Arena 0; ", 3},
        {24, 0, 0, "Feed ; "},
        {26, 0, 0, "Vip ; "},
        {27, 0, 2, "Role 1,2,3; "},
        {28, 0, 0, "Force ; "},
        {30, 0, 0, "MoneyTree ; "},
        {38, 0, 0, "Maze ; "},
        {44, 0, 0, "Tower ; "},
        {100, 0, 0, "BigMap false,0,0,1; "},
        {101, 0, 0, "Role 1,0,2; "},
        {230, 0, 0, "Arena 0; ", 4},
    };
    for (const auto& c : cases) {
        // Opened anew for each case, because each choice closes the window, even route 12, which
        // opens nothing.
        openAchieveWindow();
        settle();
        // Reset, or the page set by route 23 would still be there for the routes after it.
        Common::showArenaUiId = 0;
        // Sends the event a row would send, so a route can be tried without an achievement that
        // has it.
        find("container_achieveBox")
            ->dispatch(
                AchieveListItem_Achieve::PRESSED,
                Value::record(
                    {{"BackGroundId", c.route}, {"SuccessSortId", c.series}, {"ToolId", c.tool}, {"NeedNum", 1}}));
        EXPECT_EQ(said(), c.opened) << c.route;
        EXPECT_EQ(Common::showArenaUiId, c.arenaPage);
        EXPECT_FALSE(Common::achieveWin) << c.route;
    }
    server->player.set("Achievements", Value::record({{"Claimed", Value::list({7, 8})}})); // they would stand above it
    openAchieveWindow();
    settle();
    // Unlike the cases above this goes through a real row and its button, so the arguments 7 and 1
    // come from the game's own data.
    tap(static_cast<Container*>(find("achieveItem5"))->child("takeBt"));
    EXPECT_EQ(said(), "BigMap false,7,1,0; ") << "where the monsters live";
}

TEST_F(Routes, aLostFightShowsWaysToBecomeStronger)
{
    // The level is set before the window opens, since it decides which button is there:
    // gotoAlchemyBt with VIP, gotoFirstBt without.
    for (int vip : {1, 0}) {
        Common::vipLv = vip;
        openbecomestrongWindow();
        settle();
        step(0.1);
        look(vip ? "hub" : "hub-without-vip");
        // All the buttons are tapped in one opening, so the window has to stay until closeBt, and
        // the text lists the targets in the order of the taps.
        for (const char* button : {"gotoStrengthenBt", "gotoSkillBt", "gotoRecastBt", "gotoPetBt"}) tap(button);
        tap(vip ? "gotoAlchemyBt" : "gotoFirstBt");
        EXPECT_EQ(said(),
                  std::string("Role 1,0,0; Skill 1,0,false; Role 1,0,3; Pet ; ") + (vip ? "Role 1,0,1; " : "First ; "));
        tap("closeBt");
        EXPECT_FALSE(Common::becomestrongWin);
    }
}

/// A hero reaches the highest level that his experience pays for.
TEST_F(Routes, experienceDecidesTheReachedLevel)
{
    // The price of a single level, not a total: reaching 21 from 19 takes needed(20) + needed(21).
    // Exactly needed(20) is enough for 20, and one point less leaves the hero at 19.
    auto needed = [](int lv) {
        return SQLite::query("SELECT Exp FROM herosup WHERE RoleId = 1 AND Lv = " + std::to_string(lv))[0]["Exp"]
            .toInt64();
    };
    auto reached = OfflineExp::getRoleAddExpAfterLv;
    EXPECT_EQ(reached(1, 19, needed(20) - 1), 19);
    EXPECT_EQ(reached(1, 19, needed(20)), 20);
    EXPECT_EQ(reached(1, 19, needed(20) + needed(21)), 21);
    // More experience than all levels cost stops at 100, and a hero who is already there stays.
    EXPECT_EQ(reached(1, 19, 1'000'000'000'000), 100);
    EXPECT_EQ(reached(1, 100, 1'000'000'000), 100);
    EXPECT_EQ(reached(9, 19, 1'000'000'000), 19) << "nobody knows this hero";
}
