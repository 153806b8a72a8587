#include "city/City.h"

#include "city/Actors.h"
#include "city/AutoWalk.h"
#include "city/ButtonBar.h"
#include "city/EquipBox.h"
#include "city/GuideHooks.h"
#include "city/Handover.h"
#include "city/HudState.h"
#include "city/Meeting.h"
#include "city/Movement.h"
#include "city/OnlineGift.h"
#include "city/Protocol.h"
#include "city/StoryPlayer.h"
#include "city/Streets.h"
#include "city/TalkTip.h"
#include "city/TaskList.h"
#include "data/Common.h"
#include "data/Identifiers.h"
#include "kestor/Kestor.h"
#include "kit/assets/EffectTexture.h"
#include "stage/actors/Hero.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "stage/RoleRender.h"
#include "windows/goods/Vip.h"
#include "windows/social/Chat.h"

using namespace city;

static WindowMaker maker({.layout = "City", .slot = &Common::cityWin, .codes = {10600, 10699}, .showsBalances = true},
                         [](const Value&) { return make<City>(); });

City::City()
    : CityClass(false), _actors(new Actors(*this)), _autoWalk(new AutoWalk(*this)), _bar(new ButtonBar(*this)),
      _equips(new EquipBox(*this)), _gift(new OnlineGift(*this)), _guide(new GuideHooks(*this)),
      _handover(new Handover(*this)), _hud(new HudState(*this)), _meeting(new Meeting(*this)),
      _movement(new Movement(*this)), _protocol(new Protocol(*this)), _story(new StoryPlayer(*this)),
      _streets(new Streets(*this)), _tasks(new TaskList(*this))
{
}

City::~City() = default;

void City::initialize()
{
    listen(this, TouchEvent::kType, this, &City::touchEvent);
    Common::gpuStage->roleRender->_resTextureContainer["citynpc"] = _bigTexture;
    _hud->initRedDot();
    _hud->changeRedDot();
    _bar->initHud();
    if (Chat::hasNews()) showChatNum();
    _isinitOpenCity = true;
    _protocol->startReports();
    _tasks->start();
    refreshData();
    initButtonBox();
    refreshAchieveData();
    checkDownloadButton();
    loadOnlineGift();
    initTextureData();
    _handover->openWinFromBattle();
    _hud->initAutomaticBt();
}

void City::initTextureData()
{
    EffectQueqeIno::load(this, {"fingerclick"}, [this] {
        _tasks->initFinger();
        _protocol->sendGetTaskList();
        _streets->loadResource();
        refreshPH();
        _isinitComplete = true;
    });
}

void City::closeWin()
{
    if (isReady()) {
        _handover->clear();
        _handover->onlyClearCityTexture();
    }
    stop();
    CityClass::closeWin();
}

/// Nothing goes on by itself any more.
void City::stop()
{
    _tasks->stop();
    _movement->stop();
    _protocol->stopReports();
    _gift->stop();
}

void City::ignoreTouches() { unlisten(this, TouchEvent::kType, this); }

void City::touchEvent(TouchEvent& event)
{
    if (!_myHero || Common::gameMain->_mask) return;
    auto began = [&](const Node* node) { return node && event.touch(node, TouchPhase::Began); };
    if (began(_jumpBt) && Common::newGuideSortId != NewGuideSort::Battle) jumpMap();
    if (began(_vipIcon) && Common::vipLv > 0) openVipWindow();

    // Boxes close at a touch on what lies behind them.
    for (Container* box : {_groupBtBigBox.get(), _groupBt2BigBox.get()})
        if (box && began(box->child("bg"))) box->setVisible(false);
    for (Container* box : {_fatigueInfoBox.get(), _openLv.get()})
        if (began(box->child("_bg"))) box->setVisible(false);

    if (began(_openLvUiBox)) _openLvUiBox->setScale(0.95);
    if (event.touch(_openLvUiBox, TouchPhase::Ended)) _openLvUiBox->setScale(1);
}

void City::dataReceive(int code, const Value& body) { _protocol->dataReceive(code, body); }
void City::refreshData() { _hud->refreshData(); }
Node* City::getUiButton(const std::string& name) { return _guide->getUiButton(name); }
void City::worldJump(int cityLayoutId) { _streets->worldJump(cityLayoutId); }
void City::clearAllRole(bool releaseLooks) { _streets->clearAllRole(releaseLooks); }
bool City::deleteHero(Hero* hero) { return _actors->deleteHero(hero); }
void City::hideOtherHero() { _actors->hideOtherHero(); }
void City::changeHeroWait() { _actors->changeHeroWait(); }
void City::sendGetRoleAgain() { _actors->sendGetRoleAgain(); }
void City::jumpMap() { _movement->jumpMap(); }
void City::stopGather() { _meeting->stopGather(); }
void City::storyTimerStart(int ms) { _story->storyTimerStart(ms); }
void City::sendExitRaid() { _protocol->sendExitRaid(); }
void City::readyCloseWin() { _handover->readyCloseWin(); }
void City::onlyClearCityTexture() { _handover->onlyClearCityTexture(); }
void City::finallyClear() { _handover->finallyClear(); }
void City::openBattle(int streetId) { _handover->openBattle(streetId); }
void City::openParkour(int chapterId) { _handover->openParkour(chapterId); }
void City::sendGoFightByStory(int storyUserTaskId, int storyNowStep)
{
    _handover->sendGoFightByStory(storyUserTaskId, storyNowStep);
}
void City::sendGoFightByNew(int battleId) { _handover->sendGoFightByNew(battleId); }
void City::sendGoFightByGuild(int battleType, int battleId) { _handover->sendGoFightByGuild(battleType, battleId); }
void City::clickTask(const Value& task) { _tasks->clickTask(task); }
void City::chooseTaskByNew() { _tasks->chooseTaskByNew(); }
void City::chooseTaskByOther() { _tasks->chooseTaskByOther(); }
void City::refreshPH() { _hud->refreshPH(); }
void City::refreshPHInfo() { _hud->refreshPHInfo(); }
void City::refreshNowSp() { _hud->refreshNowSp(); }
void City::refreshAchieveData() { _hud->refreshAchieveData(); }
void City::refreshShowMail() { _hud->refreshShowMail(); }
void City::refreshActivityStatus() { _hud->refreshActivityStatus(); }
void City::refreshSkillBt() { _hud->refreshSkillBt(); }
void City::refreshDaily(bool flag) { _hud->refreshDaily(flag); }
void City::changeRedDot() { _hud->changeRedDot(); }
void City::showChatNum() { _hud->showChatNum(); }
void City::hideChatNum() { _hud->hideChatNum(); }
void City::checkDownloadButton() { _hud->checkDownloadButton(); }
void City::changeOpenLvBtn() { _hud->changeOpenLvBtn(); }
void City::showEquipPick(const Value& equips) { _equips->showEquipPick(equips); }
void City::chapterExplain() { _hud->chapterExplain(); }
void City::showFinger() { _tasks->showFinger(); }
void City::hideFinger() { _tasks->hideFinger(); }
void City::clearByUi(bool isShow) { _hud->clearByUi(isShow); }
void City::loadOnlineGift() { _gift->loadOnlineGift(); }
bool City::hasOnlineGift() const { return _gift->hasOnlineGift(); }
void City::nextOnlineGift() { _gift->nextOnlineGift(); }
void City::initButtonBox() { _bar->initButtonBox(); }
void City::refreshButtonBox() { _bar->refreshButtonBox(); }
void City::reSetButton() { _bar->reSetButton(); }
void City::removeFirstButton() { _bar->removeFirstButton(); }
void City::removeOffLineButton() { _bar->removeOffLineButton(); }
void City::removeOffLineButtonEff() { _bar->removeOffLineButtonEff(); }
void City::guideTouched(const MyButton& button, const Touch& touch) { _guide->touched(button, touch); }
void City::uiButtonDo(const Touch* touch, const std::string& name) { _guide->uiButtonDo(touch, name); }
Point City::coverBoxPos() const { return _guide->coverBoxPos(); }
void City::taskNew(const Touch* touch) { _guide->taskNew(touch); }
void City::showButton(bool show) { _guide->showButton(show); }
void City::getNew() { _guide->getNew(); }
void City::getNewNoGuide() { _guide->getNewNoGuide(); }
