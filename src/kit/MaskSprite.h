#pragma once

#include "platform/display/Image.h"

class Timer;

/// A countdown picture: its mask is cut away from the top, a piece each second.
class MaskSprite : public Container
{
public:
    using Call = std::function<void(MaskSprite*)>;
    /// Pictures of the common atlas; "" = no background. Under one second counts as one.
    MaskSprite(const std::string& background, const std::string& mask, double seconds, bool disposeAtEnd = false,
               Call callBack = {});

    /// Starts, or starts again from the beginning.
    void timedown();
    void hold(bool isHeld); ///< its time stands still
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
