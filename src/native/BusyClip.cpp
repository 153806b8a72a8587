/*
 * Shows a picture that turns about its centre while it is visible. The constructor sets everything
 * up, and from then on the enterFrame listener does the work. The texture comes before the pivot,
 * because the pivot is taken from the picture's size.
 */
#include "native/BusyClip.h"

#include "data/Game.h"
#include "platform/display/Bitmap.h"
#include "platform/display/Screen.h"
#include "stage/GpuStage.h"

#include <numbers>

// One turn takes 1.25 seconds.
constexpr double kTurnsPerSecond = 0.8;

BusyClip::BusyClip()
{
    setTouchable(false);
    auto picture = Bitmap::decodeNow(Files::readPackagedNow("image/embedded/busy.png").value_or(""));
    setTexture(picture ? picture->texture() : nullptr);
    setPivot(width() / 2, height() / 2);
    setScale(GpuStage::viewPort().width / Common::screenWidth);
    listen(this, "enterFrame", this, [this](Event& event) {
        if (!visible()) return;
        // The angle follows the time and not the number of frames: 0.05 seconds give 0.04 of a
        // turn, about 0.25 radians.
        double turn = event.data.toReal() * kTurnsPerSecond * 2 * std::numbers::pi;
        // The remainder keeps the angle between minus pi and pi, so it doesn't grow however long
        // the wheel turns.
        setRotation(std::remainder(rotation() + turn, 2 * std::numbers::pi));
    });
}
