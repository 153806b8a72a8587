// Servers that mean harm: whatever they say, the player stands in the town afterwards.
#include "kit/AlertMessage.h"
#include "TownTest.h"

#include <fmt/format.h>
#include <fstream>

static std::string many(int count, const std::string& text)
{
    std::string all;
    for (int i = 0; i < count; ++i) all += text;
    return all;
}

/// In megabytes.
static long memory()
{
    long all = 0, used = 0;
    std::ifstream("/proc/self/statm") >> all >> used;
    return used * 4096 >> 20;
}

TEST_F(TownTest, standsWhateverTheServerSays)
{
    enterTown();
    Value wide = Value::record();
    for (int i = 0; i < 9000; ++i) wide.set("m" + std::to_string(i), i);
    struct {
        const char* name;
        int code;
        Value body;
        int times = 1;
    } cases[] = {
        {"a text of tags", 20001, many(50'000, "<b>x</b>y")},
        {"broken characters", 20001, many(100, "<font color='#FF0000'>\xE4\xB8</font>\xFF<u>\xE4")},
        {"a crowd of toasts", 20001, "toast", 3000},
        {"very wide records", 20005, Value::list(std::vector<Value>(50, wide))},
        {"other kinds than expected", 20001, Value::list({wide, 1, "x"})},
        {"names of many lines", 10602, Value::list({Value::record({{"Name", many(5000, "x\n")}, {"UserId", 9}})})},
    };
    for (const auto& test : cases) {
        long before = memory();
        auto begin = std::chrono::steady_clock::now();
        for (int i = 0; i < test.times; ++i) peer->push(test.code, test.body);
        settle();
        step(0.1);
        EXPECT_LT(std::chrono::steady_clock::now() - begin, 20s) << test.name;
        EXPECT_LT(memory() - before, 600) << test.name;
        EXPECT_TRUE(Common::cityWin && main->isActivate()) << test.name;
        int toasts = 0;
        for (int i = 0; i < main->root()->count(); ++i)
            toasts += bool(dynamic_cast<AlertMessage*>(main->root()->childAt(i)));
        EXPECT_LE(toasts, 10) << test.name;
    }
}
