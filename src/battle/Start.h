#pragma once

namespace battle
{

/// Leaves the town for a fight that the server has announced by its id; all windows close.
void startFight(int battleType, int battleId);

} // namespace battle
