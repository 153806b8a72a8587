/*
 * Draws a rate as a bar with a percentage. The rate is either set from outside or, after start(),
 * raised by a timer until the bar is full.
 */
#include "native/login/LoginProgressBar.h"

#include "data/Format.h"
#include "native/login/NativeLogin.h"
#include "platform/base/Numbers.h"

constexpr double kBarWidth = 580, kBarStep = 10;

LoginProgressBar::LoginProgressBar() : _bar(nativePicture(NativeLogin::RESOURCE_ID, "tiao")), _timer(make<Timer>(20ms))
{
    auto frame = nativePicture(NativeLogin::RESOURCE_ID, "jindutiao");
    double width = frame->width();
    _bar->move(12, 45);
    _tip = nativeText("", middle(width, 520), 8, 520, {.size = 18, .color = 0x000000});
    _percent = nativeText("", middle(width, 200), 40, 200, {.size = 18});
    _percent->setOutline(1);
    add(frame);
    add(_bar);
    add(_tip);
    add(_percent);
    setProgress(0);
    listen(_timer.get(), "timer", this, &LoginProgressBar::tick);
}

void LoginProgressBar::start()
{
    auto tips = split(selectLanguage("LoginInfo"), "&");
    setTip(tips[size_t(chance() * double(tips.size()))]);
    _timer->start();
}

void LoginProgressBar::setProgress(double rate)
{
    // Keeps the rate unclamped, because tick() waits for a value above the full width; only the
    // display is limited to 0 to 100%.
    _progress = kBarWidth * rate;
    double shown = std::clamp(rate, 0.0, 1.0);
    _percent->setText(std::to_string(int(shown * 100)) + "%");
    _bar->show({0, 0, kBarWidth * shown, 14});
}

void LoginProgressBar::tick()
{
    // Each tick adds 10 of 580, so an empty bar takes about 1.2 seconds at 20 ms a tick.
    setProgress((_progress + kBarStep) / kBarWidth);
    if (_progress <= kBarWidth) return;
    _timer->stop();
    dispatch("complete");
}
