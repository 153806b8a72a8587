#include "windows/adventure/arena/GoodsListItem_Arena.h"

#include "data/Common.h"
#include "kit/assets/Pictures.h"
#include "kit/Visual.h"

GoodsListItem_Arena::GoodsListItem_Arena()
    : _name(make<Label>(std::string(), TextFormat{.size = 18, .color = 0x000000})),
      _price(make<Label>(std::string(), TextFormat{.size = 17}))
{
    setWidth(203);
    setHeight(64);
    _icon->move(12, 12);
    _name->setWidth(130);
    _name->move(68, 8);
    _price->move(146, 34);
    IncClass::setBroad(_price);
    for (Node* part : std::initializer_list<Node*>{_ground, _icon, _name, _price}) add(part);
    chosenByTap();
}

void GoodsListItem_Arena::reDrawWithDataChanged()
{
    constexpr unsigned kRed = 0xFF3030, kWhite = 0xFFFFFF;
    int price = _data["NeedArenaDot"].toInt();
    _ground->setTexture(picture("goodsBgStand"));
    _icon->setTexture(icon(_data["Pic"].toText()));
    _icon->actualSize();
    _name->setText(_data["Name"]);
    _price->setText(price);
    _price->setColor(Common::arenaDot < price ? kRed : kWhite);
}
