#include "kestor/Scenes.h"

#include "battle/Battle.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "data/Fight.h"
#include "data/Format.h"
#include "data/Game.h"
#include "hud/JoyStick.h"
#include "hud/MainUIWin.h"
#include "kestor/Kestor.h"
#include "native/Drift.h"
#include "native/NativeScreen.h"
#include "parkour/Parkour.h"
#include "parkour/ParkourView.h"
#include "platform/app/App.h"
#include "platform/display/Bitmap.h"
#include "platform/display/Screen.h"
#include "platform/text/TextNode.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "wire/ClientSocket.h"

#include <fmt/format.h>

using namespace kestor;

/// A town that nobody has told who stands in it.
static bool isWithoutPeople()
{
    const City* town = Common::cityWin.get();
    return town && !town->_isLeaving && !town->_myHero && !town->_isStorying && Common::socketConn;
}

Scenes::Scenes(Kestor& main) : _main(main)
{
    listen(_patience.get(), "timer", &main, [this] {
        if (_patience->count() == 1 && Common::cityWin.isReady() && isWithoutPeople())
            Common::cityWin->jobs->actors.sendGetRoleAgain();
    });
    listen(_patience.get(), "timerComplete", &main, [this] { late(); });
}

void Scenes::openCity()
{
    MainRender* root = _main.root();
    if (!root) return;
    if (Common::cityWin && Common::cityWin->_isLeaving) Common::cityWin->closeWin();
    if (Common::cityWin) return root->add(Common::cityWin.window());
    auto city = make<City>();
    Common::cityWin.set(city);
    root->add(city);
    changeWinMovie(true);
}

void Scenes::openBattle(const Fight& fight)
{
    MainRender* root = _main.root();
    if (!root || Common::battleWin) return;
    _main.closeAllWinodws();
    Common::fight = fight;
    changeWinMovie(true);
    Ref<BaseUI> battle = WindowMaker::makeWindow("Battle", {});
    if (!battle) return removeWinMovie();
    Common::battleWin.set(battle);
    root->add(battle);
    if (_main._mask) root->add(_main._mask);
}

void Scenes::openParkour(int chapterId)
{
    MainRender* root = _main.root();
    if (!root || Common::parkourScene) return;
    _main.closeAllWinodws();
    Common::fight = {.kind = BattleKind::RaceRaid};
    auto scene = make<Parkour>(chapterId);
    Common::parkourScene = scene;
    changeWinMovie(true);
    root->add(scene);
    MainUIWin* hud = Common::mainUIWin;
    if (!hud) return;
    if (hud->_joystick) hud->_joystick->setVisible(false);
    hud->setTouchable(false);
    root->add(hud);
}

// The mask ---------------------------------------------------------------------------------------------------

Ref<Quad> Scenes::addMask()
{
    auto mask = make<Wide<Quad>>(Common::screenWidth, Common::screenHeight, 0x000000);
    _main.root()->add(mask);
    return mask;
}

void Scenes::changeWinMovie(bool isLoading)
{
    _patience->reset();
    _patience->start();
    if (!Common::battleWin || Common::fight->isArena) cover(isLoading);
    if (JoyStick* stick = Common::mainUIWin ? Common::mainUIWin->_joystick.get() : nullptr) {
        stick->setAlpha(0);
        stick->velocityX = 0;
    }
}

void Scenes::addTowerMovie() { cover(true); }

void Scenes::cover(bool isLoading)
{
    if (!_main.root() || _main._mask) return;
    if (!_main.isSceneLoading()) showCityLoading();
    _main._mask = addMask();
    if (!Common::cityWin) return;
    Common::cityWin->_isLoading = isLoading;
    Common::cityWin->_loadingNum = 0;
}

/// Nobody sees or touches half a scene.
static bool isComing()
{
    if (Common::parkourScene && !Common::parkourScene->view->myHero) return true;
    if (Common::battleWin && Common::battleWin->_wave == battle::Wave::Loading) return true;
    return Common::cityWin && Common::cityWin->_isLoading;
}

bool Scenes::fadeMask()
{
    if (isComing()) return false;
    // The town waits for the one frame between 0 and 0.1.
    Quad* mask = _main._mask;
    mask->setAlpha(mask->alpha() - 0.9);
    if (mask->alpha() < 0.45) hideCityLoading();
    if (mask->alpha() <= 0) removeWinMovie();
    return true;
}

/// Fights and runs that nobody answers lead home by themselves. From a town there is only the way to the server.
void Scenes::late()
{
    if (isWithoutPeople()) {
        Common::socketConn->closeSocket();
        return Common::socketConn->alertBreakTip();
    }
    isComing() ? _patience->start() : removeWinMovie();
}

void Scenes::removeWinMovie()
{
    _patience->stop();
    hideCityLoading();
    if (!_main._mask) return;
    std::exchange(_main._mask, nullptr)->removeFromParent(true);
    App::instance().returnMemory(); // the last scene has gone
}

/// Under everything native.
void Scenes::showCityLoading()
{
    if (!_main._cityLoading) readCityLoading();
    auto tips = split(selectLanguage("LoginInfo"), "&");
    if (_tip) _tip->setText(tips[size_t(chance() * double(tips.size()))]);
    if (_clip) _clip->rewind();
    _main._cityLoading->setVisible(true);
    _main.addAt(_main._cityLoading, 0);
}

/// Decoded beside the frames: the next scene loads meanwhile.
static void showEmbedded(Image* image, const std::string& name, std::function<void()> then = [] {})
{
    Bitmap::decode(image, Files::readPackagedNow("image/embedded/" + name + ".png").value_or(""),
                   [=](const Ref<Bitmap>& picture) {
                       image->setTexture(picture ? picture->texture() : nullptr);
                       then();
                   });
}

/// Two run with the wind, now closer, now further apart.
static void addRunners(Container& road, Drift& wind)
{
    constexpr int kTeam = 2, kPoses = 6;
    constexpr double kPosesASecond = 10, kApart = 170, kSway = 14, kTop = 172;
    std::vector<Image*> runners;
    for (int i = kTeam; i > 0; --i) {
        runners.push_back(road.add(make<Image>()));
        runners.back()->setY(kTop);
        runners.back()->show({}); // never the whole strip
        showEmbedded(runners.back(), fmt::format("runner{}", i));
    }
    wind.also = [runners](double time) {
        for (int i = 0; i < kTeam; ++i) {
            const Texture* poses = runners[i]->texture();
            if (!poses) continue;
            double width = poses->width() / kPoses;
            int pose = int(time * kPosesASecond + 2 * i) % kPoses;
            runners[i]->show({pose * width, 0, width, poses->height()});
            runners[i]->setX((Common::screenWidth - kApart * (1 - 2 * i) - width) / 2 + kSway * std::sin(time + 2 * i));
        }
    };
}

/// Whoever waits for the clip to go asks its box, which stands at once.
void Scenes::readCityLoading()
{
    _main._cityLoading = make<Container>();
    auto road = make<Container>(); // with its tip, over the whole picture of the game
    road->add(nativeMask(1));
    auto journey = road->add(make<Container>());
    journey->setVisible(false); // nothing drifts in the dark before the sky is there
    showEmbedded(journey->add(make<Backdrop>()), "road", [=] { journey->setVisible(true); });
    auto clouds = make<Drift>(Drift::Clouds);
    journey->add(clouds);
    addRunners(*journey, *clouds);
    journey->add(make<Drift>(Drift::Petals));
    _tip = make<TextNode>("", TextFormat{.size = 20, .align = Align::Center});
    _tip->setFixedWidth(Common::screenWidth);
    _tip->setY(406);
    road->add(_tip);
    // Not beneath the game, where the login screen wouldn't cover it.
    Rect place = GpuStage::viewPort();
    double scale = place.width / Common::screenWidth;
    road->setScale(scale);
    road->move(place.x, place.y);
    _main._cityLoading->add(road);
    NativeResourceManager::loadModuleMovie(_main._cityLoading, "movie/CityLoading", [=, this](const Ref<Movie>& clip) {
        if (!clip) return;
        _clip = clip;
        clip->setScale(scale);
        clip->move(place.right() - 50 - clip->width(), place.bottom() - 50 - clip->height());
        _main._cityLoading->add(clip);
    });
}

/// Its pictures go with it: they are large, and soon read again.
void Scenes::hideCityLoading()
{
    if (auto box = std::exchange(_main._cityLoading, nullptr)) box->removeFromParent(true);
    _clip = nullptr;
    _tip = nullptr;
}
