#pragma once

#include "platform/time/FrameClock.h"

/// An easing curve: returns the share of the way for a share of the time, exactly 0 and 1 at the ends.
using Curve = double (*)(double);

double linear(double t);
double easeIn(double t);
double easeOut(double t);
double easeInOut(double t);
double easeInBack(double t);
double easeOutBack(double t);
double easeInOutBack(double t);
double easeOutBounce(double t);
double easeInOutElastic(double t);

/// A number of a class that a tween can change, for example Prop::x of nodes.
template <class T> struct Property {
    double (T::*get)() const;
    void (T::*set)(double);
};

/// Moves numbers of its target to their end values. Ends when the target is disposed, without calling onComplete.
class Tween : public Object, public Animated
{
public:
    Tween(Object* target, double seconds, Curve curve = linear);

    template <class T> Tween* to(Property<T> property, double end)
    {
        auto* target = static_cast<T*>(_target.get());
        return to([=] { return (target->*property.get)(); }, [=](double value) { (target->*property.set)(value); },
                  end);
    }
    /// Moves any number: `get` is called once after the delay, `set` at each step.
    Tween* to(std::function<double()> get, std::function<void(double)> set, double end);

    Tween* delay(double seconds);
    /// Sets how often it runs, 0 = forever; with `backAndForth` every second run goes backwards.
    Tween* repeat(int count, bool backAndForth = false);
    Tween* onComplete(std::function<void()> call);
    /// Starts another tween when this one ends, on the same clock.
    Tween* next(Ref<Tween> tween);

    /// Stops the tween; values stay as they are, and onComplete isn't called.
    void stop();
    bool finished() const { return _finished; }

    void advance(double seconds) override;

    /// Stops all tweens of a target.
    static void stopAll(const Object* target);
    static bool running(const Object* target);

    FrameClock* clock = nullptr; ///< where it runs; set by start()

private:
    struct Moved {
        std::function<double()> get;
        std::function<void(double)> set;
        double start, end;
    };
    class TargetLink : public Link
    {
    public:
        Tween* tween = nullptr;
        void ownerGone() override { tween->stop(); }
    };
    void onDispose() override { stop(); }
    void write(double share);

    Weak<Object> _target;
    TargetLink _link;
    std::vector<Moved> _moved;
    std::function<void()> _complete;
    Ref<Tween> _next;
    Curve _curve;
    double _seconds, _delay = 0, _time = 0;
    int _count = 1, _pass = 0;
    bool _backAndForth = false, _started = false, _finished = false;
};

/// Starts a tween on the game's clock at once.
Ref<Tween> tween(Object* target, double seconds, Curve curve = linear);
/// Starts a tween that was created without tween().
void start(Tween* tween, FrameClock& clock = gameClock());
