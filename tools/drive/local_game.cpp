#include "drive/local_game.h"

#include <fmt/format.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <nlohmann/json.hpp>
#include <thread>

#include "client/first_scene.h"
#include "client/services.h"
#include "config/tables/item_conf.h"
#include "core/app.h"
#include "engine/device/application.h"
#include "engine/files/files.h"
#include "engine/tasks/step.h"
#include "net/network_system.h"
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
std::string CopyTexts(const std::string& folder) {
    const std::string texts = folder + "/server";
    std::filesystem::copy("content/server", texts,
                          std::filesystem::copy_options::recursive |
                              std::filesystem::copy_options::overwrite_existing);
    return texts;
}

}  // namespace

LocalGame::LocalGame(const Options& options)
    : folder_(StartIn(options.folder)),
      isKept_(!options.folder.empty()),
      server({.contentFolder = CopyTexts(folder_), .accountFile = folder_ + "/account.json"}) {
    if (options.level > 1) BeginAtLevel(options.level);
    StartUp::UseServer("http://" + server.Address(), "http://" + server.Host());
    engine::Application::SetInternetReachability(engine::Reachability::LocalNetwork);
    start_.Begin();
}

LocalGame::~LocalGame() {
    std::error_code ignored;
    if (!isKept_) std::filesystem::remove_all(folder_, ignored);
}

void LocalGame::BeginAtLevel(int level) const {
    const auto change = [this](const char* answer, auto&& with) {
        const std::string file = fmt::format("{}/server/game/{}.json", folder_, answer);
        nlohmann::json text = nlohmann::json::parse(*engine::ReadFile(file));
        with(text);
        if (const std::string error = engine::WriteFile(file, text.dump()); !error.empty())
            throw std::runtime_error(error);
    };
    change("Player.EnterMainViewRsp", [&](nlohmann::json& account) {
        account["playerLv"] = {{"curLv", level}, {"bestLv", level}};
        constexpr int FirstBox = 60000;
        for (auto& item : account["items"])
            item["num"] = item["id"] == ItemConfManager::expID ? "3000"
                          : item["id"] > FirstBox              ? "20"
                                                               : "100000";
    });
    change("Guide.OpenTutorialLevelViewRsp", [](nlohmann::json& drills) {
        drills["levels"] = {{{"typ", 1}, {"unlockLv", 1001}, {"curLv", 1001}}};
    });
}

void LocalGame::Step(double seconds) {
    engine::Step(seconds);
    server.WaitUntilIdle();
    const auto& network = App::Instance->networkSystem;
    awaited_ = network && network->HasPendingRequests() ? awaited_ + 1 : 0;
    constexpr int Late = 20, Lost = 600;
    if (awaited_ > Late && awaited_ < Lost)
        std::this_thread::sleep_for(std::chrono::milliseconds(16));
}
