/*
 * Keeps one schedule of calls, sorted by due time and then by order number, and fires the due ones
 * once per frame. Timer, after() and every() are all built on ScheduledCall: a Timer owns its
 * entry, while delayed calls live in a map of their own until they have run, are cancelled or lose
 * their owner. Entries are taken out before their function runs, so that it may cancel, restart or
 * destroy them.
 */
#include "platform/time/Timer.h"

#include "platform/base/Log.h"
#include "platform/time/ScheduledCall.h"

#include <algorithm>
#include <cmath>
#include <map>

// Ticks that are later than this are dropped, so that a stall isn't followed by a burst of them.
constexpr double kLongestDelay = 300;
// Without a minimum, a call that schedules itself again at once would never let the frame end.
constexpr double kShortestDelay = 1;

using Schedule = std::map<std::pair<double, uint64_t>, ScheduledCall*>;

static Schedule& schedule()
{
    static auto* entries = new Schedule; // outlives every static timer
    return *entries;
}

static uint64_t lastOrder = 0;

// The time at which the running call was due, else -1. New delays count from there, so that chains of delays keep their
// pace.
static double calledFor = -1;
// A call due at 1000 that runs at 1016 and asks for another 500 ms gets 1500, not 1516.
static double startTime() { return calledFor >= 0 ? calledFor : Clock::now(); }

void ScheduledCall::schedule(double at, double period)
{
    // Also clears the order number, so a call that is scheduled anew goes behind others with the
    // same time. Periodic calls keep their number in fire().
    cancel();
    _at = at;
    _period = period;
    if (!_order) _order = ++lastOrder;
    _scheduled = true;
    ::schedule()[{_at, _order}] = this;
}

void ScheduledCall::cancel()
{
    // Finds the entry by its key, so _at and _order must not change while it is scheduled.
    if (_scheduled) ::schedule().erase({_at, _order});
    _scheduled = false;
    _order = 0;
}

void ScheduledCall::fire(double now)
{
    if (_period > 0) {
        if (_at < now - kLongestDelay) {
            _behind = true;
            // Skips whole periods up to the limit. With now = 10000, _at = 5050 and a period of
            // 100, it adds 47 periods and gets 9750; calls for 9750, 9850 and 9950 follow in this
            // frame, and the next is due at 10100.
            _at += std::ceil((now - kLongestDelay - _at) / _period) * _period;
            // With a period above the limit, rounding up can pass the present.
            if (_at > now) _at = now;
        }
        double next = _at + _period;
        if (_behind && next > now) {
            _behind = false;
            next = now + _period;
        }
        _at = next;
        _scheduled = true;
        ::schedule()[{_at, _order}] = this;
    }
    // Runs a copy, because the call may destroy this object and its _call with it.
    auto call = _call;
    guarded(call);
}

void runTimers()
{
    // Read once, so that the loop ends: each new due time is at least the shortest delay later.
    double now = Clock::now();
    while (!schedule().empty()) {
        auto next = schedule().begin();
        if (next->first.first > now) return;
        ScheduledCall* due = next->second;
        schedule().erase(next);
        due->_scheduled = false;
        // Keeps the owner alive during the call, even if the call drops the last other reference
        // to it.
        Ref<Object> owner(due->owner());
        calledFor = std::max(due->at(), now - kLongestDelay);
        due->fire(now);
        calledFor = -1;
    }
}

Timer::Timer(Ms period, int repeatCount) : _period(0), _repeatCount(std::max(repeatCount, 0))
{
    _due = std::make_unique<ScheduledCall>([this] { tick(); });
    _due->tie(this);
    setPeriod(period);
}

Timer::~Timer() = default;

void Timer::onDispose() { stop(); }

bool Timer::running() const { return _due->scheduled(); }

void Timer::start()
{
    if (running() || disposed()) return;
    // A timer stopped halfway goes on counting: with 2 of 3 ticks done, one more follows.
    if (_repeatCount && _count >= _repeatCount) _count = 0;
    _limit = _repeatCount;
    _due->schedule(startTime() + _period, _period);
}

void Timer::stop() { _due->cancel(); }

void Timer::reset()
{
    stop();
    _count = 0;
}

void Timer::restart(Ms period)
{
    reset();
    setPeriod(period);
    start();
}

void Timer::setPeriod(Ms period)
{
    _period = std::max(period.count(), kShortestDelay);
    _due->setPeriod(_period);
}

void Timer::setRepeatCount(int repeatCount) { _repeatCount = std::max(repeatCount, 0); }

void Timer::tick()
{
    bool last = ++_count >= _limit && _limit > 0;
    // Stops before the events, so that a listener can start the timer again; fire() has already
    // scheduled another tick.
    if (last) stop();
    dispatch("timer");
    if (last) dispatch("timerComplete");
}

// Keeps delayed calls alive until they have run or are cancelled.
static std::map<ScheduledCall*, std::shared_ptr<ScheduledCall>>& delayed()
{
    static auto* calls = new std::map<ScheduledCall*, std::shared_ptr<ScheduledCall>>;
    return *calls;
}

static Delayed delay(Object* owner, double ms, double period, std::function<void()> call)
{
    if (!owner || owner->disposed()) return {};

    class Call : public ScheduledCall
    {
    public:
        using ScheduledCall::ScheduledCall;
        void ownerGone() override
        {
            // Comes first, as erasing the map's reference may destroy this object.
            ScheduledCall::ownerGone();
            delayed().erase(this);
        }
    };
    // The function needs the address of the call that contains it, which is known only after
    // construction. Capturing the shared pointer itself would make a cycle that never frees it.
    auto cell = std::make_shared<ScheduledCall*>(nullptr);
    auto due = std::make_shared<Call>([cell, period, call = std::move(call)] {
        // Keeps the call alive until the function returns, even if it cancels itself.
        std::shared_ptr<ScheduledCall> self = delayed()[*cell];
        if (period == 0) {
            self->untie();
            delayed().erase(*cell);
        }
        call();
    });
    *cell = due.get();
    delayed()[due.get()] = due;
    due->tie(owner);
    due->schedule(startTime() + ms, period);
    return due;
}

Delayed after(Object* owner, Ms ms, std::function<void()> call)
{
    return delay(owner, std::max(ms.count(), kShortestDelay), 0, std::move(call));
}

Delayed every(Object* owner, Ms period, std::function<void()> call)
{
    double ms = std::max(period.count(), kShortestDelay);
    return delay(owner, ms, ms, std::move(call));
}

void cancel(const Delayed& call)
{
    // A call that has already run and been freed can't be locked, so cancelling it does nothing.
    if (auto due = call.lock()) {
        due->cancel();
        due->untie();
        delayed().erase(due.get());
    }
}
