/*
 * Runs the client and its server in one process, with their files in one folder. The constructor
 * prepares the folder and the client, then the server, whose address the client needs before its
 * start-up begins. After that, each Step() sleeps briefly and advances the engine by one frame. A
 * folder named by the caller survives, while a temporary one is deleted at the end.
 */
#include "local_game/local_game.h"

#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <nlohmann/json.hpp>
#include <thread>

#include "client/first_scene.h"
#include "client/services.h"
#include "engine/device/application.h"
#include "engine/files/files.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"
#include "match/battle_manager.h"
#include "ui/account/account_pages.h"

namespace {

// Starts the client there, so far as it needs no server. Returns the folder.
std::string StartIn(std::string folder) {
    if (folder.empty()) {
        folder = std::filesystem::temp_directory_path() / fmt::format("plumora_game_{}", getpid());
        // A process that had the same ID may have left its folder behind, and a new game must not
        // find its files.
        std::filesystem::remove_all(folder);
    }
    std::filesystem::create_directories(folder);
    engine::SetFolders({.player = folder});
    client::StartGame();
    client::BuildFirstScene();
    AccountPages::Install();
    return folder;
}

// The server's texts, by which new players have come as far as that level.
std::string TextsFor(int level, const std::string& folder) {
    const std::string usual = "content/server", texts = folder + "/server";
    // The first level needs no changes, so the originals are used in place. Their path is
    // relative, so the program has to run in the folder that contains content/.
    if (level <= 1) return usual;
    std::filesystem::copy(usual, texts,
                          std::filesystem::copy_options::recursive |
                              std::filesystem::copy_options::overwrite_existing);
    const std::string file = texts + "/game/Player.EnterMainViewRsp.json";
    nlohmann::json account = nlohmann::json::parse(*engine::ReadFile(file));
    // With level 5, both numbers become 5, and each item in the account gets a count of 100000.
    account["playerLv"] = {{"curLv", level}, {"bestLv", level}};
    for (auto& item : account["items"]) item["num"] = "100000";
    if (const std::string error = engine::WriteFile(file, account.dump()); !error.empty())
        throw std::runtime_error(error);
    return texts;
}

}  // namespace

// The members' order of declaration matters: the server's texts and save file lie in folder_,
// which must be set first.
LocalGame::LocalGame(const Options& options)
    : folder_(StartIn(options.folder)),
      isKept_(!options.folder.empty()),
      server({.texts = TextsFor(options.level, folder_),
              .save = folder_ + "/account.json",
              .log = [](const std::string&) {}}) {
    StartUp::UseServer("http://" + server.Address());
    engine::Application::SetInternetReachability(engine::Reachability::LocalNetwork);
    heard_ = engine::Log::Listen([this](const engine::LogLine& line) {
        // The next 60 steps then take at least 16 ms each, about a second in all.
        if (line.text.starts_with("default send")) lateFrames_ = 60;  // once more
    });
    start_.Begin();
}

LocalGame::~LocalGame() {
    // With an error code, remove_all() reports failures there instead of throwing in a destructor.
    std::error_code ignored;
    if (!isKept_) std::filesystem::remove_all(folder_, ignored);
}

void LocalGame::Step(double seconds, bool isWaiting) {
    if (lateFrames_ > 0) --lateFrames_, isWaiting = true;
    // The sleep does not change `seconds`: outside a match, a step of 1/60 s can pass in little
    // more than 1 ms.
    const int milliseconds = isWaiting ? 16 : BattleManager::GetInstance().isInBattle ? 0 : 1;
    std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
    engine::Step(seconds);
}
