#pragma once

#include "platform/display/Container.h"
#include "platform/time/FrameClock.h"

#include <deque>

/// Shows what the player gains, one line for each item. The lines rise one after the other, and fade at the top.
class ItemMovie : public Container, public Animated
{
public:
    ItemMovie();
    void addItem(const std::string& pic, const std::string& name, int num, int sortId);
    void advance(double seconds) override;

private:
    void release();

    struct Rising {
        Ref<Container> line;
        double speed;
    };
    std::deque<Ref<Container>> _waiting;
    std::vector<Rising> _rising;
    double _since = 0; ///< seconds since the last release()
};
