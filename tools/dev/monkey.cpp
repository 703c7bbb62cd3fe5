/*
 * Plays the game with random taps in simulated time and reports how it went. In each step,
 * RunMonkeyTest lets the tester tap, checks whether it is stuck, advances the game by 1/60 s and
 * then updates the measurements. Faults of the server are mixed in every 90 seconds, and a report
 * is printed about every quarter of an hour. LoggedErrors listens to the log during the whole run,
 * and its errors are printed at the end. The random generators start from the same seed option, so
 * that a run can be repeated.
 */
#include <fmt/format.h>

#include <ctime>
#include <map>
#include <optional>
#include <set>

#include "command.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "drive/local_game.h"
#include "drive/monkey_tester.h"
#include "drive/motion_monitor.h"
#include "drive/panel_fuzzer.h"
#include "engine/draw/screen.h"
#include "engine/tasks/log.h"
#include "engine/tasks/random.h"
#include "log_tail.h"
#include "login/login_helper.h"
#include "options.h"
#include "resources.h"
#include "screen_size.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/lobby.h"

namespace {

const char* MonkeyUsage =
    R"(./dev monkey OUT.png [OPTIONS]: plays the whole game with random taps, to find out where it gets
stuck. Now and then the connection is cut, and requests fail or are delayed. Prints statistics
and the errors of the log. If the game gets stuck, saves a screenshot and fails. Also fails if
something leaps during a rally, such as the view, a player or the shuttle (not with --fuzz).
  --hours N         hours of game time (1)
  --seed N          random seed; each one plays differently (1)
  --level N         the level at which new players start, with some items and coins (1)
  --size 540x1200   screen size
  --draw            draws each frame, as a window does, and also prints how long this takes
  --fuzz            the server puts random values into all messages, and random panels open and
                    close. If the game gets stuck, the player logs in again. A build with
                    sanitizers is slower, but finds more: tools/setup/build.sh test package,
                    then build/test/bin/plumora_dev monkey
)";

struct MonkeyOptions {
    std::string picture;
    double hours = 1;
    int seed = 1;
    int level = 1;
    bool draw = false;
    bool fuzz = false;
};

// Measures memory, and the time for drawing frames.
class Performance {
  public:
    // Keeps the whole sample with the highest total, so that both printed numbers belong to the
    // same moment.
    void Update() {
        const dev::Memory now = dev::CurrentMemory();
        if (now.all > peak_.all) peak_ = now;
    }
    void Draw() {
        const std::clock_t start = std::clock();
        engine::Screen::Draw();
        const double time = 1000.0 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
        ++frames_;
        total_ += time;
        longest_ = std::max(longest_, time);
    }
    // Describes the time since the last call.
    std::string Take() {
        // The peak and the drawing times cover only the time since the last report, because the
        // object is reset below. Without --draw no frames are counted, so the part about drawing
        // is left out and nothing is divided by zero.
        std::string text = fmt::format("{:4} MB ({} of files)", peak_.all, peak_.files);
        if (frames_ > 0)
            text += fmt::format("  {:.1f} ms to draw, longest {:.0f}", total_ / frames_, longest_);
        *this = {};
        return text;
    }

  private:
    dev::Memory peak_;
    int frames_ = 0;
    // In milliseconds of processor time, which hardly depends on what else the machine is doing.
    double total_ = 0, longest_ = 0;
};

// Collects the errors in the log. Counts each error, and stores the taps before it first occurred.
class LoggedErrors {
  public:
    // Keeps a reference, so the tester must be created before this object and outlive it.
    explicit LoggedErrors(const MonkeyTester& tester) : tester_(tester) {}

    struct Error {
        int times = 0;
        std::string lastTaps;
    };
    // The key is the tag and the text of the line, so errors whose texts differ only in a number
    // are counted separately.
    std::map<std::string, Error> errors;

  private:
    const MonkeyTester& tester_;
    // Declared after the map, so that it is destroyed first and no line arrives when the map is
    // gone. The callback holds the address of this object, which therefore must stay where it is.
    engine::Subscription subscription_ = engine::Log::Listen([this](const engine::LogLine& line) {
        const std::string text = fmt::format("[{}] {}", line.tag, line.text);
        // The level is checked first, so other lines create no entry in the map. Only the first
        // occurrence stores taps, at most the last three: with 10 taps these are numbers 7 to 9
        // counted from 0, with 2 taps both. Without the minimum, the unsigned subtraction would
        // wrap around.
        if (line.level == engine::LogLevel::Error && ++errors[text].times == 1)
            for (std::size_t n = tester_.LastTaps().size(), i = n - std::min<std::size_t>(n, 3);
                 i < n; ++i)
                errors[text].lastTaps += " > " + tester_.LastTaps()[i];
    });
};

// Stores which panels were opened.
class Statistics {
  public:
    // Looks at the open panels once per step, so a panel that opens and closes within a single
    // step is not noticed.
    void Update() {
        for (const engine::Ref<UIView>& view : UIMgr::Opens())
            if (view) opened_.insert(view->m_Uid);
    }
    std::string NeverOpened() const {
        std::string names;
        for (const PanelInfo* panel : UIMgr::Registered())
            if (!opened_.contains(panel->uid)) names += " " + panel->name;
        return names;
    }

  private:
    std::set<int> opened_;  // uids of all panels that were opened
};

// Cuts the connection, or lets the following requests fail or be delayed. Often does nothing.
void SimulateRandomFault(server::LocalServer& server, std::mt19937& random, bool fuzz) {
    server::SimulatedFaults faults;
    // Of the six equally likely cases, 4 and 5 do nothing, so about a third of the calls cause no
    // fault of this kind.
    switch (random() % 6) {
        case 0:
            // In milliseconds. With a longer delay, a login would count as a lost connection.
            faults.delay = 200;
            break;
        case 1:
            faults.code = 102;
            break;
        case 2:
            faults.repeat = 1;
            break;
        case 3:
            // Takes effect at once, while the other cases only fill in settings that are passed to
            // the server at the end.
            server.DropWebSockets();
            break;
        default:
            break;
    }
    // Adding 1 keeps the value between 1 and 1,000,000, so it is never the 0 that would be the
    // same as no random values.
    if (fuzz) faults.fuzz = 1 + static_cast<int>(random() % 1'000'000);
    server.SimulateFaults(faults);
}

int RunMonkeyTest(const MonkeyOptions& options) {
    engine::Log::SetTerminalLevel(engine::LogLevel::Error);
    // Comes before the game is created, so that random numbers drawn during its start also depend
    // on the seed.
    engine::Random::Seed(options.seed);
    LocalGame game({.level = options.level, .seed = options.seed});

    const auto seed = static_cast<unsigned>(options.seed);
    MonkeyTester tester(seed);
    const LoggedErrors logged(tester);
    const dev::LogTail log;
    // With random values from the server, shots can fly anywhere, so leaps are no faults.
    std::optional<MotionMonitor> motion;
    if (!options.fuzz) motion.emplace();
    Statistics statistics;
    Performance performance;
    // Used only for the faults. The tester and the fuzzer get the seed separately, so choosing a
    // fault does not shift their random numbers.
    std::mt19937 random(seed);
    PanelFuzzer panels(seed);
    constexpr double Frame = 1 / 60.0, FaultInterval = 90, Hour = 3600;
    // The first fault is due after 90 s and the first report after 900 s of game time.
    double nextFault = FaultInterval, nextReport = Hour / 4;
    for (double time = 0; time < options.hours * Hour; time += Frame) {
        tester.Update(Frame);
        if (!tester.StuckReason().empty()) {
            // Without --fuzz, the reason must stay set when the loop ends, because the code after
            // the loop uses it to choose the screenshot and the exit code. With --fuzz, logging
            // out gives the tester a way to go on, and clearing the reason lets it detect the next
            // time.
            if (!options.fuzz) break;
            LoginHelper::LogoutGameServer();
            tester.ClearStuck();
        }
        // Opens random panels only after the login, because they could prevent the login.
        if (options.fuzz && Datas().userData->hasEnterView) panels.Update(Frame);
        game.Step(Frame);
        if (options.draw) performance.Draw();
        performance.Update();
        statistics.Update();
        if (time > nextFault) {
            nextFault += FaultInterval;
            SimulateRandomFault(game.server, random, options.fuzz);
        }
        // Prints the report on the main page if possible. There the number of objects is always
        // about the same, so that leaks can be seen.
        if (time > nextReport && (UIMgr::IsTopView(UIMain::Uid) || time > nextReport + Hour / 8)) {
            nextReport += Hour / 4;
            fmt::print("{:5.2f} h  {:6} taps on {:4} nodes  {:4} matches  {:5} objects  {}\n",
                       time / Hour, tester.Taps(), tester.TappedNodes(), tester.Matches(),
                       dev::CountObjects(), performance.Take());
            std::fflush(stdout);
        }
    }
    for (const auto& [text, error] : logged.errors)
        fmt::print("{:5} × {}\n        first after these taps:{}\n", error.times, text,
                   error.lastTaps);
    fmt::print("panels that were never opened:{}\n", statistics.NeverOpened());
    // With --fuzz there is no monitor, so the list is empty and leaps cannot make the run fail.
    const auto leaps = motion ? motion->Faults() : std::vector<MotionMonitor::Fault>();
    for (const MotionMonitor::Fault& leap : leaps) fmt::print("{}\n", leap.text);
    // If the game is not stuck, only leaps decide about the exit code. Logged errors are printed
    // but do not make the run fail. A screenshot is saved only below, when the game is stuck.
    if (tester.StuckReason().empty()) return leaps.empty() ? 0 : 1;
    engine::Screen::SaveFrame(options.picture);
    fmt::print("{}, ", tester.StuckReason());
    log.PrintAfter(tester.LastTaps());
    return 1;
}

int Monkey(const std::vector<std::string>& arguments) {
    MonkeyOptions options;
    std::string size = "540x960";
    std::vector<std::string> words;
    const std::string error = dev::ReadOptions(arguments,
                                               {{"--hours", &options.hours},
                                                {"--seed", &options.seed},
                                                {"--level", &options.level},
                                                {"--draw", &options.draw},
                                                {"--fuzz", &options.fuzz},
                                                {"--size", &size}},
                                               &words);
    const engine::Engine engine;
    // SetScreen comes last, so the screen is changed only if the other arguments are valid. Parts
    // of an hour are allowed: 0.5 plays 1800 s.
    if (!error.empty() || words.size() != 1 || options.hours <= 0 || !dev::SetScreen(size))
        return dev::PrintUsage(error, MonkeyUsage);
    options.picture = words[0];
    return RunMonkeyTest(options);
}
DEV_COMMAND("monkey",
            "OUT.png [OPTIONS]: plays the game with random taps, to find out where it gets stuck",
            Monkey);

}  // namespace
