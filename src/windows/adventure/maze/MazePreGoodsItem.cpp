#include "windows/adventure/maze/MazePreGoodsItem.h"

#include "data/Common.h"
#include "kit/assets/Pictures.h"

MazePreGoodsItem::MazePreGoodsItem() : _name(make<Label>(std::string(), TextFormat{.size = 14, .align = Align::Center}))
{
    constexpr double kWidth = 100;
    setWidth(kWidth);
    _name->setWidth(kWidth);
    _name->setY(60);
    for (Node* part : std::initializer_list<Node*>{_ground, _icon, _name}) add(part);
}

void MazePreGoodsItem::reDrawWithDataChanged()
{
    _ground->setTexture(picture("mazeGoodsBg"));
    _ground->setX((width() - _ground->width()) / 2);
    _icon->setTexture(icon(_data["Pic"].toText()));
    _icon->actualSize();
    _icon->move((width() - _icon->width()) / 2, 8);
    _name->setText(_data["Name"]);
}
