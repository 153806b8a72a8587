/*
 * Draws one goods record as an icon with a number badge and reports taps on it. Setting the record
 * changes the count label, whose "resize" event makes placeBadge() fit the dark backing to the new
 * text. Taps count only after setIsDispatcher(true); they offer the record to listeners before the
 * cell describes the goods itself.
 */
#include "kit/GoodsItem.h"

#include "data/Format.h"
#include "data/GoodsSort.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Boxes.h"
#include "kit/Goods.h"
#include "platform/ui/Scroller.h"

GoodsItem::GoodsItem()
    : _icon(make<Image>()), _backing(make<Quad>(1, 15, 0x000000)),
      _count(make<Label>(std::string(), TextFormat{.size = 14}))
{
    add(make<Image>(icon("goodsBlackBg")));
    _icon->move(6, 6);
    _backing->setY(35);
    _backing->setAlpha(0.6);
    _backing->setTouchable(false);
    _count->move(-5, 35);
    _count->setTouchable(false);
    for (Node* part : std::initializer_list<Node*>{_icon, _backing, _count}) add(part);
    listen(_count.get(), "resize", this, &GoodsItem::placeBadge);
}

void GoodsItem::setGoodsData(const Value& goods)
{
    _goodsData = goods;
    // An absent value is stored, but the icon and the badge stay as they were.
    if (goods.isAbsent()) return;
    _icon->setTexture(icon(goods["Pic"].toText()));
    _icon->actualSize();

    int num = goods["Num"].toInt(), sort = goods["GoodsSortId"].toInt();
    bool isPreview = goods["IsSp"].toBool(), isCurrency = sort == GoodsSort::Money || sort == GoodsSort::GameMoney;
    // Currencies can reach large amounts and go through the shared number format; other goods show
    // the plain number.
    std::string text = isCurrency ? convertNumToText(num) : std::to_string(num);
    _count->setText(isPreview ? "" : text);
    // Text and backing are switched together. One piece needs no number, and previews never show
    // one.
    setShown({_count, _backing}, !isPreview && num > 1);
}

/// Keeps the badge's right end in place, whatever its width.
void GoodsItem::placeBadge()
{
    constexpr double kEnd = 50, kSpace = 2.5;
    // Works back from the fixed right end: a text 20 px wide gives 50 - 20 - 5 = 25 for the
    // backing, and the text starts at 27.5.
    double left = kEnd - _count->width() - 2 * kSpace;
    _count->setX(left + kSpace);
    _backing->setX(left);
    _backing->resize(_count->width() + 2 * kSpace, 15);
}

void GoodsItem::hideCount() { setShown({_count, _backing}, false); }

void GoodsItem::setIsDispatcher(bool dispatches)
{
    if (dispatches)
        listen(this, TouchEvent::kType, this, &GoodsItem::touched);
    else
        unlisten(this, TouchEvent::kType, this, &GoodsItem::touched);
}

void GoodsItem::touched(TouchEvent& event)
{
    const Touch* touch = event.touch(this, TouchPhase::Ended);
    // A finger that was lifted outside the cell, or that was dragging a scroller, doesn't count as
    // a tap.
    if (!touch || !hits(touch->in(this)) || Scroller::isDraggedBy(*touch)) return;
    Event show(SHOW_INFO, _goodsData, true);
    dispatch(show);
    // dispatch() has run the listeners by now, so the event tells whether one of them took over.
    if (!show.stopped()) showGoodsInfo(this, _goodsData);
}
