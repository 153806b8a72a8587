// Malicious servers and damaged updates: whatever they bring, the player ends up in the town.
#include "platform/io/StartMark.h"
#include "TownTest.h"

#include <ctime>
#include <fmt/format.h>
#include <fstream>
#include <sqlite3.h>

// Joins count copies of the text; zero gives an empty string. The case of tags repeats 9
// characters 50,000 times, which makes a text of 450,000.
static std::string many(int count, const std::string& text)
{
    std::string all;
    for (int i = 0; i < count; ++i) all += text;
    return all;
}

/// The memory of this process in MB.
static long memory()
{
    // statm begins with the total and the resident size in pages, so the first number is read only
    // to reach the second. With 4096 bytes a page, 25,600 pages shift down to 100 MB; if nothing
    // can be read, the result is 0.
    long all = 0, used = 0;
    std::ifstream("/proc/self/statm") >> all >> used;
    return used * 4096 >> 20;
}

TEST_F(TownTest, theTownSurvivesAnyServerMessage)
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
        {"long words", 20001, many(60'000, "x"), 5},
        {"broken characters", 20001, many(100, "<font color='#FF0000'>\xE4\xB8</font>\xFF<u>\xE4")},
        {"a crowd of toasts", 20001, "toast", 3000},
        {"very wide records", 20005, Value::list(std::vector<Value>(50, wide))},
        {"other kinds than expected", 20001, Value::list({wide, 1, "x"})},
        {"names of many lines", 10602, Value::list({Value::record({{"Name", many(5000, "x\n")}, {"UserId", 9}})})},
    };
    for (const auto& test : cases) {
        long before = memory();
        // std::clock() counts processor time, so waiting doesn't weigh in. The division is between
        // whole numbers and drops the fraction: 19.9 seconds count as 19 and still pass.
        std::clock_t begin = std::clock();
        for (int i = 0; i < test.times; ++i) server->push(test.code, test.body);
        settle();
        step(0.1);
        EXPECT_LT((std::clock() - begin) / CLOCKS_PER_SEC, 20) << test.name;
        EXPECT_LT(memory() - before, 600) << test.name;
        EXPECT_TRUE(Common::cityWin && main->isActivate()) << test.name;
        EXPECT_LE(main->root()->notices->count(), 10) << test.name;
    }
}

/// Starts the game. The next test runs it as a process of its own.
TEST_F(TownTest, DISABLED_start) { enterTown(); }

/// Starts the game with these stored files and returns how far it gets.
static std::string reached(const Folder& folder)
{
    // Puts the mark back to loading, so that one left by an earlier run can't pass for this run's
    // progress.
    StartMark::set(StartMark::kLoading);
    std::string self = std::filesystem::read_symlink("/proc/self/exe");
    // The child is this same test program, narrowed to the one disabled test, and is ended after
    // 300 seconds if it hangs.
    std::string start = fmt::format("STORAGE={} timeout 300 '{}' --gtest_filter=TownTest.DISABLED_start "
                                    "--gtest_also_run_disabled_tests >/dev/null 2>&1",
                                    folder.storage().string(), self);
    [[maybe_unused]] int result = std::system(start.c_str()); // damaged files may crash it
    return Files::load(Files::storagePath("start")).value_or("");
}

TEST(Updates, neverLockThePlayerOut)
{
    std::string city = *Files::load(std::filesystem::path(kPackage) / "xml/ui/City.xml");
    const struct {
        const char* file;
        std::string text;
        std::string_view reached;
    } cases[] = {
        {"xml/login.xml", "<any/>", StartMark::kLoading},
        {"xml/ui/City.xml", replaceAll(city, "type=\"", "type=\"9"), StartMark::kTown},
        {"sqlite.db", "", StartMark::kLoading}, // a valid database without tables
        {"xml/ui/City.xml", city.substr(0, city.size() / 2), StartMark::kTown},
    };
    for (const auto& [name, text, expected] : cases) {
        Folder folder;
        // The package's game is a script that does nothing, so the shell started below has
        // something to run that ends at once.
        Files::save(folder.path / "package/settings.json", R"({"gameModule": "game"})");
        Files::save(folder.path / "package/game", "#!/bin/sh\n");
        std::filesystem::permissions(folder.path / "package/game", std::filesystem::perms::owner_all);
        std::filesystem::path file = Files::overridePath(name);
        Files::save(file, text);
        if (text.empty()) {
            sqlite3* empty;
            sqlite3_open(file.c_str(), &empty);
            sqlite3_exec(empty, "PRAGMA user_version = 1", nullptr, nullptr, nullptr);
            sqlite3_close(empty);
        }
        std::string first = reached(folder);
        EXPECT_EQ(first, expected) << name;
        if (first == StartMark::kTown) continue;
        // Only a run that stopped before the town gets here. The mark is set back before both
        // starts, as if the game had failed there each time; after them the same folder must lead
        // into the town.
        for (int starts = 0; starts < 2; ++starts) {
            StartMark::set(first);
            EXPECT_EQ(std::system(fmt::format("{} --package {}/package --storage {} 2>/dev/null", GAME_SHELL,
                                              folder.path.string(), folder.storage().string())
                                      .c_str()),
                      0);
        }
        EXPECT_EQ(reached(folder), StartMark::kTown) << name;
    }
}
