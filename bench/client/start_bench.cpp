// Measures how long the game takes to show its first image, to get from the start button to the
// lobby, and to draw one frame of the lobby.
#include <benchmark/benchmark.h>

#include "game.h"
#include "login/login_helper.h"

namespace {

void FirstImage(benchmark::State& state) {
    for (auto _ : state) {
        const Game game;
        Wait([] { return engine::SceneObject::FindActive("Notice/Splash(Clone)") != nullptr; });
        benchmark::DoNotOptimize(engine::Screen::Draw().pixels.data());
    }
}
BENCHMARK(FirstImage)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(3);

void LoginToLobby(benchmark::State& state) {
    const Game game;
    EnterLobbyAsNewPlayer();
    for (auto _ : state) {
        state.PauseTiming();
        LoginHelper::LogoutGameServer();
        Wait([] { return engine::SceneObject::FindActive("startBtn") != nullptr; });
        state.ResumeTiming();
        LoginHelper::LoginAPP();
        Wait([] { return UIMain::IsOpen() && !UILoading::IsOpen(); });
    }
}
BENCHMARK(LoginToLobby)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(5);

// Measures one frame of the lobby's home page, which shows the player's 3D character.
void LobbyFrame(benchmark::State& state) {
    const Game game;
    EnterLobbyAsNewPlayer();
    SkipStory();
    for (auto _ : state) {
        engine::Step(1 / 60.0);
        benchmark::DoNotOptimize(engine::Screen::Draw().pixels.data());
    }
}
BENCHMARK(LobbyFrame)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
