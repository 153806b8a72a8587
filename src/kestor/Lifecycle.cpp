/*
 * Brings the game up and then keeps sound, frame rate, touches and connection in step with the
 * device. start() registers the listeners, and after that the device's events drive the rest. The
 * sound flags in Common serve both as the player's setting and as the mute for the background, so
 * going to sleep stores them before clearing them, and waking loads them again before the sound
 * resumes.
 */
#include "kestor/Lifecycle.h"

#include "battle/Battle.h"
#include "city/City.h"
#include "data/Game.h"
#include "data/LocalStorageSession.h"
#include "data/SQLite.h"
#include "hud/Notification.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "kit/assets/SoundAction.h"
#include "native/NativeConfirm.h"
#include "native/sdk/ChannelSdk.h"
#include "native/sdk/DevicePushService.h"
#include "native/sdk/RuvoSdk.h"
#include "native/sdk/SdkExtension.h"
#include "platform/app/App.h"
#include "platform/display/Screen.h"
#include "wire/ClientSocket.h"

#include <algorithm>

using namespace kestor;

constexpr double kAwake = 60, kAsleep = 4; // frames a second

static LocalStorageSession& store() { return LocalStorageSession::localStorageSession(); }

void Lifecycle::start()
{
    App& app = App::instance();
    holdLandscape();
    listen(&app, "networkChange", &_main, [this] { networkChanged(); });
    RuvoSdk::init();
    DevicePushService::instance().registerService();
    ChannelSdk::init(&app);
    // Loaded before the first music is asked for, so that the stored sound settings already stand
    // in Common by then.
    getSettingInfo();
    watchDevice();
    Common::gameMain = &_main;

    SoundAction::playMusic("cg");
    _main.jobs->natives.showStartPicture();
    _main.jobs->natives.addLoading();
    Screen::instance().setFrameRate(kAwake);
    _main.jobs->session.initLoginWindow();
    // A database that can't be opened counts as a damaged package. The dialog opens, but the start
    // goes on.
    if (!SQLite::setLocalSQLServer("sqlite.db")) _main.askForReinstall();
    listen(&Screen::instance(), "TEXTURE_LOST", &_main, [this] { _main.jobs->natives.addLoading(); });
    listen(&Screen::instance(), "TEXTURES_RESTORED", &_main, [this] { texturesRestored(); });
    listen(&Screen::instance(), "uploaded", &_main, [](Event& event) {
        if (Common::cityWin) Notification::getInstance().addTextToQueue(event.data.toText(), 1);
    });
}

static bool isPortrait(const std::string& orientation)
{
    return orientation == "default" || orientation == "upsideDown";
}

void Lifecycle::holdLandscape()
{
    App& app = App::instance();
    // Turned at once only if the device starts upright. The listener then refuses changes to
    // either upright position and lets the others through.
    if (isPortrait(app.orientation())) app.setOrientation("rotatedRight");
    listen(&app, "orientationChanging", &_main, [](Event& event) {
        if (isPortrait(event.data.text())) event.preventDefault();
    });
}

void Lifecycle::watchDevice()
{
    App& app = App::instance();
    listen(&app, "deactivate", &_main, [this] { deactivated(); });
    listen(&app, "activate", &_main, [this] { activated(); });
    app.keepAwake(true);
    listen(&app, "back", &_main, [](Event& event) {
        event.preventDefault();
        event.stopNow();
        RuvoSdk::logout();
    });
}

void Lifecycle::deactivated()
{
    // Must come before the flags are cleared below, or the mute would be stored as the player's
    // own choice.
    setSettingInfo();
    Store::waitForWrites(); // from now on the system may end the game without notice
    Common::isHaveMusic = Common::isHaveSound = false;
    SoundAction::stopSound();
    Screen::instance().setSleepRate(kAsleep);
    _main.setIsActivate(false);
}

void Lifecycle::activated()
{
    // Undoes the mute of deactivated(): the flags come back from the store before the sound goes
    // on.
    getSettingInfo();
    SoundAction::goOnSound();
    Screen::instance().setSleepRate(0);
    Screen::instance().setFrameRate(kAwake);
    App::instance().keepAwake(true);
    _main.setIsActivate(true);
}

void Lifecycle::getSettingInfo()
{
    for (auto [key, member] : {std::pair{Kestor::ISHAVESOUND, &Common::isHaveSound},
                               {Kestor::ISHAVEMUSIC, &Common::isHaveMusic},
                               {Kestor::ISHIDEOTHER, &Common::isHiderOtherHero}})
        if (Value stored = store().getLocalObject(key); !stored.isAbsent()) *member = stored.toBool();
}

void Lifecycle::setSettingInfo()
{
    store().setLocalObject(Kestor::ISHAVEMUSIC, Common::isHaveMusic);
    store().setLocalObject(Kestor::ISHAVESOUND, Common::isHaveSound);
}

void Lifecycle::getAiState()
{
    Value stored = store().getLocalObject(Battle::HASAIONMYHERO);
    if (!stored.isAbsent()) Common::hasAiOnMyHero = stored.toBool();
}

void Lifecycle::setAiState() { store().setLocalObject(Battle::HASAIONMYHERO, Common::hasAiOnMyHero); }

void Lifecycle::musicEnable(bool enable)
{
    Common::isHaveSound = enable;
    enable ? SoundAction::goOnSound() : SoundAction::stopSound();
    // In the background the music is only muted, so that setting isn't stored.
    App::instance().active() ? setSettingInfo() : store().setLocalObject(Kestor::ISHAVESOUND, enable);
}

void Lifecycle::networkChanged()
{
    auto networks = App::instance().networks();
    // Just an active network named "wifi" or "mobile" counts; an active one with another name
    // still leaves the game offline.
    bool online = std::any_of(networks.begin(), networks.end(), [](const App::Network& network) {
        return network.active && (network.name == "wifi" || network.name == "mobile");
    });
    ClientSocket* socket = Common::socketConn;
    // Without a network this fails at once, and the player is asked. The old connection would only seem to be alive.
    if (!online && socket && !socket->isAlertTip()) socket->reConnet();
}

void Lifecycle::texturesRestored()
{
    _main.jobs->natives.removeLoading();
    // Looks again three seconds later, as the context may be lost anew after it was restored. Only
    // then is the player asked.
    after(&_main, 3s, [this] {
        if (Screen::instance().contextLost()) showTip();
    });
}

void Lifecycle::showTip()
{
    NativeConfirm* tip = _main.createNativeConfirm("提示", "连接超时,是否退出游戏{0}");
    tip->appendCountDown(5);
    listen(tip, "complete", &_main, [] {
        SdkExtension::restart(); // before exit(), which never returns on a device
        App::instance().exit();
    });
    listen(tip, "cancel", &_main, [] { App::instance().exit(); });
}
