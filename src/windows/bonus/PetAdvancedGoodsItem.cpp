/*
 * Redraws a material cell from its row data, writing NeedNum into Num before the goods icon
 * receives the data and is centred by its width.
 */
#include "windows/bonus/PetAdvancedGoodsItem.h"

#include "platform/text/Tones.h"

PetAdvancedGoodsItem::PetAdvancedGoodsItem()
{
    setWidth(kWidth);
    setHeight(kHeight);
}

void PetAdvancedGoodsItem::reDrawWithDataChanged()
{
    _data.set("Num", _data["NeedNum"]);
    _goods->setGoodsData(_data);
    _goods->setX((kWidth - _goods->width()) / 2);
    _name->setText(_data["Name"]);
    _name->setColor(_data["NowNum"].toInt() < _data["NeedNum"].toInt() ? Tone::Bad : 0xFFFFFF);
}
