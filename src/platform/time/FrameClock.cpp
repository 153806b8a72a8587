/*
 * Calls its entries in each frame while they may add, remove or clear entries themselves. During a
 * pass, removal only empties an entry, so that the indices stay valid; the gaps are erased when
 * the pass ends.
 */
#include "platform/time/FrameClock.h"

#include "platform/base/Log.h"

#include <algorithm>

void FrameClock::add(Object* object, Animated* thing)
{
    if (object && !object->disposed() && !contains(thing)) _entries.push_back({object, thing});
}

void FrameClock::remove(const Animated* thing)
{
    auto entry = std::ranges::find(_entries, thing, &Entry::thing);
    if (entry == _entries.end()) return;
    Ref<Object> gone = std::move(entry->object); // released last: its destructor may remove other entries
    // From here contains() is false, so the thing can be added again even during the same pass.
    entry->thing = nullptr;
    if (_advancing)
        _gaps = true;
    else
        _entries.erase(entry);
}

bool FrameClock::contains(const Animated* thing) const
{
    return std::ranges::find(_entries, thing, &Entry::thing) != _entries.end();
}

void FrameClock::clear()
{
    // Holds the objects until the list is consistent again, since their destructors may call this
    // clock.
    std::vector<Ref<Object>> gone;
    for (Entry& entry : _entries) {
        gone.push_back(std::move(entry.object));
        entry.thing = nullptr;
    }
    if (_advancing)
        _gaps = true;
    else
        _entries.clear();
}

void FrameClock::advance(double seconds)
{
    _advancing = true;
    // Goes by index, because an add() during the pass may reallocate the vector.
    for (size_t i = 0, end = _entries.size(); i < end; ++i) {
        if (!_entries[i].thing) continue;
        // Keeps the object alive if its own advance() removes it.
        Ref<Object> keep = _entries[i].object;
        Animated* thing = _entries[i].thing;
        if (keep->disposed())
            remove(thing);
        else
            guarded([&] { thing->advance(seconds); });
    }
    _advancing = false;
    if (std::exchange(_gaps, false)) std::erase_if(_entries, [](const Entry& entry) { return !entry.thing; });
}

FrameClock& gameClock()
{
    static auto* clock = new FrameClock;
    return *clock;
}

FrameClock& nativeClock()
{
    static auto* clock = new FrameClock;
    return *clock;
}
