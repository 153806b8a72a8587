#pragma once

#include "data/Fight.h"

namespace battle
{

/// The one way out of every fight: the player's own team comes back, what belongs to the fight alone is forgotten, the
/// fight or the runner closes, the town opens. `streetId` is what the server names, 0 for none.
void leadOut(Way way, int streetId = 0);

} // namespace battle
