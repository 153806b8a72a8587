/*
 * Spreads a row of cards evenly over the screen's width and slides each in from the right edge.
 */
#include "windows/adventure/maze/MazeCards.h"

#include "data/Game.h"
#include "stage/GpuStage.h"

#include <algorithm>

void dealCards(const std::vector<Node*>& cards, double width, double y)
{
    constexpr double kGap = 50, kSlide = 0.3, kLater = 0.2;
    // For one card, max() avoids a division by zero. Seven cards of 180 on a width of 1000 get a
    // gap of -43.3.
    double count = double(cards.size()), room = (Common::screenWidth - count * width) / std::max(count - 1, 1.0),
           gap = std::min(kGap, room); // many cards overlap
    double all = count * (width + gap) - gap, x = int(Common::screenWidth - all) / 2;
    for (size_t i = 0; i < cards.size(); ++i) {
        cards[i]->move(GpuStage::screen().right(), y);
        tween(cards[i], kSlide, easeOutBack)->delay(kLater * double(i))->to(Prop::x, x + (width + gap) * double(i));
    }
}
