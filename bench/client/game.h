// The whole game beside a server, as its player starts it.
#pragma once

#include <thread>

#include "client/drive/newcomer.h"
#include "data/match/battle_lv_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"
#include "local_game/local_game.h"
#include "ui/panels/guide.h"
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
    engine::Engine engine;
    LocalGame game = [] {
        engine::Log::SetTerminalLevel(engine::LogLevel::Error);
        engine::Screen::SetSize(540, 960);
        return LocalGame();
    }();
};

// As a new player, whose first match does not begin by itself.
inline void ComeToLobby() {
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

// Until the one that greets him there is told.
inline void HearStory() {
    int frames = 0, quiet = 0;
    Wait([&] {
        if (++frames % 10 == 0) Newcomer::Tap("UIStory(Clone)/mask");
        quiet = UIStory::IsOpen() ? 0 : quiet + 1;
        return quiet == 120;
    });
}
