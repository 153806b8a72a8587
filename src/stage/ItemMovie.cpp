#include "stage/ItemMovie.h"

#include "data/Game.h"
#include "data/Identifiers.h"
#include "kit/assets/Pictures.h"
#include "platform/text/TextNode.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"

#include <fmt/format.h>

ItemMovie::ItemMovie()
{
    setTouchable(false);
    every(this, 300ms, [this] { release(); });
    listen(this, "enterFrame", this, &ItemMovie::rise);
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
    auto notice = make<Container>();
    auto background = make<Image>(commonPicture("pickGoodsBg"));
    auto icon = make<Image>(::icon(pic));
    icon->move((background->width() - icon->width()) / 4 - 5, 7);
    icon->setWidth(43);
    icon->setHeight(43);
    auto label = make<TextNode>(fmt::format("获得 {} x {}", name, num),
                                TextFormat{.size = 18, .color = colorOf(sortId), .bold = true});
    label->setFixedWidth(300);
    label->move(icon->x() + 50, 14);
    for (Node* part : std::initializer_list<Node*>{background, icon, label}) notice->add(part);
    _waiting.push_back(notice);
}

void ItemMovie::release()
{
    if (_waiting.empty()) return;
    Ref<Container> notice = _waiting.front();
    _waiting.pop_front();
    notice->move((Common::screenWidth - notice->width()) / 2, 200);
    add(notice);
    _moving.push_back({notice});
}

void ItemMovie::rise(Event& event)
{
    double frames = 60 * event.data.toReal();
    for (auto& [notice, speed] : _moving) {
        notice->setY(std::max(notice->y() - 0.5 * frames * speed, 20.0));
        if (notice->y() > 20) speed = std::max(speed - 0.3, 1.0); // short frames too bring it to the top
        if (notice->y() <= 60) notice->setAlpha(notice->alpha() - 0.016 * frames);
        if (notice->alpha() <= 0) notice->removeFromParent(true);
    }
    std::erase_if(_moving, [](const Moving& moving) { return moving.notice->disposed(); });
}
