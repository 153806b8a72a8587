/*
 * Keeps one number in step with a text field and two buttons. Typing goes through typed(), the
 * buttons through add(), and both end in set(), which clamps, rewrites the field and reports the
 * result. Free input is the exception: typed() then stores the number itself and leaves the text
 * alone.
 */
#include "kit/CountPicker.h"

#include <algorithm>
#include <climits>

constexpr Ms kWait = 200ms, kRepeat = 40ms;

// The listeners hold a bare `this`, so the picker must stay in place as long as the window and the
// buttons can send events. Each part may be null.
void CountPicker::start(BaseUI* window, const Parts& parts, std::function<void(int count)> changed)
{
    _field = parts.field;
    _isFree = parts.isFree;
    _changed = std::move(changed);
    if (_field) {
        _field->setRestrict("0-9");
        _field->setFormat({.align = Align::Center});
        listen(_field.get(), "change", window, [this] { typed(); });
        listen(_field.get(), "focusIn", window, [this] { // he types a new number
            _field->setText("");
            _isRaised = false;
        });
        // Shows the stored number again: "007" typed into a free field becomes "7".
        listen(_field.get(), "focusOut", window, [this] { _field->setText(std::to_string(_count)); });
    }
    if (parts.plus) hold(parts.plus, 1);
    if (parts.minus) hold(parts.minus, -1);
}

void CountPicker::reset(int most, int least)
{
    // std::clamp needs ordered limits; reset(0) thus allows exactly 1.
    _most = std::max(most, least);
    _least = least;
    set(least);
}

/// A number that is too small, also none, becomes the least one at once. What the player types after that replaces it.
void CountPicker::typed()
{
    std::string text = _field->text(), least = std::to_string(_least);
    int64_t count = Value(text).toInt64();
    // With a least number of 1, an emptied field shows "1"; typing 2 makes "12", which is read as
    // 2. An added 0 is not split off, so "10" stays 10.
    if (_isRaised && text.starts_with(least))
        if (int64_t added = Value(text.substr(least.size())).toInt64()) count = added;
    _isRaised = !_isFree && count < _least;
    if (!_isFree) return set(count);
    _count = int(std::clamp<int64_t>(count, 0, INT_MAX));
    if (_changed) _changed(_count);
}

void CountPicker::set(int64_t count)
{
    _count = int(std::clamp<int64_t>(count, _least, _most));
    if (_field) _field->setText(std::to_string(_count));
    if (_changed) _changed(_count);
}

void CountPicker::hold(Node* button, int step)
{
    listen(button, TouchEvent::kType, button, [=, this](TouchEvent& event) {
        if (event.touch(button, TouchPhase::Ended)) cancel(_held);
        if (!event.touch(button, TouchPhase::Began)) return;
        add(step);
        cancel(_held);
        // _held first holds the wait, then the repetition, so one cancel() stops either. A button
        // held for a second adds one step at once and about 20 more.
        _held = after(button, kWait, [=, this] { _held = every(button, kRepeat, [=, this] { add(step); }); });
    });
}
