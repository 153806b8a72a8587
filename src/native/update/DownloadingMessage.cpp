/*
 * Shows either a message or a reward, and below it either the percentage or a hint that files are
 * being unpacked. showReward() switches the first pair, showUnPackageTip() and hideUnPackageTip()
 * the second. The timer runs only while the hint is shown and animates its dots.
 */
#include "native/update/DownloadingMessage.h"

#include "native/update/NativeDownload.h"

constexpr unsigned kInk = 0x3A1C02;

DownloadingMessage::DownloadingMessage()
    : _number(make<Image>()), _rewardTip(nativePicture(NativeDownload::RESOURCE_ID, "tipfont1")), _sum(make<Image>()),
      _timer(make<Timer>(500ms))
{
    auto box = nativePicture(NativeDownload::RESOURCE_ID, "downframeBg");
    _width = box->width();
    _number->setY(240);
    _rewardTip->move(middle(_width, _rewardTip->width()), 180);
    _sum->move(382, 192);
    _message = nativeText("", middle(_width, 388), 190, 388, {.size = 24, .color = kInk});
    _unPackageTip = nativeText("", middle(_width, 290), 240, 290, {.size = 20, .color = kInk});
    add(box);
    add(_number);
    add(_rewardTip);
    add(_sum);
    add(_message);
    add(_unPackageTip);
    hideUnPackageTip();
    listen(_timer.get(), "timer", this, &DownloadingMessage::tick);
}

void DownloadingMessage::setProgressNumber(double share)
{
    hideUnPackageTip();
    // Cuts off the fraction: 0.999 still reads 99%, so 100% appears only when the share is
    // complete.
    int percent = int(share * 100);
    // Skips rebuilding the picture when the number is unchanged. The initial -1 makes sure that 0%
    // is drawn too.
    if (std::exchange(_percent, percent) == percent) return;
    nativeNumber(_number, NativeDownload::RESOURCE_ID, "downfont", std::to_string(percent) + "%");
    _number->setX(middle(_width, _number->width()));
}

void DownloadingMessage::setMessageText(const std::string& text)
{
    _message->setText(text);
    showReward(false);
}

void DownloadingMessage::setPhaseRewardsMoney(int money)
{
    nativeNumber(_sum, NativeDownload::RESOURCE_ID, "jingshifont", std::to_string(money));
    showReward(money > 0);
}

void DownloadingMessage::showReward(bool shown)
{
    _rewardTip->setVisible(shown);
    _sum->setVisible(shown);
    _message->setVisible(!shown);
}

void DownloadingMessage::showUnPackageTip()
{
    // Repeated calls during unpacking must not restart the animation.
    if (_timer->running()) return;
    _unPackageTip->setVisible(true);
    _number->setVisible(false);
    _timer->reset();
    _timer->start();
}

void DownloadingMessage::hideUnPackageTip()
{
    _timer->stop();
    _unPackageTip->setVisible(false);
    _number->setVisible(true);
}

void DownloadingMessage::tick()
{
    std::string text = "正在解压安装包，请稍后";
    // Counts 1, 2 and 3 give two, three and one dots, and so on in a circle.
    for (int dots = _timer->count() % 3 + 1; dots > 0; --dots) text += "·";
    _unPackageTip->setText(text);
}
