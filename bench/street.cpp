// Compares 5,000 pictures among the actors of a street, while the camera moves, with the same pictures alone on the
// native layer. The game's render tree may cost a tenth more at most.
#include "platform/display/Screen.h"
#include "Stage.h"
#include "stage/MapRender.h"
#include "stage/RoleRender.h"

#include <benchmark/benchmark.h>

static MainRender& root()
{
    static MainRender& root = openStage();
    return root;
}

static Ref<Container> pictures()
{
    MainRender& main = root();
    TextureAtlas* atlases[] = {main.effectTexture, main.effectTexture2, main.commonTexturea, main.iconTexturea};
    auto box = make<Container>();
    for (int i = 0; i < 5000; ++i) {
        auto image = make<Image>(atlases[i % 4]->texture()->region({i % 20 * 25.0, i / 20 % 20 * 25.0, 24, 24}));
        image->move(i * 37 % 830, i * 101 % 456);
        box->add(image);
    }
    return box;
}

static void alone(benchmark::State& state)
{
    auto box = pictures();
    root().setVisible(false);
    Screen::instance().nativeRoot()->add(box);
    int frame = 0;
    for (auto _ : state) {
        box->setX(++frame % 2);
        App::instance().frame(1 / 60.0);
    }
    box->removeFromParent(true);
    root().setVisible(true);
}

static void onAStreet(benchmark::State& state)
{
    auto box = pictures();
    Common::gpuStage->mapRender->loadBg("town1");
    settle();
    Common::gpuStage->roleRender->_roleSprite->add(box);
    int frame = 0;
    for (auto _ : state) {
        root().setMapRoleX(-(++frame % 2));
        App::instance().frame(1 / 60.0);
    }
    box->removeFromParent(true);
}

BENCHMARK(alone)->Unit(benchmark::kMillisecond);
BENCHMARK(onAStreet)->Unit(benchmark::kMillisecond);
