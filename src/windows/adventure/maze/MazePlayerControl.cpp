/*
 * Moves the player's head between cells and offers arrows for the next step. A tap on an arrow
 * calls `go`; moveTo() draws the arrows in, shifts the whole container and hands over to arrive(),
 * which spreads the allowed arrows and reports the arrival. Being touchable doubles as the state:
 * it is off from moveTo() until the arrows are out, and isMoving() reads it to hold back taps and
 * the pulse.
 */
#include "windows/adventure/maze/MazePlayerControl.h"

#include "kit/BaseUI.h"
#include "kit/Visual.h"
#include "platform/time/Timer.h"

#include <cmath>
#include <numbers>

constexpr double kSlide = 0.3;

MazePlayerControl::MazePlayerControl(const BaseUI* window, double cell, Go go)
    : _cell(cell), _head(make<Image>(window->selectResByName("mazeRoleImg")))
{
    constexpr const char* kPictures[] = {"arrowLeft", "arrowRight", "arrowUp", "arrowDown"};
    for (int way = Left; way <= Down; ++way) {
        auto arrow = make<Image>(window->selectResByName(kPictures[way]));
        arrow->setName(kPictures[way]);
        arrow->setPivot(arrow->width() / 2, arrow->height() / 2);
        arrow->move(_cell / 2, _cell / 2);
        arrow->setVisible(false);
        listen(arrow.get(), TouchEvent::kType, this, [this, go, way, arrow = arrow.get()](TouchEvent& event) {
            if (isTap(event, arrow) && !isMoving()) go(Way(way));
        });
        add(arrow);
        _arrows[way] = arrow;
    }
    _head->setPivot(_head->width() / 2, _head->height() / 2);
    _head->move(_cell / 2, _cell / 2);
    _head->setScaleX(-1); // the picture faces left
    _head->setTouchable(false);
    add(_head);
    listen(this, "enterFrame", this, [this](Event& event) { pulse(event.data.toReal()); });
}

void MazePlayerControl::moveTo(Point place, bool travels, unsigned ways, std::function<void()> arrived)
{
    // Timers of an earlier move aren't stopped here. Their callbacks compare their own number with
    // _journey and give up if a newer move has begun.
    int journey = ++_journey;
    setTouchable(false);
    Tween::stopAll(this);
    double wait = 0;
    for (const auto& arrow : _arrows) {
        Tween::stopAll(arrow);
        if (!arrow->visible()) continue;
        // If no arrow is out, the wait stays 0 and the head needn't pause before it moves.
        wait = kSlide;
        tween(arrow, kSlide, easeOut)->to(Prop::x, _cell / 2)->to(Prop::y, _cell / 2)->to(Prop::alpha, 0);
    }
    auto ifLast = [=, this, arrived = std::move(arrived)] {
        if (journey == _journey) arrive(ways, arrived);
    };
    after(this, Ms(wait * 1000), [=, this] {
        if (journey != _journey) return;
        if (!travels) {
            move(place.x, place.y);
            return ifLast();
        }
        // A vertical move leaves the head facing the way it did before.
        if (place.x != x()) _head->setScaleX(place.x > x() ? -1 : 1);
        tween(this, kSlide)->to(Prop::x, place.x)->to(Prop::y, place.y)->onComplete(ifLast);
    });
}

void MazePlayerControl::arrive(unsigned ways, const std::function<void()>& arrived)
{
    constexpr Point kOut[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};
    for (int way = Left; way <= Down; ++way) {
        const auto& arrow = _arrows[way];
        // Bit n stands for the Way of value n: 5 is binary 0101 and shows Left and Up.
        arrow->setVisible(ways & 1U << way);
        arrow->setAlpha(0);
        // The arrows end in the middle of the neighbouring cells: with cells of 100, Right goes to
        // x = 150, y = 50.
        tween(arrow, kSlide, easeOut)
            ->to(Prop::x, _cell * (kOut[way].x + 0.5))
            ->to(Prop::y, _cell * (kOut[way].y + 0.5))
            ->to(Prop::alpha, 1);
    }
    after(this, Ms(kSlide * 1000), [=, this, journey = _journey] {
        if (journey != _journey) return;
        // The cosine of 0 is 1, so the pulse starts at the alpha with which the tweens ended.
        _phase = 0;
        setTouchable(true);
        arrived();
    });
}

/// Makes the arrows pulse while the head stands still.
void MazePlayerControl::pulse(double seconds)
{
    if (isMoving()) return;
    // The absolute cosine repeats after π, so one pulse lasts a second.
    _phase += std::numbers::pi * seconds;
    for (const auto& arrow : _arrows) arrow->setAlpha(std::abs(std::cos(_phase)));
}
