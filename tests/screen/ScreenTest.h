#pragma once

#include "platform/app/App.h"
#include "platform/display/Bitmap.h"
#include "platform/display/Screen.h"
#include "platform/io/Files.h"
#include "platform/time/Clock.h"

#include <gtest/gtest.h>

/// A program without a window whose clock stands still until a test steps it. At its end no object is left behind.
class ScreenTest : public testing::Test
{
protected:
    void SetUp() override;
    void TearDown() override;

    /// Whole frames of 1/60 s, undrawn; each waits first for the work beside the frames.
    void step(double seconds = 1 / 60.0);
    /// Frames without time until no load is open and both ends of every connection have read everything.
    void settle();

    /// The one shown node of this name; a missing one fails the test.
    Node* find(const std::string& name);
    void tap(const std::string& name) { tap(find(name)); }
    void tap(Node* node);                                   ///< who has looked before he presses
    void tapAgain();                                        ///< at the same place, whatever has come there
    void touch(TouchPhase phase, Point screen, int id = 1); ///< device pixels, and runs a frame
    /// Draws the screen and keeps the picture in gallery/ for the eye; SCREEN=1600x720 shows it on another device.
    Ref<Bitmap> look(const std::string& name);

    Root* native() { return Screen::instance().nativeRoot(); }
    /// A game stage of 854 x 480 pixels with an empty root, made at the first call.
    Container* game();

    App::Options device{.offscreen = true};
    int _alive = 0; ///< objects that may stand at the end
    Point _tapped;
};

/// A compressed texture file of one colour, 0xAARRGGBB.
Bytes compressedTexture(unsigned color, int width = 8, int height = 8);
