#pragma once

#include "platform/ui/Control.h"
#include "platform/ui/ListLayout.h"

/// Arranges its children by a layout, without scrolling. Event: "resize".
class LayoutGroup : public Control
{
public:
    explicit LayoutGroup(const ListLayout& layout) : _layout(layout) {}

protected:
    void redraw() override;

private:
    const ListLayout _layout;
};
