/*
 * Runs the real launcher as a separate process on a temporary package and storage folder, with
 * shell scripts in place of the game. Each script appends its name to a file, and start() returns
 * those names followed by the exit code, such as "updated\n7". Updates are put in place as files
 * with a signature and a stored record. The storage folder lasts for a whole test, so each start
 * depends on what the earlier ones left there.
 */
#include "core/Folder.h"
#include "platform/io/StartMark.h"
#include "platform/io/Store.h"

#include <fmt/format.h>
#include <gtest/gtest.h>
#include <sys/stat.h>

namespace fs = std::filesystem;

/// The launcher, with small scripts instead of the game.
struct Launcher : testing::Test {
    // The key has to exist first: its public half goes into the settings of the package, and
    // update() signs with the same file. Only the first 64 characters are taken, without the line
    // end.
    Launcher()
    {
        sign(fmt::format("new {0}/key > {0}/open", folder.path.string()));
        Files::save(folder.path / "package/settings.json",
                    fmt::format(R"({{"gameModule": "bin/game", "updateKey": "{}"}})",
                                Files::load(folder.path / "open")->substr(0, 64)));
        pack(game("packaged"));
    }
    static void sign(const std::string& words) { EXPECT_EQ(std::system((SIGNER " " + words).c_str()), 0); }
    void pack(const std::string& program)
    {
        Files::save(folder.path / "package/bin/game", program);
        fs::permissions(folder.path / "package/bin/game", fs::perms::owner_exec, fs::perm_options::add);
    }
    /// A script that writes down its name and whether it ignores updates, then runs `then`.
    std::string game(const std::string& name, const std::string& then = "exit 0") const
    {
        // The suffix "-alone" appears if the launcher passed closedOverride=1. Otherwise the shell
        // variable is unset and adds nothing.
        return fmt::format("#!/bin/sh\ncase \"$*\" in *closedOverride=1*) alone=-alone;; esac\n"
                           "echo {}$alone >> {}/ran\n{}\n",
                           name, folder.path.string(), then);
    }
    /// A game that ends at this point of its start.
    std::string gameAt(std::string_view place) const
    {
        // The script leaves its mark in the storage folder and ends with code 0, as if the player
        // had closed the game there.
        return game("packaged", fmt::format("printf {} > {}/storage/start", place, folder.path.string()));
    }
    /// Installs an update as the updater does, each time with another version unless one is given.
    void update(const std::string& program, int number = 1, const std::string& version = {})
    {
        // The program is written before it is signed, because the signature covers its bytes. A
        // new version each time keeps the launcher from treating it as an update that it has
        // already given up.
        fs::path file = Files::overridePath("bin/game");
        Files::save(file, program);
        sign(fmt::format("{}/key {} {}", folder.path.string(), number, file.string()));
        record(version.empty() ? std::to_string(++_version) : version);
    }
    void record(const std::string& version)
    {
        // This file stands for the other contents of an update. Whether it still exists shows if
        // the override folder was cleared.
        Files::save(Files::overridePath("image/a"), "new");
        Store(Store::fileOf("Kestor_Session_Manager"))
            .set("updateRecordObject", Value::record({{"clientVersion", version}}));
    }
    bool isUpdated() { return Store(Store::fileOf("Kestor_Session_Manager")).get("updateRecordObject").isRecord(); }
    /// Starts the launcher. Returns the names of what ran, and the exit code.
    std::string start()
    {
        // The time limit turns a launcher that hangs into a wrong exit code instead of a test that
        // never ends.
        std::string command = fmt::format("timeout 120 {} --package {}/package --storage {}/storage 2>{}/errors",
                                          GAME_SHELL, folder.path.string(), folder.path.string(), folder.path.string());
        int status = std::system(command.c_str());
        std::string ran = Files::load(folder.path / "ran").value_or("");
        // The list is deleted after each start, so the next result contains only its own programs.
        fs::remove(folder.path / "ran");
        return ran + std::to_string(WEXITSTATUS(status));
    }

    Folder folder;

private:
    int _version = 0;
};

TEST_F(Launcher, runsAnUpdateOnlyWithItsSignature)
{
    EXPECT_EQ(start(), "packaged\n0");
    // The script tries to append to its own file. It ends with 9 if that works and with 7 if it is
    // refused.
    update(game("updated", "echo >> $0 && exit 9; exit 7"));
    EXPECT_EQ(start(), "updated\n7") << "a checked program can't be changed";
    fs::path signature = Files::overridePath("bin/game.sig");
    Bytes sound = *Files::load(signature), wrong = sound;
    wrong[3] ^= 1;
    for (const Bytes& bad : {wrong, sound + "0", sound.substr(0, 64), Bytes()}) {
        update(game("updated"));
        // This replaces the good signature that update() has just written, so it has to come
        // second.
        Files::save(signature, bad);
        EXPECT_EQ(start(), "packaged\n0");
        EXPECT_FALSE(isUpdated()) << "the update will be downloaded again";
    }
    for (const std::string& broken :
         {game("broken", "kill -SEGV $$"), game("for a newer system", "exit 1"), std::string("no program at all")}) {
        update(broken, 9);
        // The broken program may have written its name before it failed, so only the end is
        // compared: the packaged game has to run in the same start.
        EXPECT_TRUE(start().ends_with("packaged\n0"));
        EXPECT_EQ(start(), "packaged\n0") << "not again";
    }
    // This update has number 1, after the broken ones had 9. A number counts as reached only once
    // its program has run properly.
    update(game("updated"));
    EXPECT_EQ(start(), "updated\n0") << "a program that never ran doesn't make others old";
}

TEST_F(Launcher, refusesOlderPrograms)
{
    update(game("fifth"), 5);
    EXPECT_EQ(start(), "fifth\n0");
    update(game("fourth"), 4);
    EXPECT_EQ(start(), "packaged\n0");
    // The same number is accepted again. Only a lower one is refused.
    update(game("fifth"), 5);
    EXPECT_EQ(start(), "fifth\n0");
}

TEST_F(Launcher, removesAnUpdateThatNeverFinishesLoading)
{
    record("2");
    // A start that ends at the login breaks the series, so two that end while loading, with a
    // login between them, don't count against the update.
    for (auto place : {StartMark::kLogin, StartMark::kLoading, StartMark::kLogin, StartMark::kLoading}) {
        pack(gameAt(place));
        EXPECT_EQ(start(), "packaged\n0");
    }
    EXPECT_TRUE(isUpdated()) << "the player may leave when he likes";
    // The loop ended with a start that stopped while loading. This is the second in a row, and the
    // next one removes the update.
    start();
    EXPECT_EQ(start(), "packaged\n0");
    EXPECT_FALSE(isUpdated());
    EXPECT_EQ(Files::size(Files::overridePath("image/a")), -1);

    record("2"); // installed again, and still damaged
    start();
    start();
    // The same version has failed again after being installed anew. It is now left in place but
    // ignored, since removing it would only have it downloaded once more.
    EXPECT_EQ(start(), "packaged-alone\n0");
    EXPECT_TRUE(isUpdated()) << "the updater has nothing to bring";
    record("3");
    EXPECT_EQ(start(), "packaged\n0");
}

TEST_F(Launcher, forgivesOneCrashAtTheLogin)
{
    std::string crash = fmt::format("printf login > {}/storage/start; kill -SEGV $$", folder.path.string());
    update(game("updated", crash));
    // The crash comes after the login mark, so the packaged game doesn't step in at once, as it
    // does for a program that crashes without any mark. That happens at the third start.
    EXPECT_EQ(start(), "updated\n1");
    EXPECT_EQ(start(), "updated\n1");
    EXPECT_EQ(start(), "packaged\n0");
}

TEST_F(Launcher, mixesNoFilesOfTwoPrograms)
{
    update(game("updated"));
    Store session(Store::fileOf("Kestor_Session_Manager"));
    // The flag says that another program is still being downloaded. Until it is gone, neither the
    // updated program nor its files may be used.
    session.set("localValueString", Value::record({{"unfinishedProgram", "flag"}}));
    EXPECT_EQ(start(), "packaged-alone\n0") << "half of the next version lies there";
    session.set("localValueString", Value::record());
    EXPECT_EQ(start(), "updated\n0");
}

TEST_F(Launcher, neverWaitsForever)
{
    // Code 64 asks for a restart. An update that always returns it has to be given up for the
    // packaged game at some point.
    update(game("updated", "exit 64"));
    EXPECT_TRUE(start().ends_with("updated\npackaged\n0")) << "it always asks to restart";
    fs::path store = Store::fileOf("TheShellSoObjectName");
    fs::remove(store);
    // Opening a FIFO for reading blocks until somebody writes to it, so a launcher that simply
    // opened the store would hang here.
    mkfifo(store.c_str(), 0600);
    EXPECT_EQ(start(), "packaged\n0");
}

TEST_F(Launcher, keepsAnUpdateThatWasKilledFromOutside)
{
    // These signals come from the system or the user and say nothing about the program, unlike
    // SIGSEGV. The second start shows that nothing was held against it either.
    for (const char* signal : {"HUP", "KILL", "TERM"}) {
        update(game("updated", std::string("kill -") + signal + " $$"));
        EXPECT_TRUE(start().starts_with("updated\n")) << signal;
        EXPECT_TRUE(start().starts_with("updated\n")) << signal;
    }
}

TEST_F(Launcher, runsOneGameForEachStorageFolder)
{
    // The game itself starts a second launcher on the same storage folder and passes its exit code
    // on. The name appears only once, so that one started no game.
    std::string second = fmt::format("{} --package {}/package --storage {}/storage 2>{}/second; exit $?", GAME_SHELL,
                                     folder.path.string(), folder.path.string(), folder.path.string());
    pack(game("packaged", second));
    EXPECT_EQ(start(), "packaged\n1");
    EXPECT_NE(Files::load(folder.path / "second")->find("running already"), std::string::npos);
    pack(game("packaged"));
    EXPECT_EQ(start(), "packaged\n0") << "the lock has gone with the game";
}

TEST_F(Launcher, restartsTheGameWhenItAsks)
{
    // The first run finds no file, creates it and asks for a restart with 64. The second finds it
    // and ends with 3, which the launcher returns.
    std::string again = fmt::format("[ -e {0}/again ] && exit 3; touch {0}/again; exit 64", folder.path.string());
    pack(game("packaged", again));
    EXPECT_EQ(start(), "packaged\npackaged\n3");
}

TEST_F(Launcher, deletesTheFilesOfAnOlderBuild)
{
    // Leaves a stored server number and a file of 3 bytes behind, with the given code of the
    // build, or with none for nullptr. left() then gives (5, 3) if both survived and (0, -1) if
    // both were deleted.
    auto leave = [&](const char* version) {
        Store(Store::fileOf("Kestor_Session_Manager")).set("ServerId", 5);
        Files::save(Files::overridePath("image/a"), "old");
        Store shell(Store::fileOf("TheShellSoObjectName"));
        version ? shell.set("TheShellObjectCode", version) : shell.remove("TheShellObjectCode");
    };
    auto left = [] {
        return std::pair(Store(Store::fileOf("Kestor_Session_Manager")).get("ServerId").toInt(),
                         Files::size(Files::overridePath("image/a")));
    };
    leave(nullptr);
    start();
    EXPECT_EQ(left(), std::pair(5, 3L)) << "the first start on the device";
    start();
    EXPECT_EQ(left(), std::pair(5, 3L));
    leave("CODE_THE_NEW_VERSION_25");
    start();
    EXPECT_EQ(left(), std::pair(0, -1L));
    EXPECT_FALSE(fs::exists(folder.path / "storage/RES_UPDATE.old"));
    // A build with the current code keeps everything, so it is the code that decides and not the
    // start itself.
    leave("CODE_THE_NEW_VERSION_26");
    start();
    EXPECT_EQ(left(), std::pair(5, 3L));

    // If the folder couldn't be cleared before, the record of what it contained is deleted with it.
    Store(Store::fileOf("TheShellSoObjectName")).set("staleOverride", true);
    Store(Store::fileOf("Kestor_Session_Manager")).set("updateRecordObject", Value::record({{"clientPhase", 3}}));
    start();
    // Only the override folder and its record go this time. The server number stays, because the
    // build is the same.
    EXPECT_EQ(left(), std::pair(5, -1L));
    EXPECT_FALSE(Store(Store::fileOf("Kestor_Session_Manager")).get("updateRecordObject").isRecord());
}

TEST_F(Launcher, saysWhatIsMissing)
{
    fs::remove(folder.path / "package/bin/game");
    // No name comes before the code, so no game ran. The message has to tell this case from a
    // missing package, where it mentions the option that names the folder.
    EXPECT_EQ(start(), "1");
    EXPECT_NE(Files::load(folder.path / "errors")->find("does not start"), std::string::npos);
    fs::remove_all(folder.path / "package");
    EXPECT_EQ(start(), "1");
    EXPECT_NE(Files::load(folder.path / "errors")->find("--package"), std::string::npos);
}
