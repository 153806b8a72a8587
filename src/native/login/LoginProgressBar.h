#pragma once

#include "platform/display/Image.h"
#include "platform/text/TextNode.h"
#include "platform/time/Timer.h"

/// The progress bar for updates and for loading the game, with a message or tip above it.
/// Event: "complete" when the bar is full after start().
class LoginProgressBar : public Container
{
public:
    LoginProgressBar();
    /// Fills the bar by itself, from its current state on, and shows one of the tips.
    void start();
    void setProgress(double rate);
    void setTip(const std::string& tip) { _tip->setText(tip); }

private:
    void tick();

    Ref<Image> _bar;
    Ref<TextNode> _tip, _percent;
    Ref<Timer> _timer;
    double _progress = 0; ///< the visible width
};
