// Runs the complete game with a local server, for the benchmarks of this folder.
#pragma once

#include <thread>

#include "data/match/battle_lv_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "drive/first_login.h"
#include "drive/local_game.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"
#include "ui/panels/guide.h"
#include "ui/panels/lobby.h"

// Runs frames at 60 per second until the function returns true, but at most 2,000 frames.
template <class Condition>
void Wait(Condition condition) {
    constexpr double FRAME = 1 / 60.0;
    for (int frames = 0; !condition() && frames < 2000; ++frames) {
        engine::Step(FRAME);
        std::this_thread::sleep_for(std::chrono::duration<double>(FRAME));
    }
}

struct Game {
    engine::Engine engine;
    LocalGame game = [] {
        engine::Log::SetTerminalLevel(engine::LogLevel::Error);
        engine::Screen::SetSize(540, 960);
        return LocalGame();
    }();
};

// Starts the game as a new player and waits for the lobby. The first level counts as won, so that
// its match does not start by itself.
inline void EnterLobbyAsNewPlayer() {
    const FirstLogin player;
    int frames = 0;
    Wait([&] {
        if (++frames % 40 == 0) FirstLogin::Tap(player.Next());
        return UISelectSex::IsOpen();
    });
    Datas().battleLvData->data->set_bestlv(2);
    Datas().userData->ReqSelectSex(0);
    Wait([] { return UIMain::IsOpen(); });
}

// Taps through the story that starts in the lobby.
inline void SkipStory() {
    int frames = 0, quiet = 0;
    Wait([&] {
        if (++frames % 10 == 0) FirstLogin::Tap("UIStory(Clone)/mask");
        quiet = UIStory::IsOpen() ? 0 : quiet + 1;
        return quiet == 120;
    });
}
