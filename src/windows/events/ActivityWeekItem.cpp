/*
 * Draws one day as a reduced picture chosen by DayNum, with a second picture over it that stays
 * hidden until shade() shows it.
 */
#include "windows/events/ActivityWeekItem.h"

ActivityWeekItem::ActivityWeekItem()
{
    for (Image* picture : {_card.get(), _shade.get()}) picture->setScale(kScale);
    _shade->setVisible(false);
    selectOnTap();
}

void ActivityWeekItem::shade(bool isShaded)
{
    _shade->setVisible(isShaded);
    setTouchable(!isShaded);
}

void ActivityWeekItem::reDrawWithDataChanged()
{
    lay(_card, "res_pic" + _data["DayNum"].toText());
    _shade->setTexture(picture("res_spic"));
}
