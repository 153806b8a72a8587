/*
 * Registers timed calls for one actor and counts them. The first comes at once, a second
 * registration of the running action adds none, and with a period exactly one call reports the
 * end.
 */
#include "actors/ActorTest.h"

#include "utils/TimerUtil.h"

using Ticker = ActorTest;

TEST_F(Ticker, callsForAsLongAsAnEffectLasts)
{
    struct Case {
        int duration, period, calls;
    };
    TimerUtil& ticker = TimerUtil::instance().initDeply(100ms);
    ticker.start();
    auto caster = actor(1);
    for (const Case& c : {Case{8, 1, 8}, Case{50, 2, 26}, Case{1, 1, 1}, Case{5, 0, 1}}) {
        int calls = 0, ends = 0;
        auto call = [&](HeroClip*, int action, const TimerUtil::Actors&, bool isOver) {
            EXPECT_EQ(action, 35);
            ++calls;
            ends += isOver;
        };
        ticker.registerTimerTar(c.duration, c.period, caster, 35, {}, call);
        ticker.registerTimerTar(c.duration, c.period, caster, 35, {}, call); // it runs already
        EXPECT_EQ(calls, 1);
        // Durations are tenths of a second: 50 waits 5.2 s, with 0.2 s to spare for the final
        // call.
        step(c.duration / 10.0 + 0.2);
        EXPECT_EQ(calls, c.calls);
        EXPECT_EQ(ends, c.period > 0);
    }
    int late = 0;
    ticker.registerTimerTar(8, 1, caster, 35, {}, [&](auto...) { ++late; });
    // The immediate call has been counted already; clear() must drop the other seven.
    ticker.clear();
    step(1);
    EXPECT_EQ(late, 1) << "nothing acts on a fight that has gone";
    ticker.initRepeat();
}
