/*
 * Hands one record to the goods cell, which draws the goods, and shows the record's Name in the
 * label under it.
 */
#include "windows/events/ActivityRewardsListItem.h"

#include "kit/Texts.h"

ActivityRewardsListItem::ActivityRewardsListItem()
    : _goods(put(make<GoodsItem>(), 24, 4)),
      _name(addLabel(2, 61, 100, {.size = 16, .color = 0xFFF3B0, .align = Align::Center}))
{
    _goods->setIsDispatcher(true);
}

void ActivityRewardsListItem::reDrawWithDataChanged()
{
    lay(_ground, "gailyGoodsBg");
    _goods->setGoodsData(_data);
    showName(_name, _data["Name"]);
}
