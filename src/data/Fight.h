#pragma once

/// The kinds of fights. Each has a row in Fight.cpp; nothing opens the numbers 2, 4, 12 and 13.
namespace BattleKind
{
enum : int {
    None = 0,
    Street = 1, ///< a stage, a trial, or a monster of the street
    Arena = 3,  ///< one against one, one pair after the other
    Story = 5,
    Invasion = 6,
    RaceRaid = 7,   ///< the gold run
    ArenaTeams = 8, ///< whole teams at once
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

/// How the next wave begins when one is beaten.
enum class Between {
    Walk,  ///< the leader walks on to the next area first
    Wait,  ///< the next wave comes by itself
    Clock, ///< it comes when a boss dies or a countdown ends
};

/// What happens after a victory.
enum class Victory {
    Home,       ///< the result is sent, and the town opens a moment later
    Stage,      ///< the same, but after the last street of a stage the result window opens
    Maze,       ///< the town opens at once
    Report,     ///< the result window opens
    TeamReport, ///< the result window of the team raid opens
};

/// What the result window shows.
enum class Panel {
    Settlement, ///< the result of a stage or a tower floor
    Relive,     ///< a defeat, after which the team can be revived
    Raid,       ///< the rewards of a dungeon
    Duel,       ///< the result in the arena
    Guild,      ///< the result of a guild challenge
};

/// Where the player goes when the result window closes.
enum class Destination {
    Home,   ///< to town, in the street from which he started
    Healed, ///< the same, with full HP and MP for all heroes
    Tired,  ///< to the street that the server names, with half of the HP and MP
    Stage,  ///< to the street that the server names, else to town in the street of the fight
};

/// All properties in which the kinds of fights differ.
struct Kind {
    int kind; ///< one of BattleKind
    int request = 10200;
    const char* music = "bossbattle"; ///< null = the current music goes on
    const char* background = nullptr; ///< null = the background of the town's street
    Between between = Between::Walk;
    Victory victory = Victory::Report;
    bool offersRevive = true; ///< after a defeat a revive is offered; the result is sent when the player leaves
    Panel won = Panel::Settlement, lost = Panel::Relive;
    Destination winner = Destination::Stage, loser = Destination::Tired;

    bool isArena = false;     ///< against other players, for a rank
    bool isDuel = false;      ///< the teams line up and face each other
    bool defendsTown = false; ///< the player's side defends a town
    bool hasFloors = false;   ///< after a victory the fight can go on, one floor higher
    bool hasPotions = true;
    bool hasAuto = true;        ///< auto-battle is allowed
    bool countsWaves = false;   ///< shows the number of the wave beside the portraits
    bool hasNoAmbush = false;   ///< enemies don't wait in ambush, and get up in armour
    bool lendsHeroes = false;   ///< members of a guild fight with the guild's heroes
    bool keepsLeader = false;   ///< the player can't choose another leader
    bool keepsLooks = false;    ///< fighters can have any look, so no loaded look is released
    bool countsPower = true;    ///< the heroes have their usual strength, so the team's power is calculated
    bool showsPowerGain = true; ///< shows when the team's power rises
};

} // namespace battle

/// A fight as it was opened. `->` gives the properties of its kind: fight->isDuel.
struct Fight {
    int kind = BattleKind::None;
    int id = 0;                 ///< the server's number for it; for a monster of the street its id in `citylayout`
    int street = 0;             ///< of a stage; 0 in other fights
    int returnStreet = 0;       ///< where the player returns to if the fight doesn't begin
    int userTask = 0, step = 0; ///< the dialogue that has led to it
    int left = 0, right = 0;    ///< limits of the camera until the battle record arrives
    bool isLost = false;        ///< the player has lost, and the team wasn't revived

    explicit operator bool() const { return kind != BattleKind::None; }
    const battle::Kind* operator->() const;
};

/// A series of fights in connected streets. It lasts until the player has left them.
enum class Series { None, Trial, Elite };

namespace Common
{
inline Fight fight; ///< the current one, until the town has taken over
} // namespace Common
