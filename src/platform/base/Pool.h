#pragma once

#include "platform/base/Object.h"

#include <vector>

/// Idle objects of one class, kept for the whole run and used again, the last returned first.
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
    /// Once for each take(); the object is reset at once and not used by its old owner any more.
    static void give(T* object)
    {
        object->reset();
        _idle.push_back(object);
    }

private:
    inline static std::vector<Ref<T>> _idle;
};
