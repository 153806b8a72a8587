#include "kestor/Kestor.h"

#include "data/Common.h"
#include "kestor/Lifecycle.h"
#include "kestor/Messages.h"
#include "kestor/NativeLayer.h"
#include "kestor/Progress.h"
#include "kestor/Pulse.h"
#include "kestor/Scenes.h"
#include "kestor/Session.h"
#include "kestor/Updates.h"
#include "kit/AlertMessage.h"
#include "native/NativeConfirm.h"
#include "platform/base/Log.h"
#include "platform/display/Screen.h"
#include "stage/GpuStage.h"
#include "stage/ItemMovie.h"
#include "stage/MainRender.h"
#include "wire/DataSendPack.h"

using namespace kestor;

Kestor::Kestor()
    : _natives(std::make_unique<NativeLayer>(*this)), _lifecycle(std::make_unique<Lifecycle>(*this)),
      _session(std::make_unique<Session>(*this)), _updates(std::make_unique<Updates>(*this)),
      _pulse(std::make_unique<Pulse>(*this)), _messages(std::make_unique<Messages>(*this)),
      _progress(std::make_unique<Progress>(*this)), _scenes(std::make_unique<Scenes>(*this))
{
    once(this, "addedToStage", this, [this] { _lifecycle->start(); });
}

Kestor::~Kestor() = default;

MainRender* Kestor::root() const
{
    MainRender* root = Common::gpuStage ? Common::gpuStage->mainRender.get() : nullptr;
    return root && root->commonTexturea && root->iconTexturea ? root : nullptr;
}

bool Kestor::isActivate() const { return _isActivate && !NativeConfirm::isAnyOpen(); }

void Kestor::setIsActivate(bool active)
{
    _isActivate = active;
    refreshTouches();
}

void Kestor::refreshTouches()
{
    if (root()) root()->setTouchable(isActivate());
}

void Kestor::changeSize(Node* component)
{
    Rect place = GpuStage::viewPort();
    component->setWidth(place.width);
    component->setHeight(place.height);
    component->move(place.x, place.y);
    component->dispatch("change");
}

NativeConfirm* Kestor::createNativeConfirm(const std::string& title, const std::string& content, unsigned buttonFlag)
{
    auto box = make<NativeConfirm>(title, content, buttonFlag);
    addNativeComonent(box);
    return box;
}

void Kestor::askForReinstall()
{
    if (std::exchange(_isDamaged, true)) return;
    createNativeConfirm("提示", "游戏文件已损坏，请重新安装游戏。", NativeConfirm::ALERT_CONFIRM);
}

void Kestor::addNativeComonent(Container* component)
{
    add(component);
    once(component, "resize", this, [this, component] { changeSize(component); });
}

void Kestor::alertMessage(const std::string& text)
{
    logLine("提示：" + text);
    if (!text.empty() && root()) root()->notices->enter(make<AlertMessage>(text));
}

void Kestor::makeItemMovie()
{
    if (!Common::itemMovie && root()) Common::itemMovie = make<ItemMovie>();
}

void Kestor::showCarToon(const std::string& text)
{
    auto parts = split(text, "|");
    startStory(parts[0], {}, parts.size() > 1 ? parts[1] : "");
}

void Kestor::sendReConnect()
{
    if (!Common::userId) return;
    DataSendPack::SendData(10099, Common::userId, Common::streetId, ",,,,", Common::serverId, _timeRub);
}

void Kestor::addLoading() { _natives->addLoading(); }
void Kestor::removeLoading() { _natives->removeLoading(); }
void Kestor::removeBg() { _natives->removeBg(); }
void Kestor::startStory(const std::string& storyName, Call callBack, const std::string& musicName)
{
    _natives->startStory(storyName, std::move(callBack), musicName);
}
void Kestor::setAiState() { _lifecycle->setAiState(); }
void Kestor::musicEnable(bool enable) { _lifecycle->musicEnable(enable); }
void Kestor::getUserInfo(const Value& info) { _session->getUserInfo(info); }
void Kestor::loadingFinish() { _session->loadingFinish(); }
void Kestor::updatePhase(int newPhase, bool openAlways, bool notAlert)
{
    _updates->updatePhase(newPhase, openAlways, notAlert);
}
void Kestor::backLogin() { _session->backLogin(); }
void Kestor::switchAcount() { _session->switchAcount(); }
void Kestor::connetSuccess()
{
    _session->connected();
    _pulse->connetSuccess();
}
void Kestor::requetStart() { _pulse->requetStart(); }
void Kestor::requetStop() { _pulse->requetStop(); }
void Kestor::dataReceive(int code, const Value& body) { _messages->dataReceive(code, body); }
void Kestor::getItem(const Value& goods) { _messages->getItem(goods); }
void Kestor::refreshPower(int oldPower) { _progress->refreshPower(oldPower); }
void Kestor::openFunctionByLv(const Value& hero) { _progress->openFunctionByLv(hero); }
void Kestor::refreshContorl(const std::string& ids) { _progress->refreshContorl(ids); }
void Kestor::openCity() { _scenes->openCity(); }
void Kestor::openBattle(const Fight& fight) { _scenes->openBattle(fight); }
void Kestor::openParkour(int chapterId) { _scenes->openParkour(chapterId); }
void Kestor::changeWinMovie(bool isLoading) { _scenes->changeWinMovie(isLoading); }
void Kestor::removeWinMovie() { _scenes->removeWinMovie(); }
void Kestor::addTowerMovie() { _scenes->addTowerMovie(); }
