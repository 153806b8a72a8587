#pragma once

/// What a fight is about; 2, 4, 12 and 13 are opened by nothing. Each has a row in Fight.cpp.
namespace BattleKind
{
enum : int {
    None = 0,
    Street = 1, ///< a stage, a trial, or a monster of the street
    Arena = 3,  ///< one pair after the other
    Story = 5,
    Invasion = 6,
    RaceRaid = 7,   ///< the runner
    ArenaTeams = 8, ///< all at once
    Guide = 9,
    ExpRaid = 10,
    MaterialRaid = 11,
    Maze = 14,
    GuildChallenge = 15,
    Tower = 16,
    TeamRaid = 17,
};
}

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

/// What the result window shows once the result is known.
enum class Panel {
    Settlement, ///< of a stage or a floor
    Relive,     ///< nothing was won; the team may rise again
    Raid,       ///< what a dungeon has brought
    Duel,       ///< of the arena
    Guild,      ///< of the guild challenge
};

/// Where a fight leads when its report closes.
enum class Way {
    Home,   ///< the town opens in the street from which he set out
    Healed, ///< the same, with all heroes at full strength
    Tired,  ///< into the street that the server names, and then at half strength
    Stage,  ///< into that street if the stage asks for it, else the town takes over from the fight
};

/// Everything by which the kinds of fights differ.
struct Kind {
    int kind; ///< BattleKind
    int request = 10200;
    const char* music = "bossbattle"; ///< none: what plays goes on
    const char* background = nullptr; ///< that of the town's street, unless it has its own
    Between between = Between::Walk;
    Victory victory = Victory::Report;
    bool mayRise = true; ///< the loser is asked first, so the result waits until he leaves
    Panel won = Panel::Settlement, lost = Panel::Relive;
    Way winner = Way::Stage, loser = Way::Tired;

    bool isArena = false;   ///< against other players, for a rank
    bool isDuel = false;    ///< the teams line up and face each other
    bool hasAltar = false;  ///< that has to stand
    bool hasFloors = false; ///< the same fight goes on a floor higher
    bool hasPotions = true;
    bool hasAuto = true;      ///< the leader may be left to the AI
    bool countsWaves = false; ///< beside the portraits
    bool comesAtOnce = false; ///< nobody waits in ambush, and who was thrown down gets up in armour
    bool lendsHeroes = false; ///< of the guild
    bool keepsLeader = false; ///< no partner takes the lead
    bool keepsLooks = false;  ///< of all over the game: nothing that is loaded goes
    bool countsPower = true;  ///< the heroes are as strong as at home
    bool showsRise = true;    ///< of the team's power
};

} // namespace battle

/// A fight as it was opened. What its kind means is read by an arrow: fight->isDuel.
struct Fight {
    int kind = BattleKind::None;
    int id = 0;                 ///< the server's number of it; of a monster of the street, its `citylayout`
    int street = 0;             ///< of a stage
    int from = 0;               ///< the street that takes back who doesn't get there
    int userTask = 0, step = 0; ///< the talk that has led to it
    int left = 0, right = 0;    ///< how far the camera goes until the record tells
    bool isLost = false;        ///< and nobody has risen

    explicit operator bool() const { return kind != BattleKind::None; }
    const battle::Kind* operator->() const;
};

/// Several fights with the ways between them. It lasts until the player has left its streets.
enum class Series { None, Trial, Elite };

namespace Common
{
inline Fight fight; ///< the running one, until the town has taken over
} // namespace Common
