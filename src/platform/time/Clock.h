#pragma once

#include <chrono>

using namespace std::chrono_literals;

/// Milliseconds with fraction; 500ms and 1s convert by themselves.
using Ms = std::chrono::duration<double, std::milli>;

struct Date {
    int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0;
};

/// All time comes from here. Tests hold the clock and step it.
class Clock
{
public:
    /// Milliseconds since the program started, without the time for which the game was paused. It never goes
    /// backwards, and runs while the device sleeps.
    static double now();
    /// The same, but it also runs while the game is paused; for everything outside the game.
    static double real();
    /// Pauses or resumes the game: its layer gets no frames, and now(), which timers follow, stops.
    static void setGamePaused(bool paused);
    static bool isGamePaused();

    static Date date();
    static Date dateOf(double unixSeconds);
    static double unixSeconds();
    static double unixSecondsOf(const Date& date);

    static void hold(double unixSeconds = 1700000000);
    static void step(double ms);
    static void release();
};
