#include <benchmark/benchmark.h>

#include "engine/engine.h"
#include "headless/headless_match.h"
#include "match/match_content.h"

// Measures how fast recorded matches are played without a window. The counter `times_as_fast`
// compares this with a real match, which has 50 frames per second. First plays the match once and
// checks that its hash is the recorded one, because optimised builds must get the same result.
static void WholeMatch(benchmark::State& state, const std::string& file) {
    engine::Engine engine;
    const MatchScript script = MatchScript::Load("tests/match/recordings/" + file);
    if (std::string error = LoadContent() + script.error; !error.empty())
        return state.SkipWithError(error.c_str());
    const auto play = [&](bool withHash) {
        HeadlessMatch match;
        const bool isSet = match.SetMatch(script);
        match.withHash = withHash;
        const std::string error = !isSet || !match.Play() ? match.Failure()
                                  : withHash              ? match.CheckHash()
                                                          : "";
        if (!error.empty()) state.SkipWithError(error.c_str());
        return match.frames;
    };
    const int frames = play(true);
    for (auto _ : state) play(false);
    const auto played = static_cast<double>(frames) * static_cast<double>(state.iterations());
    state.counters["frames"] = frames;
    state.counters["times_as_fast"] = benchmark::Counter(played / 50, benchmark::Counter::kIsRate);
}
BENCHMARK_CAPTURE(WholeMatch, first_level, "first_level.txt")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(WholeMatch, elite, "elite.txt")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(WholeMatch, last_level, "last_level.txt")->Unit(benchmark::kMillisecond);
