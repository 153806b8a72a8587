#include "platform/time/FrameClock.h"

#include "platform/base/Log.h"

void FrameClock::add(Object* object, Animated* thing)
{
    if (object && !object->disposed() && !contains(thing)) _entries.push_back({object, thing});
}

void FrameClock::remove(const Animated* thing)
{
    for (size_t i = 0; i < _entries.size(); ++i) {
        if (_entries[i].thing != thing) continue;
        Ref<Object> gone = std::move(_entries[i].object);
        _entries[i].thing = nullptr;
        _gaps = true;
        if (!_advancing) {
            _entries.erase(_entries.begin() + i);
            _gaps = false;
        }
        return;
    }
}

bool FrameClock::contains(const Animated* thing) const
{
    for (const Entry& entry : _entries)
        if (entry.thing == thing) return thing;
    return false;
}

void FrameClock::clear()
{
    std::vector<Ref<Object>> gone;
    for (Entry& entry : _entries) {
        gone.push_back(std::move(entry.object));
        entry.thing = nullptr;
    }
    _gaps = true;
    if (!_advancing) _entries.clear();
}

void FrameClock::advance(double seconds)
{
    _advancing = true;
    for (size_t i = 0, end = _entries.size(); i < end; ++i) {
        if (!_entries[i].thing) continue;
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
