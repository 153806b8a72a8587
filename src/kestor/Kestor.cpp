/*
 * Gives the rest of the program one object to call. Server messages, story requests and the start
 * of the game go on to the jobs, while dialogs, short notices and the touch state are dealt with
 * here. The start waits until this object is on the stage. Work on the game's render tree goes
 * through root(), and is skipped while that is null.
 */
#include "kestor/Kestor.h"

#include "data/Common.h"
#include "kestor/Jobs.h"
#include "kit/AlertMessage.h"
#include "native/NativeConfirm.h"
#include "platform/base/Log.h"
#include "platform/display/Screen.h"
#include "stage/GpuStage.h"
#include "stage/ItemMovie.h"
#include "stage/MainRender.h"

using namespace kestor;

Kestor::Kestor() : jobs(new Jobs{*this})
{
    once(this, "addedToStage", this, [this] { jobs->lifecycle.start(); });
}

// Defined here because unique_ptr needs the complete Jobs to delete it, and the header only
// declares that type.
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
    // Reads the flag through isActivate(), so the flag must be set first. An open native dialog
    // still keeps touches off.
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
    // However many damaged files are reported, only the first report opens the dialog.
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
    if (text.empty() || !root()) return;
    auto message = make<AlertMessage>(text);
    root()->notices->enter(message, Common::screenHeight / 2 - 50);
    root()->notices->clock.add(message);
}

void Kestor::makeItemMovie()
{
    if (!Common::itemMovie && root()) Common::itemMovie = make<ItemMovie>();
}

void Kestor::showCarToon(const std::string& text)
{
    // "a|b" plays story a with music b; "a" alone passes an empty music name.
    auto parts = split(text, "|");
    jobs->natives.startStory(parts[0], {}, parts.size() > 1 ? parts[1] : "");
}

void Kestor::connetSuccess() { jobs->pulse.connetSuccess(); }
void Kestor::dataReceive(int code, const Value& body) { jobs->messages.dataReceive(code, body); }
