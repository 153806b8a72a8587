#pragma once

#include "platform/app/App.h"
#include "platform/display/Bitmap.h"
#include "platform/display/Screen.h"
#include "platform/io/Files.h"
#include "platform/time/Clock.h"
#include "screen/Phone.h"

#include <gtest/gtest.h>

/// A program without a window. Its clock stands still until the test steps it. Fails if objects are left at the end.
class ScreenTest : public testing::Test
{
protected:
    void SetUp() override;
    void TearDown() override;

    /// Runs the frames that the phone draws in this time; each waits first for background work.
    void step(double seconds = 1 / 60.0) { phone.pass(seconds); }
    /// Runs frames without letting time pass, until nothing is loading and both ends of every connection have read
    /// everything.
    void settle();

    /// The visible node with this name. Throws if there is none.
    Node* find(const std::string& name);
    bool isShown(const std::string& name); ///< whether there is one
    std::string text(const std::string& label);
    void tap(const std::string& name) { tap(find(name)); }
    void tap(Node* node);                                   ///< forgets earlier taps, so that this one counts
    void tapAgain();                                        ///< taps the same place again, whatever is there now
    void touch(TouchPhase phase, Point screen, int id = 1); ///< in device pixels; runs a frame
    void tapAt(Point screen)
    {
        touch(TouchPhase::Began, screen);
        touch(TouchPhase::Ended, screen);
    }
    /// Draws the screen and saves the picture in gallery/. SCREEN=1600x720 sets another screen size.
    Ref<Bitmap> look(const std::string& name);

    Root* native() { return Screen::instance().nativeRoot(); }
    /// A game stage of 854 x 480 pixels with an empty root, made at the first call.
    Container* game();

    App::Options device{.offscreen = true};
    Phone phone;
    int _alive = 0; ///< how many objects may be left at the end
    Point _tapped;
};

/// A compressed texture file of one colour, 0xAARRGGBB.
Bytes compressedTexture(unsigned color, int width = 8, int height = 8);

/// A sound file of silence; a frame lasts 26.1 ms.
Bytes silence(int frames);
