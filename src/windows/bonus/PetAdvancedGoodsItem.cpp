#include "windows/bonus/PetAdvancedGoodsItem.h"

constexpr double kWidth = 100, kHeight = 90;

PetAdvancedGoodsItem::PetAdvancedGoodsItem()
    : _name(make<Label>(std::string(), TextFormat{.size = 18, .align = Align::Center}))
{
    setWidth(kWidth);
    setHeight(kHeight);
    _name->setWidth(kWidth);
    _name->setY(60);
    add(_goods);
    add(_name);
}

void PetAdvancedGoodsItem::reDrawWithDataChanged()
{
    _data.set("Num", _data["NeedNum"]);
    _goods->setGoodsData(_data);
    _goods->setX((kWidth - _goods->width()) / 2);
    _name->setText(_data["Name"]);
    _name->setColor(_data["NowNum"].toInt() < _data["NeedNum"].toInt() ? 0xFF0000 : 0xFFFFFF);
}
