#pragma once

#include "platform/ui/Label.h"

/// A goods cell: the icon on a dark square, with the number in a badge.
/// Event: SHOW_INFO (bubbling, data: the record) when tapped, if enabled by setIsDispatcher(). Unless a listener
/// handles it, a call-out describes the goods.
class GoodsItem : public Container
{
public:
    static constexpr const char* SHOW_INFO = "requestShowGoodsInfo";

    GoodsItem();
    const Value& goodsData() const { return _goodsData; }
    void setGoodsData(const Value& goods);
    void setIsDispatcher(bool dispatches);
    void hideCount(); ///< for cells that have another number beside them

private:
    void placeBadge();
    void touched(TouchEvent& event);

    Ref<Image> _icon;
    Ref<Quad> _backing;
    Ref<Label> _count;
    Value _goodsData;
};
