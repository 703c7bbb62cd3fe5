// How long players wait: for the first picture, from the press on start to the lobby, and for each
// frame that they see there.
#include <benchmark/benchmark.h>

#include "data/match/battle_lv_data.h"
#include "game.h"
#include "login/login_helper.h"
#include "ui/panels/guide.h"

namespace {

void FirstPicture(benchmark::State& state) {
    for (auto _ : state) {
        const Game game;
        Wait([] { return engine::SceneObject::FindActive("Notice/Splash(Clone)") != nullptr; });
        benchmark::DoNotOptimize(engine::Screen::Draw().pixels.data());
    }
}
BENCHMARK(FirstPicture)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(3);

// As a new player, whose first match does not begin by itself.
void ComeToLobby() {
    const Newcomer player;
    int frames = 0;
    Wait([&] {
        if (++frames % 40 == 0) Newcomer::Tap(player.Next());
        return UISelectSex::IsOpen();
    });
    Datas().battleLvData->data->set_bestlv(2);
    Datas().userData->ReqSelectSex(0);
    Wait([] { return UIMain::IsOpen(); });
}

void LoginToLobby(benchmark::State& state) {
    const Game game;
    ComeToLobby();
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

// The home page over the stage with the player's character.
void LobbyFrame(benchmark::State& state) {
    const Game game;
    ComeToLobby();
    int frames = 0, quiet = 0;
    Wait([&] {  // until the story that greets him is told
        if (++frames % 10 == 0) Newcomer::Tap("UIStory(Clone)/mask");
        quiet = UIStory::IsOpen() ? 0 : quiet + 1;
        return quiet == 120;
    });
    for (auto _ : state) {
        engine::Step(1 / 60.0);
        benchmark::DoNotOptimize(engine::Screen::Draw().pixels.data());
    }
}
BENCHMARK(LobbyFrame)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
