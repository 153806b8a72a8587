#include "kestor/NativeLayer.h"

#include "data/Common.h"
#include "kestor/Kestor.h"
#include "native/BusyClip.h"
#include "native/StoryConfig.h"
#include "native/StoryManager.h"
#include "platform/display/Bitmap.h"
#include "platform/display/Screen.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"

using namespace kestor;

void NativeLayer::showStartPicture()
{
    frameGame();
    auto picture = Bitmap::decodeNow(Files::readPackagedNow("image/embedded/start.png").value_or(""));
    _bg = make<Image>(picture ? picture->texture() : nullptr);
    _main.changeSize(_bg);
    _main.add(_bg);
}

/// Screens of another shape have room beside the game's picture, or above and below it.
void NativeLayer::frameGame()
{
    Rect place = GpuStage::viewPort();
    bool beside = place.x >= 1;
    if (!beside && place.y < 1) return;
    std::string name = beside ? "side" : "edge";
    auto picture = Bitmap::decodeNow(Files::readPackagedNow("image/embedded/" + name + ".png").value_or(""));
    double scale = place.height / Common::screenHeight;
    for (int side : {1, -1}) {
        auto image = make<Image>(picture ? picture->texture() : nullptr);
        beside ? image->setPivotX(image->width()) : image->setPivotY(image->height());
        image->setScaleX(beside ? side * scale : scale);
        image->setScaleY(beside ? scale : side * scale);
        image->move(beside && side < 0 ? place.right() : place.x, !beside && side < 0 ? place.bottom() : place.y);
        image->setTouchable(false);
        _main.add(image);
    }
}

void NativeLayer::removeBg()
{
    if (_bg) std::exchange(_bg, nullptr)->removeFromParent(true);
}

void NativeLayer::addLoading()
{
    if (!_loading) {
        _loading = make<BusyClip>();
        _loading->setName("busy");
        _loading->move(Screen::instance().fullWidth() / 2, Screen::instance().fullHeight() / 2);
        _main.add(_loading);
    }
    _loading->setVisible(true);
    if (MainRender* root = _main.root(); root && !_loadBg) {
        _loadBg = make<Quad>(Common::screenWidth, Common::screenHeight, 0x000000);
        _loadBg->setAlpha(0.5);
        root->add(_loadBg);
    }
    if (_loadBg) _loadBg->setVisible(true);
}

void NativeLayer::removeLoading()
{
    if (_loading) _loading->setVisible(false);
    if (_loadBg) _loadBg->setVisible(false);
}

void NativeLayer::addBeneathSpinner(Node* screen)
{
    _main.addAt(screen, _loading ? _main.indexOf(_loading) : _main.count());
}

void NativeLayer::startStory(const std::string& storyName, std::function<void()> callBack, const std::string& musicName)
{
    StoryConfig config(storyName);
    config.playCompleteCallBack = std::move(callBack);
    config.backgroundMusic = musicName;
    StoryManager& player = StoryManager::storyManager();
    Ref<Node> story = player.getStoryMovie(config); // ends a running one first
    if (!story) return;
    _story = story;
    once(&player, "complete", &_main, [this] {
        if (_story) std::exchange(_story, nullptr)->removeFromParent(true);
    });
    _main.add(_story);
}

void NativeLayer::endStory()
{
    if (_story) StoryManager::storyManager().removeCurrentStory();
}
