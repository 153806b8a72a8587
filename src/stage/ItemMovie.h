#pragma once

#include "platform/display/Container.h"
#include "platform/time/FrameClock.h"

#include <deque>

/// What the player gains, one line for each item; they come one after the other.
class ItemMovie : public Object, public Animated
{
public:
    ItemMovie();
    void addItem(const std::string& pic, const std::string& name, int num, int sortId);
    void advance(double seconds) override;

private:
    std::deque<Ref<Container>> _waiting;
    double _since = 0; ///< the last line
};
