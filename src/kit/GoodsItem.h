#pragma once

#include "platform/ui/Label.h"

/// The slot of an item: its icon on a dark square with a count badge.
/// Event: SHOW_INFO (bubbling, data: the record) when it is tapped, if it is asked to. A call-out tells what it is
/// unless somebody else has shown it.
class GoodsItem : public Container
{
public:
    static constexpr const char* SHOW_INFO = "requestShowGoodsInfo";

    GoodsItem();
    const Value& goodsData() const { return _goodsData; }
    void setGoodsData(const Value& goods);
    void setIsDispatcher(bool dispatches);
    void hideCount(); ///< where another number stands beside it

private:
    void placeBadge();
    void touched(TouchEvent& event);

    Ref<Image> _icon;
    Ref<Quad> _backing;
    Ref<Label> _count;
    Value _goodsData;
};
