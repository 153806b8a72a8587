/*
 * Queues the rows, then moves one to the list at each tick and scrolls down to it.
 */
#include "windows/adventure/RowFeed.h"

void RowFeed::start(List* list, const Value& rows, Ms pace)
{
    list->setItems(Value::list());
    for (const Value& row : rows) _rows.push_back(row);
    cancel(_tick);
    if (!_rows.empty()) _tick = every(list, pace, [this, list] { next(list); });
}

void RowFeed::next(List* list)
{
    constexpr double kScroll = 0.3;
    list->collection()->add(_rows.front());
    _rows.pop_front();
    // Without this, the next tick would call front() on an empty deque.
    if (_rows.empty()) cancel(_tick);
    list->validate();
    list->scrollTo(0, list->maxScrollY(), kScroll);
}
