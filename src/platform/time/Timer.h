#pragma once

#include "platform/event/Event.h"
#include "platform/time/Clock.h"

class Due;

/// Runs on wall time, whatever the frames do. Events: "timer" at each tick, "timerComplete" right after the last.
class Timer : public Dispatcher
{
public:
    /// A repeat count of 0 is endless.
    explicit Timer(Ms period, int repeatCount = 0);
    ~Timer() override;

    /// The first tick comes one full period later. Does nothing while running; begins again at 0 after running out.
    void start();
    void stop();
    /// Stops, and sets the count to 0.
    void reset();
    /// Begins again at 0 with another period.
    void restart(Ms period);

    bool running() const;
    int count() const { return _count; }
    double period() const { return _period; }
    void setPeriod(Ms period); ///< from the next tick
    int repeatCount() const { return _repeatCount; }
    void setRepeatCount(int repeatCount); ///< from the next start

private:
    void onDispose() override;
    void tick();

    std::unique_ptr<Due> _due;
    double _period;
    int _repeatCount, _limit = 0, _count = 0;
};

/// A call that was asked for: cancelled by hand, or with its owner.
using Delayed = std::weak_ptr<Due>;

Delayed after(Object* owner, Ms delay, std::function<void()> call);
Delayed every(Object* owner, Ms period, std::function<void()> call);
void cancel(const Delayed& call);

/// Runs all that is due; the main loop calls this once a frame.
void runTimers();
