/*
 * Shows a prize card that goes through three states. It starts face up; switchToSelect() fades out
 * the details and then lets the card accept one tap, which the owner hears of as ON_SELECTED_ITEM;
 * switchToGet() fills in the prize and fades the details in again. The icon isn't faded but
 * changes its picture. The window must outlive the card, which keeps a plain pointer to it.
 */
#include "windows/adventure/maze/MazeLotteryItem.h"

#include "kit/assets/PlayClip.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/BaseUI.h"
#include "kit/Visual.h"
#include "platform/time/Timer.h"

#include <numbers>

constexpr double kIcon = 74, kFade = 0.5;
constexpr Point kMiddle{65, 65};

MazeLotteryItem::MazeLotteryItem(const BaseUI* window, const Value& goods)
    : _window(window), _light(make<Image>(window->selectResByName("giftImgLight"))), _icon(make<Image>()),
      _plate(make<Image>(window->selectResByName("giftNameBg"))),
      _name(make<Label>(std::string(), TextFormat{.size = 16, .align = Align::Center})),
      _count(make<Label>(std::string(), TextFormat{.size = 17, .align = Align::Right}))
{
    auto frame = make<Image>(window->selectResByName("giftImgBg"));
    // With the pivot in its middle the light spins on the spot, and move() places its centre.
    _light->setPivot(_light->width() / 2, _light->height() / 2);
    _light->move(kMiddle.x, kMiddle.y);
    frame->move(kMiddle.x - frame->width() / 2, kMiddle.y - frame->height() / 2);
    _icon->move(kMiddle.x - kIcon / 2, kMiddle.y - kIcon / 2);
    _plate->move(0, frame->y() + frame->height() + 20);
    _name->setWidth(kWidth);
    _name->setY(_plate->y() + 2);
    _count->setWidth(kIcon - 4);
    _count->move(_icon->x(), _icon->y() + kIcon - 24);
    _count->setOutline(1);
    for (Node* part : std::initializer_list<Node*>{_light, frame, _icon, _count, _plate, _name}) add(part);
    show(goods);
    listen(this, "enterFrame", this, [this](Event& event) {
        // A speed of π per second makes one full turn in two seconds. A light that has faded out
        // isn't turned.
        if (_light->alpha() > 0) _light->setRotation(_light->rotation() + std::numbers::pi * event.data.toReal());
    });
}

static void showSquare(Image* icon, Texture* picture)
{
    icon->setTexture(picture);
    icon->setWidth(kIcon);
    icon->setHeight(kIcon);
}

void MazeLotteryItem::show(const Value& goods)
{
    showSquare(_icon, ::icon(goods["Pic"].toText()));
    _name->setText(goods["Name"]);
    _count->setText(goods["Num"]);
}

void MazeLotteryItem::switchToSelect()
{
    for (Node* part : std::initializer_list<Node*>{_name, _count, _plate, _light})
        tween(part, kFade)->to(Prop::alpha, 0);
    // The card can be tapped only after the fade, when its back is showing.
    after(this, Ms(kFade * 1000), [this] {
        showSquare(_icon, _window->selectResByName("giftImg"));
        listen(this, TouchEvent::kType, this, &MazeLotteryItem::touched);
    });
}

void MazeLotteryItem::touched(TouchEvent& event)
{
    if (!isTap(event, this)) return;
    // Removed before the event goes out, so that a card is picked once at most.
    unlisten(this, TouchEvent::kType, this, &MazeLotteryItem::touched);
    dispatch(ON_SELECTED_ITEM);
}

void MazeLotteryItem::switchToGet(const Value& goods)
{
    // The new texts are set while they are still transparent.
    show(goods);
    for (Node* part : std::initializer_list<Node*>{_name, _count, _plate, _light})
        tween(part, kFade)->to(Prop::alpha, 1);
    playClip(this, _window->selectResArrByName("lightEffect"), kMiddle);
}
