// Opens any panel directly and saves a screenshot of it. The panel works as in the game, with the
// account of a local server.
#include <fmt/format.h>
#include <unistd.h>

#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <optional>

#include "command.h"
#include "config/tables/random_text.h"
#include "data/player_datas.h"
#include "data/rewards/activity_data.h"
#include "drive/first_login.h"
#include "drive/offline_matches.h"
#include "drive/text_check.h"
#include "engine/draw/picture.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/files/files.h"
#include "engine/tasks/background.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"
#include "engine/tasks/random.h"
#include "lobby.h"
#include "match/battle_manager.h"
#include "options.h"
#include "panel_pictures.h"
#include "panel_samples.h"
#include "panel_taps.h"
#include "picture_sheet.h"
#include "processes.h"
#include "screen_size.h"
#include "ui/framework/character_stage.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"

namespace {

const char* PanelUsage = R"(./dev panel                      lists all panels
./dev panel NAME OUT.png         opens a panel and saves a screenshot
./dev panel --all OUT.png        saves screenshots of all panels as one image
./dev panel --check              compares all panels with their pictures in tests/tools/panels/
./dev panel --accept             replaces the pictures of the panels that have changed
  --size 540x1200                screen size; tall screens have a notch and a home indicator
  --seconds N                    time between opening and screenshot (mostly 3)
  --account FILE                 the player's saved account; without it, a screenshot is always
                                 the same, because the date and the random numbers are fixed
Also prints the texts that don't fit or are too small.
)";

// A step that begins with one of these saves a picture: after some seconds, or almost at once. The
// name of the picture follows.
const std::string ToPicture = "-> ", ToPictureAtOnce = "=> ";

struct PanelOptions {
    std::string size = "540x960", account;
    double seconds = -1;  // negative: as long as the panel's sample says
    bool all = false, check = false, accept = false;
    std::vector<std::string> words;
};

// A panel of the game or another page, and what the player does there.
struct Target {
    std::string name;
    const PanelInfo* panel = nullptr;
    const dev::PageSample* page = nullptr;
    std::vector<std::string> steps = {ToPicture + name};
    std::string player = "player";  // as in dev::Walk
};

// Returns the name of the picture that this step saves, or an empty string.
std::string PictureOf(const std::string& step) {
    const bool isPicture = step.starts_with(ToPicture) || step.starts_with(ToPictureAtOnce);
    return isPicture ? step.substr(ToPicture.size()) : "";
}

std::vector<std::string> PicturesOf(const Target& target) {
    std::vector<std::string> names;
    for (const std::string& step : target.steps)
        if (const std::string name = PictureOf(step); !name.empty()) names.push_back(name);
    return names;
}

std::vector<Target> AllTargets() {
    std::vector<Target> targets;
    for (const dev::PageSample& page : dev::AllPageSamples())
        targets.push_back({page.name, nullptr, &page});
    for (const PanelInfo* panel : UIMgr::Registered())
        targets.push_back({panel->name, panel, nullptr});
    const std::vector<Target> starts = targets;
    for (const dev::Walk& walk : dev::LoadWalks()) {
        const auto start = std::ranges::find(starts, walk.start, &Target::name);
        if (start == starts.end())
            throw std::runtime_error("samples/taps.txt: there is no panel " + walk.start);
        Target target = *start;
        target.steps = walk.steps;
        target.player = walk.player;
        // A picture with the name of a panel shows how players open this panel.
        for (const std::string& name : PicturesOf(target))
            std::erase_if(targets, [&](const Target& other) {
                return other.name == name && other.steps.size() == 1;
            });
        targets.push_back(target);
    }
    return targets;
}

void StartMatch(const dev::Lobby& lobby, OfflineMatches& match) {
    CharacterStage::Current().EnterGame(true, false);
    constexpr int LevelWithoutGuide = 4;
    match.Play(LevelWithoutGuide);
    for (int i = 0; i < 600 && !BattleManager::GetInstance().isInBattle; ++i)
        lobby.RunFast(1 / 60.0);
    lobby.RunFast(1);
    while (FirstLogin::Tap("UIStory(Clone)/mask")) lobby.RunFast(0.5);
    lobby.RunFast(3);  // waits until the banners after the login have disappeared
    MatchHud::Current().HideServeTips();
}

bool OpenPanel(const dev::Lobby& lobby, const PanelInfo& panel) {
    const dev::PanelSample* const sample = dev::FindPanelSample(panel);
    sample ? sample->show() : Panels::Open(panel, {}, {});
    for (int i = 0; i < 600 && !Panels::IsOpen(panel); ++i) lobby.RunFast(1 / 60.0);
    if (Panels::IsOpen(panel)) return true;
    fmt::print(stderr, "{} did not open\n", panel.name);
    return false;
}

// Returns false if this picture is named after a panel that is not open.
bool ShowsItsPanel(const std::string& picture) {
    const std::vector<const PanelInfo*> panels = UIMgr::Registered();
    const auto panel = std::ranges::find(panels, picture, &PanelInfo::name);
    if (panel == panels.end() || Panels::IsOpen(**panel)) return true;
    fmt::print(stderr, "{} closes before the picture is taken\n", picture);
    return false;
}

// Returns the name of the page or match that is open, or an empty string.
std::string CurrentPage() {
    if (UIGameTips::IsOpen()) return UIGameTips::Info().name;
    for (const PanelInfo* panel : UIMgr::Registered())
        if (panel->uid == UIMgr::CurrentPage()) return panel->name;
    return "";
}

bool IsValidSize(const std::string& size) {
    const engine::Engine engine;
    return dev::SetScreen(size);
}

// Sets everything on which a screenshot could depend, except the player's account.
void MakeRepeatable() {
    setenv("TZ", "CST-8", true);  // China's time
    tzset();
    constexpr std::int64_t Date = 1'798'596'000;  // 30 December 2026, 10:00
    engine::Clock::SetUtcMilliseconds(Date * 1000);
}

// Starts the game, opens the panel, performs the steps and passes the screens to `save`, with their
// names. Returns whether all succeeded.
bool Draw(const Target& target, const PanelOptions& options,
          const std::function<bool(const std::string&, const engine::Texture&)>& save) {
    const engine::Engine engine;
    dev::SetScreen(options.size);
    // The game logs many warnings, which would hide the names of the panels that have changed.
    const bool isStored = options.check || options.accept;
    engine::Log::SetTerminalLevel(isStored ? engine::LogLevel::Error : engine::LogLevel::Warning);
    engine::FinishWorkEveryFrame(true);
    engine::Random::Seed(1);
    const dev::PanelSample* const sample =
        target.panel ? dev::FindPanelSample(*target.panel) : nullptr;
    const dev::Behind behind = sample ? sample->behind : dev::Behind::Home;
    std::string account = options.account;
    if (account.empty()) {
        MakeRepeatable();
        if (behind != dev::Behind::NewPlayersHome && target.player != dev::Newcomer)
            account = dev::SaveSamplePlayer(target.player);
    }
    dev::Lobby lobby({.account = account, .isRepeatable = true});
    if (!lobby.WaitForLogin()) return false;
    Datas().activityData->toOpenSign = false;  // otherwise, this page would cover the home page
    // Leaves a single loading tip. The game shows a random one, so each new tip would change the
    // pictures.
    const char* const tips = "Id,Text\n1,跳杀只费一半体力，累坏了也照样打得准。";
    if (dev::PrintError(RandomTextManager::Load(tips)) != 0) return false;
    const bool isInMatch = behind == dev::Behind::Match;
    const std::unique_ptr<GameMatches> matches =
        isInMatch ? std::make_unique<OfflineMatches>() : std::make_unique<GameMatches>();
    double seconds = 3;
    if (target.page) {
        target.page->show(lobby);
    } else {
        if (isInMatch) StartMatch(lobby, static_cast<OfflineMatches&>(*matches));
        if (behind == dev::Behind::Home && !OpenPanel(lobby, UIMain::Info())) return false;
        if (!OpenPanel(lobby, *target.panel)) return false;
        if (sample) seconds = sample->seconds;
    }
    for (const std::string& step : target.steps) {
        const std::string picture = PictureOf(step);
        if (picture.empty() && !dev::Perform(lobby, step)) return false;
        if (picture.empty()) continue;
        constexpr double AtOnce = 0.5;
        lobby.RunFast(step.starts_with(ToPictureAtOnce) ? AtOnce
                      : options.seconds < 0             ? seconds
                                                        : options.seconds);
        if (!ShowsItsPanel(picture)) return false;
        for (const UnreadableText& text : FindUnreadableTexts())
            fmt::print(stderr, "{}\n", text.what);
        if (!save(picture, engine::Screen::Draw())) return false;
    }
    return true;
}

// Draws all panels at once, each in its own process, so that none depends on those before it.
// Returns their screenshots at half their size.
std::vector<dev::PanelPicture> DrawAll(const PanelOptions& options) {
    std::vector<Target> targets = AllTargets();
    // The longest walks start first, so that no core has to wait for one of them at the end.
    std::ranges::stable_sort(targets, std::greater(),
                             [](const Target& target) { return target.steps.size(); });
    const std::filesystem::path folder = std::getenv("XDG_DATA_HOME");  // a temporary one
    std::filesystem::create_directories(folder);
    const auto fileOf = [&](const std::string& name) {
        return (folder / (name + ".png")).string();
    };
    const auto pageFileOf = [&](const std::string& name) {
        return (folder / (name + ".txt")).string();
    };
    const int count = static_cast<int>(targets.size());
    const std::vector<int> results = dev::RunInProcesses(count, [&](int i) {
        setenv("XDG_DATA_HOME", (folder / std::to_string(i)).c_str(), true);
        return !Draw(targets[i], options, [&](const std::string& name, const auto& screen) {
            return engine::WriteFile(pageFileOf(name), CurrentPage()).empty() &&
                   engine::SavePicture(screen.Half(), fileOf(name));
        });
    });
    const engine::Engine engine;
    std::vector<dev::PanelPicture> pictures;
    for (int i = 0; i < count; ++i) {
        engine::AssetRef<engine::Texture> previous;
        for (const std::string& name : PicturesOf(targets[i])) {
            // A crash can also follow the last picture.
            const bool hasFailed = results[i] != 0 && name == PicturesOf(targets[i]).back();
            const bool isDrawn = !hasFailed && std::filesystem::exists(fileOf(name));
            const auto image = isDrawn ? engine::LoadPicture(fileOf(name)) : nullptr;
            pictures.push_back({name, image, std::exchange(previous, image),
                                engine::ReadFile(pageFileOf(name)).value});
            if (!isDrawn)
                fmt::print(stderr, "{0} {1}. Try ./dev panel {0} out.png\n", name,
                           results[i] == 255 ? "crashed or took too long" : "could not be drawn");
        }
    }
    return pictures;
}

bool SaveSheet(const std::vector<dev::PanelPicture>& pictures, const std::string& file) {
    constexpr int Columns = 10;
    dev::PictureSheet sheet(Columns);
    int shown = 0;
    bool haveAllOpened = true;
    for (const dev::PanelPicture& picture : pictures) {
        haveAllOpened &= picture.image != nullptr;
        if (!picture.image) continue;
        sheet.Add(*picture.image);
        fmt::print("{:3} {}\n", ++shown, picture.name);
    }
    return sheet.Save(file) && haveAllOpened;
}

int ShowOne(const PanelOptions& options) {
    const std::string& wanted = options.words[0];
    for (Target& target : AllTargets()) {
        const auto last = std::ranges::find(target.steps, wanted, PictureOf);
        if (last == target.steps.end()) continue;
        target.steps.erase(last + 1, target.steps.end());
        return !Draw(target, options, [&](const std::string& name, const engine::Texture& screen) {
            return name != wanted || engine::SavePicture(screen, options.words[1]);
        });
    }
    fmt::print(stderr, "there is no panel {}; ./dev panel lists them\n", wanted);
    return 1;
}

int ShowPanels(const std::vector<std::string>& arguments) {
    PanelOptions options;
    const std::string error = dev::ReadOptions(arguments,
                                               {{"--size", &options.size},
                                                {"--seconds", &options.seconds},
                                                {"--account", &options.account},
                                                {"--all", &options.all},
                                                {"--check", &options.check},
                                                {"--accept", &options.accept}},
                                               &options.words);
    if (arguments.empty()) {
        for (const PanelInfo* panel : UIMgr::Registered())
            fmt::print("{:28} {:10}  {}\n", panel->name, panel->uid, panel->path);
        for (const Target& target : AllTargets())
            for (const std::string& name : PicturesOf(target))
                if (!target.panel || name != target.panel->name) fmt::print("{}\n", name);
        return 0;
    }
    const bool isStored = options.check || options.accept;
    const bool isComplete = isStored ? arguments.size() == 1  // these pictures have a fixed size
                                     : options.words.size() == (options.all ? 1u : 2u);
    if (!error.empty() || !isComplete || !IsValidSize(options.size))
        return dev::PrintUsage(error, PanelUsage);
    if (!isStored && !options.all) return ShowOne(options);
    const std::vector<dev::PanelPicture> pictures = DrawAll(options);
    const engine::Engine engine;
    return !(options.check    ? dev::CheckPanelPictures(pictures)
             : options.accept ? dev::AcceptPanelPictures(pictures)
                              : SaveSheet(pictures, options.words[0]));
}
DEV_COMMAND("panel", "[NAME OUT.png]: lists all panels, or saves a screenshot of one", ShowPanels);

}  // namespace
