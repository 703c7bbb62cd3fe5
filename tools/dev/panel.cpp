// Opens any panel directly and saves a screenshot of it. The panel works as in the game, with the
// account of a local server.
#include <fmt/format.h>

#include <algorithm>
#include <optional>

#include "command.h"
#include "config/config_mgr.h"
#include "drive/first_login.h"
#include "drive/offline_matches.h"
#include "drive/text_check.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/tasks/background.h"
#include "engine/tasks/log.h"
#include "lobby.h"
#include "match/battle_manager.h"
#include "options.h"
#include "panel_samples.h"
#include "picture_sheet.h"
#include "screen_size.h"
#include "ui/framework/character_stage.h"
#include "ui/framework/ui_mgr.h"

namespace {

const char* Usage = R"(./dev panel                      lists all panels
./dev panel NAME OUT.png         opens a panel and saves a screenshot
./dev panel --all OUT.png        saves screenshots of all panels as one image
  --size 540x1200                screen size; tall screens have a notch and a home indicator
  --seconds N                    time between opening and screenshot (1)
  --account FILE                 the player's saved account
Also prints the texts that don't fit or are too small.
)";

struct Options {
    std::string size = "540x960", account;
    double seconds = 1;
    bool all = false;
    std::vector<std::string> words;
};

// Opens and closes panels and pages.
class PanelOpener {
  public:
    explicit PanelOpener(dev::Lobby& lobby) : lobby_(lobby) {}

    bool Show(const PanelInfo& panel, double seconds) {
        const dev::PanelSample* const sample = dev::FindPanelSample(panel);
        if (sample && sample->isInMatch) StartMatch();
        sample ? sample->show() : Panels::Open(panel, {}, {});
        for (int i = 0; i < 600 && !Panels::IsOpen(panel); ++i) lobby_.RunFast(1 / 60.0);
        const bool opened = Panels::IsOpen(panel);
        lobby_.RunFast(seconds);
        if (!opened) fmt::print(stderr, "{} did not open\n", panel.name);
        return opened;
    }
    void Show(const dev::PageSample& page, double seconds) {
        page.show(lobby_);
        lobby_.RunFast(seconds);
    }
    void Close(const PanelInfo& panel) {
        // During a match, closes only this panel, because the match needs the other ones.
        match_ ? Panels::Close(panel) : UIMgr::CloseAll();
        UIMgr::SetBackground(false);
    }

  private:
    void StartMatch() {
        if (match_) return;
        CharacterStage::Current().EnterGame(true, false);
        constexpr int LevelWithoutGuide = 4;
        match_.emplace().Play(LevelWithoutGuide);
        for (int i = 0; i < 600 && !BattleManager::GetInstance().isInBattle; ++i)
            lobby_.RunFast(1 / 60.0);
        lobby_.RunFast(1);
        while (FirstLogin::Tap("UIStory(Clone)/mask")) lobby_.RunFast(0.5);
        lobby_.RunFast(3);  // waits until the banners after the login have disappeared
        MatchHud::Current().HideServeTips();
    }

    dev::Lobby& lobby_;
    std::optional<OfflineMatches> match_;
};

// Prints the texts that players can't read completely.
void CheckTexts() {
    for (const UnreadableText& text : FindUnreadableTexts()) fmt::print(stderr, "{}\n", text.what);
}

int ShowAll(PanelOpener& opener, const std::string& file, double seconds) {
    std::vector<const PanelInfo*> panels = UIMgr::Registered();
    std::stable_partition(panels.begin(), panels.end(), [](const PanelInfo* panel) {
        const dev::PanelSample* const sample = dev::FindPanelSample(*panel);
        return !sample || !sample->isInMatch;
    });
    constexpr int Columns = 10;
    dev::PictureSheet sheet(Columns);
    bool haveAllOpened = true;
    int shown = 0;
    const auto addScreenshot = [&](std::string_view name) {
        sheet.AddScreen();
        fmt::print("{:3} {}\n", ++shown, name);
        CheckTexts();
    };
    for (const dev::PageSample& page : dev::AllPageSamples()) {
        opener.Show(page, seconds);
        addScreenshot(page.name);
        page.close();
    }
    for (const PanelInfo* panel : panels) {
        haveAllOpened &= opener.Show(*panel, seconds);
        addScreenshot(panel->name);
        opener.Close(*panel);
    }
    return sheet.Save(file) && haveAllOpened ? 0 : 1;
}

int ShowOne(PanelOpener& opener, const std::string& name, const std::string& file, double seconds) {
    const auto save = [&] {
        CheckTexts();
        return engine::Screen::SaveFrame(file) ? 0 : 1;
    };
    for (const PanelInfo* panel : UIMgr::Registered())
        if (panel->name == name) return opener.Show(*panel, seconds) ? save() : 1;
    for (const dev::PageSample& page : dev::AllPageSamples()) {
        if (page.name != name) continue;
        opener.Show(page, seconds);
        return save();
    }
    fmt::print(stderr, "there is no panel {}; ./dev panel lists them\n", name);
    return 1;
}

int ShowPanels(const std::vector<std::string>& arguments) {
    Options options;
    const std::string error = dev::ReadOptions(arguments,
                                               {{"--size", &options.size},
                                                {"--seconds", &options.seconds},
                                                {"--account", &options.account},
                                                {"--all", &options.all}},
                                               &options.words);
    engine::Engine engine;
    if (arguments.empty()) {
        for (const PanelInfo* panel : UIMgr::Registered())
            fmt::print("{:28} {:10}  {}\n", panel->name, panel->uid, panel->path);
        for (const dev::PageSample& page : dev::AllPageSamples()) fmt::print("{}\n", page.name);
        return 0;
    }
    if (!error.empty() || options.words.size() != (options.all ? 1u : 2u) ||
        !dev::SetScreen(options.size))
        return dev::PrintUsage(error, Usage);
    engine::Log::SetTerminalLevel(engine::LogLevel::Warning);
    engine::FinishWorkEveryFrame(true);
    dev::Lobby lobby({.account = options.account});
    if (!lobby.WaitForLogin()) return 1;
    PanelOpener opener(lobby);
    return options.all ? ShowAll(opener, options.words[0], options.seconds)
                       : ShowOne(opener, options.words[0], options.words[1], options.seconds);
}
DEV_COMMAND("panel", "[NAME OUT.png]: lists all panels, or saves a screenshot of one", ShowPanels);

}  // namespace
