#pragma once

#include "platform/time/Timer.h"
#include "platform/ui/List.h"

#include <deque>

/// Brings rows into a list one after the other, so that each is seen to arrive.
class RowFeed
{
public:
    /// Empties the list; rows that still wait come first.
    void start(List* list, const Value& rows, Ms pace);

private:
    void next(List* list);

    std::deque<Value> _rows;
    Delayed _tick;
};
