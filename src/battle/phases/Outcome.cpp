/*
 * Judges a fight after a death: own losses decide first, then living foes, then whether waves
 * remain.
 */
#include "battle/phases/Outcome.h"

Outcome outcomeOf(const Standing& now)
{
    if (now.ownFell) return now.leaderLives && now.townStands ? Outcome::Open : Outcome::Lost;
    if (now.foesLive) return Outcome::Open;
    if (now.isTeamRaid) return now.wavesLeft || !now.lastDifficulty ? Outcome::Open : Outcome::Won;
    return now.wavesLeft ? Outcome::NextWave : Outcome::Won;
}
