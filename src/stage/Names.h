#pragma once

#include "platform/display/Container.h"
#include "platform/time/FrameClock.h"

class Hero;

/// The names in the town, drawn above all actors. They don't cover each other or lie half under a button: the less
/// important one moves up by a line, or fades out if there is no room.
class Names : public Node, public Animated
{
public:
    explicit Names(Container* actors) : _actors(actors) { setTouchable(false); }
    Rect localBounds() const override { return {}; }
    void advance(double seconds) override;

protected:
    void draw(Painter& painter) override;

private:
    std::vector<Hero*> shown() const;
    void arrange(std::vector<Hero*> heroes) const;

    Container* _actors;
    double _wait = 0;
};
