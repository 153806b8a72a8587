#pragma once

#include "platform/display/Image.h"
#include "platform/time/FrameClock.h"

/// A short text on a bar; fades away by itself.
class AlertMessage : public Container, public Animated
{
public:
    explicit AlertMessage(const std::string& text); ///< markup
    void advance(double seconds) override;

private:
    double _frames = 0, _counter = 0;
};
