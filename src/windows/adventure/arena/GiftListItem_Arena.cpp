/*
 * Fills a row with its rank, as picture or text, and its goods.
 */
#include "windows/adventure/arena/GiftListItem_Arena.h"

#include "data/Format.h"
#include "kit/Goods.h"

void GiftListItem_Arena::reDrawWithDataChanged()
{
    _ground->setTexture(picture("giftBg"));
    _rank->setTexture(picture("rankTxt" + _data["Rank"].toText()));
    // A width of 0 means that no picture exists for this rank, so it is written out.
    _rankText->setText(_rank->width() > 0 ? "" : strReplace("第{0}名", _data["Rank"]));
    showGoods(_goods, _data["GoodsList"], {.width = 305, .align = Align::Left, .step = 62});
}
