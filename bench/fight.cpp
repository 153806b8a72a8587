// A crowded fight against the local server, with auto-battle, HUD and effects. A frame may take 2 ms of the main
// thread's time on average, and never more than 8 ms.
#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "Game.h"
#include "kestor/Jobs.h"
#include "stage/actors/ActionType.h"
#include "stage/actors/HeroClip.h"
#include "wire/DataSendPack.h"

#include <benchmark/benchmark.h>

#include <ctime>

// Counts the time the calling thread spends on the processor. Waiting and the work of other
// threads are left out.
static double cpuMs()
{
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

// Also the fewest enemies that must be left at the end for a measurement to count.
constexpr int kCrowd = 17;

/// Adds more soldiers of the first wave's kind, with many HP.
static void crowd(GameServer& server)
{
    // A million HP lets the crowd outlast the run. Speed and attack range vary so that the
    // soldiers don't move as one: i = 7 gives a RoleSpeed of 5 and an AtkArea of 75.
    Value armies = Value::list();
    // The wave must already have an enemy here, since its role, sort and camp are copied.
    const HeroClip& first = *Common::battleWin->_enemyArmyArr.first();
    for (int i = 0; i < kCrowd; ++i)
        armies.push(Value::record({{"Id", 9000 + i},
                                   {"RoleId", first._roleId},
                                   {"ArmySortId", first._armySortId},
                                   {"Camps", first._camps},
                                   {"Name", "喽啰"},
                                   {"Lv", 10},
                                   {"MaxHp", 1000000},
                                   {"NowHp", 1000000},
                                   {"Atk", 1},
                                   {"RoleSpeed", 4 + i % 3},
                                   {"Weight", 100},
                                   {"AtkTrend", 10},
                                   {"Area", 2000},
                                   {"AiSort", 2},
                                   {"AtkArea", 70 + 5 * (i % 6)},
                                   {"SkillInfos", Value::list()}}));
    // In wave 1 the message says round 1 of 2, so the crowd is not announced as the last round.
    int round = Common::battleWin->wave();
    server.push(10257, Value::record({{"NowRound", round}, {"MaxRound", round + 1}, {"Infos", armies}}));
}

/// Adds the crowd and lets the fight run until every skill has been loaded.
static void fill(GameServer& server)
{
    while (!Common::battleWin || !Common::battleWin->_myHero || Common::gameMain->_mask) frames(1);
    Common::battleWin->automatic();
    crowd(server);
    // Ten seconds of game time, so that loading for the first skills doesn't fall into the
    // measurement.
    frames(600);
}

// The benchmark's own time includes before(), but worst covers just the clock step and the frame.
// Ends by closing the battle and waiting for the town, where the next benchmark starts.
template <class F> static void measure(benchmark::State& state, F before)
{
    double worst = 0;
    for (auto _ : state) {
        before();
        double start = cpuMs();
        Clock::step(1000 / 60.0);
        App::instance().frame(1 / 60.0);
        worst = std::max(worst, cpuMs() - start);
    }
    // A battle that has closed by itself counts as having no enemies, which reports an error
    // instead of a flattering time.
    int enemies = Common::battleWin ? Common::battleWin->_enemyArmyArr.size() : 0;
    if (enemies < kCrowd) state.SkipWithError("The crowd has gone.");
    state.counters["enemies"] = enemies;
    state.counters["worst_ms"] = worst;
    if (Common::battleWin) Common::battleWin->closeWin();
    while (!Common::cityWin || !Common::cityWin->_myHero || Common::gameMain->_mask) frames(1);
}

static void aCrowdedFight(benchmark::State& state)
{
    GameServer& server = enterTown();
    // This only sends the request. fill() steps the frames in which the battle opens.
    DataSendPack::SendData(11502, 7);
    fill(server);
    measure(state, [] {});
}
// A fixed count keeps the library from repeating the whole fight to find one. 1200 frames are 20
// seconds of game time.
BENCHMARK(aCrowdedFight)->Unit(benchmark::kMillisecond)->Iterations(1200);

/// Combos in the exp raid, one after the other.
static void combosInTheRaid(benchmark::State& state)
{
    GameServer& server = enterTown();
    Common::cityWin->jobs->handover.readyCloseWin();
    Common::gameMain->jobs->scenes.openBattle({.kind = BattleKind::ExpRaid, .id = BattleKind::ExpRaid * 100 + 1});
    fill(server);
    Common::battlebuttonList.set("firendSkillBt", Value::record());
    measure(state, [] {
        Battle& battle = *Common::battleWin.get();
        HeroClip* leader = battle._myHero.get();
        // Without a leader, or while a combo is under way, the frame runs as it is, so combos
        // follow each other and don't overlap.
        if (!leader || battle.jobs->combo.isUnderWay) return;
        Common::nowBatter = 3;
        // The partners, roles 2 and 3, are entered before the combo is offered and started below.
        for (int role : {2, 3}) leader->_batterSkillRole.set(std::to_string(role), role);
        leader->changeAction(ActionType::Attack_16);
        battle.jobs->combo.offerCombo(*leader, ActionType::Attack_16);
        battle.firendSkill();
    });
}
BENCHMARK(combosInTheRaid)->Unit(benchmark::kMillisecond)->Iterations(1200);
