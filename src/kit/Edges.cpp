#include "kit/Edges.h"

#include "platform/display/Container.h"
#include "stage/GpuStage.h"

Point atEdge(Point place, std::string_view edge)
{
    auto is = [&](std::string_view side) { return edge.find(side) != edge.npos; };
    Rect screen = GpuStage::screen();
    return {place.x + screen.x * (is("left") - is("right")), place.y + screen.y * (is("top") - is("bottom"))};
}

void standAtEdge(Node& part, std::string_view edge) { part.setAside(atEdge({}, edge)); }

Point asideOf(const Node* part)
{
    Point aside;
    for (; part; part = part->parent()) aside = {aside.x + part->aside().x, aside.y + part->aside().y};
    return aside;
}
