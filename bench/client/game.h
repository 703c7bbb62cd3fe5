// The whole game beside a server, as its player starts it.
#pragma once

#include <filesystem>
#include <thread>

#include "client/drive/newcomer.h"
#include "client/first_scene.h"
#include "client/services.h"
#include "client/start_up.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/device/application.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/files/files.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"
#include "local_server/local_server.h"
#include "ui/account/account_pages.h"
#include "ui/match/game_matches.h"
#include "ui/panels/lobby.h"

// Frames at the pace of a screen, as long as there is something to wait for.
template <class Happened>
void Wait(Happened happened) {
    constexpr double FRAME = 1 / 60.0;
    for (int frames = 0; !happened() && frames < 2000; ++frames) {
        engine::Step(FRAME);
        std::this_thread::sleep_for(std::chrono::duration<double>(FRAME));
    }
}

struct Game {
    Game() {
        const auto folder = std::filesystem::temp_directory_path() / "plumora_start_bench";
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        engine::SetFolders({.player = folder.string()});
        engine::Log::SetTerminalLevel(engine::LogLevel::Error);
        engine::Screen::SetSize(540, 960);
        client::StartGame();
        client::BuildFirstScene();
        AccountPages::Install();
        StartUp::UseServer("http://" + server.Address());
        engine::Application::SetInternetReachability(engine::Reachability::LocalNetwork);
        start.Begin();
    }

    engine::Engine engine;
    server::LocalServer server;
    GameMatches matches;
    StartUp start;
};

// Logs in and chooses a character.
inline void EnterLobby(const Game&) {
    const Newcomer player;
    int frames = 0;
    Wait([&] {
        if (++frames % 40 == 0) Newcomer::Tap(player.Next());
        return UISelectSex::IsOpen();
    });
    PlayerDatas::GetInstance().userData->ReqSelectSex(0);
    Wait([] { return UIMain::IsOpen(); });
}
