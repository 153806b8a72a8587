/*
 * Changes the list first and then dispatches the event, so listeners already see the new state.
 * Records changed directly in the list cause no event until update() is called.
 */
#include "platform/ui/Collection.h"

#include <algorithm>

void Collection::insert(int index, Value item)
{
    // The event carries the clamped index, which is where the record really went.
    index = std::clamp(index, 0, size());
    _list.insert(index, std::move(item));
    dispatch("add", index);
}

void Collection::removeAt(int index)
{
    if (index < 0 || index >= size()) return;
    _list.removeAt(index);
    dispatch("remove", index);
}

void Collection::replace(int index, Value item)
{
    if (index < 0 || index >= size()) return;
    _list.set(index, std::move(item));
    dispatch("replace", index);
}

void Collection::sort(const std::function<bool(const Value&, const Value&)>& less)
{
    _list.sort(less);
    dispatch("change");
}

void Collection::update(int index)
{
    if (index >= 0 && index < size()) dispatch("update", index);
}

void Collection::updateAll()
{
    for (int i = 0; i < size(); ++i) update(i);
}

int findRow(const Value& rows, const char* key, const Value& id)
{
    // Of several matching records the first one counts.
    for (int i = 0; i < rows.size(); ++i)
        if (rows[i][key] == id) return i;
    return -1;
}
