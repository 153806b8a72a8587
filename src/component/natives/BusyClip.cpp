/*
 * Builds a wheel and an optional label, sized to the screen, and turns the wheel a little on each
 * "enterFrame" event. The speed follows the time that the event carries, not the number of frames.
 */
#include "component/natives/BusyClip.h"

#include "common/Common.h"
#include "platform/display/Bitmap.h"
#include "platform/display/Screen.h"
#include "platform/text/TextNode.h"

#include <numbers>

constexpr double kTurnsPerSecond = 0.8;

BusyClip::BusyClip(const std::string& text)
{
    setTouchable(false);
    // Sizes are meant for a screen of Common::screenWidth; a screen of 1708 against 854 gives the
    // factor 2.
    double size = Screen::instance().fullWidth() / Common::screenWidth;
    auto picture = Bitmap::decodeNow(Files::readPackagedNow("image/embedded/busy.png").value_or(""));
    _wheel = make<Image>(picture ? picture->texture() : nullptr);
    // The pivot in the middle makes the wheel turn on the spot. It is taken before the scale is
    // set.
    _wheel->setPivot(_wheel->width() / 2, _wheel->height() / 2);
    _wheel->setScale(text.empty() ? size : size / 2);
    add(_wheel);
    if (!text.empty()) {
        auto label = make<TextNode>(text, TextFormat{.size = 18, .color = 0xFFFFFF});
        label->setScale(size);
        label->move(_wheel->width() / 2 + 10 * size, -label->height() / 2);
        add(label);
    }
    listen(this, "enterFrame", this, [this](Event& event) {
        if (!visible()) return;
        // An event value of 0.5 gives 0.4 of a turn, about 2.51 radians.
        double turn = event.data.toReal() * kTurnsPerSecond * 2 * std::numbers::pi;
        // The remainder keeps the angle between -pi and pi, so it doesn't grow however long the
        // wheel turns: 3.5 becomes about -2.78.
        _wheel->setRotation(std::remainder(_wheel->rotation() + turn, 2 * std::numbers::pi));
    });
}
