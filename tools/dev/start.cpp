// Follows a new player from the first frame into the first match, without a window.
#include <fmt/format.h>

#include <filesystem>

#include "command.h"
#include "drive/first_login.h"
#include "drive/local_game.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/tasks/log.h"
#include "lobby.h"
#include "match/battle_manager.h"
#include "options.h"
#include "screen_size.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"

namespace {

const char* StartUsage =
    R"(./dev start OUT.png [OPTIONS]: starts the game as a new player, with its own server, and saves a
screenshot before each tap: OUT-0.png and so on. Ends in the first match or in the lobby.
  --size 540x1200   screen size
  --seconds N       stops after this time at the latest (40)
  --player FOLDER   the player's saved files; without it, this is the first start on the device
)";

struct StartOptions {
    std::string size = "540x960", player;
    double seconds = 40;
    std::vector<std::string> words;
};

// Alternates between running the game for 0.1 s and looking at what the player should do next. A
// step is photographed and tapped once the screen has been steady for a while; the same timer
// decides when the end is reached.
int Start(const std::vector<std::string>& arguments) {
    StartOptions options;
    const std::string error = dev::ReadOptions(
        arguments,
        {{"--size", &options.size}, {"--seconds", &options.seconds}, {"--player", &options.player}},
        &options.words);
    engine::Engine engine;
    if (!error.empty() || options.words.size() != 1 || !dev::SetScreen(options.size))
        return dev::PrintUsage(error, StartUsage);
    if (!options.player.empty() && !std::filesystem::is_directory(options.player)) {
        fmt::print(stderr, "{}: folder not found\n", options.player);
        return 1;
    }
    engine::Log::SetTerminalLevel(engine::LogLevel::Warning);
    const LocalGame game({.folder = options.player});

    const FirstLogin player;
    int screenshots = 0;
    const auto saveScreenshot = [&](double time, const std::string& what) {
        const std::string file = dev::Numbered(options.words[0], screenshots++);
        fmt::print("{:6.2f} s  {:30} {}\n", time, what, file);
        return engine::Screen::SaveFrame(file);
    };
    // No real step is expected to have this name, so the first pass counts as a change.
    std::string last = "?";
    double since = 0;  // when the screen last changed
    for (double time = 0; time < options.seconds; time += 0.1) {
        dev::Lobby::Run(0.1);
        const bool isInMatch = BattleManager::GetInstance().isInBattle;
        const std::string next = isInMatch ? "the first match" : player.Next();
        // The exchange stores the new step and returns the old one, so the timer restarts whenever
        // the two differ.
        if (next != std::exchange(last, next)) since = time;
        constexpr double SettleTime = 0.5, EndTime = 2.5;
        if (isInMatch || (UIMain::IsOpen() && !UIMatchGameLevel::IsOpen() && next.empty())) {
            // The final screen must stay for 2.5 s before it is saved. If the lobby is reached at
            // 12 s, the command ends at about 14.5 s.
            if (time - since < EndTime) continue;
            return saveScreenshot(time, isInMatch ? next : "the lobby") ? 0 : 1;
        }
        // Without a next step there is nothing to tap yet, so the game just runs on.
        if (next.empty() || time - since < SettleTime) continue;
        saveScreenshot(time, next);
        FirstLogin::Tap(next);
        // Restarts the wait also if the tap changes nothing. The same step is then tapped again
        // after another 0.5 s, not in the next pass.
        since = time;
    }
    // Running out of time counts as a failure, even if this screenshot is saved.
    saveScreenshot(options.seconds, "the end");
    return 1;
}
DEV_COMMAND("start", "OUT.png [OPTIONS]: starts the game as a new player, with screenshots", Start);

}  // namespace
