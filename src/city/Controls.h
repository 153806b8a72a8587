#pragma once

#include "platform/display/Node.h"

class City;

namespace city
{

/// Groups of HUD controls that are hidden and shown together.
enum Controls {
    Leaving = 1, ///< hidden when a fight or the gold run begins
    Emptied = 2, ///< hidden when the street is emptied
    Story = 4,   ///< shown again after a story
    Whole = 8,   ///< all that the guide hides and shows
    Town = 16,   ///< hidden in trial dungeons, shown in all other streets
    Extras = 32, ///< hidden in trial dungeons; shown again by rules of their own
    Panel = 64,  ///< the player's panel at the upper left, which is replaced by the team's
};

/// All controls that belong to one of the groups.
std::vector<Node*> controls(const City& city, int groups);
void showControls(const City& city, int groups, bool isShown);

// Parts of the HUD that town and fights share
void showStick(bool isShown);
void showTeam(bool isShown);

} // namespace city
