#pragma once

#include "platform/display/Container.h"
#include "platform/time/FrameClock.h"

class Hero;

/// The names of the town, drawn over everybody: none lies on another or half under a button. Who matters less gives
/// way, up to the next line; where there is no room at all his name fades.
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
