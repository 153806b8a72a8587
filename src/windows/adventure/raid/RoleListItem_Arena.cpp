#include "windows/adventure/raid/RoleListItem_Arena.h"

RoleListItem_Arena::RoleListItem_Arena()
{
    constexpr double kWidth = 297, kHeight = 360;
    setWidth(kWidth);
    setHeight(kHeight);
    add(_figure);
    chosenByTap();
}

void RoleListItem_Arena::reDrawWithDataChanged()
{
    constexpr unsigned kHere = 0xFFFFFF, kMissing = 0x999999;
    _figure->setTexture(picture("goldZsPeople" + _data["RoleId"].toText()));
    _figure->actualSize();
    _figure->setColor(_data["IsHave"].toBool() ? kHere : kMissing);
}
