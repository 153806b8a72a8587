/*
 * Checks how the app runs its frames: in which order it serves timers, input, stages and clocks,
 * how it cuts passing time into steps, and what happens to input and notices when it is
 * deactivated or left. The tests collect what their listeners hear in a string or a list and
 * compare it at the end. Two of them release the clock and let App::run() work in real time; the
 * others run their frames themselves.
 */
#include "platform/display/Image.h"
#include "platform/time/Timer.h"
#include "platform/time/Tween.h"
#include "screen/ScreenTest.h"

#include <numeric>

// Lets a test watch a clock: each advance calls the function, whatever time has passed.
struct Ticker : Object, Animated {
    explicit Ticker(std::function<void()> call) : call(std::move(call)) {}
    void advance(double) override { call(); }
    std::function<void()> call;
};

TEST_F(ScreenTest, aFrameRunsInAFixedOrder)
{
    std::string order;
    // The inner function copies what, because the parameter is gone by the time a listener is
    // called; order is shared by reference.
    auto tell = [&](const char* what) { return [&order, what] { order += what; }; };
    auto upper = make<Quad>(10, 10), lower = make<Quad>(854, 480);
    game()->add(lower);
    native()->add(upper);
    listen(lower.get(), "enterFrame", lower, tell("game "));
    listen(upper.get(), "enterFrame", upper, tell("native "));
    listen(lower.get(), "touch", lower, tell("touch "));
    listen(upper.get(), "keyDown", upper, tell("key "));
    gameClock().add(make<Ticker>(tell("game clock ")));
    nativeClock().add(make<Ticker>(tell("native clock ")));
    // Due well within the step below, which lasts about 16.7 ms.
    after(upper, 1ms, tell("timer "));
    // The upper quad covers 10 x 10 units, so this touch goes to the lower one. Touch and keys
    // wait for the frame, which is why the timer comes before them in the expected order.
    Screen::instance().touch(1, TouchPhase::Began, {100, 100});
    Screen::instance().key('J', true);
    Screen::instance().key('J', true); // a held key is reported once
    step();
    EXPECT_EQ(order, "timer touch key native game native clock game clock ");
}

// Being weak, the symbol is null in a build without sanitizers, and the test can ask for that
// before calling it.
extern "C" size_t __sanitizer_get_current_allocated_bytes() __attribute__((weak));

/// On a phone no key is ever pressed.
TEST_F(ScreenTest, keyListenersThatAreGoneAreRemovedWithoutAKeyEvent)
{
    if (!__sanitizer_get_current_allocated_bytes) GTEST_SKIP() << "built without sanitizers";
    // Each node dies at the end of its turn while its listener was never removed by hand. Returns
    // the bytes in use afterwards.
    auto use = [](int nodes) {
        for (; nodes > 0; --nodes) {
            auto node = make<Container>();
            listen(node.get(), "keyDown", node, [] {});
        }
        return __sanitizer_get_current_allocated_bytes();
    };
    size_t before = use(1000);
    // A hundred thousand listeners may add less than one byte each, so they can't have been kept.
    EXPECT_LT(use(100000), before + 100000);
}

TEST_F(ScreenTest, heldTouchesAndKeysEndWhenTheAppIsDeactivated)
{
    App& app = App::instance();
    std::string told;
    auto quad = make<Quad>(854, 480);
    game()->add(quad);
    // The touch must end outside the quad, or a button would take the end for a tap.
    listen(quad.get(), "touch", quad, [&](TouchEvent& event) {
        const Touch* end = event.touch(quad, TouchPhase::Ended);
        if (end && !quad->hits(end->in(quad))) told += "outside ";
    });
    listen(quad.get(), "keyUp", quad, [&](KeyEvent& event) { told += char(event.code); });
    for (const char* notice : {"deactivate", "pause", "resume", "activate"})
        listen(&app, notice, quad, [&, notice] { told += std::string(" ") + notice + " "; });
    Screen::instance().touch(1, TouchPhase::Began, {400, 200});
    Screen::instance().key('A', true);
    settle();
    Screen::instance().touch(2, TouchPhase::Began, {300, 200}); // not delivered yet
    Screen::instance().key('D', true);
    // The first activate and the second deactivate change nothing, and neither does the repeated
    // activate below: each notice stands once in the expected text, with pause after deactivate
    // and resume before activate.
    for (const char* notice : {"activate", "deactivate", "deactivate"}) app.raise(notice);
    settle();
    for (const char* notice : {"activate", "activate"}) app.raise(notice);
    EXPECT_EQ(told, " deactivate  pause outside Doutside A resume  activate ");
}

TEST_F(ScreenTest, theBackKeyLeavesUnlessRefused)
{
    App& app = App::instance();
    auto owner = make<Quad>(1, 1);
    std::string told;
    // Refuses the first back key and is then gone, so the second one leaves.
    once(&app, "back", owner, [&](Event& event) { event.preventDefault(); });
    listen(&app, "exiting", owner, [&] { told += "exiting"; });
    after(owner, 5ms, [&] { app.raise("back"); });
    after(owner, 400ms, [&] { told += "still here, "; });
    after(owner, 800ms, [&] {
        app.raise("back");
        // Asked for after leaving has begun, the restart still decides the result of run(), and
        // "exiting" is told once.
        app.restart(); // in the same handler
    });
    Clock::release();
    EXPECT_EQ(app.run(), App::kRestartCode);
    EXPECT_EQ(told, "still here, exiting");
}

TEST_F(ScreenTest, aSecondHasSixtyStepsOnEveryDevice)
{
    auto quad = make<Quad>(1, 1);
    native()->add(quad);
    int steps = 0;
    double time = 0;
    listen(quad.get(), "enterFrame", quad, [&](Event& event) {
        ++steps;
        time += event.data.toReal();
    });
    // The steps don't follow the frames: at 8 frames a second each frame has to make up for 7.5
    // steps on average. What is left over may fall into the next round, hence the tolerance of one
    // step.
    for (int perSecond : {60, 45, 40, 30, 15, 8}) {
        steps = 0, time = 0;
        for (int i = 0; i < perSecond; ++i) App::instance().frame(1.0 / perSecond, false);
        EXPECT_NEAR(steps, 60, 1) << perSecond;
        EXPECT_NEAR(time, 1, 0.001) << perSecond;
    }
    // The time still holds the second of the last round, so of these 10 seconds at most about 0.2
    // may be played.
    App::instance().frame(10, false);
    EXPECT_LT(time, 1.2) << "the game goes on where it was before a freeze";
}

TEST_F(ScreenTest, slowFramesCatchUpAndNoneRunAtRateZero)
{
    App& app = App::instance();
    Screen& screen = Screen::instance();
    auto quad = make<Quad>(1, 1);
    native()->add(quad);
    std::vector<double> seconds;
    listen(quad.get(), "enterFrame", quad, [&](Event& event) {
        seconds.push_back(event.data.toReal());
        if (seconds.size() < 3) return;
        // The third step stops the frames. The app exits 200 ms later, and a frame run in between
        // would show up as a fourth entry.
        screen.setFrameRate(0);
        after(quad, 200ms, [&] { app.exit(); });
    });
    screen.setFrameRate(20);
    Clock::release();
    app.run();
    screen.setFrameRate(60);
    EXPECT_EQ(seconds.size(), 3u);
    EXPECT_GE(std::accumulate(seconds.begin(), seconds.end(), 0.0), 0.095); // a late frame shortens the next wait
}
