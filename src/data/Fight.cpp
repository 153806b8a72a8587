/*
 * Holds the rules of the fights as constant rows and finds the row for a Fight. A row names only
 * what differs from the defaults in battle::Kind, so a changed default reaches all rows that don't
 * set the field. Fight stores just the number of its kind; its arrow operator looks the row up
 * anew at each use, and for street fights it also reads Common::series.
 */
#include "data/Fight.h"

#include "data/Common.h"

namespace battle
{

using enum Between;
using enum Victory;

// A street fight is requested by 10207, or by 10202 if a monster of the street has started it.
static const Kind kStreet{.kind = BattleKind::Street, .request = 10207, .music = "pvb", .victory = Stage};
// Differs from kStreet in four ways: the next wave comes by itself, the raid panel is shown, the
// winner goes home tired, and the music is the default.
static const Kind kTrial{.kind = BattleKind::Street,
                         .request = 10207,
                         .between = Wait,
                         .victory = Stage,
                         .won = Panel::Raid,
                         .lost = Panel::Raid,
                         .winner = Destination::Tired};
// Fields must be named in the order in which battle::Kind declares them, or the row doesn't
// compile. The Maze row, for example, sets only music and victory, so it is requested by 10200,
// walks between waves and offers a revive. Destination is written in full because it shares the
// names Home and Stage with Victory, whose values are used here without a prefix.
static const Kind kKinds[] = {
    kStreet,
    {.kind = BattleKind::Arena,
     .background = "street_99",
     .offersRevive = false,
     .won = Panel::Duel,
     .lost = Panel::Duel,
     .winner = Destination::Healed,
     .loser = Destination::Healed,
     .isArena = true,
     .isDuel = true,
     .hasPotions = false,
     .hasAuto = false,
     .keepsLooks = true,
     .countsPower = false},
    {.kind = BattleKind::Story, .request = 10203, .victory = Home},
    {.kind = BattleKind::Invasion, .request = 10204, .music = nullptr, .victory = Home},
    {.kind = BattleKind::RaceRaid,
     .request = 10225,
     .victory = Home,
     .offersRevive = false,
     .won = Panel::Raid,
     .lost = Panel::Raid,
     .winner = Destination::Tired,
     .countsPower = false,
     .showsPowerGain = false},
    {.kind = BattleKind::ArenaTeams,
     .background = "street_99",
     .offersRevive = false,
     .won = Panel::Duel,
     .lost = Panel::Duel,
     .winner = Destination::Healed,
     .loser = Destination::Healed,
     .isArena = true,
     .hasPotions = false,
     .hasAuto = false,
     .keepsLooks = true,
     .countsPower = false},
    {.kind = BattleKind::Guide, .music = "pvb", .victory = Home, .hasPotions = false},
    {.kind = BattleKind::ExpRaid,
     .background = "street_999",
     .between = Wait,
     .won = Panel::Raid,
     .lost = Panel::Raid,
     .winner = Destination::Tired,
     .defendsTown = true,
     .countsWaves = true,
     .hasNoAmbush = true,
     .lendsHeroes = true,
     .keepsLooks = true,
     .countsPower = false},
    {.kind = BattleKind::MaterialRaid,
     .background = "street_13",
     .between = Wait,
     .won = Panel::Raid,
     .lost = Panel::Raid,
     .winner = Destination::Tired,
     .countsWaves = true,
     .hasNoAmbush = true,
     .lendsHeroes = true,
     .keepsLooks = true,
     .countsPower = false,
     .showsPowerGain = false},
    {.kind = BattleKind::Maze, .music = nullptr, .victory = Victory::Maze},
    {.kind = BattleKind::GuildChallenge,
     .music = nullptr,
     .offersRevive = false,
     .won = Panel::Guild,
     .lost = Panel::Guild,
     .winner = Destination::Home,
     .loser = Destination::Home,
     .isDuel = true,
     .hasAuto = false,
     .lendsHeroes = true,
     .keepsLooks = true,
     .countsPower = false,
     .showsPowerGain = false},
    {.kind = BattleKind::Tower,
     .background = "street_13",
     .winner = Destination::Home,
     .hasFloors = true,
     .hasNoAmbush = true,
     .keepsLeader = true,
     .keepsLooks = true,
     .countsPower = false,
     .showsPowerGain = false},
    {.kind = BattleKind::TeamRaid,
     .between = Clock,
     .victory = TeamReport,
     .lendsHeroes = true,
     .keepsLeader = true,
     .keepsLooks = true,
     .countsPower = false},
};

} // namespace battle

/// Street fights have their own rules during a trial. Unknown kinds follow the rules of a stage.
const battle::Kind* Fight::operator->() const
{
    // This also covers None, so the arrow works on a Fight that hasn't been opened. Since the
    // series is read each time, a street fight changes its rules as soon as the series does: Trial
    // gives Wait between waves, Elite gives Walk.
    if (kind <= BattleKind::Street) return Common::series == Series::Trial ? &battle::kTrial : &battle::kStreet;
    for (const battle::Kind& row : battle::kKinds)
        if (row.kind == kind) return &row;
    // Kind 12, for example, has no row and ends here, even during a trial. The result is never
    // null, so callers can read a property without a check.
    return &battle::kStreet;
}
