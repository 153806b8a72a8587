#pragma once

#include "platform/ui/Control.h"
#include "platform/ui/ListLayout.h"

/// Children in a layout without scrolling; reports "resize".
class LayoutGroup : public Control
{
public:
    explicit LayoutGroup(const ListLayout& layout) : _layout(layout) {}

protected:
    void redraw() override;

private:
    const ListLayout _layout;
};
