#pragma once

/// How a fight stands after somebody has fallen.
enum class Outcome { Open, Lost, Won, NextWave };

struct Standing {
    bool ownFell = false;    ///< the fallen one was of the player's side
    bool leaderLives = true; ///< alone he keeps the fight going, partners don't
    bool townStands = true;  ///< where there is none, it stands
    bool foesLive = false;
    bool wavesLeft = false;
    bool isTeamRaid = false;    ///< its waves come by its clock
    bool lastDifficulty = true; ///< of the team raid
};
Outcome outcomeOf(const Standing& now);
