#include <benchmark/benchmark.h>

#include "engine/engine.h"
#include "engine/tasks/step.h"
#include "engine/tasks/wait.h"

using namespace engine;

// Measures a frame in which all tasks keep waiting. The time must not depend on their number.
static void RunFrameWithWaitingTasks(benchmark::State& state) {
    Engine engine;
    for (int i = 0; i < state.range(0); ++i)
        Detach([i]() -> Task<> { co_await Delay(1'000'000'000 + i); }, "delay");
    for (auto _ : state) Step(1e-9);
}
BENCHMARK(RunFrameWithWaitingTasks)->Arg(0)->Arg(10'000);

static void ResumeTasks(benchmark::State& state) {
    Engine engine;
    constexpr int Tasks = 1000;
    for (auto _ : state) {
        for (int i = 0; i < Tasks; ++i) Detach([]() -> Task<> { co_await NextFrame(); }(), "frame");
        Step(0.016);
    }
    state.SetItemsProcessed(state.iterations() * Tasks);
}
BENCHMARK(ResumeTasks);

// The baseline for ResumeTasks: stores the same number of callbacks in a vector and calls them.
static void CallFunctionsOfAVector(benchmark::State& state) {
    constexpr int Callbacks = 1000;
    int calls = 0;
    for (auto _ : state) {
        std::vector<std::function<void()>> next;
        for (int i = 0; i < Callbacks; ++i) next.push_back([&calls, i] { calls += i; });
        for (auto& callback : next) callback();
    }
    benchmark::DoNotOptimize(calls);
    state.SetItemsProcessed(state.iterations() * Callbacks);
}
BENCHMARK(CallFunctionsOfAVector);
