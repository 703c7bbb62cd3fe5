// Measures the time of one frame, including drawing, while the player scrolls the map of levels.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>

#include "engine/ui/scroll_view.h"
#include "game.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/match.h"

namespace {

void LevelMap(benchmark::State& state) {
    const Game game;
    engine::Screen::SetSize(static_cast<int>(state.range(0)), static_cast<int>(state.range(1)));
    EnterLobbyAsNewPlayer();
    SkipStory();
    UIBottomMenu::CloseSelfAndCurTab();
    UISelectLv::Open();
    Wait([] { return UISelectLv::IsOpen(); });
    const auto& view = Panels::Find(UISelectLv::Info()).View()->Object();
    engine::ScrollView& map = *view.GetInChildren<engine::ScrollView>();
    // The last argument is the number of frames in which the map scrolls from one end to the other.
    // With 0, it does not scroll, for comparison.
    const int length = static_cast<int>(state.range(2));
    int frame = 0;
    // The processor time of each frame, in milliseconds. Unlike real time, it hardly depends on
    // what else the machine is doing.
    std::vector<double> times;
    for (auto _ : state) {
        if (length > 0) {
            const float at =
                static_cast<float>(frame++ % (2 * length)) / static_cast<float>(length);
            map.SetVerticalPosition(std::abs(at - 1));
        }
        const std::clock_t start = std::clock();
        engine::Step(1 / 60.0);
        benchmark::DoNotOptimize(engine::Screen::Draw().pixels.data());
        times.push_back(1000.0 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC);
    }
    std::ranges::sort(times);
    state.counters["median"] = times[times.size() / 2];
    state.counters["99th percentile"] = times[times.size() * 99 / 100];
}
BENCHMARK(LevelMap)
    ->ArgsProduct({{540}, {960}, {0, 120}})
    ->ArgsProduct({{1080}, {1920}, {0, 120}})
    ->Iterations(960)
    ->Unit(benchmark::kMillisecond);

}  // namespace
