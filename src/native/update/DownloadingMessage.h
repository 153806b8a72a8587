#pragma once

#include "platform/display/Image.h"
#include "platform/text/TextNode.h"
#include "platform/time/Timer.h"

/// The box above the progress bar: what is being downloaded, its reward, and the progress.
class DownloadingMessage : public Container
{
public:
    DownloadingMessage();
    void setProgressNumber(double share);
    void setMessageText(const std::string& text);
    void setPhaseRewardsMoney(int money);
    void showUnPackageTip();
    void hideUnPackageTip();

private:
    void showReward(bool shown);
    void tick();

    double _width;
    int _percent = -1;
    Ref<Image> _number, _rewardTip, _sum;
    Ref<TextNode> _message, _unPackageTip;
    Ref<Timer> _timer;
};
