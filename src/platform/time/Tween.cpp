/*
 * Moves numbers along easing curves, driven by a frame clock that keeps each running tween alive.
 * Every advance() turns the elapsed time into a run and a share of it, bends the share by the
 * curve and writes the values. After the last run the tween leaves its clock, calls its completion
 * and hands the surplus time to the next tween. A link to the target stops it when the target
 * goes.
 */
#include "platform/time/Tween.h"

#include <cmath>
#include <numbers>

double linear(double t) { return t; }
double easeIn(double t) { return t * t * t; }
double easeOut(double t) { return 1 - easeIn(1 - t); }

// Squeezes one curve into each half; they meet at 0.5, because in(1) is 1 and out(0) is 0.
static double byHalves(double t, Curve in, Curve out) { return t < 0.5 ? in(2 * t) / 2 : 0.5 + out(2 * t - 1) / 2; }

double easeInOut(double t) { return byHalves(t, easeIn, easeOut); }

double easeInBack(double t)
{
    constexpr double s = 1.70158;
    // Negative until t is about 0.63, so the value first moves away from its end.
    return t >= 1 ? 1 : t * t * ((s + 1) * t - s);
}
double easeOutBack(double t) { return 1 - easeInBack(1 - t); }
double easeInOutBack(double t) { return byHalves(t, easeInBack, easeOutBack); }

double easeOutBounce(double t)
{
    if (t >= 1) return 1;
    double u = t, c = 0;
    // Each arc is the same parabola, shifted so that it touches 1 at its edges: at 8/11, 7.5625 /
    // 121 + 0.9375 = 1.
    if (t >= 10 / 11.0) {
        u = t - 21 / 22.0, c = 0.984375;
    } else if (t >= 8 / 11.0) {
        u = t - 9 / 11.0, c = 0.9375;
    } else if (t >= 4 / 11.0) {
        u = t - 6 / 11.0, c = 0.75;
    }
    return 7.5625 * u * u + c;
}

static double outElastic(double t)
{
    // The formula gives about 1.0005 at t = 1, so the ends are returned directly.
    if (t <= 0 || t >= 1) return t;
    return std::pow(2, -10 * t) * std::sin((t - 0.075) * 2 * std::numbers::pi / 0.3) + 1;
}
static double inElastic(double t) { return 1 - outElastic(1 - t); }
double easeInOutElastic(double t) { return byHalves(t, inElastic, outElastic); }

Tween::Tween(Object* target, double seconds, Curve curve) : _target(target), _curve(curve), _seconds(seconds)
{
    _link.tween = this;
    _link.tie(target);
    _finished = !_target;
}

Tween* Tween::to(std::function<double()> get, std::function<void(double)> set, double end)
{
    _moved.push_back({std::move(get), std::move(set), 0, end});
    return this;
}

Tween* Tween::delay(double seconds)
{
    _delay = seconds;
    return this;
}

Tween* Tween::repeat(int count, bool backAndForth)
{
    _count = count;
    _backAndForth = backAndForth;
    return this;
}

Tween* Tween::onComplete(std::function<void()> call)
{
    _complete = std::move(call);
    return this;
}

Tween* Tween::next(Ref<Tween> tween)
{
    _next = std::move(tween);
    return this;
}

void Tween::stop()
{
    _finished = true;
    _link.untie();
    // The field is cleared first, since remove() releases the clock's reference, which may be the
    // last one.
    if (clock) std::exchange(clock, nullptr)->remove(this);
}

void Tween::write(double share)
{
    for (size_t i = 0; i < _moved.size() && !_finished; ++i) {
        // A copy, because the setter may add numbers and so reallocate the vector; it may also
        // stop the tween, which ends the loop.
        Moved moved = _moved[i];
        moved.set(share == 1 ? moved.end : moved.start + (moved.end - moved.start) * share);
    }
}

void Tween::advance(double seconds)
{
    if (_finished) return;
    Ref<Object> keep(this), target(_target.get());
    _time += seconds;
    if (!_started) {
        if (_time < _delay) return;
        _time -= _delay;
        _started = true;
        // Read only after the delay, so the movement starts from whatever the value is by then.
        for (Moved& moved : _moved) moved.start = moved.get();
    }
    // The whole runs that fit into the time; the bound keeps the conversion to int in range. A
    // tween without duration passes one run per call.
    int passed = _seconds > 0 ? int(std::min(_time / _seconds, 1e9)) : 1;
    bool ended = passed > 0 && _count != 0 && _pass + passed >= _count;
    if (ended) {
        // With 1 s, two runs and 2.5 s elapsed, 0.5 s is left as surplus. The pass becomes 1, the
        // index of the last run, so with _backAndForth it ends at the start value.
        _time -= (_count - _pass) * _seconds;
        _pass = _count - 1;
    } else {
        _time = _seconds > 0 ? _time - passed * _seconds : 0;
        _pass += passed;
    }
    double share = ended ? 1 : _seconds > 0 ? _time / _seconds : 0;
    if (_backAndForth && _pass % 2) share = 1 - share;
    write(share == 0 || share == 1 ? share : _curve(share));
    if (!ended || _finished) return;

    // Saved here because stop() clears the field.
    FrameClock* on = clock;
    double surplus = _time;
    stop();
    if (auto complete = std::exchange(_complete, nullptr)) complete();
    if (_next && on) {
        start(_next, *on);
        // The clock calls new entries only from its next pass on, so the surplus isn't counted
        // twice.
        _next->advance(surplus);
    }
}

void Tween::stopAll(const Object* target)
{
    // Collected first, because stop() unties links from the list that is being walked.
    std::vector<Ref<Tween>> tweens;
    for (Link* link = target ? target->links() : nullptr; link; link = link->next())
        if (auto* own = dynamic_cast<TargetLink*>(link)) tweens.emplace_back(own->tween);
    for (const auto& tween : tweens) tween->stop();
}

bool Tween::running(const Object* target)
{
    for (Link* link = target ? target->links() : nullptr; link; link = link->next())
        if (auto* own = dynamic_cast<TargetLink*>(link); own && own->tween->clock) return true;
    return false;
}

void start(Tween* tween, FrameClock& clock)
{
    if (tween->finished()) return;
    tween->clock = &clock;
    clock.add(tween);
}

Ref<Tween> tween(Object* target, double seconds, Curve curve)
{
    // Numbers can still be added afterwards, as nothing is read or written before the first
    // advance(). Without a target the tween is finished already and never joins the clock.
    auto tween = make<Tween>(target, seconds, curve);
    start(tween);
    return tween;
}
