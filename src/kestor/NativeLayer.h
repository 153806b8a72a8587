#pragma once

#include "platform/display/Image.h"

class BusyClip;
class Kestor;

namespace kestor
{

/// What the controller shows over the game: the start picture, the busy spinner, cut-scenes.
class NativeLayer
{
public:
    explicit NativeLayer(Kestor& main) : _main(main) {}

    void showStartPicture();
    void removeBg();
    void addLoading();
    void removeLoading();
    void showWaiting(bool isWaiting); ///< only the spinner; the player can go on
    void addBeneathSpinner(Node* screen);
    void startStory(const std::string& storyName, std::function<void()> callBack, const std::string& musicName);
    void endStory();

private:
    void showSpinner();

    Kestor& _main;
    Ref<Image> _bg;
    ForwardRef<BusyClip> _loading;
    bool _isLoading = false, _isWaiting = false;
    Ref<Quad> _loadBg; ///< dims the game while the spinner shows
    Ref<Node> _story;
};

} // namespace kestor
