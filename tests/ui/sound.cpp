/*
 * Plays silent sounds and checks when they end: first without a device, where a held clock is
 * stepped by hand, then on SDL's dummy device in real time. Decoded sounds and end events arrive
 * through the loop, so both helpers run it.
 */
#include "platform/sound/Sound.h"
#include "platform/time/Loop.h"
#include "screen/ScreenTest.h"

#include <thread>

static Ref<Sound> decoded(Bytes mp3)
{
    // The handler fills this local by reference, so the loop must run before the return. It stays
    // null when decoding fails.
    Ref<Sound> sound;
    auto owner = make<Dispatcher>();
    Sound::decode(owner, std::move(mp3), [&](Ref<Sound> done) { sound = std::move(done); });
    Loop::waitForWork();
    Loop::run();
    return sound;
}

static void step(double ms)
{
    Clock::step(ms);
    Loop::run();
}

TEST(Sound, playsByTheClockWithoutADevice)
{
    Clock::hold();
    EXPECT_FALSE(decoded("no music at all"));
    auto sound = decoded(silence(40));
    ASSERT_TRUE(sound);
    EXPECT_NEAR(sound->length(), 1045, 1);

    auto owner = make<Dispatcher>();
    std::string log;
    auto play = [&](const char* name, double start, int times) {
        auto channel = sound->play(start, times);
        listen(channel.get(), "soundComplete", owner, [&log, name] { log += name; });
        return channel;
    };
    // The sound lasts about 1045 ms. "late" has 45 left and ends in the first 100; "thrice" needs
    // 3135 and ends between 3000 and 3200.
    play("thrice ", 0, 3);
    play("late ", 1000, 1);
    auto stopped = play("stopped ", 0, 1), music = play("music ", 500, Sound::kForever);
    step(100);
    EXPECT_EQ(log, "late ");
    EXPECT_NEAR(stopped->position(), 100, 1);
    stopped->stop();
    step(2900);
    EXPECT_EQ(log, "late ");
    step(200);
    EXPECT_EQ(log, "late thrice ");
    auto one = play("one ", 0, 1), other = play("other ", 0, 1);
    listen(one.get(), "soundComplete", owner, [&] { other->stop(); });
    step(1100);
    EXPECT_EQ(log, "late thrice one ") << "one that a handler stops sends no end";
    // The endless music still plays, so 127 more fill 128 channels.
    for (int i = 0; i < 127; ++i) EXPECT_TRUE(sound->play());
    EXPECT_FALSE(sound->play()) << "all channels are busy";
    step(1e9);
    EXPECT_EQ(log, "late thrice one ");
    Sound::closeDevice();
}

TEST(Sound, alsoEndsOnADevice)
{
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    ASSERT_TRUE(Sound::openDevice());
    auto sound = decoded(silence(8));
    ASSERT_TRUE(sound);
    auto owner = make<Dispatcher>();
    bool ended = false;
    auto channel = sound->play(0, 2);
    listen(channel.get(), "soundComplete", owner, [&] { ended = true; });
    auto now = std::chrono::steady_clock::now;
    auto start = now();
    // The limit keeps a sound that doesn't end from hanging the test.
    while (!ended && now() < start + 5s) {
        std::this_thread::sleep_for(5ms);
        Loop::run();
    }
    EXPECT_TRUE(ended);
    EXPECT_GT(now() - start, 200ms);
    Sound::closeDevice();
}
