#include <benchmark/benchmark.h>

#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"
#include "match_view/headless/watched_match.h"

// Frames of a match that runs, at 60 a second: each has 16.7 ms. With the picture, what it takes to
// clear as many pixels stands beside it.
static void MatchFrame(benchmark::State& state, const char* map, bool isDrawn) {
    engine::Engine engine;
    engine::Log::SetTerminalLevel(engine::LogLevel::Error);
    engine::Screen::SetSize(540, 960);
    WatchedMatch match;
    if (const std::string error = match.Start(1, map); !error.empty())
        return state.SkipWithError(error.c_str());
    for (auto _ : state) {
        engine::Step(1 / 60.0);
        if (isDrawn) benchmark::DoNotOptimize(engine::Screen::Draw().pixels.data());
        if (match.IsOver()) {
            state.PauseTiming();
            if (!match.Start(1, map).empty()) state.SkipWithError("no second match");
            state.ResumeTiming();
        }
    }
}
BENCHMARK_CAPTURE(MatchFrame, not_drawn, "community_gym", false)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(MatchFrame, community_gym, "community_gym", true)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(MatchFrame, school_gym, "school_gym", true)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(MatchFrame, city_arena, "city_arena", true)->Unit(benchmark::kMillisecond);

static void ClearPixels(benchmark::State& state) {
    std::vector<std::uint32_t> pixels(540 * 960);
    for (auto _ : state) {
        std::fill(pixels.begin(), pixels.end(), 0xFF808080u);
        benchmark::DoNotOptimize(pixels.data());
    }
}
BENCHMARK(ClearPixels)->Unit(benchmark::kMillisecond);
