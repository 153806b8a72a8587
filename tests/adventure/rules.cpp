// What the windows decide without the server: limits, costs, floors, objectives.
#include "data/Common.h"
#include "platform/time/Clock.h"
#include "windows/adventure/bigmap/EliteBox.h"
#include "windows/adventure/bigmap/Sweeps.h"
#include "windows/adventure/ChapterTask.h"
#include "windows/adventure/tower/TowerLadder.h"

#include <gtest/gtest.h>

// Checks decisions that need neither a server nor a window: who may fight, how often a stage can
// be swept, which floors are shown and what an objective says. Most inputs are small tables of
// values, with rows at the limits where the result changes. The helper limit builds one
// restriction in the form in which stage data carries it. Restrictions are kept in globals and the
// clock is shared, so the tests set both back themselves.
static Value limit(int kind, const Value& value) { return Value::record({{"TaskSortId", kind}, {"ToolArr", value}}); }

TEST(AdventureRules, limitsDecideWhichHeroesMayFight)
{
    // Without limits, or with kind 104, the admitted list decides. Kind 107 leaves heroes 2, 3 and
    // 4 whoever is admitted, and 108 leaves 1 and 5; with both, the result is that of 108. Kind
    // 100 restricts nobody and opens all five.
    const struct {
        std::vector<Value> limits;
        std::vector<int> admitted;
        const char* free;
    } cases[] = {
        {{}, {1, 2, 4}, "124"},
        {{}, {}, ""},
        {{limit(104, "28,29")}, {3}, "3"},
        {{limit(107, 1)}, {1}, "234"},
        {{limit(108, 1)}, {}, "15"},
        {{limit(107, 1), limit(108, 1)}, {}, "15"},
        {{limit(100, 3)}, {}, "12345"},
        {{limit(100, 3), limit(107, 1)}, {}, "12345"},
    };
    for (const auto& test : cases) {
        Value roles = Value::list();
        for (int role : test.admitted) roles.push(Value::record({{"RoleId", role}}));
        // The limits are global, so without this reset a row would inherit those of the row
        // before.
        clearType();
        Common::eliteLimits.canUseMan = Common::eliteLimits.canUseWoMan = true;
        setLimitType(Value::list(test.limits));
        std::string free;
        for (int role = 1; role <= 5; ++role)
            if (bigmap::mayFight(role, Value::record({{"RoleList", roles}}))) free += std::to_string(role);
        EXPECT_EQ(free, test.free);
    }
}

TEST(AdventureRules, sweepsCostStamina)
{
    // Stamina divided by the cost, rounded down and at most 5: 25 / 6 gives 4, while 60 / 6 = 10
    // is cut to 5. A stage that costs nothing gives 5 and must not lead to a division by zero.
    const struct {
        int stamina, cost, times;
    } cases[] = {{25, 6, 4}, {60, 6, 5}, {11, 6, 1}, {5, 6, 0}, {0, 0, 5}, {3, 0, 5}};
    for (const auto& [stamina, cost, times] : cases) EXPECT_EQ(bigmap::sweepsFor(stamina, cost), times) << stamina;
}

TEST(AdventureRules, theTowerShowsFiveFloorsAtATime)
{
    // After 5 cleared floors the next is 6, the first in the group above base 5. With all 100
    // cleared there is no further group: the base stays 95 and the current place becomes 6, one
    // beyond the five shown.
    const struct {
        int cleared, top, base, current;
    } cases[] = {{0, 100, 0, 1},   {4, 100, 0, 5},    {5, 100, 5, 1},  {11, 100, 10, 2},
                 {99, 100, 95, 5}, {100, 100, 95, 6}, {49, 50, 45, 5}, {50, 50, 45, 6}};
    for (const auto& [cleared, top, base, current] : cases) {
        TowerFloors floors = towerFloors(cleared + 1, top);
        EXPECT_EQ(floors.base, base) << cleared;
        EXPECT_EQ(floors.current, current) << cleared;
    }
}

/// Keeps the text that an objective shows, and counts its changes.
struct Told : Object {
    explicit Told(const Value& objective) : task(ChapterDataAbstract::create(objective["TaskSortId"].toInt()))
    {
        // Some kinds have no objective and create returns null; the text then stays empty, as the
        // rows for 104 and 0 expect.
        if (!task) return;
        // Listening starts before the data is set, because setting it already announces the first
        // text.
        listen(task.get(), ChapterDataAbstract::UPDATE_INFO, this, [this](Event& event) {
            last = event.data.toText();
            ++times;
        });
        task->setTaskInfo(objective);
    }
    Ref<ChapterDataAbstract> task;
    std::string last;
    int times = 0;
};

TEST(AdventureRules, objectivesShowTheProgress)
{
    const std::string done = "\n<font color='#00FF00'>已达成</font>", open = "\n<font color='#FE0000'>未达成</font>";
    auto objective = [](int kind, std::initializer_list<Value::Pair> more) {
        Value record = Value::record({{"TaskSortId", kind}, {"Info", "目标"}, {"Des", "现在{0}"}});
        record.merge(Value::record(more));
        return record;
    };
    // A required time of 0 is reached at once. Layers 5 and 100 are gem layers; from 7 it is 10 -
    // 7 = 3 to the next one.
    const struct {
        Value objective;
        std::string text;
    } cases[] = {
        {objective(100, {{"IsOk", true}}), "目标" + done},
        {objective(103, {{"IsOk", false}}), "目标" + open},
        {objective(101, {{"NeedNum", 0}}), "目标\n现在00:00" + done},
        {objective(102, {{"NeedNum", 30}}), "目标\n现在0" + open},
        {objective(200, {{"nowLayer", 5}}), "宝石层\n击杀BOSS可获得宝石"},
        {objective(200, {{"nowLayer", 100}}), "宝石层\n击杀BOSS可获得宝石"},
        {objective(200, {{"nowLayer", 7}}), "第7层\n距离宝石层还有3关"},
        {objective(104, {}), ""},
        {objective(0, {}), ""},
    };
    for (const auto& [record, text] : cases) EXPECT_EQ(make<Told>(record)->last, text);

    auto combo = make<Told>(objective(102, {{"NeedNum", 30}}));
    auto& hits = dynamic_cast<CTaskHitCount&>(*combo->task);
    for (int count : {12, 8, 31}) hits.submitHitCount(count);
    EXPECT_EQ(combo->last, "目标\n现在31" + done);
    // The three changes are the first text, 12 and 31. The 8 is below the best so far.
    EXPECT_EQ(combo->times, 3) << "a shorter one changes nothing";

    Clock::hold();
    auto time = make<Told>(objective(101, {{"NeedNum", 90}}));
    // Compared as text, which works because the digits stand at the same places; 01:29 would pass
    // as well.
    EXPECT_LE(time->last, "目标\n现在01:30");
    // 120 s for a limit of 90: the display must stop at 00:00 and not go below it. The later 5 s
    // check that the finished task no longer reports anything.
    Clock::step(120e3); // the time is long over
    runTimers();
    EXPECT_EQ(time->last, "目标\n现在00:00" + done);
    int times = time->times;
    Clock::step(5e3);
    runTimers();
    EXPECT_EQ(time->times, times);
    Clock::release();
}
