#pragma once

#include "platform/display/Container.h"

/// What the wind carries over a Backdrop. Takes no touches.
class Drift : public Container
{
public:
    enum Kind { Clouds, Petals };
    explicit Drift(Kind kind);
    Rect localBounds() const override; ///< the design's, wherever its pieces are

private:
    void blow(double seconds);

    const Kind _kind;
    double _time = 0;
};
