/*
 * Plays the way from signing in to the town by tapping named controls and answering from the
 * test's server. The shared helpers sign in, offer packages and bring a version update up to its
 * confirmed question; each test then checks which windows, requests and installed files follow. A
 * version update comes first, and packages follow only if it needs no restart.
 */
#include "city/City.h"
#include "core/Archive.h"
#include "data/LocalStorageSession.h"
#include "game/ControllerTest.h"
#include "native/update/UpdateInfo.h"

using namespace std::literals;

/// The whole game, from the first tap to the town.
struct Road : ControllerTest {
    void signIn()
    {
        tap("joingamebutten"); // signs in through the channel
        settle();
        step(0.1);
    }
    // Polls for at most 20 rounds until the login window is gone, so a game that never starts
    // fails the checks below instead of hanging.
    void waitForTheGame()
    {
        for (int i = 0; i < 20 && Common::loginWin; ++i) {
            settle();
            step(0.1);
        }
        EXPECT_FALSE(Common::loginWin);
        EXPECT_TRUE(Common::mainUIWin);
    }
    void offerPackages()
    {
        // The note in each package holds its own phase, so reading it later tells which package
        // was installed last. The zip can be overwritten because its bytes are loaded when it is
        // offered.
        for (const char* phase : {"2", "3"}) {
            writeZip(folder.path / "a.zip", {{"note", phase}});
            server->offer("updatepackage/"s + phase + "/update.zip", {.body = *Files::load(folder.path / "a.zip")});
        }
    }
    /// Begins a new version, which asks whether it may use mobile data. Meanwhile a new phase is announced.
    void beginVersion(const std::string& files)
    {
        offerPackages();
        server->offer("updateversion/xml/0.1.7.xml", {.body = "<u versionto='0.1.8'>" + files + "</u>"});
        server->listEntry.set("ver", "0.1.8");
        // Without wifi the update stops at a question, which leaves time to push the phase before
        // anything is installed.
        Settings::set("wifi", false);
        signIn();
        // The first tap, in signIn, only signs in; this second one joins the chosen server and
        // finds the newer version.
        tap("joingamebutten");
        settle();
        push(20019, 2);
        Settings::set("wifi", true);
        tap("confirm");
        settle();
        step(0.1);
    }
};

TEST_F(Road, leadsOverTheServerListIntoTheGame)
{
    signIn();
    tap("nowServer");
    Common::loginWin->clearSrever();
    EXPECT_THROW(find("section0"), std::runtime_error) << "the list of the old account is closed";
    signIn();
    EXPECT_EQ(Common::serverId, 1) << "the new one";
    EXPECT_TRUE(server->connected());
    tap("nowServer");
    tap("section0");
    step();
    // Tapping this one must neither select it nor close the list, as the next tap needs the list.
    tap("server4"); // under maintenance
    tap("server2");
    settle();
    step(0.1);
    EXPECT_EQ(Common::serverName, "望溪听雨");
    EXPECT_EQ(Common::updateInfo->packageUrl, server->address() + "update/");

    // Leaves the join request as the first one recorded; its third field, 2, is the server just
    // chosen.
    server->clearRequests();
    tap("joingamebutten");
    ASSERT_FALSE(server->requests().empty());
    EXPECT_EQ(server->requests()[0].text(), "10050 local|player|2|,,,,|0.1.7");
    EXPECT_EQ(LocalStorageSession::localStorageSession().getLocalObject("ServerId").toInt(), 2);
    waitForTheGame();
    EXPECT_FALSE(NativeResourceManager::instance().has(NativeLogin::RESOURCE_ID));
}

TEST_F(Road, installsANewVersionThenEachDuePackage)
{
    offerPackages();
    // An entry without a size names a file to delete. Nothing is downloaded for it, so the game
    // goes on without a restart.
    server->offer("updateversion/xml/0.1.7.xml", {.body = "<u versionto='0.1.8'><f name='gone'/></u>"});
    server->player.set("MaxPack", 3);
    server->player.set("PackList",
                       Value::list({Value::record({{"DownPack", 2}, {"Num1", 5}}), Value::record({{"DownPack", 3}})}));
    server->listEntry.set("ver", "0.1.8");
    signIn();
    tap("joingamebutten");
    settle();
    step(0.1);
    EXPECT_FALSE(Common::cityWin);
    server->clearRequests();
    // A single consent covers both packages, 2 and then 3.
    tap("dlDownBt");
    waitForTheGame();
    EXPECT_EQ(Files::readNow("note"), "3");
    EXPECT_EQ(Common::updateInfo->clientVersion(), "0.1.8");
    std::string phases;
    for (const Request& request : server->requests())
        if (request.code == 20020) phases += request.text() + " ";
    EXPECT_EQ(phases, "20020 2 20020 3 ") << "told as each is installed";
}

TEST_F(Road, installsPackagesAnnouncedDuringANewVersion)
{
    beginVersion("<f name='gone'/>");
    EXPECT_EQ(Common::updateInfo->clientVersion(), "0.1.8");
    tap("dlDownBt");
    waitForTheGame();
    // Phase 3 is on offer as well, but only 2 was announced, so installation stops there.
    EXPECT_EQ(Files::readNow("note"), "2");
}

TEST_F(Road, restartsForANewVersionEvenIfAPackageIsDue)
{
    server->offer("latest/image/new", {.body = "12345"});
    // Unlike an entry without a size, this one downloads a file, and the new version needs a
    // restart. The package announced next must not cover that question with its own offer.
    beginVersion("<f name='image/new' size='5'/>");
    push(20019, 3);
    step(1);
    EXPECT_THROW(find("dlDownBt"), std::runtime_error);
    EXPECT_TRUE(find("confirmbutten")->visible()) << "to restart";
}
