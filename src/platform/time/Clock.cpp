/*
 * Takes real time from a steady counter and game time from real time less the pauses; calendar
 * time comes from the system clock. Holding replaces both sources by values that step() moves,
 * until release().
 */
#include "platform/time/Clock.h"

#include <ctime>

/// Milliseconds since some moment in the past.
static double steadyMs()
{
#ifdef CLOCK_BOOTTIME // steady_clock stops while the device sleeps
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return double(time.tv_sec) * 1000 + double(time.tv_nsec) / 1e6;
#else
    return Ms(std::chrono::steady_clock::now().time_since_epoch()).count();
#endif
}

static const double start = steadyMs();
static bool isHeld = false;
static double heldAt = 0, heldUnix = 0;

static double pausedFor = 0, pausedSince = -1;

double Clock::real() { return isHeld ? heldAt : steadyMs() - start; }
double Clock::now() { return (isGamePaused() ? pausedSince : real()) - pausedFor; }

bool Clock::isGamePaused() { return pausedSince >= 0; }
void Clock::setGamePaused(bool paused)
{
    if (paused == isGamePaused()) return;
    // Needs the old pausedSince, so it comes before the assignment. After a first pause from 1000
    // to 4000, pausedFor is 3000 and now() goes on from 1000.
    if (!paused) pausedFor += real() - pausedSince;
    pausedSince = paused ? real() : -1;
}

double Clock::unixSeconds()
{
    if (isHeld) return heldUnix + heldAt / 1000;
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

Date Clock::date() { return dateOf(unixSeconds()); }

Date Clock::dateOf(double unixSeconds)
{
    auto seconds = time_t(unixSeconds);
    tm local{};
    tzset(); // localtime_r may stay in the time zone that the device has left
    localtime_r(&seconds, &local);
    return {local.tm_year + 1900, local.tm_mon + 1, local.tm_mday, local.tm_hour, local.tm_min, local.tm_sec};
}

double Clock::unixSecondsOf(const Date& date)
{
    tm local{};
    local.tm_year = date.year - 1900;
    local.tm_mon = date.month - 1;
    local.tm_mday = date.day;
    local.tm_hour = date.hour;
    local.tm_min = date.minute;
    local.tm_sec = date.second;
    // Lets mktime find out whether daylight saving time applies at that date.
    local.tm_isdst = -1;
    return double(mktime(&local));
}

void Clock::hold(double unixSeconds)
{
    // Must be read before isHeld is set, else real() would return the previous heldAt.
    heldAt = real();
    // Stored as an offset, so that the calendar follows each step: held at 5000 ms with
    // 1700000000, this is 1699999995.
    heldUnix = unixSeconds - heldAt / 1000;
    isHeld = true;
}

void Clock::step(double ms) { heldAt += ms; }

void Clock::release() { isHeld = false; }
