#pragma once

#include "platform/ui/Label.h"

/// The slot of an item: its icon on a dark square with a count badge.
/// Event: "requestShowGoodsInfo" (bubbling, data: the record) when it is tapped, if it is asked to.
class GoodsItem : public Container
{
public:
    GoodsItem();
    const Value& goodsData() const { return _goodsData; }
    void setGoodsData(const Value& goods);
    void setIsDispatcher(bool dispatches);

private:
    void placeBadge();
    void touched(TouchEvent& event);

    Ref<Image> _icon;
    Ref<Quad> _backing;
    Ref<Label> _count;
    Value _goodsData;
};
