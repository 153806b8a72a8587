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
};

/// The controls of these groups, one by one.
std::vector<Node*> controls(const City& city, int groups);
void showControls(const City& city, int groups, bool isShown);

} // namespace city
