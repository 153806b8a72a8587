#include "windows/adventure/maze/MazeCards.h"

#include "data/Game.h"
#include "stage/GpuStage.h"

void dealCards(const std::vector<Node*>& cards, double width, double y)
{
    constexpr double kGap = 50, kSlide = 0.3, kLater = 0.2;
    double all = double(cards.size()) * (width + kGap) - kGap, x = int(Common::screenWidth - all) / 2;
    for (size_t i = 0; i < cards.size(); ++i) {
        cards[i]->move(GpuStage::screen().right(), y);
        tween(cards[i], kSlide, easeOutBack)->delay(kLater * double(i))->to(Prop::x, x + (width + kGap) * double(i));
    }
}
