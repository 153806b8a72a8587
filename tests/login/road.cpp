/*
 * Plays whole sessions against the local server: from the login over the server list and updates
 * into the town, and from there through a fight, the settings and a kick back to the login. Road
 * starts at the login and steers each part itself, while LongRoad builds on the town's fixture.
 * Settings are checked in three places: in the running game, after the kick, and in a second run
 * that gets the same storage folder.
 */
#include "common/MainUIWin.h"
#include "common/RoleObj.h"
#include "common/update/UpdateInfo.h"
#include "core/Archive.h"
#include "core/NextRun.h"
#include "module/Battle.h"
#include "town/TownTest.h"
#include "utils/LocalStorageSession.h"

/// The whole game, from the first tap to the town.
struct Road : ControllerTest {
    void signIn()
    {
        tap("joingamebutten"); // the channel does it
        settle();
        step(0.1);
    }
    void waitForTheGame()
    {
        settle();
        // Gives the login window up to two seconds to go, and stops as soon as it has gone.
        for (int i = 0; i < 20 && Common::loginWin; ++i) step(0.1);
        EXPECT_FALSE(Common::loginWin);
        EXPECT_TRUE(Common::mainUIWin);
    }
};

struct LongRoad : TownTest {
    MainUIWin& hud() { return *Common::mainUIWin.get(); }
    // Found by position among the children of the main box, so a change in their order breaks this
    // and the next method.
    Node* weakPartner() { return hud()._mainBox->childAt(1); }
    Node* reviveOffer() { return hud()._mainBox->childAt(4); }

    void openSettings()
    {
        tap("navBt"); // unfolds the bar
        step(1);
        tap("settingBt");
        ASSERT_TRUE(Common::settingWin);
    }
    /// Of music, sound and hidden players.
    std::string pressed()
    {
        // One digit per button: "101" means that the first and third are pressed and the second
        // isn't.
        std::string pressed;
        for (const char* name : {"muiseBt", "soundBt", "hiddenPlayerBt"})
            pressed += static_cast<MyToggleButton*>(find(name))->isSelected() ? '1' : '0';
        return pressed;
    }
    /// The team is well, then its partners are not.
    void fight()
    {
        // The town has to be closed before the battle takes its place. Afterwards the battle is
        // closed as well, and the caller opens the town again.
        city().closeWin();
        Common::battleWin.set(make<Battle>(1, 0, 0, 0));
        hud()._mainBox->setVisible(true);
        for (int roleId : {1, 2, 3}) {
            const RoleObj& hero = *Common::roleInfoList[size_t(roleId)].get();
            EXPECT_EQ(hero.NowHp(), hero.AllMaxHp()) << roleId;
        }
        look("road_team");
        RoleObj &weak = *Common::roleInfoList[2].get(), &dead = *Common::roleInfoList[3].get();
        // A fifth of his health is low enough to make the partner's picture fade, and 0 brings the
        // offer to revive. Both show after changeHpMp() has read the new values.
        weak.setNowHp(weak.AllMaxHp() * 0.2);
        dead.setNowHp(0);
        hud().changeHpMp();
        step(0.25);
        EXPECT_LT(weakPartner()->alpha(), 1);
        EXPECT_TRUE(reviveOffer()->visible());
        look("road_fight");
        Common::battleWin.window()->closeWin();
        hud().allFullHpMp();
        EXPECT_EQ(weakPartner()->alpha(), 1);
    }
};

/// The second run of the next test.
TEST_F(LongRoad, DISABLED_findsItsSettings)
{
    // GoogleTest skips names with DISABLED_ unless told otherwise. This test needs the storage
    // that the next one hands over through nextRun, because a new folder wouldn't hold "101".
    enterTown();
    openSettings();
    EXPECT_EQ(pressed(), "101");
}

TEST_F(LongRoad, leadsFromAColdStartThroughAFightAndAKickIntoTheGameAgain)
{
    EXPECT_TRUE(find("joingamebutten"));
    look("road_start");
    enterTown();
    fight();
    main->openCity();
    // Taps would not reach the buttons while the mask lies over the town.
    ASSERT_TRUE(wait([&] { return city()._myHero && !main->_mask; }));

    openSettings();
    EXPECT_EQ(pressed(), "000");
    // The second button is tapped twice and ends as it began, so "000" becomes "101".
    for (const char* button : {"muiseBt", "soundBt", "hiddenPlayerBt", "soundBt"}) tap(button);
    look("road_settings");
    tap("closeBt");
    EXPECT_FALSE(Common::settingWin);
    // Runs while this game is still going, so the settings must have been stored at the tap and
    // not at the end.
    nextRun("findsItsSettings", folder.storage());

    push(10099, -11);
    step(0.1);
    look("road_kick");
    tap("confirm");
    ASSERT_TRUE(Common::loginWin);
    look("road_back");
    enterTown();
    openSettings();
    EXPECT_EQ(pressed(), "101");
}

TEST_F(Road, leadsOverTheServerListIntoTheGame)
{
    signIn();
    EXPECT_EQ(Common::serverId, 1) << "the new one";
    EXPECT_TRUE(peer->connected());
    tap("nowServer");
    tap("section0");
    step();
    tap("server4"); // under maintenance
    tap("server2");
    settle();
    step(0.1);
    EXPECT_EQ(Common::serverName, "望溪听雨");
    EXPECT_EQ(Common::updateInfo->packageUrl, peer->address() + "update/");

    // Forgets what was sent before, so that the first entry is the request to enter, with server 2
    // in its third field.
    peer->forget();
    tap("joingamebutten");
    ASSERT_FALSE(peer->sent().empty());
    EXPECT_EQ(peer->sent()[0].text(), "10050 local|player|2|,,,,|0.1.7");
    EXPECT_EQ(LocalStorageSession::localStorageSession().getLocalObject("ServerId").toInt(), 2);
    waitForTheGame();
    EXPECT_FALSE(NativeResourceManager::instance().has(NativeLogin::RESOURCE_ID));
}

TEST_F(Road, bringsADuePackageAndANewVersionFirst)
{
    writeZip(folder.path / "a.zip", {{"note", "new"}});
    peer->offer("updatepackage/2/update.zip", {.body = *Files::load(folder.path / "a.zip")});
    // The list names a file that this test offers nowhere. The game has to begin with version
    // 0.1.8 all the same.
    peer->offer("updateversion/xml/0.1.7.xml", {.body = "<u versionto='0.1.8'><f name='gone'/></u>"});
    peer->player.set("MaxPack", 2);
    peer->player.set("PackList", Value::list({Value::record({{"DownPack", 2}, {"Num1", 5}})}));
    peer->server.set("ver", "0.1.8");
    signIn();
    tap("joingamebutten");
    settle();
    step(0.1);
    peer->forget();
    tap("dlDownBt");
    waitForTheGame();
    EXPECT_EQ(Files::readNow("note"), "new");
    EXPECT_EQ(Common::updateInfo->clientVersion(), "0.1.8");
    EXPECT_EQ(peer->sent().at(0).text(), "20020 2") << "the phase that is installed now";
}
