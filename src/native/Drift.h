#pragma once

#include "platform/display/Container.h"

/// What the wind carries over a Backdrop. Takes no touches.
class Drift : public Container
{
public:
    enum Kind { Clouds, Petals };
    explicit Drift(Kind kind);
    Rect localBounds() const override; ///< the design's, wherever its pieces are

    std::function<void(double time)> also; ///< moves at the same times

private:
    void blow(double seconds);
    void place();

    const Kind _kind;
    double _time = 0, _rest = 0;
    bool _hasMoved = true;
};
