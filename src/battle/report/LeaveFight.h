#pragma once

#include "data/Fight.h"

namespace battle
{

/// Every fight ends here: restores the player's own team, resets what belongs to the fight, closes the fight or the
/// gold run, and opens the town. `streetId` comes from the server; 0 = none.
void leaveFight(Destination destination, int streetId = 0);

} // namespace battle
