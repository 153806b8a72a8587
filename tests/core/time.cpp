/*
 * Checks how objects, events, timers, tweens, background work and dates behave, with time moved by
 * hand where a test needs it. Timers advance through step(), which moves Clock and then runs what
 * is due, while tweens advance through gameClock(), so a test that uses both must move both.
 * Results of background work are collected by waitForWork() followed by run(). Thing serves as
 * sender, owner and tween target, and kX lets a tween read and write its number.
 */
#include "platform/time/Loop.h"
#include "platform/time/Timer.h"
#include "platform/time/Tween.h"

#include <gtest/gtest.h>

// The clock must move first, as the timers are run against the new time. One large step is a
// stall, many small ones are frames.
static void step(double ms)
{
    Clock::step(ms);
    runTimers();
}

struct Thing : Dispatcher {
    double x() const { return _x; }
    void setX(double x) { _x = x; }
    void hear() { ++heard; }
    double _x = 0;
    int heard = 0;
};
constexpr Property<Thing> kX{&Thing::x, &Thing::setX};

TEST(Objects, nothingReachesADisposedOwner)
{
    Clock::hold();
    auto sender = make<Thing>(), owner = make<Thing>();
    int calls = 0;
    auto count = [&] { ++calls; };
    auto begin = [&] {
        listen(sender.get(), "ping", owner, count);
        listen(sender.get(), "ping", owner.get(), &Thing::hear);
        listen(sender.get(), "ping", owner.get(), &Thing::hear); // the same listener again: counts once
        after(owner, 10ms, count);
        every(owner, 10ms, count);
        tween(owner, 1)->to(kX, 5)->onComplete(count);
        Loop::work(
            owner, [] { return 1; }, [&](int) { ++calls; });
    };
    begin();
    sender->dispatch("ping");
    // Only the plain listener has counted so far: the delay, the timer, the tween and the work
    // still wait for time or the loop.
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(owner->heard, 1);

    owner->dispose();
    owner->dispose();
    begin(); // too late
    sender->dispatch("ping");
    // Each source gets its chance to fire: 100 ms exceeds the 10 ms delays, 2 seconds exceed the 1
    // second tween, and the loop could deliver finished work.
    step(100);
    gameClock().advance(2);
    Loop::waitForWork();
    Loop::run();
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(owner->x(), 0);
}

TEST(Objects, areDisposedOnlyOnce)
{
    struct Window : Dispatcher {
        void onDispose() override { dispatch("closed"); }
    };
    auto window = make<Window>(), owner = make<Window>();
    int closed = 0;
    listen(window.get(), "closed", owner, [&] {
        // The limit of 5 ends the recursion if disposal ever repeats, so the test fails with a
        // count instead of overflowing the stack.
        if (++closed < 5) window->dispose();
    });
    window->dispose();
    EXPECT_EQ(closed, 1);
}

TEST(Objects, listenersCanBeRemovedWhileTheyAreCalled)
{
    auto sender = make<Thing>(), first = make<Thing>(), second = make<Thing>();
    int late = 0;
    // Registered with once, so the second ping doesn't add another late listener, which keeps the
    // final count at 1.
    once(sender.get(), "ping", first, [&] {
        second->dispose();
        listen(sender.get(), "ping", first, [&] { ++late; });
    });
    listen(sender.get(), "ping", second, [&] { FAIL() << "was disposed by the first"; });
    sender->dispatch("ping");
    EXPECT_EQ(late, 0);
    sender->dispatch("ping");
    EXPECT_EQ(late, 1);
}

TEST(Objects, anEventCanBeStoppedAfterItsNodeOrAtOnce)
{
    struct Child : Thing {
        Dispatcher* eventParent() const override { return parent; }
        Ref<Thing> parent = make<Thing>();
    };
    auto child = make<Child>();
    std::string heard;
    // Set anew for each dispatch below; null lets the event run its full course.
    void (Event::*stop)() = nullptr;
    listen(child.get(), "touch", child, [&](Event& event) {
        heard += "first ";
        if (stop) (event.*stop)();
    });
    listen(child.get(), "touch", child, [&] { heard += "second "; });
    listen(child->parent.get(), "touch", child, [&] { heard += "parent "; });
    for (auto way : {static_cast<void (Event::*)()>(nullptr), &Event::stop, &Event::stopNow}) {
        stop = way;
        child->dispatch("touch", {}, true);
        heard += "| ";
    }
    // stop() still lets the other listener of the same node run and spares only the parent;
    // stopNow() also skips "second".
    EXPECT_EQ(heard, "first second parent | first second | first | ");
}

TEST(Timer, keepsItsPhaseAndSkipsTicksMissedInAStall)
{
    Clock::hold();
    auto timer = make<Timer>(10ms, 150);
    auto owner = make<Thing>();
    double end = 0, start = Clock::now();
    listen(timer.get(), "timerComplete", owner, [&] { end = Clock::now(); });
    timer->start();
    while (!end && Clock::now() < start + 5000) step(16);
    // 150 ticks of 10 ms are due at 1500, whatever the frame length. One tick per 16 ms frame
    // would end at 2400 instead.
    EXPECT_NEAR(end - start, 1500, 16);

    auto slow = make<Timer>(100ms);
    slow->start();
    step(10000);
    // The stall spans 100 periods, of which at most 4 may be made up.
    EXPECT_LE(slow->count(), 4);
    EXPECT_GE(slow->count(), 1);
    int before = slow->count();
    step(99);
    EXPECT_EQ(slow->count(), before) << "counts anew from the end of the stall";
    step(1);
    EXPECT_EQ(slow->count(), before + 1);
}

TEST(Timer, chainsOfDelaysKeepTheirPace)
{
    Clock::hold();
    auto owner = make<Thing>();
    int steps = 0;
    std::function<void()> next = [&] {
        if (++steps < 20) after(owner, 20ms, next);
    };
    after(owner, 20ms, next);
    // 25 frames of 16 ms are exactly 400 ms, or 20 delays of 20 ms. This works only if each delay
    // counts from when the last was due; counted from the frame, each would take 32 ms and only 12
    // would fit.
    for (int frame = 0; frame < 25; ++frame) step(16);
    EXPECT_EQ(steps, 20);
}

TEST(Timer, canBeRestartedByItsOwnHandler)
{
    Clock::hold();
    auto timer = make<Timer>(10ms, 2);
    auto owner = make<Thing>();
    int ended = 0;
    listen(timer.get(), "timerComplete", owner, [&] {
        // Restarts just once: the rounds end at steps 2 and 4, and the remaining steps must change
        // nothing.
        if (++ended == 1) timer->reset(), timer->start();
    });
    timer->start();
    for (int i = 0; i < 10; ++i) step(10);
    EXPECT_EQ(ended, 2);
    EXPECT_FALSE(timer->running());
    timer->start();
    step(10);
    EXPECT_EQ(timer->count(), 1) << "one that ran out begins again";
}

TEST(Tween, endsAtExactValuesRepeatsAndChains)
{
    auto thing = make<Thing>();
    thing->setX(1);
    std::vector<double> seen;
    auto second = make<Tween>(thing, 1);
    second->to(kX, 10);
    tween(thing, 0.1, easeInOutElastic)->to(kX, 0.1)->repeat(2)->next(second)->onComplete([&] {
        seen.push_back(thing->x());
    });
    gameClock().advance(0.15);
    gameClock().advance(0.1);
    EXPECT_EQ(seen, std::vector<double>{0.1});
    // Of the 0.25 seconds, two runs of 0.1 use 0.2, so the second tween has 0.05 of its 1 second
    // behind it: from 0.1 towards 10 that gives 0.595.
    EXPECT_NEAR(thing->x(), 0.1 + 9.9 * 0.05, 1e-9) << "surplus time goes into the next tween";
    EXPECT_TRUE(Tween::running(thing));
    Tween::stopAll(thing);
    gameClock().advance(5);
    EXPECT_LT(thing->x(), 1);
}

TEST(Tween, repeatsFromTheStartOrBackAndForth)
{
    auto swings = make<Thing>(), returns = make<Thing>(), ends = make<Thing>();
    tween(swings, 1)->to(kX, 8)->repeat(0, true);
    tween(returns, 1)->to(kX, 8)->repeat(0);
    tween(ends, 1)->to(kX, 8)->repeat(4, true);
    // Seconds add up over the rows: 0.25, 0.75, 1.25, 2, 102.5, 105.75. At 1.25 the swinging value
    // is on its way back (6) and the restarted one at 2; after 4 runs the last rests at 0. A count
    // of 0 repeats without end.
    const std::tuple<double, double, double, double> steps[] = {{0.25, 2, 2, 2}, {0.5, 6, 6, 6},   {0.5, 6, 2, 6},
                                                                {0.75, 0, 0, 0}, {100.5, 4, 4, 0}, {3.25, 2, 6, 0}};
    for (auto [seconds, swung, returned, last] : steps) {
        gameClock().advance(seconds);
        EXPECT_EQ(swings->x(), swung);
        EXPECT_EQ(returns->x(), returned);
        EXPECT_EQ(ends->x(), last);
    }
    EXPECT_FALSE(Tween::running(ends));
}

TEST(Tween, curvesBeginAndEndExactly)
{
    for (Curve curve : {linear, easeIn, easeOut, easeInOut, easeInBack, easeOutBack, easeInOutBack, easeOutBounce,
                        easeInOutElastic}) {
        EXPECT_DOUBLE_EQ(curve(0), 0);
        EXPECT_DOUBLE_EQ(curve(1), 1);
    }
}

TEST(Loop, finishesWorkInTheOrderOfItsRequests)
{
    auto owner = make<Thing>();
    std::vector<int> ended;
    for (int i = 0; i < 20; ++i) {
        Loop::work(
            owner,
            [i] {
                // The first job sleeps longest (2000 µs) and the last shortest (100 µs), so jobs
                // running side by side would finish in reverse.
                std::this_thread::sleep_for(std::chrono::microseconds((20 - i) * 100));
                return i;
            },
            [&](int i) { ended.push_back(i); });
    }
    Loop::waitForWork();
    Loop::run();
    ASSERT_EQ(ended.size(), 20u);
    EXPECT_TRUE(std::is_sorted(ended.begin(), ended.end()));
}

TEST(Clock, followsTheDeviceToAnotherTimeZone)
{
    constexpr double kNoonInGreenwich = 1699963200;
    // POSIX zone names count westwards, so "UTC-8" lies 8 hours east of Greenwich, where noon is
    // 20:00.
    for (auto [zone, hour] : {std::pair{"UTC-8", 20}, {"UTC+8", 4}}) {
        setenv("TZ", zone, 1);
        EXPECT_EQ(Clock::dateOf(kNoonInGreenwich).hour, hour) << zone;
    }
}
