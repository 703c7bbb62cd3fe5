#include "drive/local_game.h"

#include <fmt/format.h>
#include <unistd.h>

#include <filesystem>
#include <nlohmann/json.hpp>

#include "client/first_scene.h"
#include "client/services.h"
#include "config/tables/item_conf.h"
#include "drive/advanced_account.h"
#include "engine/device/application.h"
#include "engine/files/files.h"
#include "engine/net/web_socket.h"
#include "engine/tasks/background.h"
#include "engine/tasks/step.h"
#include "ui/account/account_pages.h"

namespace {

// Starts the parts of the client that need no server, with this folder for the player's files.
// Returns the folder.
std::string StartIn(std::string folder) {
    if (folder.empty()) {
        folder = std::filesystem::temp_directory_path() / fmt::format("plumora_game_{}", getpid());
        std::filesystem::remove_all(folder);
    }
    std::filesystem::create_directories(folder);
    engine::SetFolders({.player = folder});
    client::StartGame();
    client::BuildFirstScene();
    AccountPages::Install();
    return folder;
}

// Copies the server's JSON files, so that BeginAtLevel() can change them for this game only.
std::string CopyServerFiles(const std::string& folder) {
    const std::string copy = folder + "/server";
    std::filesystem::copy("content/server", copy,
                          std::filesystem::copy_options::recursive |
                              std::filesystem::copy_options::overwrite_existing);
    return copy;
}

}  // namespace

LocalGame::LocalGame(const Options& options)
    : folder_{StartIn(options.folder), options.folder.empty()},
      server({.contentFolder = CopyServerFiles(folder_.path),
              .accountFile = folder_.path + "/account.json",
              .seed = options.seed,
              .answersBetweenFrames = options.seed != 0}),
      maxLag_(options.maxLag),
      lags_(options.seed != 0 ? static_cast<unsigned>(options.seed) : std::random_device()()) {
    if (options.level > 1) BeginAtLevel(options.level);
    StartUp::UseServer("http://" + server.Address(), "http://" + server.Host());
    engine::Application::SetInternetReachability(engine::Reachability::LocalNetwork);
    start_.Begin();
}

LocalGame::Folder::~Folder() {
    std::error_code ignored;
    if (isTemporary) std::filesystem::remove_all(path, ignored);
}

void LocalGame::BeginAtLevel(int level) const {
    const std::string files = folder_.path + "/server";
    WriteAdvancedAccount(files, level);
    EditResponse(files, "Player.EnterMainViewRsp", [](nlohmann::json& account) {
        constexpr int FirstBox = 60000;
        const auto countOf = [](int item) {
            // Pages on small screens have no room for more stamina, because no real player has it.
            if (item == ItemConfManager::staminaID) return "999";
            return item > FirstBox ? "20" : "100000";
        };
        for (auto& item : account["items"])
            if (item["id"] != ItemConfManager::expID) item["num"] = countOf(item["id"]);
    });
}

// Begins a delay of random length about once in eight frames.
void LocalGame::DelayMessages(double seconds) {
    constexpr unsigned FramesBetweenLags = 8;
    lag_ -= seconds;
    if (lag_ <= 0 && lags_() % FramesBetweenLags == 0)
        lag_ = std::uniform_real_distribution(0.0, maxLag_)(lags_);
    engine::WebSocket::SetDelayed(lag_ > 0);
}

void LocalGame::Step(double seconds) {
    if (maxLag_ > 0) DelayMessages(seconds);
    // The game reads its files in the background. On the loading screen, a minute of game time can
    // pass in 0.2 s, so a busy disk would make the game look stuck.
    engine::FinishWorkEveryFrame(true);
    engine::Step(seconds);
    server.FinishFrame(seconds);
}
