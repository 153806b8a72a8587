#pragma once

#include "platform/display/Container.h"
#include "platform/time/FrameClock.h"

/// A soft shadow on the ground under everybody in the actor layer.
class Shadows : public Container, public Animated
{
public:
    explicit Shadows(Container* actors) : _actors(actors) { setTouchable(false); }
    void advance(double seconds) override;

private:
    Container* _actors;
};
