/*
 * Shifts points and nodes by the screen's margins, using the signs of the edge names.
 */
#include "kit/Edges.h"

#include "platform/display/Container.h"
#include "stage/GpuStage.h"

Point atEdge(Point place, std::string_view edge)
{
    auto is = [&](std::string_view side) { return edge.find(side) != edge.npos; };
    Rect screen = GpuStage::screen();
    // If screen.x is -50, "left" adds -50 and "right" adds 50; an axis that isn't named stays
    // unchanged.
    return {place.x + screen.x * (is("left") - is("right")), place.y + screen.y * (is("top") - is("bottom"))};
}

void moveToEdge(Node& part, std::string_view edge) { part.setOffset(atEdge({}, edge)); }

Point offsetOf(const Node* part)
{
    Point offset;
    for (; part; part = part->parent()) offset = {offset.x + part->offset().x, offset.y + part->offset().y};
    return offset;
}
