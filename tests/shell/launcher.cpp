#include "core/Folder.h"
#include "platform/io/Store.h"

#include <fmt/format.h>
#include <gtest/gtest.h>
#include <sodium.h>

namespace fs = std::filesystem;

/// The launcher with small scripts in the place of the game.
struct Launcher : testing::Test {
    Launcher()
    {
        EXPECT_GE(sodium_init(), 0);
        crypto_sign_keypair(key, secret);
        char hex[2 * sizeof key + 1];
        sodium_bin2hex(hex, sizeof hex, key, sizeof key);
        Files::save(folder.path / "package/settings.json",
                    fmt::format(R"({{"gameModule": "bin/game", "updateKey": "{}"}})", hex));
        pack(game("packaged"));
    }
    void pack(const std::string& program)
    {
        Files::save(folder.path / "package/bin/game", program);
        fs::permissions(folder.path / "package/bin/game", fs::perms::owner_exec, fs::perm_options::add);
    }
    /// Writes its name down and ends with the next of the exit codes that lie ready.
    std::string game(const std::string& name, const std::string& then = "exit 0") const
    {
        return fmt::format("#!/bin/sh\necho {} >> {}/ran\n{}\n", name, folder.path.string(), then);
    }
    void update(const std::string& program, bool isSigned = true)
    {
        unsigned char signature[crypto_sign_BYTES];
        crypto_sign_detached(signature, nullptr, reinterpret_cast<const unsigned char*>(program.data()), program.size(),
                             secret);
        signature[3] ^= !isSigned;
        Files::save(folder.path / "storage/RES_UPDATE/bin/game", program);
        Files::save(folder.path / "storage/RES_UPDATE/bin/game.sig",
                    {reinterpret_cast<const char*>(signature), sizeof signature});
    }
    /// Starts the launcher; tells what ran, and the exit code.
    std::string start()
    {
        std::string command = fmt::format("{} --package {}/package --storage {}/storage 2>{}/errors", GAME_SHELL,
                                          folder.path.string(), folder.path.string(), folder.path.string());
        int status = std::system(command.c_str());
        std::string ran = Files::load(folder.path / "ran").value_or("");
        fs::remove(folder.path / "ran");
        return ran + std::to_string(WEXITSTATUS(status));
    }

    Folder folder;
    unsigned char key[crypto_sign_PUBLICKEYBYTES], secret[crypto_sign_SECRETKEYBYTES];
};

TEST_F(Launcher, runsAnUpdateOnlyWithItsSignature)
{
    EXPECT_EQ(start(), "packaged\n0");
    update(game("updated", "exit 7"), false);
    EXPECT_EQ(start(), "packaged\n0");
    update(game("updated", "exit 7"));
    EXPECT_EQ(start(), "updated\n7");
    update(game("broken", "kill -SEGV $$"));
    EXPECT_EQ(start(), "broken\npackaged\n0");
    EXPECT_EQ(start(), "packaged\n0") << "not again";
    update("no program at all");
    EXPECT_EQ(start(), "packaged\n0");
}

TEST_F(Launcher, keepsAnUpdateThatWasEndedFromOutside)
{
    for (const char* signal : {"HUP", "KILL", "TERM"}) {
        update(game("updated", std::string("kill -") + signal + " $$"));
        EXPECT_TRUE(start().starts_with("updated\n")) << signal;
        EXPECT_TRUE(start().starts_with("updated\n")) << signal;
    }
}

TEST_F(Launcher, runsOneGameOnAStorageFolder)
{
    std::string second = fmt::format("{} --package {}/package --storage {}/storage 2>{}/second; exit $?", GAME_SHELL,
                                     folder.path.string(), folder.path.string(), folder.path.string());
    pack(game("packaged", second));
    EXPECT_EQ(start(), "packaged\n1");
    EXPECT_NE(Files::load(folder.path / "second")->find("running already"), std::string::npos);
    pack(game("packaged"));
    EXPECT_EQ(start(), "packaged\n0") << "the lock has gone with the game";
}

TEST_F(Launcher, startsTheGameAgainWhenItAsks)
{
    std::string again = fmt::format("[ -e {0}/again ] && exit 3; touch {0}/again; exit 64", folder.path.string());
    pack(game("packaged", again));
    EXPECT_EQ(start(), "packaged\npackaged\n3");
}

TEST_F(Launcher, clearsWhatAnOlderBuildLeft)
{
    auto leave = [&](const char* version) {
        Store(Store::fileOf("Kestor_Session_Manager")).set("ServerId", 5);
        Files::save(Files::resolvePath("image/a", true), "old");
        Store shell(Store::fileOf("TheShellSoObjectName"));
        version ? shell.set("TheShellObjectCode", version) : shell.remove("TheShellObjectCode");
    };
    auto left = [] {
        return std::pair(Store(Store::fileOf("Kestor_Session_Manager")).get("ServerId").toInt(),
                         Files::size(Files::resolvePath("image/a", true)));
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
    leave("CODE_THE_NEW_VERSION_26");
    start();
    EXPECT_EQ(left(), std::pair(5, 3L));

    // A folder that could not be cleared before takes the record of what lay in it along.
    Store(Store::fileOf("TheShellSoObjectName")).set("staleOverride", true);
    Store(Store::fileOf("Kestor_Session_Manager")).set("updateRecordObject", Value::record({{"clientPhase", 3}}));
    start();
    EXPECT_EQ(left(), std::pair(5, -1L));
    EXPECT_FALSE(Store(Store::fileOf("Kestor_Session_Manager")).get("updateRecordObject").isRecord());
}

TEST_F(Launcher, saysWhatIsMissing)
{
    fs::remove(folder.path / "package/bin/game");
    EXPECT_EQ(start(), "1");
    EXPECT_NE(Files::load(folder.path / "errors")->find("does not start"), std::string::npos);
    fs::remove_all(folder.path / "package");
    EXPECT_EQ(start(), "1");
    EXPECT_NE(Files::load(folder.path / "errors")->find("--package"), std::string::npos);
}
