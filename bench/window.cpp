// A full window of a hundred controls must open in under 16 ms of the main thread once its files are read.
#include "kit/BaseUI.h"
#include "Stage.h"

#include <benchmark/benchmark.h>

struct FullWindow : BaseUI {
    FullWindow() : BaseUI("City", true) {}
};

static void openWindow(benchmark::State& state)
{
    static MainRender& root = openStage();
    for (auto _ : state) {
        auto window = make<FullWindow>();
        root.add(window);
        double spent = 0;
        for (bool open = false; !open;) {
            Loop::waitForWork();
            auto start = std::chrono::steady_clock::now();
            App::instance().frame(1 / 60.0, false);
            spent += std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
            open = window->isReady();
        }
        state.SetIterationTime(spent);
        window->closeWin();
    }
}

BENCHMARK(openWindow)->UseManualTime()->Unit(benchmark::kMillisecond);
