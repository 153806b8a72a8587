// Every lesson of the new-player guide, on the real windows: the player touches only what the finger shows.
#include "battle/Battle.h"
#include "city/Jobs.h"
#include "data/GuideSteps.h"
#include "data/SQLite.h"
#include "kestor/Jobs.h"
#include "kit/Ask.h"
#include "kit/GuideRows.h"
#include "Learner.h"
#include "platform/net/Socket.h"
#include "platform/time/Loop.h"
#include "server/Features.h"
#include "windows/bonus/PetStore.h"
#include "windows/goals/Achieve.h"
#include "windows/goals/Guide.h"
#include "windows/goals/NewGuide.h"
#include "windows/goods/Fashionshop.h"
#include "windows/goods/MoneyTree.h"
#include "windows/goods/Treasure.h"
#include "windows/heroes/role/Role.h"
#include "wire/ClientSocket.h"

#include <fmt/format.h>
#include <future>

namespace
{

namespace Sort = NewGuideSort;

void wear(GameServer& server, int strengthened)
{
    for (const Value& item : captain(server)["Equips"]) item.set("StrengthenLv", strengthened);
}
void freshWeapon(GameServer& server) { wear(server, 1); }
void freshSkills(GameServer& server)
{
    for (const Value& skill : heroOfClass(server, 2)["Skills"])
        skill.merge(Value::record({{"Lv", 1}, {"IsUp", false}}));
}

/// The current main task is to strengthen an item.
template <int Task> void mayForge(GameServer& server)
{
    reachTask(server, Task);
    freshWeapon(server);
}
void goOut(GameServer& server) { server.player.set("CityStreetId", 7); }

/// Moves all other heroes to standby.
void leadAlone(GameServer& server)
{
    for (const Value& hero : server.player["RoleList"])
        if (!hero["IsHead"].toBool()) hero.set("Position", 0);
    goOut(server);
}

/// A new account that has talked to everybody before the first stage.
void reachFirstStage(GameServer& server)
{
    Settings::set("channelUserId", "somebody new");
    server.play("somebody new");
    server.player.merge(Value::record({{"NewGuideSortId", 0}, {"Step", 0}, {"Task", 2}}));
}

/// The player gets his first pet while the pet catalogue is open.
void getPet(Kestor& main, GameServer& server)
{
    openPetStoreWindow();
    later(server, 4, [&server] { addPet(server, 1); });
}

/// Starts a fight, in which new skills are shown.
void toFight(Kestor&, GameServer& server) { server.push(10655, 7); }

constexpr Lesson kLessons[] = {
    {Sort::BattlePart2, "skillBt2, skillBt5", 0, nullptr, 2},
    {Sort::BattlePart3, "skillBt4, firendSkillBt", 0, nullptr, 2},
    {Sort::BattlePart4, "skillBt2", 0, nullptr, 2},
    {Sort::BattlePart5, "skillBt2, skillBt5", 0, nullptr, 2},
    {Sort::Battle_1, "skillBt2, skillBt4", 10, nullptr, 1, toFight},
    {Sort::Battle_2, "skillBt2", 7, nullptr, 1, toFight},
    {Sort::Battle_3, "skillBt3, skillBt2", 5, nullptr, 1, toFight},
    {Sort::StudySkill, "navBt, skillBt 11100, skill_8, upSkillBt 11101, upSkillBt 11101, closeBt"},
    {Sort::UpSkill, "navBt, skillBt 11100, skill_125, upSkillBt 11101, closeBt"},
    {Sort::UpSkillRole2,
     "navBt, skillBt 11100, heroHead_2 11100, skill_209, upSkillBt 11101, upSkillBt 11101, closeBt"},
    {Sort::ChangeTeam, "bigHeadPic, roleInfoBg2, roleInfoBg4 11600 11600, closeBt", 0, goOut},
    {Sort::ChangeLeader, "bigHeadPic, roleInfoBg1, roleInfoBg2 11601, closeBt", 0, goOut},
    {Sort::ChangeLeader1, "bigHeadPic, roleInfoBg1, roleInfoBg4 11601, closeBt", 0, leadAlone, 1, nullptr,
     Sort::ChangeLeader},
    {Sort::Task1, "taskList", 0, nullptr, 61},
    {Sort::Task2, "taskList 11500, box_7, btn_flyMapBt 11502 10207", 0, reachFirstStage, 0},
    {Sort::ClickTeam, "leaderImg, roleInfoBg3"},
    {Sort::StrengthenArmor,
     "taskList 10101 10102 10150, ringImg_1, btn_goStrengthenBt 10112, btn_strengthenBt 10113 10112, btn_strengthenBt "
     "10113 10112, btn_strengthenBt 10113 10112, strengthen_bg, btn_closeBt",
     0, mayForge<64>},
    {Sort::StrengthenRing,
     "necklaceImg_1, btn_goStrengthenBt 10112, btn_strengthenBt 10113 10112, btn_strengthenBt 10113 10112, "
     "btn_strengthenBt 10113 10112, strengthen_bg, btn_closeBt",
     0, mayForge<65>, 1, [](Kestor& main, GameServer&) { openRoleWindow(); }},
    {Sort::Strengthen,
     "navBt, roleBt1 10101 10102 10150, weaponImg_1, btn_goStrengthenBt 10112, btn_strengthenBt "
     "10113 10112, btn_strengthenBt 10113 10112, btn_strengthenBt 10113 10112, strengthen_bg, btn_closeBt",
     0, freshWeapon},
    {Sort::UpSkillRole2Part2,
     "navBt, skillBt 11100, skill_209, upSkillBt 11101, skill_221, upSkillBt 11101, skill_222, upSkillBt 11101, "
     "closeBt",
     0, freshSkills},
    {Sort::UpSkill2, "navBt, skillBt 11100, skill_127, upSkillBt 11101, closeBt"},
    {Sort::ExpRaid, "raidBt 11900, raidBg3 11910, raidRoom3_1 11911 10200", 6},
    {Sort::EquipRaid, "raidBt 11900, raidBg4 11912, raidRoom4_1 11913 10200"},
    {Sort::Achieve, "navBt, achieveBt 10900, takeBt 10901, btn_closeBt"},
    {Sort::MoneyRaid, "raidBt 11900, raidBg1 11902, gotoRaidBt1 10225"},
    {Sort::MoneyTree, "addMoneyBt 12700, costbuttenBt 12701, moneyBigBlackBox"},
    {Sort::StrengthenFiveTime,
     "navBt, roleBt1 10101 10102 10150, weaponImg_1, btn_goStrengthenBt 10112, btn_strengthenBt 10113 10112, "
     "btn_strengthenBt 10113 10112, btn_strengthenBt 10113 10112, btn_strengthenBt 10113 10112, btn_strengthenBt 10113 "
     "10112, strengthen_bg, btn_closeBt",
     0, freshWeapon},
    {Sort::BreakUpEquip, "btn_goStrengthenBt 10114, btn_jinjie2 10113 10112", 0,
     [](GameServer& server) { wear(server, 18); }},
    {Sort::BreakUpSkill, "skill_8 11105, skillLvBreak 11101", 0,
     [](GameServer& server) {
         find(captain(server)["Skills"], "SkillId", 8).merge(Value::record({{"Lv", 5}, {"IsUp", true}}));
     }},
    {Sort::Pvp, "pvpBt", 10},
    {Sort::ComboSkill, "skillBt 11100, frendSkillBt 11130, frendSkillUpBt 11131", 5},
    {Sort::Recast, "roleBt1 10101 10102 10150, btn_recastBt 10122, recastBt 10123 10122", 12},
    {Sort::Card, "cardBt 11800, takeCardBt 11802, getitem 11803, item, equipBt 11807", 8,
     [](GameServer& server) { featureState(server, "Cards").clear(); }},
    {Sort::OpenMasterMap,
     "bigMapBt 11500, tbtn_superMonsterBt 11507, box_9, flyMapBt, role1, role2, fightBt 11503 10207", 0,
     [](GameServer& server) {
         for (int stage : {7, 9}) stageWon(server, stage, 3);
     }},
    {Sort::OpenTower, "groupBt2, towerIconBt 13200, TowBox_1, selectRole1, fightTowerBt 13204 10200"},
    {Sort::InsertStone, "roleBt1 10101 10102 10150, btn_goInsertStone 10120, img_addInsertStone1, item 10118", 14},
    {Sort::Feed, "groupBt, feedBt 12100 12101, feedBt 12102", 9},
    {Sort::Force, "groupBt, forceBt 12300, forceBt 12301", 11},
    {Sort::PetStore, "goToPet 13700, item", 16},
    {Sort::Pet, "enterBt1 13800, btn_petLvUp 13801, btn_petLvUpBt 13802 13801", 0,
     [](GameServer& server) { featureState(server, "Pets").clear(); }, 0, getPet},
    {Sort::Magic, "groupBt, magicBt 13400, img_nounlock1", 13,
     [](GameServer& server) { featureState(server, "Magic").clear(); }},
    {Sort::Tressure,
     "openTreasureBt 14000, btn_treasureOneTimeBt 14001 14000, btn_closeGetItemBt, btn_treasureTenTimeBt 14001 14000"},
    {Sort::TaskBtClick, "talkBt 12800, raidBt 11900, raidBg2 11926, enterRaidBt1 11925"},
};

} // namespace

std::span<const Lesson> allLessons() { return kLessons; }

/// Checks that a touch beside the finger does nothing, then touches what the finger shows.
void Learner::press(std::string& log)
{
    Node* target = guide().curActivedObj();
    ASSERT_TRUE(target) << row() << log;
    int at = row();
    std::string name = target->name();
    look(fmt::format("lesson_{:03}_{:02}", at / 1000, at % 1000));
    checkRow();
    Rect place = target->bounds(nullptr);
    Point point{finger()->x(), finger()->y()};
    EXPECT_TRUE(place.contains(point)) << name;
    news();
    if (guide().isLocked()) {
        for (Point beside : {Point{place.x - 12, point.y}, Point{point.x, place.y - 12}, Point{840, 20}})
            if (!place.contains(beside)) tapAt(guide().toScreen(beside));
        EXPECT_EQ(news(), "") << "beside " << name;
        EXPECT_EQ(row(), at) << "beside " << name;
    }
    tapAt(guide().toScreen(point));
    for (int i = 0; i < 20 && row() == at; ++i) step(0.1), settle();
    bool isRepeated = Common::battleWin && log.ends_with(name); // some attacks have to be tried again
    if (!isRepeated) log += (log.empty() ? "" : ", ") + name + news();
}

void Learner::reach(int row)
{
    constexpr double kGlides = 1.5;
    std::string log;
    for (double waited = 0, shown = 0; Common::step != row && waited < 60; waited += 0.1) {
        step(0.1), settle();
        shown = finger() ? shown + 0.1 : 0;
        if (shown > kGlides) press(log), shown = 0;
    }
    ASSERT_EQ(Common::step, row) << log;
}

/// Touches what the finger shows, and plays on where there is no finger, until the lesson is over. Returns all touches.
std::string Learner::walk()
{
    constexpr int kPresses = 14;
    constexpr double kPatience = 60, kGlides = 1;
    std::string log;
    double waited = 0, shown = 0;
    for (int presses = 0; Common::newGuideWin && presses < kPresses && waited < kPatience; waited += 0.1) {
        step(0.1);
        settle();
        shown = finger() ? shown + 0.1 : 0;
        if (shown > kGlides) {
            press(log);
            ++presses;
            waited = shown = 0;
        } else if (Common::fashionshopWin) {
            Common::fashionshopWin->closeWin(); // the player leaves the shop
        } else if (Common::guideWin) {
            Common::guideWin.window()->closeWin(); // he has read where to get what he lacks
        } else if (!finger() && (Common::battleWin || (isGuided() && guide().isLocked()))) {
            play();
        }
    }
    return log + (Common::newGuideWin ? fmt::format(" ... and stands at {}", row()) : "");
}

class Lessons : public Learner, public testing::WithParamInterface<Lesson>
{
};

TEST_P(Lessons, endAfterTouchingWhatTheFingerShows)
{
    start(GetParam());
    EXPECT_EQ(walk(), GetParam().done);
    bool isSaved = GetParam().sort != Sort::Task1;
    if (isSaved) EXPECT_TRUE(isLearned(server->player["NewGuideSortId"].toInt())) << "nor does it come again";
}

INSTANTIATE_TEST_SUITE_P(All, Lessons, testing::ValuesIn(kLessons),
                         [](const auto& lesson) { return fmt::format("sort{}", lesson.param.sort); });

/// For a beginner the buttons are in other places, and lessons start by what he does.
class Beginner : public Learner
{
protected:
    void enterAt(int level, int task, int seen = 0)
    {
        Settings::set("channelUserId", "somebody new");
        server->play("somebody new");
        if (seen) featureState(*server, "Lessons").set("Lv", seen);
        for (const char* guide : {"Step", "NewGuideSortId"}) server->player.set(guide, 0);
        reachTask(*server, task);
        for (const Value& hero : server->player["RoleList"]) setLevel(*server, hero, level);
        enterTown();
    }
    void knowAllBut(int lesson)
    {
        for (int sort = 1; sort < 200; ++sort)
            if (sort != lesson) featureState(*server, "Lessons").set(std::to_string(sort), true);
    }
    void touchTask()
    {
        tap(city()._taskList->row(0));
        settle();
    }
    void goToStreet(int street, double seconds = 30)
    {
        step(seconds); // time to play, and for the way there
        city().jobs->streets.worldJump(street * 100 + 3);
        ASSERT_TRUE(wait([&] { return Common::streetId == street && inStreet(); }));
        step(1), settle();
    }
};

/// While the finger only invites him into the hero window, he may sell the gem that he got for the lesson.
TEST_F(Beginner, setsAGemAfterSellingAll)
{
    enterAt(14, 957);
    change(*server, {{"NewGuideSortId", Sort::InsertStone}, {"Step", 2}});
    ASSERT_TRUE(wait([&] { return finger(); }));
    int gem = goodsWithPic(*server, "gem_atk_1");
    while (take(*server, gem)) continue;
    EXPECT_EQ(walk(), "roleBt1 10101 10102 10150, btn_goInsertStone 10120, img_addInsertStone1, item 10118");
}

TEST_F(Beginner, isLedToTheTreasure)
{
    enterAt(8, 957);
    change(*server, {{"NewGuideSortId", Sort::Tressure}, {"Step", 1}});
    ASSERT_TRUE(wait([&] { return isGuided(); }));
    EXPECT_EQ(walk(), "openTreasureBt 14000, btn_treasureOneTimeBt 14001 14000, btn_closeGetItemBt, "
                      "btn_treasureTenTimeBt 14001 14000");
}

/// The guide doesn't point at buttons that still wait for the server's first answer.
TEST_F(Beginner, isLedToTheTreasureOnASlowConnection)
{
    enterAt(8, 957);
    change(*server, {{"NewGuideSortId", Sort::Tressure}, {"Step", 1}});
    ASSERT_TRUE(wait([&] { return isGuided(); }));
    server->delay(2s);
    EXPECT_EQ(walk(), "openTreasureBt, btn_treasureOneTimeBt, btn_closeGetItemBt, btn_treasureTenTimeBt");
}

/// Presses before the next price is shown don't count.
TEST_F(Beginner, strengthensThreeTimesAlsoOnASlowConnection)
{
    enterAt(4, 53);
    change(*server, {{"NewGuideSortId", Sort::Strengthen}, {"Step", 1}});
    server->delay(900ms);
    EXPECT_TRUE(wait([&] {
        if (finger()) tapAt(fingerTip());
        return row() == 7008;
    }));
    step(1);
    EXPECT_EQ(timesDone(*server, TaskSort::ID_4_Intensify), 3);
}

/// He is asked for it once the window knows that he hasn't got it.
TEST_F(Beginner, activatesAMagicArrayAlsoOnASlowConnection)
{
    enterAt(14, 957);
    featureState(*server, "Magic").clear();
    change(*server, {{"NewGuideSortId", Sort::Magic}, {"Step", 1}});
    server->delay(3s);
    EXPECT_TRUE(wait([&] {
        if (finger()) tapAt(fingerTip());
        return isShown("enterBt1");
    }));
}

/// After one has been claimed, the next achievement of its series is listed below the others.
TEST_F(Beginner, canClaimAllReachedAchievements)
{
    enterAt(5, 11);
    for (int stage : {7, 9}) stageWon(*server, stage, 3);
    recordDeed(*server, TaskSort::ID_1_KillArmy, 101, 50);
    change(*server, {{"NewGuideSortId", Sort::Achieve}, {"Step", 1}});
    ASSERT_TRUE(wait([&] { return isGuided(); }));
    reach(5);
    look("claimed");
    news();
    tap(static_cast<Container*>(find("achieveItem5"))->child("takeBt"));
    EXPECT_EQ(news(), " 10901") << "nothing holds him back from the others";
    EXPECT_EQ(walk(), "btn_closeBt");
}

/// The button that comes next slides through the place of the one for the menu.
TEST_F(Beginner, mayPressTheMenuSeveralTimes)
{
    enterAt(5, 11);
    stageWon(*server, 7, 3);
    change(*server, {{"NewGuideSortId", Sort::Achieve}, {"Step", 1}});
    ASSERT_TRUE(wait([&] { return finger(); }));
    step(1);
    Point menu = fingerTip();
    for (int i = 0; i < 5; ++i) tapAt(menu), step(0.03);
    EXPECT_FALSE(Common::achieveWin);
}

TEST_F(Beginner, spinsOnBeforeHeLeavesTheWheel)
{
    enterAt(4, 53);
    change(*server, {{"NewGuideSortId", Sort::MoneyTree}, {"Step", 1}});
    ASSERT_TRUE(wait([&] { return isGuided(); }));
    reach(5);
    news();
    tap("freeBt2");
    EXPECT_EQ(news(), " 12701");
    step(8), settle();
    look("spun");
    tapAt(fingerTip()); // closes the result first
    step(1);
    EXPECT_EQ(walk(), "moneyBigBlackBox");
}

/// The lesson is about the task to strengthen something, whatever tasks come to the top of the list meanwhile. On some
/// servers that is a side task.
TEST_F(Learner, strengthensForTheTaskThatAsksForIt)
{
    featureState(*server, "Lessons").set("IsOver", true);
    auto addSideTask = [&](int id, int sort) {
        push(10606, Value::list({Value::record({{"TaskId", id},
                                                {"UserTaskId", id},
                                                {"TaskTypeId", 2},
                                                {"TaskSortId", sort},
                                                {"Title", "支线任务"},
                                                {"TargetName", "支线任务"},
                                                {"NeedNum", 1}})}));
    };
    for (bool isMainTask : {true, false}) {
        SCOPED_TRACE(isMainTask);
        isMainTask ? mayForge<64>(*server) : reachTask(*server, 51);
        enterTown();
        addSideTask(9998, isMainTask ? TaskSort::ID_32_UseMoneyTree : TaskSort::ID_4_Intensify);
        change(*server, {{"NewGuideSortId", Sort::StrengthenArmor}, {"Step", 1}});
        ASSERT_TRUE(wait([&] { return finger(); }));
        step(1);
        addSideTask(9999, TaskSort::ID_32_UseMoneyTree);
        step(0.1), look("side_task");
        tapAt(fingerTip());
        EXPECT_TRUE(wait([] { return Common::roleWin.isReady(); }));
        EXPECT_FALSE(Common::moneyTreeWin);
        main->jobs->session.backLogin();
        step(1);
    }
}

/// The server names the last row that it was told.
TEST_F(Beginner, isGreetedAfterALessonThatHeHasLearned)
{
    for (auto [sort, last] :
         {std::pair{int(Sort::Battle), 52}, {int(Sort::Achieve), 6}, {int(Sort::BattlePart3), 13}}) {
        SCOPED_TRACE(sort);
        server->player.merge(Value::record({{"NewGuideSortId", sort}, {"Step", last}}));
        signIn();
        EXPECT_TRUE(Common::newssignWin);
        EXPECT_FALSE(Common::newGuideWin);
        main->jobs->session.backLogin();
        step(1);
    }
}

/// The button doesn't wait for a lesson, which he may not need any more.
TEST_F(Beginner, getsTheGiftForTheFirstTopUpWithALevel)
{
    enterAt(3, 54);
    EXPECT_FALSE(isShown("giftBt"));
    setLevel(*server, captain(*server), 4);
    EXPECT_TRUE(wait([&] { return isShown("giftBt"); }));
    EXPECT_FALSE(Common::newGuideWin);
}

TEST_F(Beginner, raisesOtherSkillsBeforeHeGoesBack)
{
    enterAt(12, 957);
    server->player.merge(Value::record({{"GameMoney", 100000}, {"NowSp", 50}}));
    change(*server, {{"NewGuideSortId", Sort::StudySkill}, {"Step", 1}});
    ASSERT_TRUE(wait([&] { return isGuided(); }));
    reach(11);
    news();
    tap("skill_125");
    tap("upSkillBt");
    EXPECT_EQ(news(), " 11101");
    EXPECT_EQ(walk(), "closeBt");
}

/// Some servers begin a lesson again after each login until its last row has been reported. The second one can't be
/// followed to that row without a gem.
TEST_F(Beginner, hasLearnedALessonWhenHeLeavesItsWindow)
{
    enterAt(14, 957);
    server->player.set("GameMoney", 100000);
    for (auto [sort, row] : {std::pair{int(Sort::Strengthen), 8}, {int(Sort::InsertStone), 4}}) {
        SCOPED_TRACE(sort);
        change(*server, {{"NewGuideSortId", sort}, {"Step", 1}});
        ASSERT_TRUE(wait([&] { return isGuided(); }));
        reach(row);
        Common::roleWin->closeWin();
        settle();
        EXPECT_TRUE(isLearned(sort));
        EXPECT_FALSE(isGuided());
    }
}

/// The finger always shows the way out of what is open.
TEST_F(Beginner, strengthensOnBeforeHeGoesBack)
{
    enterAt(14, 957);
    server->player.set("GameMoney", 100000);
    gain(*server, Value::record({{"goods", goodsWithPic(*server, "gem_atk_1")}}));
    change(*server, {{"NewGuideSortId", Sort::Strengthen}, {"Step", 1}});
    ASSERT_TRUE(wait([&] { return isGuided(); }));
    reach(8);
    step(3), news();
    tap("btn_strengthenBt");
    EXPECT_EQ(news(), " 10113 10112");
    const std::pair<const char*, const char*> ways[] = {
        {"", "btn_closeBt"},
        {"btn_recastBt", "recast_bg"},
        {"", "btn_closeBt"},
        {"btn_goInsertStone", "insertStone_bg"},
        {"img_addInsertStone1", "allStone_bg"},
        {"", "insertStone_bg"},
        {"", "btn_closeBt"},
    };
    for (auto [pressed, out] : ways) {
        *pressed ? tap(pressed) : tapAt(fingerTip());
        step(1), settle();
        look(fmt::format("free_{}_{}", pressed, out));
        ASSERT_TRUE(finger()) << pressed;
        EXPECT_EQ(guide().curActivedObj()->name(), out) << pressed;
        checkRow();
    }
    tap("btn_addGameMoney"); // the wheel has a lesson that ends when it closes
    ASSERT_TRUE(wait([] { return bool(Common::moneyTreeWin); }));
    step(1), settle();
    Common::moneyTreeWin->closeWin();
    EXPECT_EQ(walk(), "btn_closeBt");
    EXPECT_FALSE(Common::roleWin);
}

/// On a slow device the picture of the map comes long after the server's answer.
TEST_F(Beginner, seesTheMapTogetherWithItsLesson)
{
    enterAt(1, guide::kWayOutTask);
    Value stages = Value::list({Value::record({{"CityStreetId", 7}})});
    server->reply(11500, Value::record({{"ChapterId", 1}, {"StreetList", stages}}));
    for (int chapter : {1, 2}) { // the server's list turns the second one back to the first
        SCOPED_TRACE(chapter);
        for (bool isLeft : {true, false}) {
            openBigMapWindow(false, 0, chapter);
            while (!Common::bigMapWin.isReady()) step(0);
            if (isLeft) Common::bigMapWin.window()->closeWin(); // while the picture is loading
        }
        std::promise<void> isRead;
        Loop::work(
            nullptr, [read = isRead.get_future().share()] { read.wait(); }, [] {});
        do App::instance().frame(1 / 60.0, false);
        while (!Socket::quiet());
        look(fmt::format("map{}_loading", chapter));
        EXPECT_FALSE(isShown("btn_close2"));
        EXPECT_FALSE(finger());

        isRead.set_value();
        for (int i = 0; i < 60 && !isShown("btn_close2"); ++i) step(0);
        look(fmt::format("map{}_appears", chapter));
        ASSERT_TRUE(finger());
        auto picture = [&] { return static_cast<Image*>(find("img_context"))->texture(); };
        const Texture* first = picture();
        step(1), settle();
        EXPECT_EQ(picture(), first);
        tapAt(fingerTip());
        EXPECT_TRUE(isShown("btn_flyMapBt"));
        main->closeAllWinodws();
    }
}

TEST_F(Beginner, readsTipsBesideHisButtons)
{
    enterAt(4, 53);
    change(*server, {{"NewGuideSortId", Sort::Strengthen}, {"Step", 1}});
    ASSERT_TRUE(wait([&] { return isGuided(); }));
    EXPECT_EQ(walk().substr(0, 14), "navBt, roleBt1");
}

/// The guide is invisible until its window is open, so the town's finger has to lead there.
TEST_F(Beginner, isLedToTheWindowWhereALessonStarts)
{
    enterAt(12, 957);
    step(1);
    EXPECT_TRUE(find("fingerclick"));
    change(*server, {{"NewGuideSortId", Sort::StrengthenRing}, {"Step", 1}});
    ASSERT_TRUE(wait([&] { return bool(Common::newGuideWin); }));
    step(1);
    EXPECT_FALSE(guide().visible());
    EXPECT_TRUE(find("fingerclick"));
}

/// The function that opened last is explained first, and between two lessons the player is free.
TEST_F(Beginner, getsOneLessonAtATime)
{
    enterAt(9, 147);
    featureState(*server, "Lessons").set(std::to_string(Sort::TaskBtClick), true);
    EXPECT_FALSE(Common::newGuideWin) << "there is news to read";
    for (int sort : {Sort::Feed + 0, 0, Sort::Card + 0, 0, Sort::Tressure + 0}) {
        goToStreet(Common::streetId == 1 ? 3 : 1);
        EXPECT_EQ(Common::newGuideSortId, sort);
        sort ? void(walk()) : endLessonPause(*server);
    }
}

TEST_F(Beginner, hasFreeTimeAfterALesson)
{
    enterAt(9, 147);
    goToStreet(3);
    EXPECT_TRUE(walk().ends_with("feedBt 12102"));
    main->closeAllWinodws();
    goToStreet(1);
    EXPECT_EQ(Common::newGuideSortId, 0);
    goToStreet(3, 120);
    EXPECT_NE(Common::newGuideSortId, 0);
}

/// Of two new functions at once the second is explained in the next street.
TEST_F(Beginner, missesNoLesson)
{
    enterAt(7, 957);
    setLevel(*server, captain(*server), 9);
    ASSERT_TRUE(wait([&] { return isGuided(); }));
    EXPECT_EQ(Common::newGuideSortId, Sort::Card + 0);
    walk();
    knowAllBut(Sort::Feed);
    main->closeAllWinodws();
    goToStreet(3, 120);
    EXPECT_EQ(Common::newGuideSortId, Sort::Feed + 0);
}

/// Some servers begin only lessons that their own table names.
TEST_F(Beginner, learnsANewFunctionAfterTheRunningLesson)
{
    for (bool isBegunByServer : {false, true}) {
        enterAt(8, 957);
        featureState(*server, "Lessons").set("IsOver", true);
        change(*server, {{"NewGuideSortId", Sort::MoneyTree}, {"Step", 1}});
        ASSERT_TRUE(wait([&] { return finger(); }));
        setLevel(*server, captain(*server), 9);
        ASSERT_TRUE(wait([] { return !Common::laterLessons.empty(); })) << "its icon has flown";
        EXPECT_EQ(Common::newGuideSortId, Sort::MoneyTree + 0);
        guide().closeWin();
        if (isBegunByServer) change(*server, {{"NewGuideSortId", Sort::Feed}, {"Step", 1}});
        ASSERT_TRUE(wait([&] { return finger(); }));
        EXPECT_EQ(Common::newGuideSortId, Sort::Feed + 0);
        walk();
        main->closeAllWinodws();
        step(10), settle();
        EXPECT_FALSE(Common::newGuideWin) << "not twice";
        main->jobs->session.backLogin();
        step(1);
    }
}

/// The finger points at a new function, but the player may tap something else.
TEST_F(Beginner, mayGoHisWayInstead)
{
    enterAt(8, 58);
    setLevel(*server, captain(*server), 9);
    ASSERT_TRUE(wait([&] { return finger(); }));
    touchTask();
    EXPECT_TRUE(wait([] { return Common::bigMapWin.isReady(); }));
    EXPECT_FALSE(Common::newGuideWin);
}

/// The last fight of a chapter has also brought the level that unlocks the pets.
class Postponed : public Beginner
{
protected:
    void rise(int task = 63)
    {
        enterAt(15, task);
        knowAllBut(Sort::PetStore);
        stageWon(*server, 27, 3);
        recordDeed(*server, TaskSort::ID_44_Elite, 9);
        setLevel(*server, captain(*server), 16);
        step(8), settle();
        EXPECT_FALSE(Common::newGuideWin) << "he hands in his task first";
    }
    void expectLesson()
    {
        EXPECT_TRUE(wait([&] { return finger(); }));
        EXPECT_EQ(Common::newGuideSortId, Sort::PetStore + 0);
    }
};

TEST_F(Postponed, comesWhenTheTaskIsHandedIn)
{
    rise();
    touchTask();
    EXPECT_EQ(mainTask(*server), 74);
    expectLesson();
}

TEST_F(Postponed, comesAfterTheNextLogin)
{
    rise();
    main->jobs->session.backLogin();
    step(1);
    enterTown();
    expectLesson();
}

/// The next task is to strengthen a ring.
TEST_F(Postponed, makesWayForTheLessonOfTheNextTask)
{
    rise(66);
    featureState(*server, "Lessons").remove(std::to_string(Sort::StrengthenArmor));
    server->player.set("GameMoney", 100000);
    touchTask();
    EXPECT_TRUE(wait([&] { return finger() && Common::newGuideSortId == Sort::StrengthenArmor; }));
    EXPECT_TRUE(Common::getNewFunctionArr.empty()) << "the icon has flown";
    EXPECT_TRUE(isDue(*server, Sort::PetStore));
}

TEST_F(Postponed, comesAfterABrokenConnection)
{
    rise();
    server->cut(10607, GameServer::Cut::After);
    touchTask();
    for (int i = 0; i < 100 && !finger(); ++i) {
        if (Common::socketConn->isAlertTip()) tap("confirm");
        step(0.2), settle();
    }
    expectLesson();
}

/// After a new level the player does what he likes. The icons of new functions fly when he is back in the street, and
/// only then he can't touch anything.
TEST_F(Beginner, isHeldOnlyWhileNewIconsFly)
{
    enterAt(8, 58);
    knowAllBut(0);
    const struct {
        int level, lesson;
        std::function<void()> leaves, returns;
    } kWays[] = {
        {9, Sort::Feed, [&] { openFight(BattleKind::Tower); }, [] { battle::leaveFight(battle::Destination::Home); }},
        {10, Sort::Pvp, [&] { touchTask(); }, [] {}},
        {11, Sort::Force, [&] { city().jobs->streets.worldJump(701); }, [&] { city().jobs->streets.worldJump(103); }},
        {12, Sort::Recast, [] {}, [] {}},
    };
    for (const auto& way : kWays) {
        setLevel(*server, captain(*server), way.level);
        ASSERT_TRUE(wait([&] { return main->root()->isAnnouncing(); })) << way.level;
        way.leaves();
        auto isAway = [&] { return !inStreet() || Common::isCityOut || isWindowOpen(); };
        if (way.lesson != Sort::Recast) {
            EXPECT_TRUE(wait(isAway)) << way.level;
            step(8), settle();
            EXPECT_FALSE(Common::newGuideWin) << way.level;
        }
        way.returns();
        EXPECT_TRUE(wait([&] { return inStreet() && !Common::isCityOut; })) << way.level;
        main->closeAllWinodws();
        double held = 0;
        for (double waited = 0; waited < 20 && !finger(); waited += 0.1) {
            step(0.1), settle();
            held += 0.1 * (main->root()->hitTest({400, 150})->parent() == main->root());
        }
        EXPECT_TRUE(finger()) << way.level;
        EXPECT_EQ(Common::newGuideSortId, way.lesson);
        EXPECT_GT(held, 1) << way.level;
        EXPECT_LT(held, 4) << way.level;
        guide().closeWin();
    }
}

/// The tower's level alone doesn't start the lesson.
TEST_F(Beginner, isTaughtTheTowerWhenTheStoryLeadsThere)
{
    constexpr int kTower = 67;
    enterAt(6, 58);
    setLevel(*server, captain(*server), 7);
    goToStreet(3, 120);
    EXPECT_NE(Common::newGuideSortId, Sort::OpenTower + 0);
    reachTask(*server, kTower);
    goToStreet(1);
    ASSERT_EQ(Common::newGuideSortId, Sort::OpenTower + 0);
    EXPECT_EQ(walk(), "groupBt2, towerIconBt 13200, TowBox_1, selectRole1, fightTowerBt 13204 10200");
    EXPECT_EQ(Common::mainUIWin->inBattleNum(), server->player["RoleList"].size()) << "the whole team fights";
}

/// No lesson with a fight interrupts him.
TEST_F(Beginner, isNotInterruptedOnTheWayToATalk)
{
    constexpr int kTalk = 147, kStage = 58;
    enterAt(12, kTalk);
    knowAllBut(Sort::BattlePart4);
    goToStreet(3);
    EXPECT_EQ(Common::newGuideSortId, 0);
    reachTask(*server, kStage);
    city().jobs->streets.worldJump(103);
    EXPECT_TRUE(wait([] { return Common::newGuideSortId == Sort::BattlePart4; }));
}

/// While a boss waits to be beaten, no lesson leads to the elite stages. Before his reward is taken, there is no lesson
/// at all.
TEST_F(Beginner, finishesTheBossTaskBeforeTheNextLesson)
{
    constexpr int kBoss = 63;
    enterAt(15, kBoss);
    knowAllBut(Sort::OpenMasterMap);
    goToStreet(3);
    EXPECT_EQ(Common::newGuideSortId, 0);
    stageWon(*server, taskList(*server)[0]["TargetId"].toInt(), 3);
    featureState(*server, "Lessons").remove(std::to_string(Sort::InsertStone));
    goToStreet(1);
    EXPECT_EQ(Common::newGuideSortId, 0);
    city().jobs->protocol.sendFinishTask(kBoss, {});
    EXPECT_TRUE(wait([] { return Common::newGuideSortId == Sort::InsertStone; }));
}

/// The player first takes the items that a task has brought. The lesson of the next task replaces the other one.
TEST_F(Beginner, takesNewItemsBeforeALesson)
{
    constexpr int kWon = 57, kSword = 1112;
    enterAt(7, kWon);
    knowAllBut(Sort::ComboSkill);
    featureState(*server, "Lessons").remove(std::to_string(Sort::MoneyTree));
    stageWon(*server, 9, 3);
    gain(*server, Value::record({{"goods", kSword}}));
    change(*server, {{"NewGuideSortId", Sort::MoneyTree}, {"Step", 1}});
    step(2);
    ASSERT_TRUE(Common::newGuideWin);
    EXPECT_FALSE(guide().visible());
    tap("pickEquipBt");
    EXPECT_TRUE(wait([&] { return finger(); }));
    city().jobs->protocol.sendFinishTask(57, {});
    step(1), settle();
    EXPECT_EQ(mainTask(*server), 957);
    EXPECT_EQ(Common::newGuideSortId, Sort::ComboSkill + 0);
}

TEST_F(Beginner, takesWhatHeHasWonBeforeHeIsInvited)
{
    constexpr int kSword = 1112;
    enterAt(9, 58);
    setLevel(*server, captain(*server), 10);
    ASSERT_TRUE(wait([&] { return finger(); }));
    EXPECT_EQ(Common::newGuideSortId, Sort::Pvp + 0);
    gain(*server, Value::record({{"goods", kSword}}));
    step(1), settle();
    EXPECT_FALSE(finger());
    tap("pickEquipBt");
    EXPECT_TRUE(wait([&] { return finger(); }));
}

TEST_F(Beginner, takesNewItemsBeforeNewIconsFly)
{
    constexpr int kSword = 1112;
    enterAt(9, 58);
    gain(*server, Value::record({{"goods", kSword}}));
    setLevel(*server, captain(*server), 10);
    step(10), settle();
    EXPECT_GT(Common::getNewFunctionArr.size(), 0);
    tap("pickEquipBt");
    EXPECT_TRUE(wait([&] { return finger(); }));
    EXPECT_EQ(Common::getNewFunctionArr.size(), 0);
}

/// A new hero is announced first. The gain in power and the next lesson are shown afterwards.
TEST_F(Beginner, greetsWhoJoinsBeforeHeLearns)
{
    constexpr int kAssassin = 4005;
    enterAt(15, 957);
    main->root()->notices->removeAll(true);
    gain(*server, Value::record({{"goods", kAssassin}}));
    change(*server, {{"NewGuideSortId", Sort::OpenMasterMap}, {"Step", 2}});
    ASSERT_TRUE(wait([&] { return main->root()->isAnnouncing(); }));
    step(2.5), settle();
    look("joins");
    EXPECT_EQ(main->root()->notices->count(), 0);
    auto isTold = [&] { return !isGuided() && main->root()->notices->count(); };
    EXPECT_TRUE(wait(isTold));
    while (isTold()) step(0.1), settle();
    EXPECT_EQ(main->root()->notices->count(), 0);
    EXPECT_TRUE(wait([&] { return finger(); }));
}

TEST_F(Beginner, isSentToTheFirstStageUntilItIsWon)
{
    constexpr int kFirstStage = 2;
    enterAt(3, kFirstStage);
    ASSERT_TRUE(wait([] { return Common::newGuideSortId == Sort::Task2; }));

    openRoleWindow();
    ASSERT_TRUE(wait([] { return Common::roleWin.isReady(); }));
    recordDeed(*server, TaskSort::ID_4_Intensify, 1); // the side task advances
    step(5), settle();
    ASSERT_TRUE(Common::roleWin) << "he may go on strengthening";
    Common::roleWin->closeWin();

    stageWon(*server, 7, 3);
    goToStreet(3);
    step(2);
    EXPECT_FALSE(Common::newGuideWin);
}

/// A lesson about the team comes between two fights of the auto-battle.
class BetweenFights : public Beginner
{
protected:
    void SetUp() override
    {
        Beginner::SetUp();
        enterAt(12, 58);
        for (int hero : {4002, 4003, 4004}) gain(*server, Value::record({{"goods", hero}}), Told::Silently);
        for (const Value& hero : server->player["RoleList"])
            hero.merge(Value::record({{"Power", 1000}, {"SkillPower", 0}}));
        knowAllBut(Sort::ChangeTeam);
        outing(*server).set("Beaten", Value::record({{"7", 7}, {"8", 8}}));
        Common::hasAiOnMyHero = true;
        main->jobs->lifecycle.setAiState();
        main->root()->playCombatPowerEffect(60);
        Common::isShowLvUp = true; // the lesson comes after the news
        city().jobs->streets.worldJump(701);
        ASSERT_TRUE(wait([&] { return Common::battleWin || (Common::streetId == 7 && finger()); }));
        ASSERT_FALSE(Common::battleWin) << "he has walked on";
    }
};

TEST_F(BetweenFights, heMayArrangeHisTeam)
{
    tapAt(onStage({400, 300})); // meant for the street
    EXPECT_EQ(walk(), "bigHeadPic, roleInfoBg2, roleInfoBg4 11600 11600, closeBt");
    EXPECT_TRUE(Common::hasAiOnMyHero);
    EXPECT_TRUE(wait([] { return Common::streetId == 8; }));
}

TEST_F(BetweenFights, heMayGoOnInstead)
{
    step(5), settle();
    EXPECT_EQ(Common::streetId, 7) << "the auto-battle waits for him";
    tapAt(onStage({400, 300}));
    EXPECT_TRUE(wait([] { return Common::streetId == 8; }));
    EXPECT_TRUE(isLearned(Sort::ChangeTeam)) << "nor does it stop him again";
}

/// He left the game in the fight that had brought him to this level.
TEST_F(Beginner, learnsNewFunctionsAfterTheNextLogin)
{
    enterAt(9, 957, 8);
    ASSERT_TRUE(wait([&] { return isGuided(); }));
    EXPECT_EQ(Common::newGuideSortId, Sort::Feed + 0);
    EXPECT_EQ(walk(), "groupBt, feedBt 12100 12101, feedBt 12102");
}

/// He left the game when the icon had flown, and the server goes on where the lesson was.
TEST_F(Beginner, learnsAFunctionWhoseIconHasFlown)
{
    enterAt(9, 957);
    change(*server, {{"NewGuideSortId", Sort::Feed}, {"Step", 1}});
    ASSERT_TRUE(wait([&] { return finger(); }));
    EXPECT_EQ(walk(), "groupBt, feedBt 12100 12101, feedBt 12102");
}

/// No lesson leads to an empty list, to a button that refuses, or to a weaker team.
TEST_F(Beginner, getsOnlyUsefulLessons)
{
    constexpr auto atCap = [](GameServer& server) {
        for (const Value& hero : server.player["RoleList"])
            for (const Value& skill : hero["Skills"]) skill.set("Lv", hero["Lv"]);
    };
    constexpr auto hasNoGold = [](GameServer& server) { server.player.set("GameMoney", 0); };
    constexpr auto hasNoPoints = [](GameServer& server) { server.player.set("NowSp", 0); };
    constexpr auto hasClaimedAll = [](GameServer& server) { server.player.set("AchieveNum", 0); };
    constexpr auto isBehind = [](GameServer& server) {
        ::find(server.player["RoleList"], "Position", 0).set("Power", 1);
    };
    constexpr auto hasArray = [](GameServer& server) {
        featureState(server, "Magic").push(Value::record({{"MagicId", 1}, {"Lv", 1}}));
    };
    constexpr auto hasNewCaptain = [](GameServer& server) {
        heroOfClass(server, 1).set("IsHead", false);
        heroOfClass(server, 2).set("IsHead", true);
    };
    constexpr auto needsNoSword = [](GameServer& server) { // although the captain needs a better weapon
        const Value warrior = heroOfClass(server, 1), mage = heroOfClass(server, 2);
        for (const Value& item : warrior["Equips"]) item.set("StrengthenLv", warrior["Lv"]);
        for (const Value& item : mage["Equips"]) item.set("StrengthenLv", 1);
    };
    const struct {
        int sort;
        void (*spoil)(GameServer& server);
    } kCases[] = {{Sort::StudySkill, atCap},
                  {Sort::UpSkill, hasNoPoints},
                  {Sort::UpSkillRole2, hasNoGold},
                  {Sort::UpSkillRole2Part2, atCap},
                  {Sort::Strengthen, hasNoGold},
                  {Sort::Achieve, hasClaimedAll},
                  {Sort::ChangeTeam, isBehind},
                  {Sort::Magic, hasArray},
                  {Sort::ChangeLeader, hasNewCaptain},
                  // From here on the mage leads, but the lessons are about the warrior.
                  {Sort::Strengthen, needsNoSword},
                  {Sort::UpSkill, hasNoPoints}};
    enterAt(12, 957);
    for (int hero : {4002, 4003, 4004}) gain(*server, Value::record({{"goods", hero}}), Told::Silently);
    for (const auto& c : kCases) {
        for (const Value& hero : server->player["RoleList"]) {
            hero.merge(Value::record({{"Lv", 12}, {"Power", 1000}, {"SkillPower", 0}}));
            for (const Value& skill : hero["Skills"]) skill.merge(Value::record({{"Lv", 1}, {"IsUp", false}}));
        }
        server->player.merge(Value::record({{"AchieveNum", 1}, {"GameMoney", 100000}, {"NowSp", 50}}));
        EXPECT_TRUE(isDue(*server, c.sort)) << c.sort;
        c.spoil(*server);
        EXPECT_FALSE(isDue(*server, c.sort)) << c.sort;
    }
}

/// After enough upgrades a task for another one needs no lesson.
TEST_F(Beginner, needsNoLessonInWhatHeHasDoneOften)
{
    enterAt(12, 64);
    server->player.set("GameMoney", 100000);
    EXPECT_TRUE(isDue(*server, Sort::StrengthenArmor));
    recordDeed(*server, TaskSort::ID_4_Intensify, 1, 10);
    EXPECT_FALSE(isDue(*server, Sort::StrengthenArmor));
}

/// The first draw is free. The next one would cost crystals, so the lesson isn't due any more.
TEST_F(Beginner, paysNoCrystalsInALesson)
{
    enterAt(8, 957);
    EXPECT_TRUE(isDue(*server, Sort::Tressure));
    openTreasureWindow();
    settle();
    tap("btn_treasureOneTimeBt");
    settle();
    EXPECT_FALSE(isDue(*server, Sort::Tressure));
}

/// The player may have used up this power before the lessons about it start.
TEST_F(Beginner, hasThePowerForGuardiansAndGrowth)
{
    enterAt(12, 957);
    for (auto [sort, levels] : {std::pair{int(Sort::Feed), "Growth"}, {int(Sort::Force), "Guardians"}}) {
        for (const char* purse : {"originPower", "guardianPower"}) server->player.set(purse, 0);
        change(*server, {{"NewGuideSortId", sort}, {"Step", 2}});
        ASSERT_TRUE(wait([&] { return isGuided(); }));
        walk();
        EXPECT_EQ(featureState(*server, levels)["1"].toInt(), 1) << levels;
        main->closeAllWinodws();
        step(1);
    }
}

/// One thumb rests beside the stick and the other one presses twice. This doesn't interrupt the attack that is taught.
TEST_F(Learner, canUseBothThumbs)
{
    start({Sort::Battle_1, "", 10, nullptr, 1, toFight});
    ASSERT_TRUE(wait([&] { return finger() && guide().isLocked(); }));
    touch(TouchPhase::Began, onStage({120, 400}), 1);
    for (int i = 0; i < 300 && Common::newGuideWin; ++i) {
        step(0.1), settle();
        Node* skill = finger() ? guide().curActivedObj() : nullptr;
        for (int press = 0; skill && press < 2; ++press) FightTest::press(skill->name());
    }
    EXPECT_FALSE(Common::newGuideWin) << "stands at " << row();
}

/// A fight there costs stamina, so the player isn't forced to begin it.
TEST_F(Learner, canLeaveTheEliteStage)
{
    start(*std::ranges::find(kLessons, int(Sort::OpenMasterMap), &Lesson::sort));
    reach(9);
    for (const char* way : {"closeSelectRoleBt", "closeEliteBt", "btn_close2"}) tap(way), step(1), settle();
    EXPECT_TRUE(wait([&] { return inStreet() && !Common::newGuideWin; }));
    EXPECT_TRUE(isLearned(Sort::OpenMasterMap));
}

TEST_F(Learner, isShownTheEliteStageOnlyAmongTheEliteStages)
{
    start(*std::ranges::find(kLessons, int(Sort::OpenMasterMap), &Lesson::sort));
    reach(7);
    for (const char* tab : {"tbtn_commonMonsterBt", "tbtn_superMonsterBt"}) {
        tap(tab);
        step(1), settle();
        EXPECT_EQ(finger() != nullptr, tab == std::string("tbtn_superMonsterBt")) << tab;
    }
}

TEST_F(Learner, findsOneHeroEnoughIfTheEliteStageAdmitsNoOther)
{
    Value stage = Value::record(
        {{"CityStreetId", 9}, {"IsAtk_Elite", true}, {"RoleList", Value::list({Value::record({{"RoleId", 2}})})}});
    server->reply(11507, Value::record({{"ChapterId", 1}, {"StreetList", Value::list({stage})}}));
    server->reply(11503, -3);
    start(*std::ranges::find(kLessons, int(Sort::OpenMasterMap), &Lesson::sort));
    EXPECT_EQ(walk(), "bigMapBt 11500, tbtn_superMonsterBt 11507, box_9, flyMapBt, role2, fightBt 11503");
}

/// A payment has arrived just before the lesson.
TEST_F(Learner, canCloseTheNewsOfAVipLevelFirst)
{
    goOut(*server);
    enterTown();
    openVipUpGradeWindow(0, 3);
    settle();
    change(*server, {{"NewGuideSortId", Sort::ChangeLeader}, {"Step", 1}});
    ASSERT_TRUE(wait([&] { return finger() && guide().isLocked(); }));
    tap("closeBt");
    EXPECT_FALSE(Common::vipUpGradeWin);
    EXPECT_EQ(walk(), "bigHeadPic, roleInfoBg1, roleInfoBg2 11601, closeBt");
}

/// The text stays until the player touches the screen; only then the partners begin.
TEST_F(Learner, startsTheComboWithATouch)
{
    start({Sort::BattlePart3, "", 0, nullptr, 2});
    auto isAt = [&](int step) { return Common::newGuideSortId == Sort::BattlePart3 && Common::step == step; };
    for (int i = 0; i < 600 && !isAt(11); ++i) step(0.1), settle(), play();
    step(5);
    EXPECT_TRUE(isAt(11));
    EXPECT_EQ(battle()._myArmyArr.size(), 2) << "those whom the HUD shows";
    look("lesson_026_11");
    tapAt(onStage({400, 200}));
    EXPECT_TRUE(wait([&] { return !Common::newGuideWin && !battle().isStop(); }));
}

/// A strong player beats everybody with the attack after which he should call his partners.
TEST_F(Learner, mayWinBeforeHisPartnersCome)
{
    start({Sort::BattlePart3, "", 0, nullptr, 2});
    reach(4);
    tapAt(fingerTip());
    for (HeroClip* foe : battle()._enemyArmyArr) kill(*fighter(HeroClass::Mage), *foe);
    auto isHome = [&] {
        EXPECT_FALSE(isAwaited("combined")) << "he can't hit anybody with them";
        return inStreet() && !Common::newGuideWin;
    };
    EXPECT_TRUE(wait(isHome)) << "stands at " << row();
}

/// A lesson that was a fight is over with it, also if the server keeps no account of that and names its last row again.
TEST_F(Learner, isTaughtInAFightOnlyOnce)
{
    start({Sort::BattlePart3, "", 0, nullptr, 2});
    reach(4);
    tapAt(fingerTip());
    for (HeroClip* foe : battle()._enemyArmyArr) kill(*fighter(HeroClass::Mage), *foe);
    server->clearRequests();
    ASSERT_TRUE(wait([&] { return inStreet() && !Common::newGuideWin; }));
    auto isEnd = [](const Request& request) { return request.text() == "20013 13|26|false"; };
    EXPECT_TRUE(std::ranges::any_of(server->requests(), isEnd));
    change(*server, {{"NewGuideSortId", Sort::BattlePart3}, {"Step", 13}});
    step(10), settle();
    EXPECT_TRUE(inStreet() && !Common::newGuideWin) << "stands at " << row();
}

/// The lesson may come before the level of a skill that it shows.
TEST_F(Learner, isShownOnlySkillsThatHeHas)
{
    constexpr int kGreatSkill = 135;
    enterTown();
    for (const Value& hero : server->player["RoleList"]) {
        Value skills = Value::list();
        for (const Value& skill : hero["Skills"])
            if (skill["SkillId"].toInt() != kGreatSkill) skills.push(skill);
        hero.set("Skills", skills);
    }
    change(*server, {{"NewGuideSortId", Sort::BattlePart2}, {"Step", 2}});
    ASSERT_TRUE(wait([] { return bool(Common::newGuideWin); }));
    EXPECT_EQ(walk(), "skillBt2");
    EXPECT_FALSE(Common::newGuideWin) << "stands at " << row();
}

/// His partners fight on while he reads, and may beat everybody before the lesson lets the fight end.
TEST_F(Learner, mayReadAsLongAsHeLikes)
{
    start({Sort::BattlePart2, "", 0, nullptr, 2});
    auto isAt = [&](int step) { return Common::newGuideSortId == Sort::BattlePart2 && Common::step == step; };
    for (int i = 0; i < 600 && !isAt(12); ++i) step(0.1), settle(), play();
    ASSERT_TRUE(isAt(12));
    for (HeroClip* foe : battle()._enemyArmyArr) kill(leader(), *foe);
    ASSERT_TRUE(wait([&] { return battle()._enemyArmyArr.empty(); }));
    EXPECT_TRUE(isAt(12));
    walk();
    EXPECT_TRUE(wait([&] { return inStreet() && !Common::newGuideWin; })) << "stands at " << row();
}

/// The next wave may also wait further down the road, as in other fights.
TEST_F(Learner, walksToTheNextWave)
{
    start({Sort::BattlePart2, "", 0, nullptr, 2});
    reach(6);
    Value next = battle()._battleInfo.copy();
    next.merge(Value::record({{"NowRound", 1}, {"MaxRound", 1}}));
    battle()._battleInfo.set("MaxRound", 1);
    server->reply(20013, Value()); // it doesn't bring the wave for the next row
    for (HeroClip* foe : battle()._enemyArmyArr) kill(leader(), *foe);
    ASSERT_TRUE(wait([&] { return battle()._enemyArmyArr.empty(); }));
    battle()._minMapX = battle()._minRoleX = 854;
    server->push(10257, next);
    EXPECT_TRUE(wait([&] { return Common::step == 10; })) << "stands at " << row();
    EXPECT_GT(leader().x(), battle()._minMapX) << "the player sees him";
}

/// He may have begun to strike before the lesson asks him for a skill.
TEST_F(Learner, startsTheComboOnlyWithTheTaughtSkill)
{
    start({Sort::BattlePart3, "", 0, nullptr, 2});
    ASSERT_TRUE(wait([&] { return row() == 26004; }));
    leader().changeAction(3);
    step(2), settle();
    EXPECT_EQ(row(), 26004);
    walk();
    EXPECT_FALSE(Common::newGuideWin) << "stands at " << row();
}

/// Skill points come every ten minutes, and the window then shows its chosen skill again.
TEST_F(Learner, choosesTheTaughtSkillHimself)
{
    start({Sort::UpSkill, ""});
    reach(4);
    tell(11106, {}); // as when new points have come
    step(1), settle();
    EXPECT_EQ(walk(), "skill_125, upSkillBt 11101, closeBt");
}

/// In a dungeon the next wave comes by itself, also while he is still learning.
TEST_F(Learner, beatsAWaveBeforeTheLastAttackThatIsTaught)
{
    auto toDungeon = [](Kestor&, GameServer&) { battle::startFight(BattleKind::ExpRaid, 1001); };
    start({Sort::Battle_1, "", 10, nullptr, 1, toDungeon});
    reach(10);
    for (HeroClip* foe : battle()._enemyArmyArr) kill(*fighter(HeroClass::Mage), *foe);
    ASSERT_TRUE(wait([&] { return battle().wave() == 2 && !battle()._enemyArmyArr.empty(); }));
    EXPECT_EQ(walk(), "skillBt4");
}

/// The window that then tells him where to get gold covers what the finger showed.
TEST_F(Learner, goesOnAlsoIfHeCantPayForWhatIsTaught)
{
    start({Sort::StudySkill, "", 0, [](GameServer& server) { server.player.set("GameMoney", 0); }});
    EXPECT_EQ(walk(), "navBt, skillBt 11100, skill_8, upSkillBt 13901, upSkillBt 13901, closeBt");
}

/// The hero window ends the lesson when the player closes it, but not when a lesson does so to begin.
TEST_F(Learner, beginsALessonAlsoIfTheHeroWindowIsOpen)
{
    enterTown();
    openRoleWindow();
    step(1), settle();
    change(*server, {{"NewGuideSortId", NewGuideSort::StudySkill}, {"Step", 1}});
    step(2), settle();
    EXPECT_FALSE(Common::roleWin);
    EXPECT_EQ(row(), 1000 * NewGuideSort::StudySkill + 1);
}
