// Runs the complete game with the built-in server, for the benchmarks in this folder.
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

// Runs 60 frames per second until the condition is true, but at most 2,000 frames.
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

// Logs in as a new player and waits for the lobby. Marks the first level as won, because its match
// would otherwise start automatically.
inline void EnterLobbyAsNewPlayer() {
    const FirstLogin player;
    int frames = 0;
    Wait([&] {
        if (++frames % 40 == 0) FirstLogin::Tap(player.Next());
        return UISelectSex::IsOpen();
    });
    Datas().battleLvData->data->bestLv = 2;
    Datas().userData->ReqSelectSex(0);
    Wait([] { return UIMain::IsOpen(); });
}

// Skips the story that a new player sees in the lobby.
inline void SkipStory() {
    int frames = 0, quiet = 0;
    Wait([&] {
        if (++frames % 10 == 0) FirstLogin::Tap("UIStory(Clone)/mask");
        quiet = UIStory::IsOpen() ? 0 : quiet + 1;
        return quiet == 120;
    });
}
