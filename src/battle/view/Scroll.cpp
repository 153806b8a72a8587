/*
 * Turns map points into layer offsets, limits them and eases the layer towards a goal.
 */
#include "battle/view/Scroll.h"

#include "data/Game.h"

#include <algorithm>
#include <cmath>

double scrollTo(double mapX) { return Common::screenWidth / 2 - mapX; }

double scrollInside(double offset, int minMapX, int maxMapX)
{
    // On a screen of 1000 and a map from 0 to 800 the right limit is 200, and the outer min still
    // gives 0.
    return std::min<double>(std::max<double>(offset, Common::screenWidth - maxMapX), -minMapX);
}

double scrollStep(double offset, double goal, double seconds)
{
    constexpr double kNear = 6, kShare = 0.15;
    constexpr int kSlowest = 3, kFastest = 25, kHurry = 20;
    double way = goal - offset;
    if (std::abs(way) <= kNear) return goal;
    int step = int(std::abs(way) * kShare);
    // A way of 10 gives a step of 3, 100 gives 15, and 200 would give 30 and so becomes 20.
    step = step > kFastest ? kHurry : std::max(step, kSlowest);
    double moved = std::min(step * seconds * 60, std::abs(way)); // or a long frame would overshoot
    return offset + std::copysign(moved, way);
}
