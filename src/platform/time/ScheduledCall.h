#pragma once

#include "platform/base/Object.h"

#include <functional>

/// An entry in the schedule: a function and the time of its next call.
class ScheduledCall : public Link
{
public:
    explicit ScheduledCall(std::function<void()> call) : _call(std::move(call)) {}
    ~ScheduledCall() override { cancel(); }

    void schedule(double at, double period);
    void cancel();
    bool scheduled() const { return _scheduled; }
    void ownerGone() override { cancel(); }
    void setPeriod(double period) { _period = period; }

    double at() const { return _at; }

private:
    friend void runTimers();
    void fire(double now);

    std::function<void()> _call;
    double _at = 0, _period = 0;
    uint64_t _order = 0;
    bool _scheduled = false;
    bool _behind = false; ///< catches up after a stall; then the next period counts from that moment
};
