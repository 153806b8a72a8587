/*
 * Fills the guide's tip with words, picks a background that is wide enough and finds a spot for it
 * near the wanted one. All state lives in the guide's own nodes, which Tip changes directly. Text
 * has to be written before the tip is placed, because placing reads the size of the background
 * that the text has selected.
 */
#include "windows/goals/newguide/Tip.h"

#include "data/Common.h"
#include "data/Format.h"
#include "kit/Texts.h"
#include "stage/GpuStage.h"
#include "windows/goals/NewGuide.h"

#include <algorithm>

namespace newguide
{

// Only the first bracketed part turns red, and its brackets are dropped: in "Open 【Bag】 now" just
// Bag is coloured. Without a closing bracket after the opening one the text comes back unchanged.
static std::string withRedPart(std::string text)
{
    constexpr std::string_view kOpen = "【", kClose = "】";
    size_t from = text.find(kOpen), to = from == text.npos ? from : text.find(kClose, from);
    if (to == text.npos) return text;
    std::string part = text.substr(from + kOpen.size(), to - from - kOpen.size());
    text.replace(from, to + kClose.size() - from, "{0}");
    return strReplace(text, "<font color='#FF0000'>" + part + "</font>");
}

void Tip::setSeen(bool isSeen) { _guide._tipWinBox->setVisible(isSeen); }

void Tip::write(const std::string& text)
{
    setSeen(!text.empty());
    Label& label = *_guide._tipWinTxt;
    Image& ground = *_guide._tipWinBg;
    label.setText(withRedPart(text));
    if (text.empty()) return;
    constexpr double kEdge = 8, kAir = 30;
    double words = widthOf(label.text(), label.format());
    // Takes the first background with room for the words and 30 more, so 200 needs a width of 230.
    // If none is wide enough, the fourth stays.
    for (int size = 1; size <= 4; ++size) {
        ground.setTexture(_guide.selectResByName("tip" + std::to_string(size)));
        if (ground.texture()->width() >= words + kAir) break;
    }
    ground.actualSize();
    label.setWidth(ground.width() - 2 * kEdge);
    label.setY((ground.height() - label.height()) / 2);
}

/// The place where the tip covers least: the wanted one, or one beside the things that it would cover. If several are
/// equal, takes the nearest.
static Point freePlace(const Rect& wanted, const Tip::Around& around)
{
    constexpr double kGap = 6, kPointed = 1000;
    std::vector<Point> places{{wanted.x, wanted.y}};
    std::vector<Rect> taken = around.taken;
    taken.push_back(around.pointed);
    // Each obstacle offers four spots, above, below, left and right of it. With a wanted y of 50,
    // a tip 40 high and an obstacle from 60 to 90, these are y 14 above and y 96 below.
    for (const Rect& place : taken)
        places.insert(places.end(), {{wanted.x, place.y - wanted.height - kGap},
                                     {wanted.x, place.bottom() + kGap},
                                     {place.x - wanted.width - kGap, wanted.y},
                                     {place.right() + kGap, wanted.y}});
    const Rect screen = GpuStage::screen();
    auto cost = [&](Point at) {
        Rect tip{at.x, at.y, wanted.width, wanted.height};
        double outside = wanted.width * wanted.height - hidden(tip, {screen});
        // Pairs compare by their first part, so distance decides only between spots that cover
        // equally much. Area off the screen or over the pointed place weighs a thousand times more
        // than area over other things.
        return std::pair{hidden(tip, around.taken) + kPointed * (outside + hidden(tip, {around.pointed})),
                         std::abs(at.x - wanted.x) + std::abs(at.y - wanted.y)};
    };
    return *std::ranges::min_element(places, {}, cost);
}

/// Puts the tip where the row wants it, or near there if it would cover something. A coordinate that the row doesn't
/// contain stays as it was.
void Tip::place(const Value& row, const Around& around)
{
    constexpr double kPlace = 270; ///< the width that the rows reserve for the tip
    auto given = [&](const char* column) { return row[column].toInt() != -1; };
    auto number = [&](const char* column) { return row[column].toInt(); };
    Container& box = *_guide._tipWinBox;
    const double width = _guide._tipWinBg->width(), height = _guide._tipWinBg->height(), room = kPlace - width;
    if (given("TipOn")) box.setY(number("TipOn") + around.offset.y);
    if (given("TipDown")) box.setY(Common::screenHeight - number("TipDown") - height + around.offset.y);
    if (given("TipLeft") || given("TipRight")) {
        double left = given("TipLeft") ? number("TipLeft") : Common::screenWidth - number("TipRight") - kPlace;
        left += around.offset.x;
        // Centres a narrow tip on the finger, within the reserved width. With left 100, width 150
        // and the finger at 220, beside is 45 and the tip starts at 145, so its middle is at 220.
        double beside = around.finger ? around.finger->x - width / 2 - left : room / 2;
        box.setX(left + std::clamp(beside, 0.0, room));
    }
    // Without a finger the tip stays exactly where the row puts it.
    if (!around.finger) return;
    Point free = freePlace({box.x(), box.y(), width, height}, around);
    box.move(free.x, free.y);
}

} // namespace newguide
