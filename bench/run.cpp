// The end of a gold run, when it is fastest. A frame may take 4 ms of the main thread's time.
#include "Game.h"

#include "city/City.h"
#include "city/Jobs.h"
#include "data/Fight.h"
#include "data/Team.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "parkour/Parkour.h"
#include "parkour/ParkourView.h"

#include <benchmark/benchmark.h>

static void theLastSeconds(benchmark::State& state)
{
    constexpr int kGoldRun = 8, kFastest = 165;
    enterTown();
    Common::fight.kind = BattleKind::RaceRaid;
    Common::mainUIWin->jobs->lineup.changeIsBattle(getLeaderRole()->RoleId);
    Common::cityWin->jobs->handover.openParkour(kGoldRun);
    auto run = [] { return Common::parkourScene->dataModel.get(); };
    while (!run()->is(HERO_RUN)) frames(1);
    run()->myHeroData.set("NowHp", 1e9); // he must reach the end without falling
    run()->initParkourData.set("MaxGameMoney", 1e9);
    for (int half = 0; half < 2 * kFastest; ++half) {
        Clock::step(500);
        App::instance().frame(1 / 60.0, false);
    }
    for (auto _ : state) frames(1);
    state.counters["speed"] = run()->speed();
    state.counters["isRunning"] = run()->is(HERO_RUN);
}
BENCHMARK(theLastSeconds)->Unit(benchmark::kMillisecond)->Iterations(240);
