/*
 * Plays queued messages one at a time. A message stays at the front of _queue until it has faded
 * out, so a queue that isn't empty means that the display is running and appendTip() only has to
 * add to it.
 */
#include "windows/adventure/maze/MessageCenterTip.h"

#include "kit/BaseUI.h"

constexpr double kFade = 0.5;

MessageCenterTip::MessageCenterTip(const BaseUI* window)
    : _text(make<Label>(std::string(), TextFormat{.size = 20, .align = Align::Center}))
{
    auto ground = make<Image>(window->selectResByName("mazeInfoBg"));
    _text->setWidth(ground->width());
    _text->setY((ground->height() - 26) / 2);
    add(ground);
    add(_text);
    setTouchable(false);
    setVisible(false);
}

void MessageCenterTip::appendTip(const std::string& message, double delay)
{
    _queue.push_back({message, delay});
    if (_queue.size() > 1) return;
    // The plate may still be fading out; that tween's end would hide the new message.
    Tween::stopAll(this);
    setVisible(true);
    setAlpha(0);
    tween(this, kFade)->to(Prop::alpha, 1);
    showNext();
}

void MessageCenterTip::showNext()
{
    if (_queue.empty()) {
        tween(this, kFade)->to(Prop::alpha, 0)->onComplete([this] { setVisible(false); });
        return;
    }
    _text->setText(_queue.front().message);
    _text->setAlpha(0);
    auto leave = make<Tween>(_text, kFade);
    // With a delay of 1, a message takes 0.5 + 1 + 0.5 = 2 seconds.
    leave->delay(_queue.front().delay)->to(Prop::alpha, 0)->onComplete([this] {
        _queue.pop_front();
        showNext();
    });
    tween(_text, kFade)->to(Prop::alpha, 1)->next(leave);
}
