// What changes during the game: lists, functions, the heroes' strength.
#include "city/City.h"
#include "data/RoleObj.h"
#include "game/ControllerTest.h"
#include "kestor/Pulse.h"

TEST(Recovery, growsWithLevelAndMaximum)
{
    // The gain is a share of the maximum that rises with the level, cut down to a whole number.
    // Level 10 with 1000 gives 0.0168 * 1000 = 16.8, so 16; a bonus of 5.5 makes 22.3, so 22,
    // which shows that the cut comes after the sum.
    struct {
        int lv, max;
        double bonus, share;
        int gain;
    } cases[] = {
        {10, 1000, 0, 1, 16}, {10, 1000, 5.5, 1, 22}, {10, 1000, 0, 0.1, 1}, {1, 50, 0, 1, 0}, {50, 90, 0, 1, 2}};
    for (auto [lv, max, bonus, share, gain] : cases) {
        auto hero = make<RoleObj>();
        hero->Lv = lv;
        hero->MaxHp = hero->MaxMp = max;
        // Starting at 7 leaves room below even the smallest maximum of 50, so no gain is capped.
        hero->setNowHp(7);
        kestor::recover(*hero, bonus, share);
        EXPECT_EQ(hero->NowHp(), 7 + gain) << lv << " " << max;
    }
}

TEST_F(ControllerTest, changesListsAsTheServerSays)
{
    enterGame();
    auto ids = [](const Value& list, const char* key) {
        std::string text;
        for (const Value& entry : list) text += entry[key].toText() + (entry["New"].toBool() ? "+ " : " ");
        return text;
    };
    auto activity = [](int id, int kind) { return Value::record({{"Id", id}, {"ActivityId", kind}, {"New", true}}); };
    Common::activityList = Value::list(
        {Value::record({{"Id", 1}}), Value::record({{"Id", 2}}), Value::record({{"Id", 3}, {"IsGrild", true}})});
    // Kind 0 takes an entry out, and does nothing for 9, which is not listed. Other kinds replace
    // or add. 8 is sent before 7 but ends up behind it, so the list is kept in order of Id.
    push(20022, Value::list({activity(2, 0), activity(9, 0), activity(3, 3), activity(8, 8), activity(7, 7)}));
    EXPECT_EQ(ids(Common::activityList, "Id"), "1 3+ 7+ 8+ ");
    EXPECT_FALSE(Common::activityList[1]["IsGrild"].toBool()) << "some servers leave out what is false";

    auto task = [](int id, int userTask) {
        return Value::record({{"TaskId", id}, {"UserTaskId", userTask}, {"New", true}});
    };
    Common::dailyTaskList = Value::list({Value::record({{"TaskId", 1}}), Value::record({{"TaskId", 2}}),
                                         Value::record({{"TaskId", 3}, {"Title", "签到"}, {"IsFinish", true}})});
    // A UserTaskId of 0 removes task 1, while task 3 is merged into its old entry: the title
    // survives, but the finished flag must not.
    push(20025, Value::list({task(1, 0), task(3, 5), task(4, 6)}));
    EXPECT_EQ(ids(Common::dailyTaskList, "TaskId"), "2 3+ 4+ ");
    EXPECT_FALSE(Common::dailyTaskList[1]["IsFinish"].toBool());
    EXPECT_EQ(Common::dailyTaskList[1]["Title"], "签到") << "others send only what has changed";

    push(20002,
         Value::list({Value::record({{"SortId", 13}, {"Pic", "skill2_15"}, {"Name", "冰刺"}, {"Num", 1}}),
                      Value::record({{"GoodsSortId", 3}, {"Pic", "material_1"}, {"Name", "强化石"}, {"Num", 2}})}));
    EXPECT_EQ(Common::getNewSkillObj["2"].size(), 1);
    step(0.7);
    look("gained");
    push(20001, "背包空间不足，请及时清理");
    step(0.2);
    look("toast");
}

TEST_F(ControllerTest, restoresSpentStaminaOnlyAfterItsTime)
{
    enterGame();
    // A full player must not rise above the maximum, and one who lacks 10 must not gain a point
    // within three seconds.
    for (int left : {Common::maxPH, Common::maxPH - 10}) {
        push(20000, Value::record({{"nowPH", left}}));
        step(3);
        EXPECT_EQ(Common::nowPH, left);
    }
}

TEST_F(ControllerTest, opensFunctionsByLevelOrServerMessage)
{
    enterGame();
    auto ids = [](const Value& list) {
        std::string text;
        Value rows = list.copy(); // a copy, since the town sorts its own list
        rows.sortByNumber("Id");
        for (const Value& row : rows) text += row["Id"].toText() + " ";
        return text;
    };
    struct Case {
        const char* name;
        int firstStatus, offline;
        std::function<void()> open;
        const char *town, *others, *news;
    };
    auto level = [](int lv) {
        return Value::list({Value::record({{"RoleId", 2}, {"Lv", lv}}), Value::record({{"RoleId", 1}, {"Lv", lv}})});
    };
    // The ids sent by the server include 0, an empty piece and 999, which must add nothing. 16 and
    // 39 go to the town without being announced as news, and with firstStatus 3 and no offline
    // time they do not open at all.
    const Case cases[] = {
        {"by level", 0, 0, [&] { push(20011, level(8)); }, "4 9 16 20 21 ", "24 25 26 32 ", "4 9 16 20 21 24 25 28 "},
        {"not the highest hero", 0, 0,
         [&] {
             push(20011, Value::list({Value::record({{"RoleId", 2}, {"Lv", 99}})}));
         },
         "", "", ""},
        {"by the server", 0, 5, [&] { push(20017, "16,39,27,0,,999"); }, "16 39 ", "27 ", "27 "},
        {"first gift taken, nothing to collect", 3, 0, [&] { push(20017, "16,39"); }, "", "", ""},
    };
    for (const Case& c : cases) {
        Common::buttonList = Value::list();
        Common::otherbuttonList = Value::list();
        Common::getNewFunctionArr = Value::list();
        Common::firstStatus = c.firstStatus;
        Common::offlineExpTime = Common::offlineGoldTime = c.offline;
        // Hero 1 stands just below 8, so the pushed level crosses the threshold. Hero 2 reaching
        // 99 alone opens nothing.
        Common::roleInfoList[1]->Lv = 7;
        for (int role : {2, 3, 4}) Common::roleInfoList[role]->Lv = 1;
        Common::cityWin->_isLoading = true; // so that no icon flies in meanwhile
        Common::cityWin->_loadingNum = 0;
        c.open();
        EXPECT_EQ(ids(Common::buttonList), c.town) << c.name;
        EXPECT_EQ(ids(Common::otherbuttonList), c.others) << c.name;
        EXPECT_EQ(ids(Common::getNewFunctionArr), c.news) << c.name;
    }
}
