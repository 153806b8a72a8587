#pragma once

#include "platform/display/Image.h"
#include "platform/time/Timer.h"

#include <deque>

/// What the player gains, one line for each item; they leave one after the other and rise.
class ItemMovie : public Container
{
public:
    ItemMovie();
    void addItem(const std::string& pic, const std::string& name, int num, int sortId);

private:
    struct Moving {
        Ref<Container> notice;
        double speed = 15;
    };
    void release();
    void rise(Event& event);

    std::deque<Ref<Container>> _waiting;
    std::vector<Moving> _moving;
};
