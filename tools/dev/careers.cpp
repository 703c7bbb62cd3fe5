// Plays the whole game, from the first level to the last, as players with different habits. This
// finds faults that appear only if players do ordinary things in an unusual order.
#include <fmt/format.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <map>
#include <memory>
#include <random>
#include <set>

#include "command.h"
#include "config/tables/chapter_conf.h"
#include "config/tables/equip_1.h"
#include "config/tables/level_conf.h"
#include "config/tables/plot_trigger.h"
#include "core/events/dispatch.h"
#include "core/events/guide_events.h"
#include "core/events/lobby_events.h"
#include "data/ask_in_turn.h"
#include "data/growth/coachs_data.h"
#include "data/growth/equips_data.h"
#include "data/growth/exercise_data.h"
#include "data/guide/plot_data.h"
#include "data/match/battle_lv_data.h"
#include "data/match/stored_request.h"
#include "data/player_datas.h"
#include "data/rewards/chest_data.h"
#include "data/user_datas.h"
#include "drive/local_game.h"
#include "drive/motion_monitor.h"
#include "drive/screen_monitor.h"
#include "drive/ui_navigator.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"
#include "engine/tasks/random.h"
#include "engine/ui/text.h"
#include "gameserver/battle.pb.h"
#include "local_server/content.h"
#include "local_server/player_account.h"
#include "log_tail.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"
#include "options.h"
#include "page_visitor.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/guide.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"

namespace {

constexpr std::int64_t Hour = 3600'000;  // in milliseconds

const char* CareersUsage =
    R"(./dev careers [OPTIONS]: plays the whole game, from the first level to the last, with several
automatic players. Some explore the lobby, some skip what they can, some quit in the middle of
something or lose the connection at a result. Reports for each player: stories that were missed
or repeated, chapter rewards that are missing, features that were announced twice, guides that
came too late, panels that covered each other or closed too soon, texts that don't fit or are too
small, pages that show something else after they were closed and opened again, and anything that
leaps during a rally, such as the view, a player or the shuttle.
  --players N    number of players (5)
  --seed N       random seed of the first player (1)
  --lag SECONDS  the network delays messages by random times up to this one (0)
  --log FILE     writes the log of all sessions, with the players' taps and the faults
)";

// A player's habits, and what the game has shown to this player in all sessions so far.
struct Career {
    explicit Career(int seed) : random(static_cast<unsigned>(seed)), isClumsy(seed % 2 == 0) {
        isHasty = Happens(0.5);
        visitChance = 0.3 * Draw(3);
        quitChance = 0.05 * Draw(3);
        panelQuitChance = 0.003 * Draw(3);
        disconnectChance = 0.1 * Draw(3);
    }
    int Draw(int below) { return std::uniform_int_distribution(0, below - 1)(random); }
    bool Happens(double probability) { return Draw(1000) < probability * 1000; }

    std::mt19937 random;
    bool isClumsy;  // true: also touches the court at random, and plays some matches for longer
    bool isHasty;   // true: does not wait for stories and guides to appear
    // The probability that the player visits a page or quits when choosing the next goal.
    double visitChance, quitChance;
    // The probability that the player quits when a panel has opened, and that the connection is
    // lost when a match ends.
    double panelQuitChance;
    double disconnectChance;
    std::map<int, int> storyCounts;                 // story -> how often it was told
    std::map<std::string, int> announcementCounts;  // feature -> how often it was announced
    std::set<int> shownChapters;                    // ids of chapters whose introduction was shown
    std::set<int> lateGuides;  // guides that taught what the player had already done
    std::map<std::string, std::string> faults;  // fault on the screen -> when it first occurred
    int sessions = 0;
    std::int64_t now = 0;  // when the next session begins, in UTC milliseconds; 0: now
    bool isOver = false;
    std::string error;
};

// Returns whether the player has already done what this guide teaches.
bool HasAlreadyLearnt(int guide) {
    const PlayerDatas& player = Datas();
    switch (guide) {
        case 1:
            return std::ranges::any_of(player.equipsData->allEquipMap, [](const auto& equip) {
                const Configs::Equip1* const row = Equip1Manager::Get(equip.first);
                return row && row->Part == Configs::EquipPart::Racket && equip.second.lv > 1;
            });
        case 2:
            return player.chestData->data && player.chestData->data->exp > 0;
        case 3:
            return !player.coachData->coachData.empty();
        case 4:
            return std::ranges::any_of(player.coachData->slotData,
                                       [](const auto& slot) { return slot.second.coachId != 0; });
        case 5:
            return player.exericeData->data && player.exericeData->data->lv > 1;
        default:
            return false;
    }
}

// One session of a player, from the start of the game until the player quits.
class Session : public engine::Owner {
  public:
    Session(Career& career, LocalGame::Options options, std::FILE* log)
        : career_(career), log_(log), game_(std::move(options)) {
        navigator_.isHasty = career.isHasty;
        navigator_.isClumsy = career.isClumsy;
    }

    void Play() {
        const dev::LogTail log;
        constexpr double MaxIdleTime = 90;
        while (!isLeaving_) {
            RunFrame();
            idleTime_ += Frame;
            if (BattleManager::GetInstance().isInBattle) {
                FinishMatch();
                nextChoice_ = time_;
                idleTime_ = 0;
            } else if (matchSince_ = -1; time_ >= nextChoice_) {
                ChooseGoal();
            }
            navigator_.Update(Frame);
            if (idleTime_ < MaxIdleTime) continue;
            // The player has not started a match for some time, because the next chapter is locked
            // or no stamina is left. So the player returns to the main page and quits.
            navigator_.buttons = {"UIBottomMenu/tagMain"};
            nextChoice_ = time_ + MaxIdleTime;
            isLeaving_ = isLeaving_ || UIMain::IsOpen();
            if (isLeaving_ || idleTime_ < 2 * MaxIdleTime) continue;
            career_.error = "  the player is stuck";
            isLeaving_ = true;
            log.PrintAfter(navigator_.Taps());
        }
        for (const ScreenMonitor::Fault& fault : monitor_.Faults())
            career_.faults.emplace(fault.what,
                                   fmt::format("session {}, {}", career_.sessions, fault.time));
        for (const MotionMonitor::Fault& fault : motion_.Faults())
            career_.faults.emplace(fault.what + " leapt",
                                   fmt::format("session {}, {}", career_.sessions, fault.text));
    }

  private:
    static constexpr double Frame = dev::PageVisitor::Frame;

    // Returns false if the player leaves.
    bool RunFrame() {
        game_.Step(Frame);
        time_ += Frame;
        if (Datas().userData->hasEnterView && !std::exchange(isLoggedIn_, true)) {
            Events().Register(EventsDef::ON_STORY_FINISH, this, &Session::OnStory);
            Events().Register(EventsDef::ON_VIEW_CHANGE, this, &Session::OnView);
        }
        if (isLoggedIn_) CheckScreen();
        isLeaving_ = isLeaving_ || time_ >= leavesAt_;
        return !isLeaving_;
    }

    void OnStory(int story) { ++career_.storyCounts[story]; }
    void OnView(std::string) {
        if (career_.Happens(career_.panelQuitChance))
            leavesAt_ = std::min(leavesAt_, time_ + 0.1 * career_.Draw(25));
    }
    void OnLine(const engine::LogLine& line) {
        if (log_) fmt::print(log_, "{:7.2f} [{}] {}\n", time_, line.tag, line.text);
        constexpr std::string_view Begins = "引导: 开始引导步骤", Id = "GuideID=";
        if (line.tag != "Guide" || !line.text.starts_with(Begins)) return;
        const int guide = std::stoi(std::string(line.text.substr(line.text.find(Id) + Id.size())));
        if (HasAlreadyLearnt(guide)) career_.lateGuides.insert(guide);
    }

    void CheckScreen() {
        const Configs::LevelConf* const level =
            LevelConfManager::Get(Datas().battleLvData->BestLv());
        if (UIUnLockChapterShow::IsOpen() && level) career_.shownChapters.insert(level->ChapterId);
        if (UIFuncUnlock::IsOpen() && !std::exchange(isAnnouncing_, true))
            Panels::Find(UIFuncUnlock::Info())
                .View()
                ->Object()
                .Visit([&](engine::SceneObject& node) {
                    if (node.ActiveInHierarchy() && node.Name() == "UnlockName")
                        ++career_.announcementCounts[node.Get<engine::Text>()->text];
                    return node.ActiveInHierarchy();
                });
        isAnnouncing_ = UIFuncUnlock::IsOpen();
        // Cuts the connection after the result was sent, so that the client does not receive the
        // response.
        if (losesResponse_ && !IsRequestAllowed(Battle::EndLevelChallengeRsp::IDENTITY)) {
            game_.server.DropWebSockets();
            losesResponse_ = false;
        }
    }

    void ChooseGoal() {
        navigator_.buttons = {"UISelectConfirm/BtnConfirm",
                              "UISelectSex/BtnConfirm",
                              "agreeAlertOkButton",
                              "wechatLoginButton",
                              "agreeButton",
                              "UIAppEntry/startBtn",
                              "UIAnnounceDetail/cancle",
                              "UISelectLv/startBtn",
                              "UIMain/BtnPve",
                              "UIBottomMenu/tagMain"};
        nextChoice_ = time_ + 10;
        if (!isLoggedIn_) return;
        // After the last level, the player stays until the last story has been told and the reward
        // of the chapter has been received.
        const bool hasWonAll = !LevelConfManager::Get(Datas().battleLvData->BestLv());
        Battle::ReceiveChapterRewardReq reward;
        career_.isOver =
            hasWonAll && ++choicesAtTheEnd_ > 7 && !StoredRequest("chapterEnd").Load(reward);
        isLeaving_ = career_.isOver || (!hasWonAll && career_.Happens(career_.quitChance));
        if (isLeaving_ || !career_.Happens(career_.visitChance)) return;
        const std::vector<std::string> goal = navigator_.buttons;
        MakeVisit(dev::Visits[static_cast<std::size_t>(career_.Draw(std::ssize(dev::Visits)))]);
        navigator_.buttons = goal;
    }

    void MakeVisit(const dev::Visit& visit) {
        constexpr double ComparisonChance = 0.5;
        if (!visitor_.Make(visit) || !career_.Happens(ComparisonChance)) return;
        const std::string difference = visitor_.CompareWithNewPage(visit);
        if (difference.empty()) return;
        career_.faults.emplace(difference, fmt::format("session {}, after {}", career_.sessions,
                                                       visit.actions.back()));
    }

    // Ends the match after some time, so that guides and stories in the match can finish. Mostly,
    // the player wins.
    void FinishMatch() {
        constexpr double LessonTime = 150, MatchTime = 6, LongMatchTime = 60;
        constexpr int LongMatchInterval = 4;  // clumsy players play every fourth match for longer
        static constexpr int Lessons[] = {1, 2, 3, 5, 6};
        if (matchSince_ < 0) matchSince_ = time_;
        const bool isLesson = std::ranges::count(Lessons, Datas().battleLvData->curLvId) > 0;
        const bool isLong = career_.isClumsy && navigator_.Matches() % LongMatchInterval == 0;
        const double matchTime = isLesson ? LessonTime : isLong ? LongMatchTime : MatchTime;
        RVGameLogic* const match = BattleManager::GetInstance().Logic();
        if (!match || match->curState != GameState::SINGLE_NORMAL || UIInGameTalk::IsOpen() ||
            match->statisticsMgr.isForbidden || time_ - matchSince_ < matchTime)
            return;
        const bool wins = isLesson || !career_.Happens(0.05);
        match->statisticsMgr.homeCourtScore = wins ? match->statisticsMgr.scoreMax : 0;
        match->statisticsMgr.awayCourtScore = wins ? 0 : match->statisticsMgr.scoreMax;
        match->statisticsMgr.OnSingleFinish(wins, 0);
        losesResponse_ = career_.Happens(career_.disconnectChance);
    }

    Career& career_;
    std::FILE* const log_;  // null: writes no log
    LocalGame game_;
    const ScreenMonitor monitor_;
    const MotionMonitor motion_;
    UiNavigator navigator_;
    dev::PageVisitor visitor_{navigator_, [this] { return RunFrame(); }};
    bool isLoggedIn_ = false, isLeaving_ = false;
    bool isAnnouncing_ = false, losesResponse_ = false;
    double time_ = 0, nextChoice_ = 0, matchSince_ = -1;
    double idleTime_ = 0;  // since the last match, without visits to other pages
    double leavesAt_ = std::numeric_limits<double>::infinity();
    int choicesAtTheEnd_ = 0;
    engine::Subscription subscription_ =
        engine::Log::Listen([this](const engine::LogLine& line) { OnLine(line); });
};

// Returns what the server has saved about the player.
server::PlayerProgress ReadProgress(const std::string& folder) {
    for (const auto& file : std::filesystem::directory_iterator(folder))
        if (file.path().filename().string().starts_with("account_") &&
            file.path().extension() == ".json")
            return server::PlayerAccount(server::InContent("server/game"), file.path().string())
                .progress;
    return {};
}

// Returns a description of all faults, empty if there are none.
std::string DescribeFaults(const Career& career, const server::PlayerProgress& progress) {
    std::string faultTexts = career.error;
    PlotTriggerManager::ForEach([&](const Configs::PlotTrigger* row) {
        // Some players never challenge the president, or have the gift before its story is due.
        const bool isOptional = row->ViceControl == Configs::ViceControl::ViceControlType13 ||
                                row->Id == PlotData::FirstGiftStory;
        const auto found = career.storyCounts.find(row->Id);
        const int times = found == career.storyCounts.end() ? 0 : found->second;
        // If the player quit at the last line of a story, only the server has recorded that the
        // story was told.
        const bool isMissed = times == 0 && std::ranges::count(progress.endedStories, row->Id) == 0;
        if (times > 1 || (isMissed && !isOptional))
            faultTexts += fmt::format("  story {} told {} times", row->Id, times);
    });
    int chapters = 0;
    ChapterConfManager::ForEach([&](const Configs::ChapterConf* row) {
        if (++chapters > 1 && !career.shownChapters.contains(row->ChapterId))
            faultTexts += fmt::format("  chapter {} was not introduced", row->ChapterId);
    });
    for (const int guide : career.lateGuides)
        faultTexts += fmt::format("  guide {} came too late", guide);
    for (const auto& [feature, times] : career.announcementCounts)
        if (times > 1) faultTexts += fmt::format("  {} announced {} times", feature, times);
    for (const auto& [what, time] : career.faults)
        faultTexts += fmt::format("  {} ({})", what, time);
    if (progress.rewardedChapters != chapters)
        faultTexts += fmt::format("  {} of {} chapter rewards were given",
                                  progress.rewardedChapters, chapters);
    return faultTexts;
}

int Careers(const std::vector<std::string>& arguments) {
    int players = 5, seed = 1;
    double lag = 0;
    std::string logFile;
    const std::string error = dev::ReadOptions(
        arguments,
        {{"--players", &players}, {"--seed", &seed}, {"--lag", &lag}, {"--log", &logFile}});
    if (!error.empty() || players < 1 || lag < 0) return dev::PrintUsage(error, CareersUsage);
    const std::unique_ptr<std::FILE, int (*)(std::FILE*)> log(
        logFile.empty() ? nullptr : std::fopen(logFile.c_str(), "w"), std::fclose);
    if (!logFile.empty() && !log)
        return dev::PrintUsage(logFile + " can't be written", CareersUsage);
    int failures = 0;
    for (const int last = seed + players; seed < last; ++seed) {
        const std::string folder = std::filesystem::temp_directory_path() /
                                   fmt::format("plumora_career_{}_{}", getpid(), seed);
        std::filesystem::remove_all(folder);
        Career career(seed);
        std::string faults;
        constexpr int MaxSessions = 100;
        int& sessions = career.sessions;
        while (!career.isOver && career.error.empty() && ++sessions < MaxSessions) {
            const engine::Engine engine;
            if (career.now != 0) engine::Clock::SetUtcMilliseconds(career.now);
            engine::Log::SetTerminalLevel(engine::LogLevel::Error);
            engine::Random::Seed(seed);
            engine::Screen::SetSize(540, 960);
            if (log) fmt::print(log.get(), "player {}, session {}\n", seed, sessions);
            const int sessionSeed = seed * MaxSessions + sessions;
            Session(career, {.folder = folder, .maxLag = lag, .seed = sessionSeed}, log.get())
                .Play();
            faults = DescribeFaults(career, ReadProgress(folder));
            career.now = engine::Clock::UtcMilliseconds() + (12 + career.Draw(24)) * Hour;
        }
        if (sessions == MaxSessions && !faults.empty())
            faults = "  the player did not reach the last level:" + faults;
        fmt::print("player {}, {}, {} sessions:{}\n", seed, career.isHasty ? "hasty" : "patient",
                   sessions, faults.empty() ? "  no faults" : faults);
        std::fflush(stdout);
        failures += !faults.empty();
        std::filesystem::remove_all(folder);
    }
    return failures > 0;
}
DEV_COMMAND("careers", "[OPTIONS]: plays the whole game with automatic players and reports faults",
            Careers);

}  // namespace
