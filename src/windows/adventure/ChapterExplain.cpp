/*
 * Builds a card over the whole screen from the chapter's description: a dark cover, a large title
 * and a smaller text. A touch or the timer removes it, whichever comes first.
 */
#include "windows/adventure/ChapterExplain.h"

#include "data/Common.h"
#include "data/SQLite.h"
#include "platform/time/Timer.h"
#include "platform/ui/Label.h"

// Makes a centred label over a share of the screen's width: with a width of 1000 and a share of
// 0.8 it is 800 wide and starts at 100.
static Ref<Label> text(const std::string& html, double size, double share, double y)
{
    auto label = make<Label>(std::string(), TextFormat{.size = size, .align = Align::Center, .leading = 5});
    label->setMarkup(true);
    label->setWrap(true);
    label->setWidth(Common::screenWidth * share);
    label->move(Common::screenWidth * (1 - share) / 2, y);
    label->setText(html);
    label->setTouchable(false);
    return label;
}

ChapterExplain::ChapterExplain()
{
    auto parts = split(chapterRow(Common::chapterId)["DesInfo"].toText(), "|");
    // A description without "|" gets an empty second part, so that parts[1] exists.
    parts.resize(std::max(parts.size(), size_t(2)));
    auto cover = make<Wide<Quad>>(Common::screenWidth, Common::screenHeight, 0x000000);
    cover->setName("__bg");
    cover->setAlpha(0.5);
    add(cover);
    add(text(parts[0], 60, 1, 66));
    add(text(parts[1], 40, 0.8, 216));
    listen(this, TouchEvent::kType, this, [this](TouchEvent& event) {
        if (event.touch(this, TouchPhase::Ended)) removeFromParent(true);
    });
    after(this, 5s, [this] { removeFromParent(true); });
}
