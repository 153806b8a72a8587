#pragma once

class BaseUI;
class Node;

/// On long and square screens the HUD stands at the edges of the screen, where thumbs are, not at those of the stage.
namespace hud
{

void standAtEdges(BaseUI& window);                   ///< each of its controls at the edge that it is near to
void standAtEdges(Node& part, int across, int down); ///< -1 left or top, 0 where it is, 1 right or bottom

} // namespace hud
