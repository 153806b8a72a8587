#pragma once

#include "platform/display/Node.h"

class City;

namespace city
{

/// Parts of the HUD that come and go together.
enum Controls {
    Leaving = 1, ///< gone while a fight or the runner takes over
    Emptied = 2, ///< gone with everybody in the street
    Story = 4,   ///< back when a story has ended
    Whole = 8,   ///< the HUD as the guide hides and shows it
    Town = 16,   ///< not in a trial dungeon, back in every other street
    Extras = 32, ///< not in a trial dungeon; back as their own rules say
    Panel = 64,  ///< the player at the upper left; gives way to the team
};

/// The controls of these groups, one by one.
std::vector<Node*> controls(const City& city, int groups);
void showControls(const City& city, int groups, bool isShown);

// Of the HUD that town and fights share
void showStick(bool isShown);
void showTeam(bool isShown);

} // namespace city
