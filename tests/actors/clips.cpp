/*
 * Checks how a clip of pictures keeps time and how marked rows of an action are played again. The
 * clips are advanced by hand in seconds, then their frame, time and "complete" events are compared
 * with worked values. The last test drives FrameSteps without a clip, in the order findRepeat,
 * next, repeat.
 */
#include "actors/ActorTest.h"

#include "stage/actors/FrameSteps.h"

#include <fmt/format.h>

// The vector repeats one Ref, so all frames share a single texture. A test that tells frames apart
// by texture needs bitmaps of its own.
static std::vector<Ref<Texture>> pictures(int count)
{
    return std::vector<Ref<Texture>>(count, make<Bitmap>(8, 8)->texture());
}

using Clips = ScreenTest;

TEST_F(Clips, keepTimeAcrossFramesAndLoops)
{
    struct Case {
        bool loop, heard;
        double advance;
        int frame;
        double time;
        int completes;
    };
    // The frames last 0.1, 0.3 and 0.1 s, together 0.5 s. So 1.35 s makes two full loops and 0.35
    // s more, which falls into frame 1 (0.1 to 0.4 s).
    const Case cases[] = {
        {true, false, 0.55, 0, 0.05, 0}, {true, true, 0.55, 0, 0.05, 1}, {true, true, 1.35, 1, 0.35, 2},
        {false, true, 1, 2, 0.5, 1},     {false, false, 1, 2, 0.5, 0},
    };
    for (const Case& c : cases) {
        auto clip = make<ClipMini>(pictures(3));
        for (int i : {0, 1, 2}) clip->setFrameDuration(i, i == 1 ? 0.3 : 0.1);
        clip->setLoop(c.loop);
        int completes = 0;
        if (c.heard) listen(clip.get(), "complete", clip, [&] { ++completes; });
        clip->advance(c.advance);
        EXPECT_EQ(clip->currentFrame(), c.frame) << c.advance;
        EXPECT_NEAR(clip->currentTime(), c.time, 1e-9);
        // A clip that has ended stays ended: another second must not bring a second "complete".
        if (!c.loop) clip->advance(1);
        EXPECT_EQ(completes, c.completes);
    }
    auto clip = make<ClipMini>(pictures(3));
    clip->setFrameDuration(1, 0.3);
    clip->setCurrentFrame(2);
    // The new rate also stretches the duration set by hand, from 0.3 to 0.9 s. Frame 2 therefore
    // begins at 0.25 + 0.9 = 1.15 s.
    clip->setFps(4);
    EXPECT_NEAR(clip->getFrameDuration(1), 0.9, 1e-9);
    EXPECT_NEAR(clip->currentTime(), 1 / 4.0 + 0.9, 1e-9);
}

TEST_F(Clips, endEvenIfTheLastFrameHasNoDuration)
{
    auto clip = make<ClipMini>(pictures(3));
    for (int i : {0, 1, 2}) clip->setFrameDuration(i, i == 2 ? 0 : 0.25);
    clip->setLoop(false);
    bool isOver = false;
    listen(clip.get(), "complete", clip, [&] { isOver = true; });
    // This stops exactly where the empty last frame begins. Quarters are exact in binary, so
    // rounding can't push the time past it.
    clip->advance(0.5);
    EXPECT_TRUE(isOver);
}

TEST_F(Clips, canChangeTheirFrames)
{
    auto clip = make<ClipMini>(pictures(1), 10);
    auto first = make<Bitmap>(8, 8), last = make<Bitmap>(8, 8);
    clip->addFrame(last->texture(), 0.5);
    clip->addFrameAt(0, first->texture());
    EXPECT_NEAR(clip->totalTime(), 0.7, 1e-9) << "without a duration it lasts as long as the others";
    // Takes out the picture the clip was made with, which leaves 0.1 s of first before last
    // begins.
    clip->removeFrameAt(1);
    clip->setCurrentFrame(1);
    EXPECT_EQ(clip->texture(), last->texture());
    EXPECT_NEAR(clip->currentTime(), 0.1, 1e-9);
    clip->setFrameTexture(1, first->texture());
    EXPECT_EQ(clip->texture(), first->texture()) << "it is on the screen";
    EXPECT_EQ(clip->getFrameTexture(0), clip->getFrameTexture(1));
}

TEST_F(Clips, refuseToLoseTheirLastFrame)
{
    auto clip = make<ClipMini>(pictures(1));
    EXPECT_THROW(make<ClipMini>(pictures(0)), std::invalid_argument);
    EXPECT_THROW(clip->setFps(0), std::invalid_argument);
    EXPECT_THROW(clip->removeFrameAt(0), std::logic_error);
    EXPECT_THROW(clip->setCurrentFrame(1), std::out_of_range);
    EXPECT_THROW(clip->addFrameAt(2, nullptr), std::out_of_range);
    EXPECT_EQ(clip->numFrames(), 1);
    clip->setFrameDuration(0, 0);
    clip->advance(1); // frames without a duration don't hang the program
}

TEST(FrameSteps, repeatMarkedFrames)
{
    struct Case {
        int begin, end, times;
        std::string shown;
    };
    const Case cases[] = {
        {2, 4, 2, "012342342345"}, // played three times
        {0, 2, 2, "012345"},       // can't begin at the first frame
        {3, 3, 2, "01233345"},     // a single repeated frame
        {3, 5, 1, "012345345"},    // up to the last frame
    };
    for (const Case& c : cases) {
        ActionRows rows(6);
        for (ActionRow& row : rows) row.time = 10;
        rows[c.begin].loopBegin = 1;
        rows[c.begin].loopEnd = c.end;
        // loopNum counts the extra rounds, so 2 shows the marked rows three times.
        rows[c.begin].loopNum = c.times;
        FrameSteps steps;
        std::string shown = "0";
        for (int i = 0; i < 40 && !steps.atRest(); ++i) {
            // 16 is more than the 10 a row lasts, so each pass has time enough to leave a row. The
            // limit of 40 passes stops a repeat that would not end.
            steps._passTime += 16;
            steps.findRepeat(rows[steps._currentFrame]);
            if (!steps.next(rows)) continue;
            steps.repeat(steps._preFrame);
            if (!steps.atRest()) shown += std::to_string(steps._currentFrame);
        }
        EXPECT_EQ(shown, c.shown);
    }
}
