#pragma once

#include "platform/event/Event.h"
#include "platform/time/Clock.h"

class ScheduledCall;

/// Follows Clock::now(), whatever the frame rate. Events: "timer" at each tick, "timerComplete" right after the last.
class Timer : public Dispatcher
{
public:
    /// A repeat count of 0 is endless.
    explicit Timer(Ms period, int repeatCount = 0);
    ~Timer() override;

    /// The first tick comes after one full period. Does nothing if the timer is running; counts from 0 again if it had
    /// run out.
    void start();
    void stop();
    /// Stops, and sets the count to 0.
    void reset();
    /// Counts from 0 again, with another period.
    void restart(Ms period);

    bool running() const;
    int count() const { return _count; }
    double period() const { return _period; }
    void setPeriod(Ms period); ///< takes effect at the next tick
    int repeatCount() const { return _repeatCount; }
    void setRepeatCount(int repeatCount); ///< takes effect at the next start

private:
    void onDispose() override;
    void tick();

    std::unique_ptr<ScheduledCall> _due;
    double _period;
    int _repeatCount, _limit = 0, _count = 0;
};

/// A delayed call. cancel() ends it, and so does disposing its owner.
using Delayed = std::weak_ptr<ScheduledCall>;

Delayed after(Object* owner, Ms delay, std::function<void()> call);
Delayed every(Object* owner, Ms period, std::function<void()> call);
void cancel(const Delayed& call);

/// Runs all calls that are due; called once per frame.
void runTimers();
