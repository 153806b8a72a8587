// Notices of the device and of the sales channel.
#include "data/LocalStorageSession.h"
#include "game/ControllerTest.h"
#include "kestor/Jobs.h"
#include "native/NativeConfirm.h"
#include "native/sdk/ChannelSdk.h"
#include "native/sdk/DevicePushService.h"
#include "native/sdk/LocalChannel.h"

// Reads a flag back from local storage, so that a test can tell what was saved from the live value
// in Common.
static bool stored(const char* name)
{
    return LocalStorageSession::localStorageSession().getLocalObject(name).toBool();
}

TEST_F(ControllerTest, keepsThePlayersSettingsInTheBackground)
{
    App& app = App::instance();
    // Music is off before the app goes to the background, so it has to be off again after
    // "activate", although the last call in between is musicEnable(true).
    Common::isHaveMusic = false;
    app.raise("deactivate");
    EXPECT_FALSE(Common::isHaveSound);
    // A reconnect while inactive must not wake the game: the frame rate stays at 4 until
    // "activate" brings it to 60.
    main->jobs->pulse.connetSuccess(); // reconnected on another network
    EXPECT_EQ(Screen::instance().frameRate(), 4);
    main->jobs->lifecycle.musicEnable(true);
    main->jobs->lifecycle.musicEnable(false);
    EXPECT_FALSE(stored("isHaveMusic"));
    main->jobs->lifecycle.musicEnable(true);
    app.raise("activate");
    EXPECT_TRUE(Common::isHaveSound);
    EXPECT_FALSE(Common::isHaveMusic);
    EXPECT_EQ(Screen::instance().frameRate(), 60);

    app.setOrientation("upsideDown");
    EXPECT_EQ(app.orientation(), "rotatedRight");
    app.setOrientation("rotatedLeft");
    EXPECT_EQ(app.orientation(), "rotatedLeft");

    for (bool byKey : {false, true}) {
        app.raise("back");
        settle();
        step(0.1);
        look("exit");
        EXPECT_TRUE(NativeConfirm::isAnyOpen());
        // The first pass closes the dialog by its button, the second by another "back".
        byKey ? app.raise("back") : tap("cancel");
        step(0.1);
        EXPECT_FALSE(NativeConfirm::isAnyOpen()) << byKey;
    }
}

TEST_F(ControllerTest, followsTheSalesChannel)
{
    LocalChannel& channel = LocalChannel::instance();
    Settings::set("channelRefuses", true);
    ChannelSdk::mToken = "old";
    tap("joingamebutten");
    step(0.1);
    EXPECT_EQ(ChannelSdk::mToken, "");
    EXPECT_TRUE(Common::loginWin->touchable()) << "the player may try again";
    Settings::set("channelRefuses", {});
    enterGame();
    EXPECT_EQ(channel.role["userName"].text(), "云游少侠");
    // "maybe" counts as off, like "false". Each text has to reach both the live flag and the saved
    // one.
    for (auto [text, sound] : {std::pair{"false", false}, {"maybe", false}, {"true", true}}) {
        channel.switchSound(text);
        step();
        EXPECT_EQ(Common::isHaveSound, sound) << text;
        EXPECT_EQ(stored("isHaveSound"), sound) << text;
    }
    ChannelSdk::login(); // from the channel's own screen
    step();
    EXPECT_TRUE(Common::loginWin) << "another account wants to play";
    EXPECT_EQ(ChannelSdk::mToken, "token");
}

TEST(DevicePushService, registersTheAppOfItsChannel)
{
    Settings::set("pushChannels", Value::record({{"north", Value::record({{"id", "12"}, {"key", "34"}})}}));
    auto& service = DevicePushService::instance();
    // The check stands before the call, so the second and third passes judge the names tried
    // before them. The last name ends in the key "north" and is judged after the loop.
    for (const char* package : {"org.game.south", "", "org.game.north"}) {
        EXPECT_FALSE(service.extension.registered);
        Settings::set("packageName", package);
        service.registerService();
    }
    ASSERT_TRUE(service.extension.registered);
    EXPECT_EQ(service.extension.registered->id + service.extension.registered->key, "1234");
}
