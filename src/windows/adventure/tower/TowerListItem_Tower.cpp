#include "windows/adventure/tower/TowerListItem_Tower.h"

#include "kit/Goods.h"

TowerListItem_Tower::TowerListItem_Tower()
    : _floor(make<Label>(std::string(), TextFormat{.size = 20, .bold = true, .align = Align::Center}))
{
    constexpr double kHeight = 103;
    setHeight(kHeight);
    _floor->setWidth(80);
    _floor->move(122, 10);
    _floor->setOutline(1);
    _goods->move(9, 40);
    for (Node* part : std::initializer_list<Node*>{_ground, _picture, _floor, _goods}) add(part);
}

void TowerListItem_Tower::reDrawWithDataChanged()
{
    constexpr int kMost = 5;
    bool isEnd = _data["IsEnd"].toBool();
    Value goods = Value::list();
    for (int i = std::max(0, _data["GoodsList"].size() - kMost); i < _data["GoodsList"].size(); ++i)
        goods.push(_data["GoodsList"][i]);
    _ground->setTexture(picture(_data["Index"].toInt() ? "sweepReportBg2" : "sweepReportBg1"));
    _ground->setVisible(!isEnd);
    _floor->setText(isEnd ? Value("") : "第" + _data["Layer"].toText() + "层");
    showGoods(_goods, goods, {.step = 61});
    _picture->setVisible(isEnd || goods.empty());
    _picture->setTexture(picture(isEnd ? "endSweep" : "noDrop"));
    _picture->actualSize();
    _picture->move(isEnd ? 0 : 92, isEnd ? 30 : 53);
}
