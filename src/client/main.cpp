#include <fcntl.h>
#include <fmt/format.h>
#include <sys/file.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <filesystem>
#include <string_view>

#include "assets/assets_manager.h"
#include "assets/debug/debug_asset_db_manager.h"
#include "client/first_scene.h"
#include "client/services.h"
#include "client/start_up.h"
#include "config/config_mgr.h"
#include "engine/device/application.h"
#include "engine/draw/window.h"
#include "engine/engine.h"
#include "engine/files/files.h"
#include "engine/tasks/log.h"
#include "engine/tasks/wait.h"
#include "local_server/content.h"
#include "local_server/local_server.h"
#include "sdk/account/account_ui.h"
#include "ui/account/account_pages.h"
#include "ui/account/phone_messages.h"
#include "ui/match/game_matches.h"

namespace {

constexpr const char* Usage = R"(Usage: ./play [options]
Builds the game and opens it in a window.

  --server http://ADDRESS   connect to this server instead of starting the built-in one
  --assets                  show a button that lists the loaded assets
  --log                     print all log messages, not only warnings and errors
  --help                    print this text
)";

struct Options {
    std::string server;
    bool showsAssets = false;
    bool logsAll = false;
};

engine::Result<Options> ParseOptions(std::span<char*> arguments) {
    Options options;
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string_view option = arguments[i];
        if (option == "--assets")
            options.showsAssets = true;
        else if (option == "--log")
            options.logsAll = true;
        else if (option == "--server" && i + 1 < arguments.size())
            options.server = arguments[++i];
        else
            return {{}, fmt::format("Unknown option or missing value: {}", option)};
    }
    if (!options.server.empty() && !options.server.starts_with("http"))
        return {{},
                fmt::format("--server needs an address that starts with http: {}", options.server)};
    // The game appends paths such as "/game_setting.json".
    while (options.server.ends_with('/')) options.server.pop_back();
    return {options, ""};
}

// Lets the game run on after its terminal, or a program that reads its messages, was closed. Unlike
// SIG_IGN, an empty function does not apply to programs that the game starts, such as a browser.
//
// If the game was started without standard streams, opens them. Otherwise, the next files and
// connections would get their numbers, and messages would be written there.
void PrepareForClosedTerminal() {
    for (const int signal : {SIGHUP, SIGPIPE}) std::signal(signal, [](int) {});
    int file = 0;
    while (file >= 0 && file <= STDERR_FILENO) file = open("/dev/null", O_RDWR);
    if (file >= 0) close(file);
}

// Prints an error. Unlike fmt::print(), does not throw if the terminal was closed.
void PrintError(const std::string& text) {
    std::fputs(text.c_str(), stderr);
}

// Locks the player's folder, because two running games would overwrite each other's files. Returns
// false if another game has locked it. The system removes the lock when the game ends, even after a
// crash. Some network file systems can't lock files: the game starts there without a lock.
bool LockPlayerFolder() {
    static int lock = -1;
    const std::string& folder = engine::GetFolders().player;
    std::error_code ignored;
    std::filesystem::create_directories(folder, ignored);
    if (lock < 0) lock = open((folder + "/lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    return lock < 0 || flock(lock, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

// Returns an error if a part of the game is missing, for example because only the program was
// copied. Otherwise, the window would open without images or texts.
std::string FindMissingPart(bool hasLocalServer) {
    std::vector<std::string> parts{engine::GetFolders().package + "/files.txt",
                                   engine::BesideProgram("fonts/regular.otf"),
                                   engine::BesideProgram("fonts/bold.otf")};
    if (hasLocalServer) parts.push_back(server::InContent("server"));
    std::error_code ignored;
    for (const std::string& part : parts)
        if (!std::filesystem::exists(part, ignored))
            return part + " is missing. Copy or install the whole folder of the game.";
    return "";
}

// Starts the built-in server, which saves the player's progress in the player's folder, and then
// the game. If the server cannot start, shows a message to the player and tries again every second.
engine::Task<> StartWithLocalServer(std::unique_ptr<server::LocalServer>& server,
                                    PhoneMessages& phone, StartUp& start) {
    const std::string& folder = engine::GetFolders().player;
    // The game sends requests only if the device has a network. The built-in server needs none, so
    // the device always reports one.
    engine::Application::SetInternetReachability(engine::Reachability::LocalNetwork);
    for (int seconds = 0;; ++seconds) {
        try {
            std::filesystem::create_directories(folder);
            // If main() could not create the lock file, the folder is not locked yet. Tries again,
            // because the folder exists now.
            if (!LockPlayerFolder())
                throw std::runtime_error("another instance of the game is running");
            server = std::make_unique<server::LocalServer>(server::LocalServer::Options{
                .accountFile = folder + "/account.json",
                .eventsFile = folder + "/events.jsonl",
                .sendCode = [&phone](const std::string& code) { phone.ShowCode(code); },
                .onCodeUsed = [&phone] { phone.CloseCodes(); },
                .onSaveFailed = [&phone] { phone.ShowSavingFailed(); },
                .onAccountReset =
                    [&phone](const std::string& file) { phone.ShowDamagedSave(file); }});
            StartUp::UseServer("http://" + server->Address(), "http://" + server->Host());
            co_return start.Begin();
        } catch (const std::exception& error) {
            if (seconds == 0)
                engine::Log::Warning("Online", "Cannot start the built-in server, trying again: {}",
                                     error.what());
            if (seconds % 10 == 0) phone.ShowSavingFailed();
        }
        co_await engine::Delay(1000, engine::TimeKind::Unscaled);
    }
}

}  // namespace

int main(int count, char** values) {
    PrepareForClosedTerminal();
    const std::span<char*> arguments(values + 1, values + count);
    if (count == 2 && arguments[0] == std::string_view("--help")) {
        fmt::print("{}", Usage);
        return 0;
    }
    const engine::Result<Options> options = ParseOptions(arguments);
    if (!options) {
        PrintError(fmt::format("{}\n\n{}", options.error, Usage));
        return 2;
    }
    engine::Engine engine;
    const bool hasOwnServices =
        std::filesystem::exists(engine::GetFolders().package + "/sdk_hosts.json");
    const bool hasLocalServer = options->server.empty() && !hasOwnServices;
    if (const std::string missing = FindMissingPart(hasLocalServer); !missing.empty()) {
        PrintError(fmt::format("Cannot start Plumora: {}\n", missing));
        return 1;
    }
    const bool isFirst = LockPlayerFolder();
    if (!isFirst) PrintError("Plumora is already running. Close the other window first.\n");
    if (!options->logsAll) engine::Log::SetTerminalLevel(engine::LogLevel::Warning);
    client::StartGame();
    client::BuildFirstScene();
    AccountPages::Install();
    if (!isFirst) {
        sdk::AccountUI::Current().Alert("游戏已经打开", "请先关闭另一个游戏窗口。", "知道了",
                                        engine::Application::Quit);
        engine::RunInWindow({"Plumora"});
        return 1;
    }
    if (options->showsAssets) DebugAssetDBManager::Open(AssetsManager::DB());
    PhoneMessages phone;
    std::unique_ptr<server::LocalServer> localServer;
    const GameMatches matches;
    StartUp start;
    if (!options->server.empty()) StartUp::UseServer(options->server, options->server);
    if (hasLocalServer)
        engine::Detach(StartWithLocalServer(localServer, phone, start), "the built-in server");
    else
        start.Begin();
    std::string error = engine::RunInWindow({"Plumora"});
    if (error.empty()) error = ConfigMgr::GetInstance().error;
    if (error.empty()) error = start.error;
    if (error.empty()) return 0;
    PrintError(fmt::format("Cannot start Plumora: {}\n", error));
    return 1;
}
