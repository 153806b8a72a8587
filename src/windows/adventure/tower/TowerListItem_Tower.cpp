/*
 * Draws one row of the report from its data record: a floor with its last drops, or the closing
 * row, which has a picture in place of ground and floor number.
 */
#include "windows/adventure/tower/TowerListItem_Tower.h"

#include "kit/Goods.h"
#include "windows/adventure/StageGoods.h"

TowerListItem_Tower::TowerListItem_Tower()
{
    setHeight(103);
    _floor->setOutline(1);
}

void TowerListItem_Tower::reDrawWithDataChanged()
{
    constexpr int kMost = 5;
    bool isEnd = _data["IsEnd"].toBool();
    Value goods = Value::list();
    // Keeps the last five drops: with eight it starts at 3, with five or fewer at 0.
    for (int i = std::max(0, _data["GoodsList"].size() - kMost); i < _data["GoodsList"].size(); ++i)
        goods.push(_data["GoodsList"][i]);
    _ground->setTexture(picture(_data["Index"].toInt() ? "sweepReportBg2" : "sweepReportBg1"));
    _ground->setVisible(!isEnd);
    _floor->setText(isEnd ? Value("") : _data["Layer"]);
    showGoods(_goods, goods, {.step = kGoodsSlot + 5});
    _picture->setVisible(isEnd || goods.empty());
    _picture->setTexture(picture(isEnd ? "endSweep" : "noDrop"));
    _picture->actualSize();
    _picture->move(isEnd ? -5 : 92, isEnd ? 30 : 53);
}
