#pragma once

#include "kit/BaseUI.h"
#include "platform/time/Timer.h"

/// How many the player wants: a field, plus and minus that go on while they are held. The buttons need no `fun` in the
/// layout.
class CountPicker
{
public:
    struct Parts {
        TextInput* field = nullptr;
        Node *plus = nullptr, *minus = nullptr;
        bool isFree = false; ///< whatever is typed stays, also nothing
    };
    /// `changed` comes at each change and writes the total.
    void start(BaseUI* window, const Parts& parts, std::function<void(int count)> changed = {});
    /// Begins anew; whatever is typed stays within the limits.
    void reset(int most, int least = 1);
    void add(int step) { set(int64_t(_count) + step); }
    int count() const { return _count; }

private:
    void set(int64_t count);
    void typed();
    void hold(Node* button, int step);

    Ref<TextInput> _field;
    std::function<void(int)> _changed;
    Delayed _held;
    bool _isFree = false;
    int _count = 1, _least = 1, _most = 99;
};
