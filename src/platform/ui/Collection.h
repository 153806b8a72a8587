#pragma once

#include "platform/event/Event.h"

/// The records that a list shows. It uses the given Value itself, not a copy.
/// Events: "add", "remove", "replace", "update" (data: index), "change" (all records).
class Collection : public Dispatcher
{
public:
    explicit Collection(Value list = {}) : _list(list.isList() ? std::move(list) : Value::list()) {}
    const Value& list() const { return _list; }
    int size() const { return _list.size(); }
    Value operator[](int index) const { return _list[index]; }
    int indexOf(const Value& item) const { return _list.indexOf(item); }
    void add(Value item) { insert(size(), std::move(item)); }
    void insert(int index, Value item);
    void removeAt(int index);
    void remove(const Value& item) { removeAt(indexOf(item)); }
    void replace(int index, Value item);
    void sort(const std::function<bool(const Value&, const Value&)>& less);
    void update(int index); ///< redraw the row although the record is the same
    void updateAll();

private:
    Value _list;
};

/// The index of the record whose `key` has the value `id`; -1 if there is none.
int findRow(const Value& rows, const char* key, const Value& id);
