#pragma once

#include "platform/display/Node.h"

/// Positions the elements of a NativeList by their sizes.
class INativeLayout
{
public:
    virtual ~INativeLayout() = default;
    virtual void layoutElement(Node& element, int index) const = 0;
    Rect bounds; ///< only the width counts
};

/// One centred column.
class VerticalLayout : public INativeLayout
{
public:
    explicit VerticalLayout(double gap = 10) : gap(gap) {}
    void layoutElement(Node& element, int index) const override;
    double gap;
};

/// Rows as wide as the bounds.
class TileLayout : public INativeLayout
{
public:
    explicit TileLayout(double horizontalGap = 10, double verticalGap = 10)
        : horizontalGap(horizontalGap), verticalGap(verticalGap)
    {
    }
    void layoutElement(Node& element, int index) const override;
    double horizontalGap, verticalGap;
};
