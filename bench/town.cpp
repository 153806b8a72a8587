// A full street of the town, played against the local server: 20 other players, the people of the street and the HUD.
// A frame may take 4 ms of the main thread's time.
#include "city/City.h"
#include "Game.h"

#include <benchmark/benchmark.h>

static void aFullStreet(benchmark::State& state)
{
    GameServer& server = enterTown();
    Value others = Value::list(), moves = Value::list();
    for (int i = 0; i < 20; ++i) {
        others.push(Value::record({{"UserId", 5000 + i},
                                   {"HeroId", 5000 + i},
                                   {"RoleId", 1 + i % 3},
                                   {"FashionId", 1},
                                   {"Name", "过客"},
                                   {"RoleSpeed", 6},
                                   {"MapX", 100 + i * 40}}));
        moves.push(Value::record({{"HeroId", 5000 + i}, {"X", 1900 - i * 40}}));
    }
    server.push(10600, others);
    frames(30);
    server.push(10699, moves);
    frames(5);
    for (auto _ : state) {
        Clock::step(1000 / 60.0);
        App::instance().frame(1 / 60.0);
    }
    state.counters["actors"] = double(Common::cityWin->_allHeroArr.size());
}
BENCHMARK(aFullStreet)->Unit(benchmark::kMillisecond)->Iterations(240);
