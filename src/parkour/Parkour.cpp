/*
 * Starts the run, routes the server's answers and tears the scene down. The constructor waits for
 * the map, then for the element atlas, before begin asks the server for the run. The answer
 * reaches dataReceive, which hands the record to the model; the model's event makes the view build
 * the hero. From then on view->myHero marks the start as done, so the timeout and the repeated
 * request after a reconnect do nothing.
 */
#include "parkour/Parkour.h"

#include "battle/report/LeaveFight.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "data/Fight.h"
#include "data/Game.h"
#include "hud/JoyStick.h"
#include "hud/MainUIWin.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "parkour/ParkourElementResource.h"
#include "parkour/ParkourView.h"
#include "stage/GpuStage.h"
#include "stage/MapRender.h"
#include "wire/DataSendPack.h"

constexpr int kBegin = 10225, kGoodsUsed = 10256, kRecord = 10200, kNotReady = -2;

Parkour::Parkour(int chapterId) : dataModel(make<ParkourDataModel>()), view(make<ParkourView>(*dataModel))
{
    add(view);
    MapRender* map = Common::gpuStage->mapRender;
    ParkourElementResource* atlas = &ParkourElementResource::getInstance();
    once(map, MapRender::LOAD_MAP_COMPLETE, this, [=, this] {
        once(atlas, "complete", this, [=, this] { atlas->texture()->isReady ? begin(chapterId) : fail(kNotReady); });
        atlas->registerListener();
    });
    map->loadBg("pao_", 0, MapRender::MODE_CONTINUE);
    once(view.get(), "failed", this, [this] { fail(kNotReady); });
}

void Parkour::begin(int chapterId)
{
    City* city = Common::cityWin.get();
    // While the handover awaits its team, nothing is sent; the same call is tried again every 100
    // ms.
    if (city && city->jobs->handover.awaitsTeam()) return void(after(this, 100ms, [=, this] { begin(chapterId); }));
    Common::gameMain->jobs->scenes.changeWinMovie(false);
    Common::gpuStage->mapRender->moveBg(0);
    DataSendPack::SendData(kBegin, chapterId);
    onReconnect(this, [=, this] {
        if (!view->myHero) DataSendPack::SendData(kBegin, chapterId);
    });
    after(this, 15s, [this] {
        if (!view->myHero) fail(kNotReady);
    });
    if (city) city->jobs->handover.finallyClear();
}

void Parkour::dataReceive(int code, const Value& body)
{
    if (code == kGoodsUsed) return dataModel->goodsUsed(body);
    bool isRefusal = code == kBegin && body.toInt() < 0;
    // Once the hero exists, a late record or refusal must not restart or end the run. A begin
    // answer of zero or more is no refusal and is skipped, since the record has its own code.
    if (view->myHero || (code != kRecord && !isRefusal)) return;
    if (!body.isRecord()) return fail(body.toInt());
    if (!dataModel->takeRecord(body)) fail(kNotReady);
}

/// Shows the reason and returns to the town, without a result.
void Parkour::fail(int status)
{
    refused(kBegin, status < 0 ? status : kNotReady);
    battle::leaveFight(battle::Destination::Home);
}

void Parkour::closeParkour(bool opensTown)
{
    if (Common::parkourScene != this) return;
    Ref<Parkour> keep(this);
    // Cleared before the teardown, so that a nested call returns at the check above. The reference
    // in keep holds the scene until the last line that uses it.
    Common::parkourScene = nullptr;
    if (opensTown)
        Common::gameMain->jobs->scenes.openCity(); // the town resets Common::fight
    else
        Common::fight = {};
    view->closeView();
    dataModel->dispose();
    removeFromParent(true);
    MainUIWin* hud = Common::mainUIWin;
    if (!hud) return;
    hud->setTouchable(true);
    if (hud->_joystick) hud->_joystick->setVisible(true);
}
