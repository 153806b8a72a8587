#pragma once

namespace battle
{

/// What comes when a wave is beaten and more follow.
enum class Between {
    Walk,  ///< the leader walks on to the next area, or to where he stands
    Wait,  ///< the next wave comes by itself
    Clock, ///< a countdown and the bosses' deaths bring it
};

/// How a victory ends.
enum class Victory {
    Home,       ///< the result goes out, the town opens a moment later
    Stage,      ///< the same, but a stage's last street opens the result window
    Maze,       ///< the town opens at once
    Report,     ///< in the result window
    TeamReport, ///< in that of the team raid
};

struct Kind {
    int kind; ///< BattleKind
    int request;
    bool* flag;        ///< of Common, set by the start
    const char* music; ///< none: what plays goes on
    bool isDuel;       ///< the teams line up and face each other
    bool hasPotions;
    Between between;
    Victory victory;
    const char* background = nullptr; ///< that of the town's street, unless it has its own
};

/// The row of a kind; a trial has its own among the fights of the streets.
const Kind& kindOf(int battleType);

/// Leaves the town for a fight that the server has announced by its id; all windows close.
void startFight(int battleType, int battleId);
/// Without having asked for it: the kind's own difficulties.
void openFight(int battleType, int difficulty = 1);

} // namespace battle
