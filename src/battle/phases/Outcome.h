#pragma once

/// The state of a fight after somebody has died.
enum class Outcome { Open, Lost, Won, NextWave };

struct Standing {
    bool ownFell = false;    ///< whether the dead fighter was on the player's side
    bool leaderLives = true; ///< the fight is lost without him, even if partners live
    bool townStands = true;  ///< true if there is no town
    bool foesLive = false;
    bool wavesLeft = false;
    bool isTeamRaid = false;    ///< RaidCounters requests its waves
    bool lastDifficulty = true; ///< team raid: false only beyond the last difficulty
};
Outcome outcomeOf(const Standing& now);
