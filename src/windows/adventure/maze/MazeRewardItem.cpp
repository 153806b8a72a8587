/*
 * Builds a gift card from picture, name and a button that is labelled with the price. The button's
 * "triggered" event is passed on as the card's own, so the owner needs to listen to the card
 * alone. The window must outlive the card, which keeps a plain pointer to it.
 */
#include "windows/adventure/maze/MazeRewardItem.h"

#include "kit/assets/PlayClip.h"
#include "kit/assets/SharedAtlases.h"

constexpr double kIcon = 74;
constexpr Point kIconPlace{53, 42};

MazeRewardItem::MazeRewardItem(const BaseUI* window, const Value& gift) : _window(window), _gift(gift)
{
    auto icon = make<Image>(::icon(gift["Pic"].toText()));
    icon->setWidth(kIcon);
    icon->setHeight(kIcon);
    icon->move(kIconPlace.x, kIconPlace.y);
    int count = gift["Num"].toInt(), price = gift["NeedMoney"].toInt();
    // A single item gets no number, while a "Num" of 3 adds "x3" to the name.
    auto name = make<Label>(gift["Name"].toText() + (count > 1 ? "x" + std::to_string(count) : ""),
                            TextFormat{.size = 17, .color = 0x3B2A1C, .align = Align::Center});
    name->setWidth(kWidth);
    name->setY(150);

    // A price of 0 selects the free skin and leaves the button without a label.
    std::string skin = price ? "payPickBt" : "freePickBt";
    _take->setDefaultSkin(make<Image>(window->selectResByName(skin + "1")));
    _take->setDownSkin(make<Image>(window->selectResByName(skin + "2")));
    _take->setDisabledSkin(make<Image>(window->selectResByName(skin + "2")));
    if (price) _take->setLabel(std::to_string(price), TextFormat{.size = 21, .bold = true});
    _take->setName("takeBt");
    _take->move((kWidth - _take->width()) / 2, kHeight - 15 - _take->height());
    listen(_take.get(), "triggered", this, [this] { dispatch("triggered"); });
    add(make<Image>(window->selectResByName("roomGiftBg")));
    for (Node* part : std::initializer_list<Node*>{icon, name, _take}) add(part);
}

void MazeRewardItem::showEffect()
{
    // The effect is centred on the icon: 53 + 37 = 90 and 42 + 37 = 79.
    playClip(this, _window->selectResArrByName("lightEffect"), {kIconPlace.x + kIcon / 2, kIconPlace.y + kIcon / 2});
}
