/*
 * Lets copies of one picture drift across the screen in an endless loop. The constructor creates
 * the pieces, blow() gathers time on each frame and decides when to move, and place() computes
 * every position anew from the piece's index and _time. No piece has a state of its own, so
 * skipped frames cost smoothness but no distance. place() takes each child for a piece, so nothing
 * else may be added to this container.
 */
#include "native/Drift.h"

#include "data/Game.h"
#include "native/NativeScreen.h"
#include "platform/display/Bitmap.h"

// Kind is the index into this table, so the rows must stand in the order of the enum.
static const struct {
    const char* picture;
    int pieces;
    double top, height;
    Point slow, fast; ///< units a second; what is nearer is faster and larger
    double sway, turn;
    double pale; ///< how much of it is seen far away
} kWinds[] = {{"cloud", 6, -110, 250, {6, 0}, {13, 0}, 0, 0, 0.45},
              {"petal", 18, -130, 740, {-16, 20}, {-42, 48}, 12, 1.1, 0.7}};

Drift::Drift(Kind kind) : _kind(kind)
{
    setTouchable(false);
    const auto& wind = kWinds[kind];
    auto file = Files::readPackagedNow("image/embedded/" + std::string(wind.picture) + ".png");
    auto picture = Bitmap::decodeNow(file.value_or(""));
    // Without a picture there are no pieces, but the listener still runs and calls also.
    for (int i = 0; picture && i < wind.pieces; ++i) {
        auto piece = make<Image>(picture->texture());
        piece->setPivot(piece->width() / 2, piece->height() / 2);
        add(piece);
    }
    listen(this, "enterFrame", this, [this](Event& event) { blow(event.data.toReal()); });
    place();
}

Rect Drift::localBounds() const { return {0, 0, double(Common::screenWidth), double(Common::screenHeight)}; }

/// Half the frames are enough for what is so slow. Where a frame takes long there are fewer still: something may load.
void Drift::blow(double seconds)
{
    constexpr double kStep = 1 / 30.0, kFrame = 1 / 50.0, kPatience = 4;
    // A hidden ancestor stops the clock as well, so the pieces later go on from where they were.
    for (const Node* node = this; node; node = node->parent())
        if (!node->visible()) return;
    _time += seconds;
    // The first frame after a move sets the pause, and its own length shows how busy the game is.
    // At 1/60 second the pause is 1/30, so every second frame moves; at 0.03 seconds it is 0.073,
    // and every third frame does.
    if (std::exchange(_hasMoved, false)) _rest = kStep + kPatience * std::max(seconds - kFrame, 0.0);
    _rest -= seconds;
    // The tolerance of 1/120 second keeps a slightly short frame from delaying the move by another
    // whole frame.
    if (_rest > kStep / 4) return;
    _hasMoved = true;
    place();
}

void Drift::place()
{
    constexpr double kMargin = 200;
    const auto& wind = kWinds[_kind];
    // Wraps a value into the range from 0 up to length, also from below: -30 with length 740 gives
    // 710. Petals need this, as they move to the left.
    auto around = [](double place, double length) { return place - length * std::floor(place / length); };
    for (int i = 0; i < count(); ++i) {
        // Fixed steps scatter the pieces without random numbers, so each piece keeps its depth and
        // row. Piece 0 gets 0.3 and 0.1, piece 1 gets 0.0549 and 0.6698.
        double near = around(0.3 + 0.7549 * i, 1), row = around(0.1 + 0.5698 * i, 1);
        double width = Backdrop::kPlace.width + 2 * kMargin;
        // Blends slow and fast by depth: a cloud with near 0.3 moves 6 + 0.3 * 7 = 8.1 units a
        // second.
        auto speed = [&](double Point::*way) { return wind.slow.*way + near * (wind.fast.*way - wind.slow.*way); };
        Node* piece = childAt(i);
        // The path is 200 units longer than the Backdrop on either side, so a piece jumps from one
        // end to the other out there and not in the middle of the view.
        piece->move(Backdrop::kPlace.x - kMargin + around(width * i / count() + speed(&Point::x) * _time, width) +
                        wind.sway * std::sin(_time + i),
                    wind.top + around(wind.height * row + speed(&Point::y) * _time, wind.height));
        piece->setRotation(std::remainder(wind.turn * (_time + i) * (0.5 + near), 2 * std::numbers::pi));
        piece->setScale(0.6 + 0.7 * near);
        piece->setAlpha(wind.pale + (1 - wind.pale) * near);
    }
    if (also) also(_time);
}
