/*
 * Fixes the cell at 297 by 360 and, on new data, loads the picture for `RoleId`, tinted grey
 * unless `IsHave` holds.
 */
#include "windows/adventure/raid/RoleListItem_Arena.h"

RoleListItem_Arena::RoleListItem_Arena()
{
    setWidth(297);
    setHeight(360);
    selectOnTap();
}

void RoleListItem_Arena::reDrawWithDataChanged()
{
    constexpr unsigned kHere = 0xFFFFFF, kMissing = 0x999999;
    _figure->setTexture(picture("goldZsPeople" + _data["RoleId"].toText()));
    _figure->actualSize();
    _figure->setColor(_data["IsHave"].toBool() ? kHere : kMissing);
}
