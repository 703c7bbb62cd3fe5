#include "monkey.h"

#include <fmt/format.h>

#include <fstream>
#include <map>
#include <set>

#include "data/player_datas.h"
#include "data/user_datas.h"
#include "drive/local_game.h"
#include "drive/monkey_tester.h"
#include "drive/panel_fuzzer.h"
#include "engine/draw/screen.h"
#include "engine/scene/scene_work.h"
#include "engine/tasks/log.h"
#include "last_lines.h"
#include "login/login_helper.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/lobby.h"

namespace {

long MemoryInMegabytes() {
    std::ifstream file("/proc/self/statm");
    long all = 0, resident = 0;
    file >> all >> resident;
    return resident * 4096 / 1'000'000;
}

// Collects the errors in the log: how often each occurred, and the last taps before its first time.
class Heard {
  public:
    explicit Heard(const MonkeyTester& finger) : finger_(finger) {}

    struct Error {
        int times = 0;
        std::string after;
    };
    std::map<std::string, Error> errors;

  private:
    const MonkeyTester& finger_;
    engine::Subscription heard_ = engine::Log::Listen([this](const engine::LogLine& line) {
        const std::string text = fmt::format("[{}] {}", line.tag, line.text);
        if (line.level == engine::LogLevel::Error && ++errors[text].times == 1)
            for (std::size_t n = finger_.Steps().size(), i = n - std::min<std::size_t>(n, 3); i < n;
                 ++i)
                errors[text].after += " > " + finger_.Steps()[i];
    });
};

// Counts objects, to find leaks, and notes which panels were opened.
class Traces {
  public:
    void Look() {
        for (const engine::Ref<UIView>& view : UIMgr::Opens())
            if (view) seen_.insert(view->m_Uid);
    }
    std::string Unseen() const {
        std::string names;
        for (const PanelInfo* panel : UIMgr::Registered())
            if (!seen_.contains(panel->uid)) names += " " + panel->name;
        return names;
    }

    static int Objects() {
        int count = 0;
        const auto visit = [&](const engine::Scene& scene) {
            for (const auto& root : scene.Roots())
                root->Visit([&](engine::SceneObject&) { return ++count > 0; });
        };
        for (const auto& scene : engine::SceneWork::Get().scenes) visit(*scene);
        visit(engine::SceneWork::Get().persistent);
        return count;
    }

  private:
    std::set<int> seen_;  // uids of panels
};

}  // namespace

int dev::RunMonkeyTest(const MonkeyOptions& options) {
    engine::Log::SetTerminalLevel(engine::LogLevel::Error);
    LocalGame game({.level = options.level});

    const auto seed = static_cast<unsigned>(options.seed);
    MonkeyTester finger(seed);
    const Heard heard(finger);
    const LastLines log;
    Traces traces;
    std::mt19937 chance(seed);
    PanelFuzzer rush(seed);
    constexpr double Frame = 1 / 60.0, Trouble = 90, Hour = 3600;
    double nextTrouble = Trouble, nextReport = Hour / 4;
    for (double time = 0; time < options.hours * Hour; time += Frame) {
        finger.Move(Frame);
        if (!finger.Stuck().empty()) {
            if (!options.lies) break;
            LoginHelper::LogoutGameServer();
            finger.GoOn();
        }
        // Random panels open only after the login, because they could prevent it.
        if (options.lies && Datas().userData->hasEnterView) rush.Move(Frame);
        game.Step(Frame);
        traces.Look();
        if (time > nextTrouble) {
            nextTrouble += Trouble;
            server::Behaviour trouble;
            switch (chance() % 6) {
                case 0:
                    // During a login, a longer delay would count as a lost connection.
                    trouble.delay = 200;
                    break;
                case 1:
                    trouble.code = 102;
                    break;
                case 2:
                    trouble.repeat = 1;
                    break;
                case 3:
                    game.server.CutLinks();
                    break;
                default:
                    break;  // no trouble for a while
            }
            if (options.lies) trouble.lies = 1 + static_cast<int>(chance() % 1'000'000);
            game.server.Behave(trouble);
        }
        // Reports are made on the main page if possible, so that the numbers can be compared.
        if (time > nextReport && (UIMgr::IsTopView(UIMain::Uid) || time > nextReport + Hour / 8)) {
            nextReport += Hour / 4;
            fmt::print("{:5.2f} h  {:6} taps on {:4} things  {:4} matches  {:5} MB  {:5} objects\n",
                       time / Hour, finger.Taps(), finger.Known(), finger.Matches(),
                       MemoryInMegabytes(), Traces::Objects());
            std::fflush(stdout);
        }
    }
    for (const auto& [text, error] : heard.errors)
        fmt::print("{:5} × {}\n        after{}\n", error.times, text, error.after);
    fmt::print("never opened:{}\n", traces.Unseen());
    if (finger.Stuck().empty()) return 0;
    engine::Screen::SaveFrame(options.picture);
    fmt::print("{}, ", finger.Stuck());
    log.PrintAfter(finger.Steps());
    return 1;
}
