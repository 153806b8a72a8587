/*
 * Fills one row of the sweep results: number, gold, experience and goods, or the closing picture
 * when the record is marked as the end.
 */
#include "windows/adventure/bigmap/BigMapListItem_BigMap.h"

#include "kit/Goods.h"
#include "windows/adventure/StageGoods.h"

void BigMapListItem_BigMap::reDrawWithDataChanged()
{
    constexpr double kMiddle = 185;
    bool isEnd = _data["IsEnd"].toBool();
    _ground->setTexture(picture(isEnd ? "sweepOver" : "res_summedBgfarm"));
    _ground->actualSize();
    _ground->setX(isEnd ? kMiddle - _ground->width() / 2 : -3);
    _number->setText(_data["Index"]);
    _gold->setText(_data["GameMoney"]);
    _exp->setText(_data["Exp"]);
    showGoods(_goods, _data["Goodslist"], {.width = 335, .align = Align::Left, .step = kGoodsSlot + 5});
    _noDrop->setTexture(picture("noDrop"));
    // Centred on kMiddle: a picture 100 wide starts at 185 - 50 = 135.
    _noDrop->move(kMiddle - _noDrop->width() / 2, 110);
    _noDrop->setVisible(!isEnd && _data["Goodslist"].empty());
}
