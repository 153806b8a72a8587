#pragma once

#include "platform/event/Event.h"

/// Moves with the frames while it is on a frame clock.
class Animated
{
public:
    virtual ~Animated() = default;
    virtual void advance(double seconds) = 0;
};

/// Advances what was added, in order of adding, whether it is shown or not; keeps it alive until it is removed.
class FrameClock
{
public:
    template <class T> void add(T* thing) { add(static_cast<Object*>(thing), static_cast<Animated*>(thing)); }
    template <class T> void add(const Ref<T>& thing) { add(thing.get()); }
    void remove(const Animated* thing);
    bool contains(const Animated* thing) const;
    void clear();

    /// What comes during a pass starts with the next one; what has gone is not called any more.
    void advance(double seconds);

private:
    struct Entry {
        Ref<Object> object;
        Animated* thing;
    };
    void add(Object* object, Animated* thing);

    std::vector<Entry> _entries;
    bool _advancing = false, _gaps = false;
};

/// The clocks of the two roots: emptying the game's leaves the native screens alone.
FrameClock& gameClock();
FrameClock& nativeClock();
