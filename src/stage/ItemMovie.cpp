/*
 * Queues a line with icon and text for each gain and lets the lines rise and fade in the effect
 * layer. addItem() only builds a line and puts it into _waiting. advance() calls release() at
 * intervals, which moves the front line to _rising if there is room, and then moves, slows and
 * fades all that rise. MainRender has to exist before an ItemMovie is made, because the
 * constructor adds itself to its layer and its clock.
 */
#include "stage/ItemMovie.h"

#include "data/Game.h"
#include "data/GoodsSort.h"
#include "kit/assets/SharedAtlases.h"
#include "platform/display/Image.h"
#include "platform/text/TextNode.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"

#include <fmt/format.h>

constexpr double kFades = 60; ///< y above which the lines fade

static MainRender* root() { return Common::gpuStage->mainRender; }

ItemMovie::ItemMovie()
{
    setTouchable(false);
    root()->_movieSprite->add(this);
    root()->notices->clock.add(this);
}

static unsigned colorOf(int sortId)
{
    switch (sortId) {
    case GoodsSort::Item:
        return 0x29D4FF;
    case GoodsSort::Material:
        return 0xFFD429;
    case GoodsSort::CardPart:
        return 0x29FFD9;
    default:
        return 0xFFFFFF;
    }
}

void ItemMovie::addItem(const std::string& pic, const std::string& name, int num, int sortId)
{
    constexpr double kIcon = 43, kText = 300;
    auto notice = make<Container>();
    auto background = make<Image>(commonPicture("pickGoodsBg"));
    auto icon = make<Image>(::icon(pic));
    // Uses the picture's natural width, so this has to stay before setWidth(). The label's place
    // follows from the icon's.
    icon->move((background->width() - icon->width()) / 4 - 5, 7);
    icon->setWidth(kIcon);
    icon->setHeight(kIcon);
    auto label = make<TextNode>(fmt::format("获得 {} x {}", name, num),
                                TextFormat{.size = 18, .color = colorOf(sortId), .bold = true});
    label->setFixedWidth(kText);
    label->move(icon->x() + 50, 14);
    for (Node* part : std::initializer_list<Node*>{background, icon, label}) notice->add(part);
    _waiting.push_back(notice);
}

/// Shows the next line, above all other notices. If there is no room, it waits.
void ItemMovie::release()
{
    constexpr double kFrom = 200, kSpeed = 15;
    if (_waiting.empty()) return;
    Ref<Container> line = _waiting.front();
    double from = std::min(root()->notices->top() - line->height(), kFrom);
    if (from < kFades) return;
    _waiting.pop_front();
    line->move((Common::screenWidth - line->width()) / 2, from);
    add(line);
    root()->add(root()->_movieSprite); // above windows that have opened since
    _rising.push_back({line, kSpeed});
}

void ItemMovie::advance(double seconds)
{
    constexpr double kApart = 0.3, kTop = 20, kSlower = 0.3;
    // Starting again from 0 means that even a very long frame releases one line at most.
    if (_since += seconds; _since >= kApart) {
        _since = 0;
        release();
    }
    double frames = seconds * Common::Fps;
    for (Rising& gain : _rising) {
        gain.line->setY(std::max(gain.line->y() - 0.5 * frames * gain.speed, kTop));
        // From 15, the speed is used up after 50 full frames. That carries a line about 190 px,
        // enough to get from the lowest start, 200, into the fading zone.
        gain.speed = std::max(gain.speed - kSlower * std::min(frames, 1.0), 0.0); // a long frame doesn't slow it more
        if (gain.line->y() <= kFades) gain.line->setAlpha(gain.line->alpha() - 0.016 * frames);
        if (gain.line->alpha() <= 0) gain.line->removeFromParent(true);
    }
    // Erased only after the loop, since erasing inside it would invalidate the iteration.
    std::erase_if(_rising, [](const Rising& gain) { return gain.line->disposed(); });
}
