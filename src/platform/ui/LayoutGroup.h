#pragma once

#include "platform/ui/Control.h"
#include "platform/ui/ListLayout.h"

/// Children in a layout without scrolling; reports "resize".
class LayoutGroup : public Control
{
public:
    explicit LayoutGroup(const ListLayout& layout = {}) : _layout(layout) {}
    void setLayout(const ListLayout& layout);

protected:
    void redraw() override;

private:
    ListLayout _layout;
};

/// Places the children of a box and gives the extent of all; a side of 0 in the view is as long as they need.
Point placeChildren(Container* box, const ListLayout& layout, Point view);
