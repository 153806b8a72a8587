#pragma once

#include "platform/base/Numbers.h"

#include <string_view>

class Node;

// On screens that are wider or taller than the game's 854 × 480, the HUD is moved to the edges of the screen, where the
// player's thumbs are. An edge is "left", "right bottom"…; layouts write edge="right bottom".

void moveToEdge(Node& part, std::string_view edge);
Point atEdge(Point place, std::string_view edge); ///< where a point at that edge ends up
Point offsetOf(const Node* part);                 ///< how far a node has been moved, its parents included
