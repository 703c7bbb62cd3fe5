// The whole game as a player goes through it, without a window and faster than he can.
#include <fmt/format.h>

#include <chrono>
#include <deque>
#include <filesystem>
#include <fstream>
#include <map>
#include <nlohmann/json.hpp>
#include <thread>

#include "client/drive/wanderer.h"
#include "client/first_scene.h"
#include "client/services.h"
#include "client/start_up.h"
#include "command.h"
#include "engine/device/application.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/files/files.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"
#include "local_server/local_server.h"
#include "match/battle_manager.h"
#include "options.h"
#include "screen_size.h"
#include "ui/account/account_pages.h"
#include "ui/match/game_matches.h"

namespace {

const char* Usage =
    "./dev tour OUT.png --wander HOURS [OPTIONS]: taps about at random for so long, in the game's\n"
    "own time; the link is dropped, requests are refused and delayed now and then. Ends with an\n"
    "error and a picture where nothing goes on any more.\n"
    "  --seed N          another way (1)\n"
    "  --level N         new players begin there, with something in their purse (1)\n"
    "  --size 540x1200   of the screen\n";

struct Options {
    double wander = 0;
    int seed = 1, level = 1;
    std::string size = "540x960";
    std::vector<std::string> words;
};

long MemoryInMegabytes() {
    std::ifstream file("/proc/self/statm");
    long all = 0, resident = 0;
    file >> all >> resident;
    return resident * 4096 / 1'000'000;
}

// The server's texts, by which new players have come as far as that level.
std::string TextsFor(int level, const std::string& folder) {
    std::filesystem::copy("content/server", folder, std::filesystem::copy_options::recursive);
    const std::string file = folder + "/game/Player.EnterMainViewRsp.json";
    nlohmann::json account = nlohmann::json::parse(*engine::ReadFile(file));
    account["playerLv"] = {{"curLv", level}, {"bestLv", level}};
    if (level > 1)
        for (auto& item : account["items"]) item["num"] = "100000";
    if (const std::string error = engine::WriteFile(file, account.dump()); !error.empty())
        fmt::print(stderr, "{}\n", error);
    return folder;
}

// What the game says: errors, each once, how often it came and what was tapped before the first of
// them, the last lines of all, and whether the server is late with an answer.
class Heard {
  public:
    explicit Heard(const Wanderer& finger) : finger_(finger) {}

    struct Error {
        int times = 0;
        std::string after;
    };
    std::map<std::string, Error> errors;
    std::deque<std::string> last;
    int lateFrames = 0;  // so long the server is given the time that it needs

  private:
    const Wanderer& finger_;
    engine::Subscription heard_ = engine::Log::Listen([this](const engine::LogLine& line) {
        const std::string text = fmt::format("[{}] {}", line.tag, line.text);
        if (line.level == engine::LogLevel::Error && ++errors[text].times == 1)
            for (std::size_t n = finger_.Steps().size(), i = n - std::min<std::size_t>(n, 3); i < n;
                 ++i)
                errors[text].after += " > " + finger_.Steps()[i];
        if (line.text.starts_with("default send")) lateFrames = 60;  // once more
        last.push_back(text);
        if (last.size() > 40) last.pop_front();
    });
};

int Wander(const Options& options) {
    const std::string folder =
        std::filesystem::temp_directory_path() / fmt::format("plumora_tour_{}", options.seed);
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    engine::SetFolders({.player = folder});
    engine::Log::SetTerminalLevel(engine::LogLevel::Error);
    client::StartGame();
    client::BuildFirstScene();
    AccountPages::Install();
    server::LocalServer server({.texts = TextsFor(options.level, folder + "/server"),
                                .save = folder + "/account.json",
                                .log = [](auto&) {}});
    StartUp::UseServer("http://" + server.Address());
    engine::Application::SetInternetReachability(engine::Reachability::LocalNetwork);
    const GameMatches matches;
    StartUp start;
    start.Begin();

    Wanderer finger(static_cast<unsigned>(options.seed));
    Heard heard(finger);
    std::mt19937 chance(static_cast<unsigned>(options.seed));
    constexpr double Frame = 1 / 60.0, Trouble = 90, Hour = 3600;
    double nextTrouble = Trouble, nextReport = Hour / 4;
    for (double time = 0; time < options.wander * Hour && finger.Stuck().empty(); time += Frame) {
        finger.Move(Frame);
        // The server lives in the world's time: it needs some while the game waits for it.
        const bool isLate = heard.lateFrames > 0 && heard.lateFrames-- > 0;
        const bool isInMatch = BattleManager::GetInstance().isInBattle;
        std::this_thread::sleep_for(std::chrono::milliseconds(isLate || finger.IsWaiting() ? 16
                                                              : isInMatch                  ? 0
                                                                                           : 1));
        engine::Step(Frame);
        if (time > nextTrouble) {
            nextTrouble += Trouble;
            server::Behaviour trouble;
            switch (chance() % 6) {
                case 0:
                    trouble.delay =
                        200;  // later, and links count as dead before a login is through
                    break;
                case 1:
                    trouble.code = 102;
                    break;
                case 2:
                    trouble.repeat = 1;
                    break;
                case 3:
                    server.CutLinks();
                    break;
                default:
                    break;  // all is well for a while
            }
            server.Behave(trouble);
        }
        if (time > nextReport) {
            nextReport += Hour / 4;
            fmt::print("{:5.2f} h  {:6} taps on {:4} things  {:4} matches  {:5} MB\n", time / Hour,
                       finger.Taps(), finger.Known(), finger.Matches(), MemoryInMegabytes());
            std::fflush(stdout);
        }
    }
    for (const auto& [text, error] : heard.errors)
        fmt::print("{:5} × {}\n        after{}\n", error.times, text, error.after);
    if (finger.Stuck().empty()) return 0;
    engine::Screen::SaveFrame(options.words[0]);
    fmt::print("{}, after these taps:\n", finger.Stuck());
    for (const std::string& step : finger.Steps()) fmt::print("  {}\n", step);
    fmt::print("and these lines of the log:\n");
    for (const std::string& line : heard.last) fmt::print("  {}\n", line);
    return 1;
}

int Tour(const std::vector<std::string>& arguments) {
    Options options;
    const std::string mistake = dev::ReadOptions(arguments,
                                                 {{"--wander", &options.wander},
                                                  {"--seed", &options.seed},
                                                  {"--level", &options.level},
                                                  {"--size", &options.size}},
                                                 &options.words);
    engine::Engine engine;
    if (!mistake.empty() || options.words.size() != 1 || options.wander <= 0 ||
        !dev::SetScreen(options.size)) {
        fmt::print(stderr, "{}\n\n{}", mistake, Usage);
        return 2;
    }
    return Wander(options);
}
DEV_COMMAND("tour",
            "OUT.png --wander HOURS: taps about in the whole game and finds where it sticks", Tour);

}  // namespace
