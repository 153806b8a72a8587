#include "platform/ui/ScrollAxis.h"

#include "platform/time/Tween.h"

#include <algorithm>
#include <cmath>

static constexpr double kGlide = 0.4;    ///< seconds in which a glide loses two thirds of its speed
static constexpr double kSpring = 14;    ///< stiffness of the ends
static constexpr double kGive = 0.55;    ///< how far the ends give way to the finger
static constexpr double kRestSpeed = 12; ///< pixels per second; slower movements end

// Beyond an end the content follows the finger more and more slowly, and never leaves the view.
static double resisted(double pull, double view) { return view > 0 ? view * (1 - 1 / (pull * kGive / view + 1)) : 0; }
static double unresisted(double shown, double view)
{
    return view > 0 ? (1 / (1 - std::min(shown / view, 0.99)) - 1) * view / kGive : 0;
}

void ScrollAxis::grab()
{
    stop();
    _pulled = position;
    if (position < 0) _pulled = -unresisted(-position, view);
    if (position > max) _pulled = max + unresisted(position - max, view);
}

void ScrollAxis::drag(double byFinger)
{
    stop();
    _pulled += byFinger;
    position = std::clamp(_pulled, 0.0, max);
    if (_pulled < 0) position = -resisted(-_pulled, view);
    if (_pulled > max) position = max + resisted(_pulled - max, view);
}

void ScrollAxis::release(double velocity)
{
    _velocity = velocity;
    _mode = velocity == 0 && position >= 0 && position <= max ? Mode::Rest : Mode::Glide;
}

void ScrollAxis::throwTo(double target, double seconds)
{
    _to = target > 0 ? std::min(target, max) : 0;
    if (seconds <= 0) {
        position = _to;
        return grab(); // a finger that drags it goes on from here
    }
    _from = position;
    _time = 0;
    _duration = seconds;
    _mode = Mode::Throw;
}

void ScrollAxis::advance(double seconds)
{
    if (_mode == Mode::Throw) {
        _time += seconds;
        position = _time >= _duration ? _to : _from + (_to - _from) * easeOut(_time / _duration);
        if (_time >= _duration) stop();
        return;
    }
    if (_mode != Mode::Glide) return;
    if (position < 0 || position > max) return spring(seconds);

    double way = _velocity * kGlide, end = _velocity < 0 ? 0 : max;
    double next = position + way * (1 - std::exp(-seconds / kGlide));
    if (next >= 0 && next <= max) {
        position = next;
        _velocity *= std::exp(-seconds / kGlide);
        if (std::abs(_velocity) < kRestSpeed) stop();
        return;
    }
    // The end is reached within this step: the spring gets the remaining time.
    double share = 1 - (end - position) / way, reached = -kGlide * std::log(std::max(share, 1e-9));
    position = end;
    _velocity *= share;
    spring(std::max(seconds - reached, 0.0));
}

void ScrollAxis::spring(double seconds)
{
    double end = position < 0 || (position == 0 && _velocity < 0) ? 0 : max;
    double away = position - end, pull = _velocity + kSpring * away, fade = std::exp(-kSpring * seconds);
    double now = (away + pull * seconds) * fade;
    _velocity = (pull - kSpring * (away + pull * seconds)) * fade;
    position = end + now;
    bool crossed = now * away < 0;
    if (!crossed && (std::abs(now) > 0.3 || std::abs(_velocity) > kRestSpeed)) return;
    position = end;
    stop();
}
