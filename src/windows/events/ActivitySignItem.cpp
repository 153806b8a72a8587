/*
 * Draws one sign-in with its goods, a mark once it is received and an icon for a VIP level. A tap
 * sends the goods' data out as an event.
 */
#include "windows/events/ActivitySignItem.h"

#include "kit/assets/SharedAtlases.h"
#include "kit/GoodsItem.h"

ActivitySignItem::ActivitySignItem()
{
    _count->setOutline(2);
    // Reads _data at the moment of the tap, so this one listener still serves the row after it
    // gets new data.
    listen(this, TouchEvent::kType, this, [this](TouchEvent& event) {
        if (isTapped(event)) dispatch(GoodsItem::SHOW_INFO, _data["GoodsInfo"], true);
    });
}

void ActivitySignItem::reDrawWithDataChanged()
{
    const Value& goods = _data["GoodsInfo"];
    int count = goods["Num"].toInt(), vip = _data["VipLv"].toInt();
    lay(_ground, "writeGoodsBg1");
    _icon->setTexture(icon(goods["Pic"].toText()));
    _icon->actualSize();
    _count->setText(count > 1 ? std::to_string(count) : "");
    _mark->setTexture(picture("writeGoodsBg2"));
    _mark->setVisible(_data["IsReceive"].toBool());
    _double->setVisible(vip > 0);
    // VipLv 2 picks vipDoubleIcon2; at 0 no such picture is asked for.
    if (vip > 0) _double->setTexture(picture("vipDoubleIcon" + std::to_string(vip)));
}
