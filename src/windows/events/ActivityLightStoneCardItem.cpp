/*
 * Fills one card of an exchange from its record with picture, price in stones and name; the number
 * of pieces appears only above 1.
 */
#include "windows/events/ActivityLightStoneCardItem.h"

#include "kit/assets/SharedAtlases.h"
#include "kit/Numbers.h"

void ActivityLightStoneCardItem::reDrawWithDataChanged()
{
    constexpr double kScale = 1.55;
    lay(_ground, "stoneListBg");
    _icon->setTexture(icon(_data["Pic"].toText()));
    _icon->actualSize();
    _icon->setScale(kScale);
    showNumber(_price, _data["NeedStones"].toInt(), {.prefix = "jsfont"});
    _name->setText(_data["Name"]);
    _count->setText(_data["Num"].toInt() > 1 ? _data["Num"] : Value(""));
}
