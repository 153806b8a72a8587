// A full window of a hundred controls must open in under 16 ms of the main thread once its files are read.
#include "baseClass/BaseUI.h"
#include "baseClass/SQLite.h"
#include "common/Common.h"
#include "Kestor.h"
#include "platform/app/App.h"
#include "platform/base/Log.h"
#include "platform/display/Screen.h"
#include "platform/time/Loop.h"
#include "scene/GpuStage.h"
#include "scene/MainRender.h"

#include <benchmark/benchmark.h>

struct FullWindow : BaseUI {
    FullWindow() : BaseUI("City", true) {}
};

static void frame(bool draw)
{
    Loop::waitForWork();
    App::instance().frame(1 / 60.0, draw);
}

static void openWindow(benchmark::State& state)
{
    static bool ready = [] {
        std::string problem;
        setLogSink([](const std::string&) {});
        if (!App::instance().open({.offscreen = true}, problem)) return false;
        Files::setRoots(PACKAGE, "none");
        SQLite::setLocalSQLServer("sqlite.db");
        Common::gameMain = make<Kestor>();
        Common::gpuStage = make<GpuStage>();
        do frame(false);
        while (!Common::gpuStage->mainRender || !Common::gpuStage->mainRender->touchable());
        return true;
    }();
    if (!ready) return state.SkipWithError("no graphics context");
    for (auto _ : state) {
        auto window = make<FullWindow>();
        Common::gpuStage->mainRender->add(window);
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
