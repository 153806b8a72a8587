#pragma once

#include "platform/event/Event.h"

/// Something that a frame clock advances in every frame.
class Animated
{
public:
    virtual ~Animated() = default;
    virtual void advance(double seconds) = 0;
};

/// Advances its entries in the order in which they were added, visible or not, and keeps them alive until they are
/// removed.
class FrameClock
{
public:
    template <class T> void add(T* thing) { add(static_cast<Object*>(thing), static_cast<Animated*>(thing)); }
    template <class T> void add(const Ref<T>& thing) { add(thing.get()); }
    void remove(const Animated* thing);
    bool contains(const Animated* thing) const;
    void clear();

    /// Entries added during this call start with the next one; removed entries aren't called any more.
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

/// The clocks of the game and of the native screens above it. Clearing the game's clock doesn't affect the other.
FrameClock& gameClock();
FrameClock& nativeClock();
