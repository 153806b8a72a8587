// A crowded fight: 60 actors that walk, strike and fall. Moving and drawing them may take 2 ms of the main thread's
// time for each frame.
#include "battle/Battle.h"
#include "kit/assets/QueqeLoader.h"
#include "platform/display/Screen.h"
#include "Stage.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/HeroClip.h"
#include "stage/actors/SkillCache.h"
#include "stage/RoleRender.h"

#include <benchmark/benchmark.h>

// A battle with its own work taken out, so that the cost measured is that of actors. useMp grants
// each request, so no skill is refused for want of MP.
class Fight : public Battle
{
public:
    Fight() : Battle() { _maxMapX = 3000; }
    void initialize() override {}
    void closeWin() override {}
    void attackAction(HeroClip*) override {}
    bool useMp(HeroClip*, int, bool) override { return true; }
};

// The callback fills place, and settle() runs frames until nothing is loading. A place that is
// already filled is left alone, so 60 actors with five looks load each file once.
static void load(const std::string& path, Ref<Texture>& place)
{
    if (place) return;
    loadTexture(&Screen::instance(), path, [&](GameTexture* texture) { place = texture; });
    settle();
}

static std::vector<Ref<HeroClip>> crowd()
{
    Clock::hold();
    MainRender& root = openStage();
    Common::battleWin.set(make<Fight>());
    std::vector<Ref<HeroClip>> actors;
    RoleRender& layers = *Common::gpuStage->roleRender;
    for (int i = 0; i < 60; ++i) {
        // Roles 1 to 5 in turn: i = 7 gives role 3 and the look "3_1".
        int role = 1 + i % 5;
        std::string look = std::to_string(role) + "_1";
        std::string skills = "role_" + std::to_string(role);
        for (const std::string& atlas : {look, attackAtlas(look)})
            load("image/player/" + atlas, layers._resTextureContainer[atlas]);
        load("image/skill/" + skills, root.skillEffectArr[skills]);
        auto actor = layers.addHero(look, look);
        actor->_resName = look;
        actor->_roleId = role;
        actor->_userId = 1 + i;
        actor->_weight = 100;
        actor->_skillInfos = actor->setSkillInfo(Value::list());
        // Twenty places, 40 apart. Actors 5, 25 and 45 all stand at x = 200.
        actor->move(i % 20 * 40, actor->groundY());
        actors.push_back(actor);
    }
    return actors;
}

static void sixtyActors(benchmark::State& state)
{
    // Static, because the library may call this function several times while it looks for a number
    // of iterations.
    static auto actors = crowd();
    int frame = 0;
    for (auto _ : state) {
        HeroClip& next = *actors[++frame % actors.size()]; // each does something new once a second
        // As 60 is a multiple of 3, an actor gets the same action each time: numbers 0, 3, 6 and
        // so on get 2, the others 3.
        next.changeAction(frame % 3 ? 3 : 2);
        // The limit of 20 keeps the load of a frame from growing with the number of iterations.
        auto& arrows = Common::battleWin->_arrowArr;
        while (arrows.size() > 20) SkillCache::recycleArrow(arrows.front());
        Clock::step(1000 / 60.0);
        App::instance().frame(1 / 60.0, true);
    }
}

BENCHMARK(sixtyActors)->Unit(benchmark::kMillisecond);
