#include "windows/adventure/bigmap/BigMapListItem_BigMap.h"

#include "kit/Goods.h"

constexpr double kMiddle = 185;

static Ref<Label> label(double x, double y, double width, Align align)
{
    auto label = make<Label>(std::string(), TextFormat{.size = 20, .color = 0x3B0908, .bold = true, .align = align});
    label->setWidth(width);
    label->move(x, y);
    return label;
}

BigMapListItem_BigMap::BigMapListItem_BigMap()
    : _number(label(160, 3, 47, Align::Center)), _gold(label(284, 41, 90, Align::Left)),
      _exp(label(110, 41, 90, Align::Left))
{
    _goods->move(29, 80);
    for (Node* part : std::initializer_list<Node*>{_ground, _noDrop, _number, _gold, _exp, _goods}) add(part);
}

void BigMapListItem_BigMap::reDrawWithDataChanged()
{
    bool isEnd = _data["IsEnd"].toBool();
    _ground->setTexture(picture(isEnd ? "sweepOver" : "res_summedBgfarm"));
    _ground->actualSize();
    _ground->setX(isEnd ? kMiddle - _ground->width() / 2 : -3);
    _number->setText(_data["Index"]);
    _gold->setText(_data["GameMoney"]);
    _exp->setText(_data["Exp"]);
    showGoods(_goods, _data["Goodslist"], {.step = 61});
    _noDrop->setTexture(picture("noDrop"));
    _noDrop->move(kMiddle - _noDrop->width() / 2, 95);
    _noDrop->setVisible(!isEnd && _data["Goodslist"].empty());
}
