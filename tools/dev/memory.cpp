/*
 * Opens the pages of the lobby one by one and measures the memory in use and the processor time
 * for each page. MeasureMemory logs in a sample player and prints the home page as a baseline.
 * Then PageTour makes two rounds through the registered panels, and each round ends with a pause
 * before its line is printed. If the second round needs clearly more memory than the first,
 * something is probably not released. PageTour only refers to the lobby, so the lobby must outlive
 * it.
 */
#include <fmt/format.h>

#include <ctime>

#include "command.h"
#include "data/player_datas.h"
#include "data/rewards/activity_data.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/tasks/background.h"
#include "engine/tasks/log.h"
#include "lobby.h"
#include "options.h"
#include "panel_samples.h"
#include "resources.h"
#include "screen_size.h"
#include "ui/framework/ui_mgr.h"
#include "ui/match/game_matches.h"

namespace {

const char* MemoryUsage =
    R"(./dev memory [OPTIONS]: opens and closes nearly all pages of the lobby, twice. After each time,
prints how much memory the game needs, and the processor time for opening a page. Not included
are the window, sound and matches.
  --size 540x1200   screen size
)";

// Opens the pages one after another, and draws each frame.
class PageTour {
  public:
    explicit PageTour(const dev::Lobby& lobby) : lobby_(lobby) {}

    // Advances the game in steps of 1/60 s without waiting for real time, so 30 seconds of game
    // time are about 1800 drawn frames.
    void Run(double seconds) const {
        constexpr double Frame = 1 / 60.0;
        for (double time = 0; time < seconds; time += Frame) {
            lobby_.RunFast(Frame);
            engine::Screen::Draw();
        }
    }
    // Closes the other panels first, and then opens the main page if it is missing. The short run
    // lets these changes take effect before the next measurement starts.
    void GoHome() const {
        for (const PanelInfo* panel : UIMgr::Registered())
            if (!IsHome(*panel)) Panels::Close(*panel);
        if (!Panels::IsOpen(UIMain::Info())) Panels::Open(UIMain::Info(), {}, {});
        Run(0.2);
    }
    // Starts its counters at zero, so Print() describes only the latest round.
    void VisitAll() {
        pages_ = 0;
        total_ = longest_ = 0;
        for (const PanelInfo* panel : UIMgr::Registered()) {
            const dev::PanelSample* const sample = dev::FindPanelSample(*panel);
            // Skips the home page itself and the panels whose sample needs something other than
            // the home page behind it.
            if (IsHome(*panel) || (sample && sample->behind != dev::Behind::Home)) continue;
            const std::clock_t start = std::clock();
            sample ? sample->show() : Panels::Open(*panel, {}, {});
            // Gives up after 100 steps, about 1.7 s of game time, so that a panel that does not
            // open cannot block the tour. It is still counted as a page.
            for (int i = 0; i < 100 && !Panels::IsOpen(*panel); ++i) lobby_.RunFast(1 / 60.0);
            Run(0.1);
            // Contains the wait for the panel and its first 0.1 s with drawing. The 0.4 s below
            // and the way home are not measured.
            const double time = 1000.0 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
            ++pages_;
            total_ += time;
            longest_ = std::max(longest_, time);
            Run(0.4);
            GoHome();
        }
    }
    void Print(const char* when) const {
        const dev::Memory memory = dev::CurrentMemory();
        fmt::print("{:12} {:4} MB ({} of files)  {:5} objects", when, memory.all, memory.files,
                   dev::CountObjects());
        // Before the first round there are no pages, so this avoids a division by zero and the
        // baseline shows only memory and objects.
        if (pages_ > 0)
            fmt::print("  {:.0f} ms to open a page, longest {:.0f}", total_ / pages_, longest_);
        fmt::print("\n");
        std::fflush(stdout);
    }

  private:
    static bool IsHome(const PanelInfo& panel) {
        return panel.uid == UIMain::Uid || panel.uid == UIBottomMenu::Uid;
    }

    const dev::Lobby& lobby_;
    int pages_ = 0;
    double total_ = 0, longest_ = 0;  // milliseconds of processor time
};

int MeasureMemory(const std::vector<std::string>& arguments) {
    std::string size = "540x960";
    const std::string error = dev::ReadOptions(arguments, {{"--size", &size}});
    const engine::Engine engine;
    if (!error.empty() || !dev::SetScreen(size)) return dev::PrintUsage(error, MemoryUsage);
    engine::Log::SetTerminalLevel(engine::LogLevel::Error);
    engine::FinishWorkEveryFrame(true);
    dev::Lobby lobby({.account = dev::SaveSamplePlayer("player"), .isRepeatable = true});
    if (!lobby.WaitForLogin()) return 1;
    Datas().activityData->toOpenSign = false;  // otherwise, this page would cover the home page
    const GameMatches matches;
    PageTour tour(lobby);
    tour.GoHome();
    tour.Print("home page");
    for (const char* when : {"first visits", "later visits"}) {
        tour.VisitAll();
        constexpr double Pause = 30;  // seconds in which unused memory is released
        tour.Run(Pause);
        tour.Print(when);
    }
    return 0;
}
DEV_COMMAND("memory", "[OPTIONS]: opens nearly all pages and prints how much memory the game needs",
            MeasureMemory);

}  // namespace
