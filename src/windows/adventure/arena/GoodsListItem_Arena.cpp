/*
 * Sets up a fixed-size row that is selected by a tap and fills it from an article's record.
 */
#include "windows/adventure/arena/GoodsListItem_Arena.h"

#include "data/Common.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Visual.h"
#include "platform/text/Tones.h"

GoodsListItem_Arena::GoodsListItem_Arena()
{
    setWidth(203);
    setHeight(64);
    setBroad(_price);
    selectOnTap();
}

void GoodsListItem_Arena::reDrawWithDataChanged()
{
    constexpr unsigned kRed = Tone::Bad, kWhite = 0xFFFFFF;
    int price = _data["NeedArenaDot"].toInt();
    _ground->setTexture(picture("goodsBgStand"));
    _icon->setTexture(icon(_data["Pic"].toText()));
    _icon->actualSize();
    _name->setText(_data["Name"]);
    _price->setText(price);
    // Compared with the honour points at the time of drawing: with 50 points a price of 50 stays
    // white, 51 turns red.
    _price->setColor(Common::arenaDot < price ? kRed : kWhite);
}
