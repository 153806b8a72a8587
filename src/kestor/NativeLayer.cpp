/*
 * Manages what the native display list shows around the game: the start picture, the busy spinner,
 * screens and stories. The shade that goes with the spinner lives in the game's render tree
 * instead, so it is made only once that exists. Spinner and shade are created on first need and
 * afterwards just shown or hidden, while the start picture and a story are removed for good.
 */
#include "kestor/NativeLayer.h"

#include "data/Game.h"
#include "kestor/Kestor.h"
#include "native/BusyClip.h"
#include "native/NativeScreen.h"
#include "native/StoryConfig.h"
#include "native/StoryManager.h"
#include "platform/display/Bitmap.h"
#include "platform/display/Screen.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"

using namespace kestor;

void NativeLayer::showStartPicture()
{
    // A missing file becomes empty data, and a picture that can't be decoded leaves the backdrop
    // without a texture.
    auto picture = Bitmap::decodeNow(Files::readPackagedNow("image/embedded/start.png").value_or(""));
    _bg = make<Backdrop>(picture ? picture->texture() : nullptr);
    _main.changeSize(_bg);
    _main.add(_bg);
}

void NativeLayer::removeBg()
{
    if (_bg) std::exchange(_bg, nullptr)->removeFromParent(true);
}

void NativeLayer::showSpinner()
{
    // Loading and waiting are separate reasons: if removeLoading() comes while a wait goes on, the
    // spinner stays.
    bool isShown = _isLoading || _isWaiting;
    if (isShown && !_loading) {
        _loading = make<BusyClip>();
        _loading->setName("busy");
        _loading->move(Screen::instance().fullWidth() / 2, Screen::instance().fullHeight() / 2);
        _main.add(_loading);
    }
    if (_loading) _loading->setVisible(isShown);
}

void NativeLayer::showWaiting(bool isWaiting)
{
    if (std::exchange(_isWaiting, isWaiting) != isWaiting) showSpinner();
}

void NativeLayer::addLoading()
{
    _isLoading = true;
    showSpinner();
    if (MainRender* root = _main.root(); root && !_loadBg) {
        _loadBg = make<Wide<Quad>>(Common::screenWidth, Common::screenHeight, 0x000000);
        _loadBg->setAlpha(0.5);
        root->add(_loadBg);
    }
    if (_loadBg) _loadBg->setVisible(true);
}

void NativeLayer::removeLoading()
{
    _isLoading = false;
    showSpinner();
    if (_loadBg) _loadBg->setVisible(false);
}

void NativeLayer::addBeneathSpinner(Node* screen)
{
    // The spinner's index puts the screen directly below it; without a spinner the screen goes on
    // top.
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
    // Registered after getStoryMovie(), so that the end of the former story isn't taken for the
    // end of this one.
    once(&player, "complete", &_main, [this] {
        if (_story) std::exchange(_story, nullptr)->removeFromParent(true);
    });
    _main.add(_story);
}

void NativeLayer::endStory()
{
    if (_story) StoryManager::storyManager().removeCurrentStory();
}
