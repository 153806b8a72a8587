#pragma once

#include "kit/BaseUI.h"
#include "platform/time/Timer.h"

/// Lets the player choose a number with a text field and with plus and minus buttons, which repeat while held. The
/// buttons need no `fun` in the layout.
class CountPicker
{
public:
    struct Parts {
        TextInput* field = nullptr;
        Node *plus = nullptr, *minus = nullptr;
        bool isFree = false; ///< accepts any input, even none
    };
    /// `changed` is called after each change; use it to show the total.
    void start(BaseUI* window, const Parts& parts, std::function<void(int count)> changed = {});
    /// Resets the number to `least` and sets the limits.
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
    bool _isRaised = false; ///< the field shows the least number, since the player typed less
    int _count = 1, _least = 1, _most = 99;
};
