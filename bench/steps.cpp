// 10,000 frame listeners, 10,000 tweens and 10,000 timers must each step in under 1 ms.
#include "platform/app/App.h"
#include "platform/display/Image.h"
#include "platform/display/Screen.h"
#include "platform/time/Timer.h"
#include "platform/time/Tween.h"

#include <benchmark/benchmark.h>

constexpr int kMany = 10'000;

static std::vector<Ref<Quad>> shownNodes()
{
    std::vector<Ref<Quad>> nodes;
    // The display tree and the returned list both hold a node. The callers drop the list before
    // they measure, and from then on the tree keeps the nodes shown.
    for (int i = 0; i < kMany; ++i) Screen::instance().nativeRoot()->add(nodes.emplace_back(make<Quad>(1, 1)));
    return nodes;
}

/// Runs frames. Whatever the benchmark has set up ends with its nodes.
static void steps(benchmark::State& state)
{
    // With the clock held, an iteration moves game time by exactly a sixtieth of a second, however
    // long the frame took.
    Clock::hold();
    for (auto _ : state) {
        Clock::step(1000 / 60.0);
        App::instance().frame(1 / 60.0, false);
    }
    // Leftover nodes and timers would otherwise be stepped in the next benchmark too.
    Screen::instance().nativeRoot()->removeAll(true);
    gameClock().clear();
}

static void listeners(benchmark::State& state)
{
    int calls = 0;
    for (const auto& node : shownNodes()) listen(node.get(), "enterFrame", node, [&calls] { ++calls; });
    steps(state);
}

static void tweens(benchmark::State& state)
{
    // The very long duration keeps the tweens from finishing while they are measured.
    for (const auto& node : shownNodes()) tween(node, 1e6, easeInOut)->to(Prop::x, 100);
    steps(state);
}

static void timers(benchmark::State& state)
{
    int calls = 0, delay = 0;
    // Delays run from 200 to 1199 ms, ten timers to each, so that they come due spread over many
    // frames.
    for (const auto& node : shownNodes()) every(node, Ms(200 + ++delay % 1000), [&calls] { ++calls; });
    steps(state);
}

BENCHMARK(listeners)->Unit(benchmark::kMillisecond);
BENCHMARK(tweens)->Unit(benchmark::kMillisecond);
BENCHMARK(timers)->Unit(benchmark::kMillisecond);
