#include "windows/adventure/arena/GiftListItem_Arena.h"

#include "kit/Goods.h"

void GiftListItem_Arena::reDrawWithDataChanged()
{
    _ground->setTexture(picture("giftBg"));
    _rank->setTexture(picture("rankTxt" + _data["Rank"].toText()));
    showGoods(_goods, _data["GoodsList"], {.step = 62});
}
