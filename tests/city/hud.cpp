/*
 * Drives the town's HUD with server messages, taps and direct calls, and compares positions,
 * texts, windows and requests with expected values. A window that would open only adds its layout
 * name and arguments to one string, which said() hands out and empties, so each call covers what
 * happened since the one before. Tests put the shared Common state in place first and then trigger
 * the code that reads it. After a message they call settle(), and step() lets the time pass that
 * animations and time limits need.
 */
#include "city/TownTest.h"
#include "kestor/Jobs.h"

#include "battle/Battle.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "data/NewGuideSort.h"
#include "data/RoleObj.h"
#include "data/Rules.h"
#include "data/SQLite.h"
#include "kit/Texts.h"
#include "platform/io/Json.h"
#include "server/Features.h"
#include "stage/actors/ActionType.h"
#include "stage/actors/Atlases.h"
#include "windows/goals/NewGuide.h"

#include <fmt/format.h>
#include <sqlite3.h>

/// The town's HUD. Windows don't open here; only their names and arguments are written down.
class Hud : public TownTest
{
protected:
    void SetUp() override
    {
        TownTest::SetUp();
        // Each layout but "City" gets a maker that returns an empty reference; the town itself
        // must still be built. The name is captured by copy, because the loop's variable is gone
        // by the time a maker runs. The makers are in place before enterTown(), so windows asked
        // for on entry are caught as well and cleared afterwards.
        for (const WindowRow& row : windowRows())
            if (std::string layout = row.layout; layout != "City")
                WindowMaker(row.layout, [this, layout](const Value& arguments) {
                    // A tip box is noted without its arguments, so its entry is "TipBox; "
                    // whatever it is given. For the others the space stays even without arguments:
                    // Role with 1, 0 and 0 becomes "Role 1,0,0; ", Team becomes "Team ; ".
                    opened += layout + (layout == "TipBox" ? "" : " " + arguments.join(",")) + "; ";
                    return Ref<BaseUI>();
                });
        enterTown();
        opened.clear();
    }
    std::string said() { return std::exchange(opened, {}); }
    /// Walks onto the bridge, where a story begins.
    void walkIntoStory()
    {
        reachTask(*server, 53);
        Common::nowTaskId = 53;
        city().jobs->streets.worldJump(301);
        step(3);
        // The hero only gets the order to run; the story counts as begun once citynpc_65 stands in
        // the street. A failed assertion here leaves just this helper, and the calling test goes
        // on.
        city()._myHero->_hero->_order = Order::RunRight;
        ASSERT_TRUE(wait([&] { return hero("citynpc_65"); }));
    }
    std::string opened;
};

/// The visible buttons of a box with their x, from left to right: "bagBt1:413 …".
static std::string shown(Node* box)
{
    // The map sorts by x, whatever the order of the children, and positions are cut to whole
    // numbers. Two buttons at the same x would run together into one name, so an overlap shows as
    // a difference from the expected text.
    std::map<int, std::string> buttons;
    auto* container = static_cast<Container*>(box);
    for (int i = 0; i < container->count(); ++i)
        if (auto* button = dynamic_cast<MyButton*>(container->childAt(i)); button && button->visible())
            buttons[int(button->x())] += button->name();
    std::string text;
    for (const auto& [x, name] : buttons) text += (text.empty() ? "" : " ") + name + ":" + std::to_string(x);
    return text;
}

TEST_F(Hud, functionsCanOpenWhileTheTownLoads)
{
    city().closeWin();
    main->jobs->scenes.openCity();
    // Neither settle() nor step() comes between opening the town and this unlock, so the button
    // arrives in the middle of loading. The town must show it and still get its hero afterwards.
    main->jobs->progress.refreshContorl("22");
    EXPECT_TRUE(isHaveButton(22));
    EXPECT_TRUE(wait([&] { return bool(city()._myHero); }));
}

TEST_F(Hud, unlockedButtonsFindTheirPlaces)
{
    struct Case {
        const char* unlocked;
        int barX;
        const char *bar, *top;
    };
    look("town_closed");
    city().changeButton();
    step(1);
    city().openBtGroup2();
    look("town_open");
    // Each further column moves the bar 65 to the left: one button gives 407, three give 277, five
    // give 147. The eight buttons of the second case need only five columns, because shopBt,
    // groupBt2 and settingBt stand 5 to the right of roleBt1, skillBt and bagBt1 instead of taking
    // columns of their own.
    for (const Case& c : {
             Case{"1,2,3", 277, "roleBt1:23 skillBt:88 bagBt1:153", ""},
             // sorted as texts: 6, 5, 36, 3, 2, 14, 12, 1
             Case{"1,2,3,5,6,7,8,12", 147,
                  "groupBt:23 achieveBt:88 roleBt1:153 shopBt:158 skillBt:218 groupBt2:223 bagBt1:283 settingBt:288",
                  ""},
             Case{"1,9,10,11,14", 407, "bagBt1:23", "addMoneyBt:256 raidBt:544 pvpBt:602 openTreasureBt:660"},
         }) {
        Common::buttonList = SQLite::query(std::string("SELECT * FROM newcontrols WHERE Id IN (") + c.unlocked + ")");
        city().jobs->bar.initButtonBox();
        step(0.6);
        EXPECT_EQ(find("buttonBox")->x(), c.barX);
        EXPECT_EQ(shown(find("buttonBox")), c.bar);
        EXPECT_EQ(shown(find("topBox")), c.top);
    }

    // A new button fades in at its place.
    Common::buttonList.push(SQLite::query("SELECT * FROM newcontrols WHERE Name = 'mazeBt'")[0]);
    city().jobs->bar.refreshButtonBox();
    EXPECT_EQ(find("mazeBt")->alpha(), 0);
    step(1);
    EXPECT_EQ(find("mazeBt")->alpha(), 1);
    EXPECT_EQ(shown(find("adventureBox")), "mazeBt:15");
}

TEST_F(Hud, buttonsGlowWhileSomethingCanBeTaken)
{
    // A glow is a Clip among the direct children of the button. The button is looked up on each
    // call, so no pointer is kept while the bar folds and unfolds.
    auto isGlowing = [this](const char* name) {
        auto* button = static_cast<Container*>(find(name));
        for (int i = 0; i < button->count(); ++i)
            if (dynamic_cast<Clip*>(button->childAt(i))) return true;
        return false;
    };
    // changeButton() toggles, so the start must be known: after this line the bar is unfolded, the
    // next call folds it, the one after unfolds it, and then clickTaskNew() folds it again.
    if (Common::isNavigationOpen) city().changeButton(), step(1);
    push(20000, Value::record({{"achieveNum", 1}}));
    EXPECT_TRUE(isGlowing("achieveBt"));
    city().changeButton(), step(1);
    EXPECT_TRUE(isGlowing("navBt")) << "the folded bar's button stands for all in it";
    city().changeButton(), step(1);
    city().jobs->guide.clickTaskNew();
    EXPECT_TRUE(isGlowing("navBt")) << "also if the choice of a task has folded it";

    const struct {
        const char* button;
        Value news;
        bool glows;
    } cases[] = {
        {"navBt", Value::record({{"achieveNum", 0}}), false},
        {"navBt", Value::record({{"achieveNum", 1}}), true},
        {"offlineBt", Value::record({{"vipLv", 2}, {"offlineExpTime", 60}, {"offlineGoldTime", 60}}), true},
        {"offlineBt", Value::record({{"offlineExpTime", 0}}), false}, // gold needs the third level
        {"offlineBt", Value::record({{"vipLv", 3}}), true},
    };
    // The cases build on each other, since a message names only what changes. The level 2 and the
    // gold time of 60 from the third case still hold in the fourth, where no experience time is
    // left and the glow ends. The last raises just the level to 3, and the old gold time makes the
    // button glow. In another order they would fail.
    for (const auto& [name, news, glows] : cases) {
        push(20000, news);
        EXPECT_EQ(isGlowing(name), glows) << name << " " << toJson(news);
    }
}

TEST_F(Hud, tasksLeadToTheirWindows)
{
    struct Case {
        int sort, target;
        const char* opened;
    };
    for (const Case& c : {
             Case{4, 0, "Role 1,0,0; "},
             {8, 0, "Team ; "},
             {15, 0, "Skill 1,0,false; "},
             {16, 28, "Bag 2; "},
             {18, 8, "Raid 3; "},
             {18, 9, ""},
             {19, 0, "Raid 1; "},
             {20, 0, "BigMap false,0,0,0; "},
             {21, 0, "TipBox; "},
             {22, 0, "Achieve ; "},
             {28, 0, "Arena 0; "},
             {29, 0, "Card 1; "},
             {37, 201, "Role 1,201,0; "},
             {42, 0, "Guild 2; "},
             {44, 0, "BigMap false,0,0,1; "},
             {46, 0, "Tower ; "},
             {1, 0, ""},
         }) {
        city().jobs->tasks.clickTask(Value::record({{"TaskSortId", c.sort}, {"TargetId", c.target}}));
        EXPECT_EQ(said(), c.opened) << c.sort;
    }
    // The same sort led to the Role window above; with a LimitLv of 30 added, a tip box comes
    // instead.
    city().jobs->tasks.clickTask(Value::record({{"TaskSortId", 4}, {"LimitLv", 30}}));
    EXPECT_EQ(said(), "TipBox; ") << "offers advice";
}

// Builds a task as the server sends it. Ids below 100 get type 1 and the others type 2, so
// task(51) and task(102) differ in kind. Sort 4 makes a chosen task lead to "Role 1,0,0; ", which
// the tests use to recognise a choice that counted.
static Value task(int id, int now = 0, bool isFinish = false)
{
    return Value::record({{"TaskId", id},
                          {"UserTaskId", id},
                          {"TaskTypeId", id < 100 ? 1 : 2},
                          {"TaskSortId", 4},
                          {"NowNum", now},
                          {"NeedNum", 2},
                          {"IsFinish", isFinish}});
}

TEST_F(Hud, taskListFollowsTheServer)
{
    auto list = [&] {
        std::string text;
        // Reads the list on screen and not _taskInfoArr, because the two may be in different
        // order: after a choice below, 51 is first in the array while 52 stays on top of the list.
        for (const Value& task : static_cast<List*>(find("taskList"))->collection()->list())
            text += task["TaskId"].toText() + ":" + task["NowNum"].toText() + " ";
        return text;
    };
    // Hides the fixture's push() inside this test, so that each message gives back the list it
    // leaves behind.
    auto push = [&](int code, const Value& body) {
        server->push(code, body);
        settle();
        return list();
    };
    Value gone = task(101);
    gone.set("UserTaskId", 0);
    // 10604 replaces the whole list, 10606 changes single entries: known ones are updated in
    // place, new ones go to the top, and a UserTaskId of 0 takes a task out. So 51, 101, 102
    // become 52, 51, 102, with 102 now at 1.
    EXPECT_EQ(push(10604, Value::list({task(51), task(101), task(102)})), "51:0 101:0 102:0 ");
    EXPECT_EQ(push(10606, Value::list({task(102, 1), task(52), gone})), "52:0 51:0 102:1 ");
    EXPECT_EQ(Common::nowTaskId, 52);
    EXPECT_EQ(push(10606, Value::list({gone})), "52:0 51:0 102:1 ") << "it isn't in the list any more";
    Value walk = task(53);
    walk.set("IsAutoMove", true);
    // The message holds 53 before 103 and each new task goes to the top, so 103 ends up above 53
    // on screen. IsAutoMove puts 53 first in the array behind it.
    EXPECT_EQ(push(10606, Value::list({walk, task(103)})), "103:0 53:0 52:0 51:0 102:1 ");
    EXPECT_EQ(city()._taskInfoArr[0]["TaskId"].toInt(), 53) << "the task that leads on comes first";
    EXPECT_EQ(push(10604, Value::list({task(52), task(51), task(102)})), "52:0 51:0 102:0 ");

    // Tasks can't be chosen while the last fight is still on screen.
    auto* rows = static_cast<List*>(find("taskList"));
    // With an empty initialize() no fight is set up; that Common::battleWin holds something is
    // enough to make the list ignore taps. It has to be cleared again before the next choice is
    // tried.
    struct StandInBattle : Battle {
        StandInBattle() : Battle() {}
        void initialize() override {}
    };
    auto fight = make<StandInBattle>();
    Common::battleWin.set(fight);
    tap(rows->row(1));
    EXPECT_EQ(said(), "");
    Common::battleWin.clear();

    // Choosing a task doesn't reorder the list, and only one choice a second counts.
    tap(rows->row(1));
    EXPECT_EQ(said(), "Role 1,0,0; ");
    EXPECT_EQ(city()._taskInfoArr[0]["TaskId"].toInt(), 51);
    EXPECT_EQ(list(), "52:0 51:0 102:0 ");
    tap(rows->row(0));
    EXPECT_EQ(said(), "");
    // Longer than the second in which a further choice doesn't count; without the wait the next
    // tap would be dropped.
    step(1.1);

    // A finished task is handed in only once.
    push(10606, Value::list({task(52, 2, true)}));
    // With nothing as reply the hand-in stays unanswered, which the steps below rely on. Clearing
    // the requests makes sure that the first one found is the hand-in.
    server->reply(10607, {});
    server->clearRequests();
    tap(rows->row(0));
    ASSERT_EQ(server->requests().size(), 1u);
    EXPECT_EQ(server->requests()[0].text(), "10607 52");
    step(1.1);
    // While the first hand-in waits for its answer, the same tap sends nothing and leads to the
    // window of the task instead.
    tap(rows->row(0));
    EXPECT_EQ(said(), "Role 1,0,0; ");

    // Without an answer it can be handed in again.
    step(8);
    push(10602, Value::list()); // another message, so the connection is alive
    step(8);
    server->clearRequests();
    tap(rows->row(0));
    ASSERT_EQ(server->requests().size(), 1u);
    EXPECT_EQ(server->requests()[0].text(), "10607 52");

    // After an answer the next task can be handed in at once, with a time limit of its own.
    push(10607, 0);
    // Three seconds after the answer a new hand-in goes out, which makes two requests. Three more
    // without an answer aren't enough for another, so the count stays at two.
    step(3);
    tap(rows->row(0));
    EXPECT_EQ(server->requests().size(), 2u);
    step(3);
    tap(rows->row(0));
    EXPECT_EQ(server->requests().size(), 2u);

    // Drops what the last tap has noted, so that the window below can only come from the refusal.
    // An answer of 0 accepts a hand-in, -1 refuses it.
    said();
    push(10607, -1);
    EXPECT_EQ(said(), "Role 1,0,0; ") << "refused, so the task leads to its window";
}

TEST_F(Hud, onlineGiftsComeOneAfterTheOther)
{
    // The town is closed and opened again so that it starts with the gifts set in between. They
    // are given in minutes: the first is due at 5 and 3 have passed, so 02:00 is left, and 121
    // seconds go just past that. The second gift then counts its full 10 minutes.
    Common::cityWin->closeWin();
    Common::onlineGiftList = Value::list({5, 10});
    Common::hasOnlineTime = 3;
    main->jobs->scenes.openCity();
    settle();
    auto left = [&] { return static_cast<Label*>(find("giftCostTime"))->text(); };
    EXPECT_EQ(left(), "02:00");
    EXPECT_FALSE(city().jobs->gift.hasOnlineGift());
    step(121);
    EXPECT_TRUE(city().jobs->gift.hasOnlineGift());
    tap("timeGiftBt");
    EXPECT_EQ(said(), "Activities 1024; ");
    city().jobs->gift.nextOnlineGift();
    EXPECT_EQ(left(), "10:00");

    // After a reconnect the town stays and the list is new.
    Common::onlineGiftList = Value::list({10});
    // The running town must take this over by itself within a second: 10 minutes less the 4
    // already spent leave 06:00.
    Common::hasOnlineTime = 4;
    step(1);
    EXPECT_EQ(left(), "06:00");
}

TEST_F(Hud, theLeadersHeadOpensTheLineUp)
{
    tap("leaderImg");
    EXPECT_EQ(said(), "Team ; ");
}

TEST_F(Hud, aTouchBesideTheStaminaOpensItsBox)
{
    for (double beside : {-10, 28}) {
        tapAt(find("fatiguePoint")->toScreen({80, beside}));
        EXPECT_TRUE(isShown("fatigueInfoBox")) << beside;
        // Hidden by hand, so that the second touch has to open the box itself and can't pass on
        // what the first one left.
        find("fatigueInfoBox")->setVisible(false);
    }
}

TEST_F(Hud, newEquipmentFliesAway)
{
    Common::nowTaskId = 3; // whatever the current task is, the next box can be taken
    Value sword = Value::record({{"Pic", "equip1_1_1"}}), ring = Value::record({{"Pic", "equip1_4_1"}});
    // Eight cells test the width of the box. They are never taken, so the loop below also proves
    // that a new call replaces the content: two pieces must give two cells, not ten.
    city().jobs->equips.showEquipPick(Value::list({ring, ring, ring, ring, ring, ring, ring, ring}));
    settle();
    EXPECT_LE(find("centContainer")->width(), 245) << "all of them are inside the box";
    EXPECT_FALSE(isShown("fingerclick")) << "first he takes them";
    look("town_equips");
    for (const Value& equips : {Value::list({sword, ring}), Value::list({ring})}) {
        city().jobs->equips.showEquipPick(equips);
        settle();
        // Looked up anew in each round, because the box of the round before is gone by then.
        auto* cells = static_cast<Container*>(find("centContainer"));
        EXPECT_EQ(cells->count(), equips.size());
        look("town_equip");
        tap("pickEquipBt");
        // The flight after the tap: at 0.2 seconds all cells are still there, at 0.35 the first
        // has left, and at 0.65 the whole box is gone, for two pieces as for one. find() throws
        // for a name it doesn't find, and that serves as the check.
        step(0.2);
        EXPECT_EQ(cells->count(), equips.size());
        step(0.15);
        EXPECT_EQ(cells->count(), equips.size() - 1);
        step(0.3);
        EXPECT_THROW(find("pickEquipBox"), std::runtime_error);
    }
}

TEST_F(Hud, changedValuesAreShown)
{
    Common::money = 9999;
    // From ten thousands on the amount is shortened: 25,000,000 divided by 10,000 is 2500万, while
    // 9999 is written in full.
    Common::gameMoney = 25000000;
    city().refreshData();
    EXPECT_EQ(text("money") + " " + text("gameMoney"), "9999 2500万");
    constexpr const char* kWidest = "WWWWWWWWWWWW";
    push(20000, Value::record({{"userName", kWidest}}));
    // Measures the name in the format the label has after the message, so it is this format that
    // must make twelve wide letters fit. The 0.01 allows for rounding.
    EXPECT_LE(widthOf(kWidest, city()._userName->format()), city()._userName->width() + 0.01);

    struct Stamina {
        int now, max;
        double width;
    };
    // A full bar is 166 wide. 50 of 100 gives half of it, 83, and 150 of 100 is held at 166. With
    // a maximum of 0 there is nothing to divide by: any stamina left shows a full bar, none an
    // empty one.
    for (const Stamina& c : {Stamina{50, 100, 83}, {150, 100, 166}, {1, 0, 166}, {0, 0, 0}}) {
        Common::nowPH = c.now;
        Common::maxPH = c.max;
        city().jobs->hud.refreshPH();
        EXPECT_EQ(find("fatigueBar")->width(), c.width) << c.now;
    }

    // From 20 skill points on a red dot shows, until the player folds or unfolds the button bar or opens his skills.
    for (int points : {19, 20})
        for (auto sees : {&City::changeButton, &City::openSkill}) {
            Common::nowSp = points;
            // Set again in each of the four rounds, because folding the bar or opening the skills
            // clears it once there are 20 points.
            Common::isShowRedDot = true;
            city().jobs->hud.changeRedDot();
            EXPECT_EQ(city()._redDot->visible(), points == 20);
            (city().*sees)();
            EXPECT_FALSE(city()._redDot->visible());
            // With 19 points the flag stays set although the player has looked, so the dot can
            // still come when he reaches 20.
            EXPECT_EQ(Common::isShowRedDot, points < 20);
        }

    // The next function to open, by level, later by task, and after the end of the story by level again. Then only the
    // text names that level.
    struct Preview {
        int lv, task;
        const char *des, *levels;
    };
    for (const Preview& c : {Preview{1, 1, "每日任务：每天几件小事，换一箱好东西", "2级再升3级"},
                             {5, 1, "每日副本：四种副本，一天跑一圈", "5级再升1级"},
                             {15, 63, "宠物：它打它的，你打你的", "15级再升1级"},
                             {7, 1, "十字斩：剑气出手后，再补交叉两剑", "7级再升1级"},
                             {16, 63, "夜无痕加入：拿下镇河台，他就摘下面罩", ""},
                             {21, 0, "古墓疑云：到25级，走出第一座迷宫就能进", ""}}) {
        // All heroes get the level, so the highest is the wanted one, too. The list has empty
        // places, hence the check.
        for (const auto& hero : Common::roleInfoList)
            if (hero) hero->Lv = c.lv;
        Common::nowTaskId = c.task;
        city().openLvUi();
        EXPECT_EQ(text("openFunctionNeedLv"), c.des);
        // An empty text means that only the description is compared.
        if (*c.levels) EXPECT_EQ(text("openFunctionnowLv") + text("openFunctionNeedLV"), c.levels);
        look("town_preview" + std::to_string(c.lv));
    }
}

TEST_F(Hud, aTrialHidesTheControlsOfTheTown)
{
    Common::series = Series::Trial;
    Common::currRaidRoleId = 1;
    Common::cityDir = -1;
    city().jobs->streets.worldJump(4101);
    // A due gift is the harder case: its button must stay away during the trial even now, and be
    // there once the player is home.
    Common::onlineGiftList = Value::list({1});
    Common::hasOnlineTime = 1; // the gift is due
    step(3);
    look("town_trial");
    EXPECT_EQ(find("GoRight")->x(), 180);
    EXPECT_TRUE(find("outRaidBt"));
    for (const char* hidden : {"taskList", "navBt", "buttonBox", "topBox", "downBt", "openLvUiBox", "timeGiftBt"})
        EXPECT_THROW(find(hidden), std::runtime_error) << hidden;
    // Nothing here takes back Series::Trial, so the jump home alone must bring the town's controls
    // again.
    city().jobs->streets.worldJump(103);
    step(3);
    look("town_home");
    for (const char* hidden : {"GoRight", "outRaidBt"}) EXPECT_THROW(find(hidden), std::runtime_error) << hidden;
    for (const char* shown : {"taskList", "navBt", "buttonBox", "topBox", "timeGiftBt"})
        EXPECT_TRUE(find(shown)) << shown;
}

TEST_F(Hud, theFirstGuideShowsTheControlsStepByStep)
{
    Common::newGuideSortId = NewGuideSort::Battle;
    for (int at : {44, 45}) {
        // Set before the jump, which builds the street's controls for this step: at 44 the list is
        // there without navBt, at 45 navBt has joined it.
        Common::step = at;
        city().jobs->streets.worldJump(103);
        step(3);
        EXPECT_TRUE(find("taskList")) << "the guide needs it";
        if (at < 45)
            EXPECT_THROW(find("navBt"), std::runtime_error);
        else
            EXPECT_TRUE(find("navBt"));
    }
    // Common isn't part of the fixture, so the state of the guide is put back by hand.
    Common::newGuideSortId = Common::step = 0;
}

/// A lesson may open the menu under the player's thumb.
TEST_F(Hud, theMenuIgnoresTapsWhileItSlidesOpen)
{
    const std::string kSkills = "Skill 1,0,false; ";
    city().changeButton();
    step(1);
    tap("skillBt");
    EXPECT_EQ(said(), kSkills);
    city().changeButton();
    step(1);
    city().changeButton();
    step(0.3);
    // Touches the same place again, where skillBt is just arriving. After 0.3 seconds the menu
    // still slides and the touch is ignored; after 0.8 it rests and the same touch opens the
    // skills.
    tapAgain();
    EXPECT_EQ(said(), "");
    step(0.5);
    tapAgain();
    EXPECT_EQ(said(), kSkills);
}

/// Writes down where the town points the guide.
class FakeGuide : public NewGuide
{
public:
    // Writes into the fixture's own string, so that positions, windows and steps appear in the
    // order they happened, as in "701,426 Skill 1,0,false; next ". The guide keeps only a
    // reference and must be gone before that string is.
    explicit FakeGuide(std::string& said) : said(said) {}
    void initialize() override {}
    /// Converts to positions on a screen that shows only the stage, with the buttons at its edges.
    void setPosByControl(int x, int y) override
    {
        // Takes the margin around the stage out again, so the expected numbers hold for any shape
        // of screen. If the screen's y is -20, a button at 17 in the upper half becomes 37, and
        // one at 446 in the lower half becomes 426.
        Rect screen = GpuStage::screen();
        said += fmt::format("{},{} ", x + int(screen.x), y + int(y < Common::screenHeight / 2 ? -screen.y : screen.y));
    }
    void setPosForce(int x, int y) override { setPosByControl(x, y); }
    void sendNewGuideStep() override { said += "next "; }
    void closeWin() override { said += "close "; }
    std::string& said;
};

TEST_F(Hud, theGuidePointsToItsButtons)
{
    city().changeButton();
    step(1);
    auto guide = make<FakeGuide>(opened);
    Common::newGuideWin.set(guide);
    struct Case {
        const char* control;
        int sort, step;
        const char* said;
    };
    for (const Case& c : {
             Case{"_skillBt", 3, 2, "701,426 Skill 1,0,false; next "},
             {"_skillBt", 14, 2, "701,426 Skill 2,0,false; "},
             {"_navBt", 38, 1, "next "},
             {"groupBt2", 46, 2, "705,356 next "},
             {"openTreasureBt", 54, 2, "669,37 Treasure ; next "},
             {"raidBt", 19, 2, "437,37 "},
             {"giftBt", 24, 6, "611,37 First ; "},
             {"giftBt", 3, 2, "611,37 "},
             {"taskList", 17, 1, ""},
             {"taskList", 3, 2, "close "},
         }) {
        Common::newGuideSortId = c.sort;
        Common::step = c.step;
        // Emptied before both calls, so the text holds what getUiButton() and uiButtonDo() do
        // together.
        said();
        Node* button = city().getUiButton(c.control);
        ASSERT_TRUE(button) << c.control;
        Touch touch;
        city().jobs->guide.uiButtonDo(&touch, button->name());
        EXPECT_EQ(said(), c.said) << c.control;
    }
    Common::newGuideSortId = Common::step = 0;
    Common::newGuideWin.clear();
}

TEST_F(Hud, newFunctionsFlyToTheirButtons)
{
    auto guide = make<FakeGuide>(opened);
    Common::newGuideWin.set(guide);
    // Step 0 stands for a function without an explanation by the guide, step 1 for one with it.
    // Only the second kind makes getNew() start.
    auto function = [](int step) {
        return Value::record({{"MovePic", "fun_raid"},
                              {"IsFun", true},
                              {"pos", Value::record({{"x", 582}, {"y", 5}})},
                              {"NewGuideStep", step},
                              {"NewGuideSortId", NewGuideSort::ExpRaid}});
    };
    Common::getNewFunctionArr = Value::list({function(0)});
    city().jobs->guide.getNew();
    EXPECT_EQ(Common::getNewFunctionArr.size(), 1) << "waits for one that the guide explains";
    Common::getNewFunctionArr.push(function(1));
    city().jobs->guide.getNew();
    city().jobs->guide.getNew(); // nothing flies twice
    settle();
    // After 2.5 seconds the picture is still under way and the guide is hidden; 5 seconds later
    // the guide is back and Common::step has the step of the new function.
    step(2.5);
    look("town_new");
    EXPECT_FALSE(guide->visible());
    step(5);
    EXPECT_TRUE(guide->visible());
    EXPECT_EQ(Common::step, 1);
    EXPECT_EQ(said(), "next ");

    Common::getNewFunctionArr = Value::list({function(0)});
    // Lets the kind of function fly that getNew() kept waiting above. The guide is hidden for the
    // flight here, too, and comes back after it.
    city().jobs->guide.getNewNoGuide();
    settle();
    step(1);
    EXPECT_FALSE(guide->visible());
    step(5);
    EXPECT_TRUE(guide->visible());
    Common::newGuideSortId = Common::step = 0;
    Common::newGuideWin.clear();
}

TEST_F(Hud, aTaskLeadsTheLeaderToItsTarget)
{
    reachTask(*server, 52); // leads to the herbalist
    server->push(10604,
                 Value::list({Value::record(
                     {{"TaskId", 52}, {"TaskSortId", 2}, {"StreetId", 1}, {"TargetId", 105}, {"IsAutoMove", true}})}));
    settle();
    tap(static_cast<List*>(find("taskList"))->row(0));
    step(0.2);
    EXPECT_TRUE(find("findRoad"));
    look("town_walk");
    // Gives the walk at most 100 steps of 0.1, so 10 seconds, and stops soon after the target is
    // cleared. The single step after it lets the findRoad sign go away.
    for (int i = 0; i < 100 && city()._myHero->_target; ++i) step(0.1);
    step(0.1);
    EXPECT_THROW(find("findRoad"), std::runtime_error);
}

TEST_F(Hud, aTaskInAnotherTownDoesntBlockTheOthers)
{
    Value far = Value::record({{"TaskId", 60}, {"TaskSortId", 2}, {"StreetId", 21}, {"IsAutoMove", true}});
    Value done = task(102, 2, true);
    // The finished task belongs to the same distant street as the open one, yet it must be handed
    // in from here, without a map.
    done.set("StreetId", 21);
    server->reply(10607, 0);
    server->push(10604, Value::list({done, task(101), far}));
    settle();
    auto choose = [&](int row) {
        tap(static_cast<List*>(find("taskList"))->row(row));
        // Waits out the second in which a further choice doesn't count, so calls can follow each
        // other directly.
        step(1.1);
        return said();
    };
    EXPECT_EQ(choose(0), "") << "handed in";
    city().jobs->meeting.talkEvent(hero("citynpc_101"));
    step(3);
    EXPECT_EQ(Common::streetId, 3) << "the next street, not the map";
    EXPECT_EQ(choose(2), "BigMap true,0,2,0; ");
    city().jobs->meeting.talkEvent(hero("citynpc_301"));
    EXPECT_EQ(said(), "BigMap true,0,0,0; ") << "an exit leads there once more";
    EXPECT_EQ(choose(1), "Role 1,0,0; ");
    server->push(10604, Value::list());
    settle();
    step(0.1);
    EXPECT_FALSE(isShown("fingerclick")) << "there is nothing to point at";

    Value many = Value::list();
    // Five tasks make the list long enough to scroll. At 0 the finger points at the first row;
    // scrolled by 100 it must be hidden.
    for (int id = 1; id <= 5; ++id) many.push(Value::record({{"TaskId", id}, {"UserTaskId", id}}));
    push(10604, many);
    for (double scrolled : {0, 100}) {
        city()._taskList->scrollTo(0, scrolled);
        step(0.1);
        EXPECT_EQ(isShown("fingerclick"), !scrolled) << "it points at the first task";
    }
}

TEST_F(Hud, theLeaderCanTurnBackFromTheWorldMap)
{
    city().jobs->streets.worldJump(502);
    step(3);
    city()._myHero->_hero->_order = Order::RunRight;
    // Looks at the string itself, because said() would empty it on the first look that finds
    // something and leave nothing for the check below.
    EXPECT_TRUE(wait([&] { return !opened.empty(); }));
    step(1);
    EXPECT_EQ(said(), "BigMap true,0,0,0; ");
    double x = city()._myHero->x();
    city()._myHero->_hero->_order = Order::RunLeft;
    step(1);
    EXPECT_LT(city()._myHero->x(), x - 100);
}

/// Going back to town would restart the stage, so the player is asked first.
TEST_F(Hud, theTaskLeadsOnThroughAStageAndNotBack)
{
    Value task = Value::record({{"TaskId", 60}, {"TaskSortId", 20}, {"StreetId", 8}});
    city().jobs->streets.worldJump(701);
    step(3);
    city().jobs->meeting.talkEvent(hero("citynpc_701"));
    EXPECT_EQ(said(), "TipBox; ") << "it is asked first";
    // The first round is played in street 7, where the goal is the way on. The jump at its end
    // brings the second round to street 8, the task's own, where the goal is an enemy.
    for (const char* goal : {"citynpc_709", "citynpc_802"}) { // the way on, then the last enemies
        server->push(10604, Value::list({task}));
        settle();
        EXPECT_TRUE(isShown("fingerclick"));
        tap(static_cast<List*>(find("taskList"))->row(0));
        ASSERT_TRUE(city()._myHero->_target);
        EXPECT_EQ(city()._myHero->_target->name(), goal);
        EXPECT_EQ(said(), "");
        if (Common::streetId == 7) city().jobs->streets.worldJump(801);
        step(3);
    }
}

TEST_F(Hud, aStoryPlaysOnTheBridge)
{
    reachTask(*server, 53); // begins with a cry from the bridge
    Common::nowTaskId = 53;
    Common::isHiderOtherHero = true; // hides other players, but not the actors of the story
    city().jobs->streets.worldJump(301);
    step(3);
    ASSERT_EQ(Common::streetId, 3);
    city()._myHero->_hero->_order = 2;
    // Runs for at most 10 seconds. The exit citynpc_301 leaves the street when the story begins,
    // and that ends the loop.
    for (int i = 0; i < 100 && hero("citynpc_301"); ++i) step(0.1);
    server->clearRequests();
    settle();
    EXPECT_TRUE(hero("citynpc_303")) << "the tailor cries";
    double from = hero("citynpc_65")->x();
    step(1.6);
    EXPECT_GT(hero("citynpc_65")->x(), from + 100) << "the thief runs";
    look("town_story");
    // The first 12 characters are "Story 0,0,0,"; the arguments after them are left open.
    EXPECT_EQ(said().substr(0, 12), "Story 0,0,0,");
    int camera = int(Common::gpuStage->roleRender->x());
    // The Story window is only noted here and can't end its dialogue, so the test starts the next
    // part itself.
    city().jobs->story.storyTimerStart(200); // the dialogue has ended
    step(2.1);
    EXPECT_EQ(int(Common::gpuStage->roleRender->x()), camera - 366) << "it follows him";
    EXPECT_FALSE(hero("citynpc_65"));
    look("town_mist");
    // A weak reference tells later whether the mist is gone without keeping it alive itself.
    Weak<Node> mist = find("movie_7");
    step(0.5);
    EXPECT_LT(hero("citynpc_303")->_hero->_scaleX, 0) << "she turns away";
    step(0.6);
    EXPECT_EQ(said().substr(0, 12), "Story 0,0,0,") << "the one who followed the thief speaks";
    city().jobs->story.storyTimerStart(100);
    step(0.2);
    settle();
    ASSERT_FALSE(server->requests().empty());
    EXPECT_EQ(server->requests()[0].text(), "10611 1|1");
    EXPECT_FALSE(mist) << "the mist stays until the end";
    server->clearRequests();
    city().jobs->story.storyTimerStart(100); // a second timer for the last step
    step(3);
    for (const Request& sent : server->requests()) EXPECT_NE(sent.code, 10611) << "it ends once";
    EXPECT_TRUE(city()._myHero) << "back on the bridge";
    EXPECT_TRUE(find("taskList"));
}

TEST_F(Hud, theStreetHasItsPeopleAgainAfterAStory)
{
    server->reply(10611, {}); // no jump follows
    walkIntoStory();
    EXPECT_TRUE(wait([&] {
        // The story has more than one dialogue. Starting the timer on each look while it lasts
        // gets past all of them without counting them.
        if (city()._isStorying) city().jobs->story.storyTimerStart(100);
        return !city()._isStorying;
    }));
    push(10600, streetState(*server)["Team"]);
    EXPECT_TRUE(city()._myHero);
    EXPECT_TRUE(hero("citynpc_301")) << "the way on";
}

TEST_F(Hud, aChangeOfStreetWaitsForTheEndOfTheStory)
{
    struct {
        int code, order, street;
        bool isSent = true; ///< the server lets a jump follow the story
    } const jumps[] = {{10609, 502, 5}, {10099, 1, 1}, {10609, 502, 5, false}}; // the second one after a reconnect
    for (const auto& jump : jumps) {
        // Nothing takes this reply back, so the case without a jump comes last.
        if (!jump.isSent) server->reply(10611, {});
        walkIntoStory();
        push(jump.code, jump.order);
        EXPECT_TRUE(hero("citynpc_65")) << "he would run on through the next street";
        EXPECT_FALSE(main->_mask) << "the story can be heard to its end";
        // The hero alone isn't enough, as he may be there before the mask is gone; both together
        // show that the new street is ready.
        EXPECT_TRUE(wait([&] {
            if (city()._isStorying) city().jobs->story.storyTimerStart(100);
            return city()._myHero && !main->_mask;
        }));
        EXPECT_EQ(Common::streetId, jump.street);
        EXPECT_TRUE(find("taskList"));
    }
}

/// A story whose thief fights instead of running on.
struct Brawl : Hud {
    void SetUp() override
    {
        // A copy at the override path is changed, so the package's own database stays as it is. It
        // is written and closed before Hud::SetUp() enters the town, so the game finds the changed
        // story from the start.
        auto file = Files::overridePath("sqlite.db");
        Files::save(file, Files::load(std::filesystem::path(kPackage) / "sqlite.db").value());
        sqlite3* database;
        sqlite3_open(file.c_str(), &database);
        sqlite3_exec(database, "UPDATE plotevent SET EventSortId = 3, Action = 3 WHERE Id = 4", nullptr, nullptr,
                     nullptr);
        sqlite3_close(database);
        Hud::SetUp();
    }
};

TEST_F(Brawl, showsTheAttacksOfTheStorysActors)
{
    walkIntoStory();
    step(2);
    city().jobs->story.storyTimerStart(200); // the dialogue has ended
    step(0.5);
    look("town_brawl");
    const HeroClip& thief = *hero("citynpc_65")->_hero;
    // Stops the test if the atlas isn't there, since the next line reads from it. The comparison
    // uses the base textures, so any frame of the attack will do.
    ASSERT_TRUE(actorAtlas("5_1", ActionType::Attack_3));
    EXPECT_EQ(thief.texture()->base(), actorAtlas("5_1", ActionType::Attack_3)->base());
}

TEST_F(Hud, anEliteStageShowsTheWayOn)
{
    for (bool isElite : {true, false}) {
        // Both rounds use the same street, so the difference in controls comes from the series
        // alone. It must be set before the jump.
        Common::series = isElite ? Series::Elite : Series::None;
        city().jobs->streets.worldJump(701);
        step(3);
        look(isElite ? "town_elite" : "town_wild");
        EXPECT_TRUE(find(isElite ? "GoRight" : "taskList"));
        for (const char* hidden : {isElite ? "taskList" : "GoRight"}) EXPECT_THROW(find(hidden), std::runtime_error);
    }
    EXPECT_TRUE(find("openLvUiBox")) << "what opens next shows in the wild, too";
}
