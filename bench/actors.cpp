// A crowded fight: 60 actors that walk, strike and fall, stepped and drawn. The main thread has 2 ms a frame for them.
#include "baseClass/QueqeLoader.h"
#include "baseClass/SQLite.h"
#include "common/Common.h"
#include "module/Battle.h"
#include "platform/app/App.h"
#include "platform/display/Screen.h"
#include "platform/time/Loop.h"
#include "scene/GpuStage.h"
#include "scene/HeroClip.h"
#include "scene/RoleRender.h"

#include <benchmark/benchmark.h>

class Fight : public Battle
{
public:
    Fight() : Battle(1, 0, 0, 0) { _maxMapX = 3000; }
    void closeWin() override {}
    void attackAction(HeroClip*) override {}
    void sendPvpAction(HeroClip*) override {}
    bool useMp(HeroClip*, int, bool) override { return true; }
};

static void settle()
{
    do {
        Loop::waitForWork();
        App::instance().frame(0, false);
    } while (Loop::working());
}

static std::vector<Ref<HeroClip>> crowd()
{
    Clock::hold();
    App::instance();
    Files::setRoots(PACKAGE, "/tmp/kestor-bench");
    SQLite::setLocalSQLServer("sqlite.db");
    Common::gpuStage = make<GpuStage>();
    settle();
    Common::battleWin.set(make<Fight>());
    std::vector<Ref<HeroClip>> actors;
    RoleRender& layers = *Common::gpuStage->roleRender;
    for (int i = 0; i < 60; ++i) {
        int role = 1 + i % 5;
        std::string look = std::to_string(role) + "_1";
        if (Ref<Texture>& atlas = layers._resTextureContainer[look]; !atlas) {
            loadTexture(&Screen::instance(), "image/player/" + look, [&](GameTexture* texture) { atlas = texture; });
            settle();
        }
        auto actor = layers.addHero(look, look);
        actor->_resName = look;
        actor->_roleId = role;
        actor->_userId = 1 + i;
        actor->_weight = 100;
        actor->move(i % 20 * 40, actor->groundY());
        actors.push_back(actor);
    }
    return actors;
}

static void sixtyActors(benchmark::State& state)
{
    static auto actors = crowd();
    int frame = 0;
    for (auto _ : state) {
        HeroClip& next = *actors[++frame % actors.size()]; // each does something new once a second
        next.changeAction(frame % 3 ? 3 : 2);
        Clock::step(1000 / 60.0);
        App::instance().frame(1 / 60.0, true);
    }
}

BENCHMARK(sixtyActors)->Unit(benchmark::kMillisecond);
