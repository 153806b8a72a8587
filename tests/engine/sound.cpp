/*
 * Drives music, voice and sound effects through SoundAction and checks which channel plays and
 * where it stands. The calls act on shared static state, so SetUp() switches music and sound on
 * again and TearDown() stops music and voice. Files are read by the end of settle(), so a channel
 * that appears without it belongs to a sound already loaded. The last case goes below SoundAction
 * and measures what the mixer writes.
 */
#include "engine/EngineTest.h"
#include "kit/assets/SoundAction.h"
#include "Places.h"
#include "platform/base/Log.h"
#include "platform/time/Loop.h"

/// Sounds made of one second of silence each.
class Sounds : public EngineTest
{
protected:
    void SetUp() override
    {
        EngineTest::SetUp();
        Common::isHaveMusic = Common::isHaveSound = true;
        for (const char* name : {"music/cg", "music/town", "music/fight", "speak/hello", "sound/hit", "audio/news"})
            text(std::string("package/sound/") + name + ".mp3", silence(40));
    }
    void TearDown() override
    {
        SoundAction::stopSound();
        SoundAction::stopSpeak();
        _alive = Object::liveCount(); // loaded sounds are never freed
        EngineTest::TearDown();
    }
    /// The position of the music in tenths of a second; -1 if none plays.
    int music() { return SoundAction::mainChanel ? int(std::lround(SoundAction::mainChanel->position() / 100)) : -1; }
};

TEST_F(Sounds, musicContinuesRestartsAndPauses)
{
    auto play = [](const char* name) { return [name] { SoundAction::playMusic(name); }; };
    // Each step goes on from the one before, and at counts tenths of a second: 4 + 2 = 6, then 6 +
    // 8 = 14, which is 4 again in a sound of one second. Sleeping keeps the 3, so the music is at
    // 5 when 0.2 s more have been played.
    const struct {
        const char* what;
        std::function<void()> act;
        double seconds;
        const char* name;
        int at;
    } steps[] = {
        {"starts", play("town"), 0.4, "town", 4},
        {"the same goes on", play("town"), 0.2, "town", 6},
        {"repeats", [] {}, 0.8, "town", 4},
        {"another one begins", play("fight"), 0.3, "fight", 3},
        {"sleeps", &SoundAction::stopSound, 1, "fight", -1},
        {"goes on where it stopped", &SoundAction::goOnSound, 0.2, "fight", 5},
        {"goes on once", &SoundAction::goOnSound, 0.1, "fight", 6},
        {"after a stop the same one begins again", [] { SoundAction::stopSound(), SoundAction::playMusic("fight"); },
         0.2, "fight", 2},
        {"the latest wins while files are read",
         [] { SoundAction::playMusic("absent"), SoundAction::playMusic("town"); }, 0.3, "town", 3},
        {"an absent one is silent", play("absent"), 0.3, "absent", -1},
        {"the title plays once", play("cg"), 0.5, "cg", 5},
        {"and ends", [] {}, 1, "cg", -1},
        {"switched off", [] { Common::isHaveMusic = false, SoundAction::playMusic("town"); }, 0.5, "town", -1},
        {"and on again", [] { Common::isHaveMusic = true, SoundAction::goOnSound(); }, 0.5, "town", 5},
    };
    for (const auto& [what, act, seconds, name, at] : steps) {
        act();
        settle();
        step(seconds);
        EXPECT_EQ(SoundAction::musicType, name) << what;
        // A playing position may be off by a tenth of a second; silence has to be exactly -1.
        EXPECT_NEAR(music(), at, at < 0 ? 0 : 1) << what;
    }
}

TEST_F(Sounds, musicStopsWhenOtherMusicIsRequested)
{
    text("storage/RES_UPDATE/sound/music/fight.mp3", "damaged"); // so the packaged file plays
    SoundAction::playMusic("town");
    settle();
    EXPECT_TRUE(SoundAction::mainChanel);
    SoundAction::playMusic("fight");
    // The old music stops with the request, before the new file is read.
    EXPECT_FALSE(SoundAction::mainChanel);
    settle();
    EXPECT_TRUE(SoundAction::mainChanel);
}

TEST_F(Sounds, anAudioClipCanStopTheMusic)
{
    SoundAction::playMusic("town");
    settle();
    SoundAction::playAudio("news");
    EXPECT_TRUE(SoundAction::mainChanel);
    SoundAction::playAudio("news", true);
    EXPECT_FALSE(SoundAction::mainChanel);
    settle();
}

TEST_F(Sounds, onlyOneVoiceSpeaksAndDisabledSoundsArentLoaded)
{
    SoundAction::playSpeak("hello");
    SoundAction::stopSpeak();
    settle();
    EXPECT_FALSE(SoundAction::speakChanel) << "stopped before it was read";
    SoundAction::playSpeak("hello");
    // The sound is loaded by now, so a channel exists without settle(). Holding it keeps its
    // address from being used again, which would spoil the comparison below.
    Ref<SoundChannel> first = SoundAction::speakChanel;
    ASSERT_TRUE(first);
    SoundAction::playSpeak("hello");
    EXPECT_NE(SoundAction::speakChanel, first);

    std::string log;
    setLogSink([&](const std::string& line) { log += line; });
    Common::isHaveSound = false;
    SoundAction::playSound("absent");
    settle();
    // A disabled sound isn't even looked for; otherwise the missing file would be logged.
    EXPECT_EQ(log, "");
    Common::isHaveSound = true;
    SoundAction::playSound("absent");
    SoundAction::playSound("hit", 3);
    settle();
    EXPECT_EQ(log, "missing file: sound/sound/absent.mp3");
    // The sink refers to the local log, so it has to go before the function returns.
    setLogSink({});
}

TEST(Mixer, aBlowOnManyIsAsLoudAsOneOnOne)
{
    Folder folder;
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIODELAY", "100", 1); // ms between two buffers, so that all sounds begin in the same one
    auto loudest = [&](int copies) {
        std::filesystem::path heard = folder.path / std::to_string(copies);
        // SDL's disk driver writes the samples to this file. It has to be named before the device
        // is opened, and anew for each measurement.
        setenv("SDL_DISKAUDIOFILE", heard.c_str(), 1);
        EXPECT_TRUE(Sound::openDevice());
        auto owner = make<Dispatcher>();
        int ended = 0;
        Sound::decode(owner, *Files::load(kPackage + "/sound/sound/hit1.mp3"), [&](Ref<Sound> sound) {
            for (int i = 0; i < copies; ++i) listen(sound->play().get(), "soundComplete", owner, [&] { ++ended; });
        });
        EXPECT_TRUE(runUntil([&] { return ended == copies; }));
        // Closed before the file is read, so that all samples are in it.
        Sound::closeDevice();
        Bytes samples = *Files::load(heard);
        int most = 0;
        // A sample is taken as two bytes; memcpy avoids reading it through a misaligned pointer.
        for (size_t at = 0; at + 1 < samples.size(); at += 2) {
            int16_t sample;
            std::memcpy(&sample, &samples[at], sizeof sample);
            most = std::max(most, std::abs(sample));
        }
        return most;
    };
    int one = loudest(1);
    // Guards against silence, with which the comparison below would hold too.
    EXPECT_GT(one, 1000);
    EXPECT_EQ(loudest(3), one);
}
