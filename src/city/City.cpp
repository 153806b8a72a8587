/*
 * Builds the town window and passes its work on to the jobs. initialize() sets up the HUD, starts
 * reports and tasks, and loads an effect whose callback goes on to load the street and marks the
 * town as complete. Messages, refreshes and guide touches go straight to a job, while touches on
 * the town itself are sorted out here. stop() ends what runs by itself and is part of closing.
 */
#include "city/City.h"

#include "city/Jobs.h"
#include "city/TalkTip.h"
#include "data/Common.h"
#include "data/NewGuideSort.h"
#include "kestor/Kestor.h"
#include "kit/assets/EffectTexture.h"
#include "stage/GpuStage.h"
#include "stage/RoleRender.h"
#include "windows/goods/Vip.h"
#include "windows/social/Chat.h"

using namespace city;

static WindowMaker maker({.layout = "City", .slot = &Common::cityWin, .codes = {10600, 10699}},
                         [](const Value&) { return make<City>(); });

// The jobs get a reference to a town that is still being built. Members declared after jobs don't
// exist yet, so a job's constructor may keep the reference but not touch those.
City::City() : CityClass(false), jobs(new city::Jobs{*this}) {}

// Defined here because City.h only declares Jobs, and the unique_ptr needs the whole type to
// delete it.
City::~City() = default;

void City::initialize()
{
    listen(this, TouchEvent::kType, this, &City::touchEvent);
    listen(Common::gameMain.get(), Kestor::BALANCES, this, &City::refreshData);
    Common::gpuStage->roleRender->_resTextureContainer["citynpc"] = _bigTexture;
    jobs->hud.initRedDot();
    jobs->hud.changeRedDot();
    jobs->bar.initHud();
    if (Chat::hasNews()) jobs->hud.showChatNum();
    _isinitOpenCity = true;
    jobs->protocol.startReports();
    jobs->tasks.start();
    refreshData();
    jobs->bar.initButtonBox();
    jobs->hud.refreshAchieveData();
    jobs->hud.checkDownloadButton();
    jobs->gift.loadOnlineGift();
    initTextureData();
    jobs->handover.openWinFromBattle();
    jobs->hud.initAutomaticBt();
}

void City::initTextureData()
{
    // The callback may run after initialize() has returned, so code there can't count on the
    // finger or the street. _isinitComplete is set last, when these steps have been started.
    EffectQueqeIno::load(this, {"fingerclick"}, [this] {
        jobs->tasks.initFinger();
        jobs->protocol.sendGetTaskList();
        jobs->streets.loadResource();
        jobs->hud.refreshPH();
        _isinitComplete = true;
    });
}

void City::closeWin()
{
    // A town closed before it is ready skips the handover, but its jobs may already run, so stop()
    // is called either way.
    if (isReady()) {
        jobs->handover.clear();
        jobs->handover.onlyClearCityTexture();
    }
    stop();
    CityClass::closeWin();
}

void City::stop()
{
    jobs->tasks.stop();
    jobs->movement.stop();
    jobs->protocol.stopReports();
    jobs->gift.stop();
}

void City::ignoreTouches() { unlisten(this, TouchEvent::kType, this); }

void City::touchEvent(TouchEvent& event)
{
    // Until the leader is there, and under the mask, touches do nothing here, not even close a
    // box.
    if (!_myHero || Common::gameMain->_mask) return;
    auto began = [&](const Node* node) { return node && event.touch(node, TouchPhase::Began); };
    if (began(_jumpBt) && Common::newGuideSortId != NewGuideSort::Battle) jobs->movement.jumpMap();
    if (began(_vipIcon) && Common::vipLv > 0) openVipWindow();

    // A touch outside a box closes it. On long screens that includes the space beside the town.
    for (Container* box : {_groupBox, _adventureBox})
        if (began(this) && !began(box)) box->parent()->setVisible(false);
    for (Container* box : {_fatigueInfoBox.get(), _openLv.get()})
        if (began(box->child("_bg"))) box->setVisible(false);

    if (began(_openLvUiBox)) _openLvUiBox->setScale(0.95);
    if (event.touch(_openLvUiBox, TouchPhase::Ended)) _openLvUiBox->setScale(1);
}

void City::dataReceive(int code, const Value& body) { jobs->protocol.dataReceive(code, body); }
void City::refreshData() { jobs->hud.refreshData(); }
Node* City::getUiButton(const std::string& name) { return jobs->guide.getUiButton(name); }
void City::guideTouched(const MyButton& button, const Touch& touch) { jobs->guide.uiButtonDo(&touch, button.name()); }
