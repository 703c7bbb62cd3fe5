// Measures the time of one frame, including drawing, while the player scrolls a leaderboard of
// 1,000 players.
#include <benchmark/benchmark.h>

#include "engine/ui/scroll_view.h"
#include "game.h"
#include "ui/framework/lists/ui_grid_layout.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/match.h"

namespace {

void Leaderboard(benchmark::State& state) {
    const Game game;
    EnterLobbyAsNewPlayer();
    SkipStory();
    UIBottomMenu::CloseSelfAndCurTab();
    UIRankingList::Open();
    Wait([] { return UIRankingList::IsOpen(); });
    const auto& view = Panels::Find(UIRankingList::Info()).View()->Object();
    UIGridLayout& list = *view.GetInChildren<UIGridLayout>();
    // First scrolls through the whole list, so that the server has sent all players before the
    // measurement. It sends 10 players at a time.
    constexpr int Players = 1000, Page = 10, RowHeight = 118;
    for (int row = 0; row < Players; row += Page / 2) {
        list.Goto(row, 0);
        Wait([frames = 3]() mutable { return frames-- == 0; });
    }
    // The benchmark's argument is the number of rows by which the list scrolls per frame. With 0,
    // it does not scroll, for comparison.
    const auto speed = static_cast<float>(state.range(0) * RowHeight);
    float direction = 1;
    for (auto _ : state) {
        const float at = list.Content().anchoredPosition.y += speed * direction;
        if (at < 1000) direction = 1;
        if (at > list.Content().Height() - 3000) direction = -1;
        engine::Step(1 / 60.0);
        benchmark::DoNotOptimize(engine::Screen::Draw().pixels.data());
    }
}
BENCHMARK(Leaderboard)->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

}  // namespace
