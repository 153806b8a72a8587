#include "kestor/Scenes.h"

#include "battle/Battle.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "data/Fight.h"
#include "data/Game.h"
#include "hud/JoyStick.h"
#include "hud/MainUIWin.h"
#include "kestor/Kestor.h"
#include "native/NativeResourceManager.h"
#include "parkour/Parkour.h"
#include "parkour/ParkourView.h"
#include "platform/app/App.h"
#include "platform/display/Screen.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "windows/goals/NewGuide.h"
#include "windows/goods/VipUpGrade.h"
#include "wire/ClientSocket.h"

using namespace kestor;

Scenes::Scenes(Kestor& main) : _main(main)
{
    listen(_patience.get(), "timer", &main, [this] { checkArrival(); });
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
    if (Common::vipUpGradeWin) Common::vipUpGradeWin->putOff(); // or it would cover the fight
    // A lesson that waits for its own fight would change the rules of this one. The server begins it again later.
    if (Common::newGuideWin && fight.kind != BattleKind::Guide) Common::newGuideWin->report();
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
    MainRender* root = _main.root();
    if (!root) return;
    if (!_main._mask) {
        showCityLoading();
        _main._mask = make<Wide<Quad>>(Common::screenWidth, Common::screenHeight, 0x000000);
        if (Common::cityWin) {
            Common::cityWin->_isLoading = isLoading;
            Common::cityWin->_loadingNum = 0;
        }
    }
    root->add(_main._mask.get());
}

/// Whether a scene is still loading. The mask covers it until then.
static bool isComing()
{
    if (Common::parkourScene && !Common::parkourScene->view->myHero) return true;
    if (Common::battleWin && Common::battleWin->_phase == battle::Phase::Loading) return true;
    return Common::cityWin && Common::cityWin->_isLoading;
}

bool Scenes::fadeMask()
{
    Quad* mask = _main._mask;
    _main.root()->add(mask); // above windows that have opened since
    if (isComing()) return false;
    // In steps of 0.9, so there is one frame at 0.1. The town waits for that.
    mask->setAlpha(mask->alpha() - 0.9);
    if (mask->alpha() < 0.45) hideCityLoading();
    if (mask->alpha() <= 0) removeWinMovie();
    return true;
}

/// Called every 5 seconds while a scene opens. If the town still has no people, it asks the server for them again the
/// first time, and offers to connect again the third time.
void Scenes::checkArrival()
{
    const City* town = Common::cityWin.get();
    bool isEmpty = town && !town->_isLeaving && !town->_myHero;
    // The device may take any time to load the town. The server's time begins afterwards.
    if (isEmpty && (!town->_isinitComplete || town->jobs->streets.isUnderWay() || town->jobs->actors.isLoading()))
        return _patience->restart(5s);
    // The server says who is in the street, the player included.
    bool awaitsPeople = isEmpty && !town->_isStorying && Common::socketConn;
    if (awaitsPeople && _patience->count() == 1 && Common::cityWin.isReady()) town->jobs->actors.sendGetRoleAgain();
    if (_patience->running()) return; // not the third time yet
    if (awaitsPeople) { // fights and the gold run end by themselves; here the player can only connect again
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
    App::instance().returnMemory(); // frees the memory of the last scene
}

/// Shows the loading clip at the lower right of the screen, beneath everything else that is native.
void Scenes::showCityLoading()
{
    _main._cityLoading = make<Container>(); // made before the clip has loaded, because isSceneLoading() looks at it
    Container* box = _main._cityLoading;
    _main.addAt(box, 0);
    NativeResourceManager::loadModuleMovie(box, "movie/CityLoading", [box](const Ref<Movie>& clip) {
        if (!clip) return;
        constexpr double kFromEdge = 50;
        const Screen& screen = Screen::instance();
        clip->setScale(GpuStage::viewPort().width / Common::screenWidth);
        clip->move(screen.fullWidth() - clip->width() - kFromEdge, screen.fullHeight() - clip->height() - kFromEdge);
        box->add(clip);
    });
}

void Scenes::hideCityLoading()
{
    if (auto box = std::exchange(_main._cityLoading, nullptr)) box->removeFromParent(true);
}
