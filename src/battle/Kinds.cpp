/*
 * Describes the kinds of fight in one table and starts a fight by its row. startFight looks the
 * row up with kindOf, prepares flag and background from it and then hands type and id to the city;
 * openFight only works out the id first.
 */
#include "battle/Kinds.h"

#include "battle/Battle.h"
#include "city/City.h"
#include "data/Common.h"
#include "data/Identifiers.h"
#include "stage/GpuStage.h"
#include "stage/MapRender.h"

namespace battle
{

namespace C = Common;
using enum Between;
using enum Victory;

// A street fight asks by 10207, or by 10202 when a monster of the street began it.
static const Kind kKinds[] = {
    // clang-format off
    // kind                      request  flag                  music           duel   potions between victory
    {BattleKind::Street,         10207,   nullptr,              "pvb",          false, true,   Walk,   Stage},
    {BattleKind::Arena,          10200,   &C::isArena,          "bossbattle",   true,  false,  Walk,   Report, "street_99"},
    {BattleKind::Story,          10203,   nullptr,              "bossbattle",   false, true,   Walk,   Home},
    {BattleKind::Invasion,       10204,   nullptr,              nullptr,        false, true,   Walk,   Home},
    {BattleKind::RaceRaid,       10225,   nullptr,              "bossbattle",   false, true,   Walk,   Home},
    {BattleKind::ArenaTeams,     10200,   &C::isArena,          "bossbattle",   false, false,  Walk,   Report, "street_99"},
    {BattleKind::Guide,          10200,   nullptr,              "pvb",          false, false,  Walk,   Home},
    {BattleKind::ExpRaid,        10200,   &C::isExpRaid,        "bossbattle",   false, true,   Wait,   Report, "street_999"},
    {BattleKind::MaterialRaid,   10200,   &C::isMatRaid,        "bossbattle",   false, true,   Wait,   Report, "street_13"},
    {BattleKind::Maze,           10200,   nullptr,              nullptr,        false, true,   Walk,   Maze},
    {BattleKind::GuildChallenge, 10200,   &C::isGuildBattle,    nullptr,        true,  true,   Walk,   Report},
    {BattleKind::Tower,          10200,   &C::isTowers,         "bossbattle",   false, true,   Walk,   Report, "street_13"},
    {BattleKind::TeamRaid,       10200,   &C::isGuild3Battle,   "bossbattle",   false, true,   Clock,  TeamReport},
    // clang-format on
};
// Shares its kind with the street's row but has other music and waits between rounds, so it can't
// be found by kind and stands outside the table.
static const Kind kTrial = {BattleKind::Street, 10207, nullptr, "bossbattle", false, true, Wait, Stage};

const Kind& kindOf(int battleType)
{
    // Has to be asked before the table, where the ordinary street row would match first.
    if (battleType == BattleKind::Street && Common::isTrialRaid) return kTrial;
    for (const Kind& kind : kKinds)
        if (kind.kind == battleType) return kind;
    // An unknown type is treated as a street fight, so callers get a valid row in every case.
    return kKinds[0];
}

void startFight(int battleType, int battleId)
{
    City* city = Common::cityWin.get();
    // Without a city, or with a battle already open, nothing happens; this stands before the flag
    // is raised, so a refused start leaves no trace.
    if (!city || Common::battleWin) return;
    const Kind& kind = kindOf(battleType);
    // The row points to the global flag itself. It is only raised here, and before the city is
    // called.
    if (kind.flag) *kind.flag = true;
    if (kind.background) Common::gpuStage->mapRender->loadBg(kind.background);
    city->sendGoFightByGuild(battleType, battleId);
}

// Type 12 with difficulty 3 gives 1203, and 1201 by default. A difficulty of 100 or more would run
// into the ids of the next type.
void openFight(int battleType, int difficulty) { startFight(battleType, battleType * 100 + difficulty); }

} // namespace battle
