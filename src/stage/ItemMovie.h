#pragma once

#include "platform/display/Container.h"

#include <deque>

/// What the player gains, one line for each item; they come one after the other.
class ItemMovie : public Object
{
public:
    ItemMovie();
    void addItem(const std::string& pic, const std::string& name, int num, int sortId);

private:
    void release();

    std::deque<Ref<Container>> _waiting;
};
