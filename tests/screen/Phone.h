#pragma once

#include "platform/app/App.h"
#include "platform/display/Image.h"
#include "platform/display/Screen.h"
#include "platform/time/Loop.h"
#include "platform/ui/Control.h"

#include <map>
#include <random>

/// What a player plays on. By default it draws 60 frames a second, and his finger lands exactly where he aims.
class Phone
{
public:
    Phone() = default;
    /// A cheap one in a clumsy hand: it draws 60, 30, 15 or 8 frames a second and hangs now and then, and the fingertip
    /// lands up to 15 px beside its aim and rolls while it presses. The seed repeats all that.
    explicit Phone(unsigned seed) : _isReal(true), _random(seed), _period(1 << pick(4)) {}

    void draw(int framesPerSecond) { _period = kTicks / framesPerSecond; }
    /// Draws the frames of this time; on a slow phone there may be none. If it hangs, more time passes.
    void pass(double seconds)
    {
        constexpr int kHangs = 20, kLongest = 2; // every 20 seconds, for up to two
        for (int ticks = std::max(1, int(std::lround(seconds * kTicks))); ticks > 0; --ticks) {
            if (++_waited < _period) continue;
            if (_isReal && pick(kHangs * kTicks) < _period) _waited += pick(kLongest * kTicks);
            frame(double(std::exchange(_waited, 0)) / kTicks);
        }
    }
    void frame(double seconds)
    {
        if (isLoading) Loop::waitForWork();
        Clock::step(seconds * 1000);
        App::instance().frame(seconds, false);
    }
    bool isLoading = true; ///< each frame waits for background work

    /// The point is in device pixels.
    void touch(int finger, TouchPhase phase, Point aim)
    {
        Screen& screen = Screen::instance();
        if (phase == TouchPhase::Began) _beside[finger] = miss(aim);
        Point by = _beside[finger], at{aim.x + by.x, aim.y + by.y};
        if (_isReal && phase == TouchPhase::Ended) screen.touch(finger, TouchPhase::Moved, near(at, kRoll));
        screen.touch(finger, phase, near(at, kRoll));
    }

private:
    static constexpr int kTicks = 60;              ///< per second
    static constexpr double kMiss = 15, kRoll = 3; ///< pixels of a screen that is 480 high

    int pick(int count) { return int(_random() % unsigned(count)); }
    /// A random place at most this far from another one.
    Point near(Point place, double most)
    {
        if (!_isReal) return place;
        double way = most * pick(100) / 100 * Screen::instance().fullHeight() / 480, angle = pick(360) * M_PI / 180;
        return {place.x + way * std::cos(angle), place.y + way * std::sin(angle)};
    }
    /// How far beside its aim the finger lands. It doesn't land on a neighbour.
    Point miss(Point aim)
    {
        if (!_isReal) return {};
        Point place = near(aim, kMiss);
        const Node *there = controlAt(place), *meant = controlAt(aim);
        while (meant && meant != there) meant = meant->parent(); // what lies around the aim is no neighbour
        return there && !meant ? Point{} : Point{place.x - aim.x, place.y - aim.y};
    }
    /// What takes a touch at this place; null if nothing does.
    static const Node* controlAt(Point place)
    {
        auto isControl = [](const Node* node) {
            return dynamic_cast<const Control*>(node) || node->hasListener(TouchEvent::kType) ||
                   (dynamic_cast<const Image*>(node) && !node->name().empty());
        };
        const Node* node = nullptr;
        for (Root* root : {Screen::instance().nativeRoot(), Screen::instance().gameStage()})
            if (root && !node) node = root->hitTest(root->toScreen().inverted().apply(place));
        while (node && !isControl(node)) node = node->parent();
        return node;
    }

    bool _isReal = false;
    std::mt19937 _random;
    int _period = 1;              ///< ticks from one frame to the next
    int _waited = 0;              ///< ticks since the last frame
    std::map<int, Point> _beside; ///< by finger
};
