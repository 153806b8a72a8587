#include "kit/CountPicker.h"

#include <algorithm>
#include <climits>

constexpr Ms kWait = 200ms, kRepeat = 40ms;

void CountPicker::start(BaseUI* window, const Parts& parts, std::function<void(int count)> changed)
{
    _field = parts.field;
    _isFree = parts.isFree;
    _changed = std::move(changed);
    if (_field) {
        _field->setRestrict("0-9");
        _field->setFormat({.align = Align::Center});
        listen(_field.get(), "change", window, [this] { typed(); });
        listen(_field.get(), "focusIn", window, [this] { _field->setText(""); }); // he types a new number
        listen(_field.get(), "focusOut", window, [this] { _field->setText(std::to_string(_count)); });
    }
    if (parts.plus) hold(parts.plus, 1);
    if (parts.minus) hold(parts.minus, -1);
}

void CountPicker::reset(int most, int least)
{
    _most = std::max(most, least);
    _least = least;
    set(least);
}

void CountPicker::typed()
{
    int64_t count = Value(_field->text()).toInt64();
    if (!_isFree && count >= _least) return set(count);
    _count = int(std::clamp<int64_t>(count, _isFree ? 0 : _least, INT_MAX));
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
        _held = after(button, kWait, [=, this] { _held = every(button, kRepeat, [=, this] { add(step); }); });
    });
}
