#pragma once

#include "platform/base/Object.h"

#include <vector>

/// Keeps unused objects of one class for the whole run and hands them out again, the last returned one first.
template <class T> class Pool
{
public:
    static Ref<T> take()
    {
        if (_idle.empty()) return make<T>();
        Ref<T> last = std::move(_idle.back());
        _idle.pop_back();
        return last;
    }
    /// Gives an object back and resets it. Call this once for each take(), and don't use the object afterwards.
    static void give(T* object)
    {
        object->reset();
        _idle.push_back(object);
    }

private:
    inline static std::vector<Ref<T>> _idle;
};
