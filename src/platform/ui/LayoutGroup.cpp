#include "platform/ui/LayoutGroup.h"

void LayoutGroup::setLayout(const ListLayout& layout)
{
    _layout = layout;
    invalidate(Layout);
}

void LayoutGroup::redraw()
{
    Point size = placeChildren(this, _layout, {std::max(_explicitWidth, 0.0), std::max(_explicitHeight, 0.0)});
    setContentSize(size.x, size.y);
    invalidate(Layout); // the children may change at any time
}

Point placeChildren(Container* box, const ListLayout& layout, Point view)
{
    std::vector<Point> sizes;
    for (int i = 0; i < box->count(); ++i) sizes.push_back({box->childAt(i)->width(), box->childAt(i)->height()});
    Arrangement arranged = arrange(layout, sizes, view);
    for (int i = 0; i < box->count(); ++i) box->childAt(i)->move(arranged.places[i].x, arranged.places[i].y);
    return arranged.size;
}
