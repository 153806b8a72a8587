#pragma once

#include "platform/time/Timer.h"
#include "platform/ui/List.h"

#include <deque>

/// Adds rows to a list one after the other, so that the player sees each of them arrive.
class RowFeed
{
public:
    /// Empties the list, then adds a row at each `pace`. Rows left from an earlier call come first.
    void start(List* list, const Value& rows, Ms pace);

private:
    void next(List* list);

    std::deque<Value> _rows;
    Delayed _tick;
};
