/*
 * Measures the children, has arrange() find their places within the set size, or 0 where none is
 * set, and repeats this from frame to frame.
 */
#include "platform/ui/LayoutGroup.h"

void LayoutGroup::redraw()
{
    std::vector<Point> sizes;
    for (int i = 0; i < count(); ++i) sizes.push_back({childAt(i)->width(), childAt(i)->height()});
    Arrangement arranged = arrange(_layout, sizes, {std::max(_explicitWidth, 0.0), std::max(_explicitHeight, 0.0)});
    for (int i = 0; i < count(); ++i) childAt(i)->move(arranged.places[i].x, arranged.places[i].y);
    setContentSize(arranged.size.x, arranged.size.y);
    invalidate(Layout); // the children may change at any time
}
