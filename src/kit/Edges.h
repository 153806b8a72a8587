#pragma once

#include "platform/base/Numbers.h"

#include <string_view>

class Node;

// On long and square screens the HUD stands at the edges of the screen, where thumbs are, not at those of the stage.
// An edge is "left", "right bottom"…, and in layouts edge="right bottom".

void standAtEdge(Node& part, std::string_view edge);
Point atEdge(Point place, std::string_view edge); ///< where something stands that does so
Point asideOf(const Node* part);                  ///< how far, with all that it stands in
