/*
 * Draws numbers as pictures, padded and aligned, and sets the width of bars.
 */
#include "kit/Numbers.h"

#include "kit/assets/SharedAtlases.h"

#include <fmt/format.h>

void showNumber(QuadBatch* batch, int64_t number, const NumberLook& look)
{
    // With 3 places, 7 becomes "007"; a longer number isn't cut.
    showDigits(batch, fmt::format("{:0{}}", number, look.places), look);
}

void showDigits(QuadBatch* batch, const std::string& text, const NumberLook& look)
{
    auto picture = [&](const std::string& character) {
        std::string name = look.prefix + character;
        return look.window ? look.window->selectResByName(name) : commonPicture(name);
    };
    batch->clear();
    addDigits(batch, text, picture, look.style);
    if (look.align == Align::Left) return;
    // The width is known only after drawing, so the text is drawn at 0, measured and drawn again.
    // A text 41 wide in 100 leaves 59 and is centred at 29.
    double room = look.width - batch->localBounds().width;
    batch->clear();
    addDigits(batch, text, picture, look.style, look.align == Align::Center ? int(room / 2) : room);
}

void showBar(Node* bar, double full, double now, double maximum)
{
    // A maximum of 0 gives an empty bar instead of a division by zero.
    double share = maximum > 0 ? std::clamp(now / maximum, 0.0, 1.0) : 0;
    bar->setVisible(share > 0);
    if (share > 0) bar->setWidth(full * share);
}
