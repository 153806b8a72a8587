#pragma once

namespace battle
{

/// Leaves the town for a fight that the server has announced by its id; all windows close.
void startFight(int battleType, int battleId);
/// Without having asked for it: the kind's own difficulties.
void openFight(int battleType, int difficulty = 1);

} // namespace battle
