#include "stage/ItemMovie.h"

#include "data/Game.h"
#include "data/Identifiers.h"
#include "kit/assets/Pictures.h"
#include "platform/display/Image.h"
#include "platform/text/TextNode.h"
#include "platform/text/Tones.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"

#include <fmt/format.h>

ItemMovie::ItemMovie() { Common::gpuStage->mainRender->notices->clock.add(this); }

static unsigned colorOf(int sortId)
{
    switch (sortId) {
    case GoodsSort::Item:
        return Tone::Link;
    case GoodsSort::Material:
        return Tone::Player;
    case GoodsSort::CardPart:
        return Tone::Own;
    default:
        return 0xFFFFFF;
    }
}

void ItemMovie::addItem(const std::string& pic, const std::string& name, int num, int sortId)
{
    constexpr double kIcon = 32, kBesideIcon = 6;
    auto notice = make<Container>();
    auto background = make<Image>(commonPicture("pickGoodsBg"));
    auto icon = make<Image>(::icon(pic));
    icon->setWidth(kIcon);
    icon->setHeight(kIcon);
    auto label = make<TextNode>(fmt::format("获得 {} x {}", name, num),
                                TextFormat{.size = 18, .color = colorOf(sortId), .bold = true});
    icon->move(int(background->width() - kIcon - kBesideIcon - label->width()) / 2,
               int(background->height() - kIcon) / 2);
    label->move(icon->x() + kIcon + kBesideIcon, int(background->height() - label->height()) / 2);
    for (Node* part : std::initializer_list<Node*>{background, icon, label}) notice->add(part);
    _waiting.push_back(notice);
}

void ItemMovie::advance(double seconds)
{
    constexpr double kApart = 0.3;
    _since += seconds;
    if (_since < kApart) return;
    _since = 0;
    Notices& notices = *Common::gpuStage->mainRender->notices;
    if (_waiting.empty() || notices.isFull()) return;
    Ref<Container> notice = _waiting.front();
    _waiting.pop_front();
    notices.enter(notice, 0.4, 1.05, easeIn);
}
