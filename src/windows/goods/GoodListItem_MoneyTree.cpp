/*
 * Fills one row of the ten-spin list from its record; the multiplier and its picture are shown
 * only if `CritNum` is above 1.
 */
#include "windows/goods/GoodListItem_MoneyTree.h"

#include "kit/Boxes.h"
#include "kit/Numbers.h"

void GoodListItem_MoneyTree::reDrawWithDataChanged()
{
    int times = _data["CritNum"].toInt();
    _ground->setTexture(picture("costImg"));
    _gold->setText(_data["Num"].toInt());
    _cost->setText(_data["LostMoney"].toInt());
    _crit->setTexture(picture("critImg"));
    setShown({_crit, _times}, times > 1);
    showNumber(_times, times, {.prefix = "critNum", .window = window()});
}
