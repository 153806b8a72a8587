#pragma once

namespace battle
{

/// Starts a fight that the server has announced by its id. Closes the town and all windows.
void startFight(int battleType, int battleId);

} // namespace battle
