// A full street of the town, played against the local server: 20 other players, the people of the street and the HUD.
// A frame may take 4 ms of the main thread's time.
#include "city/City.h"
#include "data/Common.h"
#include "kestor/Kestor.h"
#include "native/login/NativeLogin.h"
#include "platform/app/App.h"
#include "platform/base/Log.h"
#include "platform/display/Screen.h"
#include "platform/io/Settings.h"
#include "platform/net/Socket.h"
#include "platform/time/Clock.h"
#include "platform/time/Loop.h"
#include "server/Peer.h"
#include "stage/actors/Hero.h"
#include "wire/ClientSocket.h"

#include <benchmark/benchmark.h>

static void frames(int count)
{
    for (; count > 0; --count) {
        Loop::waitForWork();
        Clock::step(1000 / 60.0);
        App::instance().frame(1 / 60.0);
    }
}

static Peer& enterTown()
{
    static Ref<Peer> peer;
    if (peer) return *peer;
    std::string problem;
    setLogSink([](const std::string&) {});
    Clock::hold();
    if (!App::instance().open({.offscreen = true}, problem)) throw std::runtime_error(problem);
    auto storage = std::filesystem::temp_directory_path() / "town_bench";
    std::filesystem::remove_all(storage);
    Files::setRoots(PACKAGE, storage);
    peer = make<Peer>(PACKAGE);
    peer->listen();
    Settings::set("serverList", peer->address());
    Settings::set("wifi", true);
    Screen::instance().nativeRoot()->add(make<Kestor>());
    frames(20);
    Common::loginWin->startLoadZandri("local", "player", "token");
    while (!Common::socketConn || !Common::socketConn->isConnect()) frames(1);
    Common::loginWin->sdkLogin();
    while (Common::loginWin || !Common::cityWin->_myHero || Common::gameMain->_mask) frames(1);
    return *peer;
}

static void aFullStreet(benchmark::State& state)
{
    Peer& peer = enterTown();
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
    peer.push(10600, others);
    frames(30);
    peer.push(10699, moves);
    frames(5);
    for (auto _ : state) {
        Clock::step(1000 / 60.0);
        App::instance().frame(1 / 60.0);
    }
    state.counters["actors"] = double(Common::cityWin->_allHeroArr.size());
}
BENCHMARK(aFullStreet)->Unit(benchmark::kMillisecond)->Iterations(240);
