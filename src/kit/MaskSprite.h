#pragma once

#include "platform/display/Image.h"

class Timer;

/// A countdown icon. A bit more of its mask is cut away from the top every second.
class MaskSprite : public Container
{
public:
    using Call = std::function<void(MaskSprite*)>;
    /// Both names are pictures of the common atlas; "" = no background. Less than one second counts as one.
    MaskSprite(const std::string& background, const std::string& mask, double seconds, bool disposeAtEnd = false,
               Call callBack = {});

    /// Starts, or restarts from the beginning.
    void timedown();
    void hold(bool isHeld); ///< pauses the countdown
    int secondsLeft() const;
    int count() const { return _count; }
    void setCount(int count);

private:
    void tick();
    void end();

    Ref<Image> _mask;
    Ref<Timer> _timer;
    Call _callBack;
    int _count = 0;
    bool _disposeAtEnd;
};
