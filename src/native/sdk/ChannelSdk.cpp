/*
 * Forwards calls to LocalChannel and turns the events it answers with into actions of the game.
 * init() must come first, because the outcome of login(), logout() and exit() arrives only through
 * the listeners it attaches. A login fills the static fields; a failed login or a logout empties
 * them.
 */
#include "native/sdk/ChannelSdk.h"

#include "data/Game.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "native/login/NativeLogin.h"
#include "native/sdk/LocalChannel.h"
#include "platform/app/App.h"

static LocalChannel& channel() { return LocalChannel::instance(); }

static void keep(const std::string& channelId, const std::string& userId, const std::string& token)
{
    ChannelSdk::mChannelId = channelId;
    ChannelSdk::mChannelUserId = userId;
    ChannelSdk::mToken = token;
}

static void signedIn(Event& event)
{
    keep(event.data["channelId"].toText(), event.data["userId"].toText(), event.data["token"].toText());
    if (NativeLogin* login = Common::loginWin)
        login->startLoadZandri(ChannelSdk::mChannelId, ChannelSdk::mChannelUserId, ChannelSdk::mToken);
    else
        Common::gameMain->jobs->session.switchAcount(); // the player has signed in again during the game
}

static void signedOut()
{
    // The fields are emptied first, so that switchAcount() doesn't run with the old player still
    // in them.
    keep({}, {}, {});
    Common::gameMain->jobs->session.switchAcount();
}

static void soundSwitched(Event& event)
{
    const std::string& on = event.data.text();
    // Other texts are ignored instead of being taken for "false".
    if (on == "true" || on == "false") Common::gameMain->jobs->lifecycle.musicEnable(on == "true");
}

static void exitAnswered(Event& event)
{
    // NoDialog ends the game just as Confirmed does; only a refusal keeps it running.
    if (event.data.toInt() == LocalChannel::Refused) return;
    channel().state = "destroyed";
    channel().release();
    App::instance().exit();
}

void ChannelSdk::init(Dispatcher* app)
{
    LocalChannel* sdk = &channel();
    sdk->state = "resumed";
    listen(&App::instance(), "exiting", sdk, [sdk] { sdk->state = "destroyed"; });
    listen(sdk, "login", sdk, signedIn);
    listen(sdk, "loginFailed", sdk, [] { keep({}, {}, {}); });
    listen(sdk, "logout", sdk, signedOut);
    listen(sdk, "sound", sdk, soundSwitched);
    listen(sdk, "exit", sdk, exitAnswered);
    // Without `app` the service's events are still handled, but pausing, resuming and the back key
    // are not followed.
    if (!app) return;
    for (auto [notice, state] : {std::pair{"resume", "resumed"}, {"pause", "paused"}, {"throttle", "stopped"}})
        listen(app, notice, sdk, [sdk, state = state] { sdk->state = state; });
    listen(app, "back", sdk, [](Event& event) {
        event.preventDefault();
        // Within this class the name means ChannelSdk::exit(), which lets the service ask the
        // player, and not the C library's function that ends the process at once.
        exit();
    });
}

void ChannelSdk::login() { channel().login("Login"); }
void ChannelSdk::logout() { channel().logout(); }
void ChannelSdk::exit() { channel().exit(); }

void ChannelSdk::setRoleData(const std::string& userId, const std::string& userName, const std::string& level,
                             const std::string& serverId, const std::string& serverName)
{
    channel().role = Value::record({{"userId", userId},
                                    {"userName", userName},
                                    {"level", level},
                                    {"serverId", serverId},
                                    {"serverName", serverName}});
}
