#pragma once

#include "platform/display/Image.h"
#include "platform/text/TextNode.h"
#include "platform/time/Timer.h"

/// The bar under a tip while the game loads, or with the updater's messages.
/// Event: "complete" when the run that start() began has filled it.
class LoginProgressBar : public Container
{
public:
    LoginProgressBar();
    /// Fills the bar from where it stands, under one of the tips.
    void start();
    void setProgress(double rate);
    void setTip(const std::string& tip) { _tip->setText(tip); }

private:
    void tick();

    Ref<Image> _bar;
    Ref<TextNode> _tip, _percent;
    Ref<Timer> _timer;
    double _progress = 0; ///< the width that shows
};
