// Simulates whole careers of players with different habits. This finds what the game forgets when
// somebody does ordinary things in an unusual order.
#include <fmt/format.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <map>
#include <random>
#include <set>

#include "command.h"
#include "config/tables/chapter_conf.h"
#include "config/tables/equip_1.h"
#include "config/tables/level_conf.h"
#include "config/tables/plot_trigger.h"
#include "core/events/guide_events.h"
#include "core/events/lobby_events.h"
#include "core/events/tell.h"
#include "data/growth/coachs_data.h"
#include "data/growth/equips_data.h"
#include "data/growth/exercise_data.h"
#include "data/match/battle_lv_data.h"
#include "data/match/stored_request.h"
#include "data/player_datas.h"
#include "data/rewards/chest_data.h"
#include "data/user_datas.h"
#include "drive/local_game.h"
#include "drive/screen_monitor.h"
#include "drive/ui_navigator.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/files/files.h"
#include "engine/tasks/log.h"
#include "engine/tasks/random.h"
#include "engine/ui/text.h"
#include "local_server/content.h"
#include "local_server/player_account.h"
#include "log_tail.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"
#include "options.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/guide.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"

namespace {

const char* Usage =
    "./dev careers [OPTIONS]: plays the whole game, from the first level to the last, with "
    "several\n"
    "automatic players. Some explore the lobby, some skip what they can, some quit in the middle "
    "of\n"
    "something or lose the connection at a result. Reports for each player: stories that were "
    "missed\n"
    "or repeated, chapter rewards that are missing, features that were announced twice, lessons "
    "that\n"
    "came too late, and panels that covered each other.\n"
    "  --players N   number of players (5)\n"
    "  --seed N      random seed of the first player (1)\n";

// A player's habits, and what the game has shown so far. It lasts from one start of the game to the
// next.
struct Career {
    explicit Career(int seed) : chance(static_cast<unsigned>(seed)) {
        isHasty = Happens(0.5);
        curiosity = 0.3 * Draw(3);
        restlessness = 0.05 * Draw(3);
        fickleness = 0.003 * Draw(3);
        badLuck = 0.1 * Draw(3);
    }
    int Draw(int below) { return std::uniform_int_distribution(0, below - 1)(chance); }
    bool Happens(double probability) { return Draw(1000) < probability * 1000; }

    std::mt19937 chance;
    bool isHasty;                               // does not wait for stories and guides to appear
    double curiosity, restlessness;             // chances to visit other pages, or to quit
    double fickleness;                          // chance to quit when a panel has opened
    double badLuck;                             // chance of a lost connection at a result
    std::map<int, int> told;                    // story -> how often it was told
    std::map<std::string, int> announced;       // feature -> how often it was announced
    std::set<int> introduced;                   // ids of chapters
    std::set<int> lateLessons;                  // guides for what was already known
    std::map<std::string, std::string> faults;  // fault that the monitor found -> first time
    int sittings = 0;
    bool isOver = false;
    std::string trouble;
};

// Returns whether the player has already done what this guide teaches.
bool HasLearnt(int lesson) {
    const PlayerDatas& he = Datas();
    switch (lesson) {
        case 1:
            return std::ranges::any_of(he.equipsData->allEquipMap, [](const auto& equip) {
                const Configs::Equip1* const row = Equip1Manager::Get(equip.first);
                return row && row->Part == Configs::EquipPart::Racket && equip.second.lv() > 1;
            });
        case 2:
            return he.chestData->data && he.chestData->data->exp() > 0;
        case 3:
            return !he.coachData->coachData.empty();
        case 4:
            return std::ranges::any_of(he.coachData->slotData,
                                       [](const auto& slot) { return slot.second.coachid() != 0; });
        case 5:
            return he.exericeData->data && he.exericeData->data->lv() > 1;
        default:
            return false;
    }
}

// One session of play, from the start of the game to its end.
class Sitting : public engine::Owner {
  public:
    Sitting(Career& career, const std::string& folder)
        : career_(career), game_({.folder = folder}) {
        finger_.isHasty = career.isHasty;
    }

    void Play() {
        const dev::LogTail log;
        constexpr double Frame = 1 / 20.0, Patience = 90;
        double since = 0;
        for (double time = 0; !isLeaving_; time += Frame) {
            game_.Step(Frame);
            time_ = time;
            if (Datas().userData->hasEnterView && !std::exchange(isIn_, true)) {
                Events().Register(EventsDef::ON_STORY_FINISH, this, &Sitting::OnStory);
                Events().Register(EventsDef::ON_VIEW_CHANGE, this, &Sitting::OnView);
            }
            if (isIn_) Watch();
            if (BattleManager::GetInstance().isInBattle) {
                Decide(time);
                until_ = since = time;
            } else if (matchSince_ = -1; time >= until_) {
                Choose(time);
            }
            finger_.Move(Frame);
            isLeaving_ = isLeaving_ || time >= leavesAt_;
            if (time - since < Patience) continue;
            // The next chapter is not open yet, or there is no stamina left. The player returns to
            // the main page.
            finger_.way = {"UIBottomMenu/tagMain"};
            until_ = time + Patience;
            isLeaving_ = UIMain::IsOpen();
            if (isLeaving_ || time - since < 2 * Patience) continue;
            career_.trouble = "  he is stuck";
            isLeaving_ = true;
            log.PrintAfter(finger_.Taps());
        }
        for (const ScreenMonitor::Fault& fault : monitor_.Faults())
            career_.faults.emplace(fault.what,
                                   fmt::format("sitting {}, {}", career_.sittings, fault.time));
    }

  private:
    void OnStory(int story) { ++career_.told[story]; }
    void OnView(std::string) {
        if (career_.Happens(career_.fickleness))
            leavesAt_ = std::min(leavesAt_, time_ + 0.1 * career_.Draw(25));
    }
    void OnLine(const engine::LogLine& line) {
        constexpr std::string_view Begins = "引导: 开始引导步骤", Id = "GuideID=";
        if (line.tag != "Guide" || !line.text.starts_with(Begins)) return;
        const int lesson = std::stoi(std::string(line.text.substr(line.text.find(Id) + Id.size())));
        if (HasLearnt(lesson)) career_.lateLessons.insert(lesson);
    }

    void Watch() {
        const Configs::LevelConf* const level =
            LevelConfManager::Get(Datas().battleLvData->BestLv());
        if (UIUnLockChapterShow::IsOpen() && level) career_.introduced.insert(level->ChapterId);
        if (UIFuncUnlock::IsOpen() && !std::exchange(isAnnouncing_, true))
            Panels::Find(UIFuncUnlock::Info())
                .View()
                ->Object()
                .Visit([&](engine::SceneObject& node) {
                    if (node.ActiveInHierarchy() && node.Name() == "UnlockName")
                        ++career_.announced[node.Get<engine::Text>()->text];
                    return node.ActiveInHierarchy();
                });
        isAnnouncing_ = UIFuncUnlock::IsOpen();
        // Cuts the connection after the result was sent, so that the client does not receive the
        // response.
        Battle::EndLevelChallengeReq report;
        if (isUnlucky_ && StoredRequest("levelEnd").Load(report)) {
            game_.server.DropWebSockets();
            isUnlucky_ = false;
        }
    }

    void Choose(double time) {
        static const std::vector<std::vector<std::string>> Pages = {
            {"UIBottomMenu/tagMain"},
            {"UIEquipUpgradeInfo/BtnUpgrade", "UIEquip/btnLvUp", "UIEquip/firstEquip",
             "UIBottomMenu/tagRole"},
            {"UICoachRecruit/LotteryFreeBtn", "UIBottomMenu/tagShop"},
            {"UICoachDetail/ActiveBtn", "UICoachSelect/btn", "UICoach/slot1",
             "UIBottomMenu/tagCourse"},
            {"UIChest/openChestBtn", "UIMain/TreasureBoxBtn", "UIBottomMenu/tagMain"},
            {"UITask/receiveBtn", "UIMain/btnTask", "UIBottomMenu/tagMain"},
            {"UISelectLv/changeChapterBtn", "UIMain/BtnPve", "UIBottomMenu/tagMain"}};
        finger_.way = {"UISelectConfirm/BtnConfirm",
                       "UISelectSex/BtnConfirm",
                       "agreeAlertOkButton",
                       "wechatLoginButton",
                       "agreeButton",
                       "UIAppEntry/startBtn",
                       "UIAnnounceDetail/cancle",
                       "UISelectLv/startBtn",
                       "UIMain/BtnPve",
                       "UIBottomMenu/tagMain"};
        until_ = time + 10;
        if (!isIn_) return;
        // After the last level, the player stays until the last story has been told and rewarded.
        const bool isAtTheTop = !LevelConfManager::Get(Datas().battleLvData->BestLv());
        career_.isOver = isAtTheTop && ++rests_ > 7;
        isLeaving_ = career_.isOver || (!isAtTheTop && career_.Happens(career_.restlessness));
        if (career_.Happens(career_.curiosity))
            finger_.way = Pages[static_cast<std::size_t>(career_.Draw(std::ssize(Pages)))];
    }

    // Wins the match after some time, so that guides and stories in the match can finish.
    void Decide(double time) {
        constexpr double Lesson = 150, Other = 6;
        static constexpr int Lessons[] = {1, 2, 3, 5, 6};
        if (matchSince_ < 0) matchSince_ = time;
        const bool isLesson = std::ranges::count(Lessons, Datas().battleLvData->curLvId) > 0;
        RVGameLogic* const match = BattleManager::GetInstance().Logic();
        if (!match || match->curState != GameState::SINGLE_NORMAL || UIInGameTalk::IsOpen() ||
            time - matchSince_ < (isLesson ? Lesson : Other))
            return;
        match->statisticsMgr.homeCourtScore = match->statisticsMgr.scoreMax;
        match->statisticsMgr.awayCourtScore = 0;
        match->statisticsMgr.OnSingleFinish(true, 0);
        isUnlucky_ = career_.Happens(career_.badLuck);
    }

    Career& career_;
    LocalGame game_;
    const ScreenMonitor monitor_;
    UiNavigator finger_;
    bool isIn_ = false, isLeaving_ = false;
    bool isAnnouncing_ = false, isUnlucky_ = false;
    double time_ = 0, until_ = 0, matchSince_ = -1;
    double leavesAt_ = std::numeric_limits<double>::infinity();
    int rests_ = 0;
    engine::Subscription subscription_ =
        engine::Log::Listen([this](const engine::LogLine& line) { OnLine(line); });
};

// Lets a day pass on the server between two sessions. Returns the player's progress.
server::PlayerProgress PassDay(const std::string& folder) {
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        if (!file.path().filename().string().starts_with("account_") ||
            file.path().extension() != ".json")
            continue;
        constexpr int SecondsPerDay = 86400;
        server::PlayerAccount account(server::InContent("server/game"), file.path().string());
        Player::EnterMainViewRsp& player = account.Snapshot();
        if (player.registtime() != 0) player.set_registtime(player.registtime() - SecondsPerDay);
        if (player.musclecd() != 0) player.set_musclecd(player.musclecd() - SecondsPerDay);
        account.progress.lastDay = 0;
        account.Save();
        return account.progress;
    }
    return {};
}

// Returns a description of everything that went wrong, empty if nothing did.
std::string Judge(const Career& career, const server::PlayerProgress& progress) {
    std::string wrong = career.trouble;
    PlotTriggerManager::ForEach([&](const Configs::PlotTrigger* row) {
        const bool isOfPresidents = row->ViceControl == Configs::ViceControl::ViceControlType13;
        const auto found = career.told.find(row->Id);
        const int times = found == career.told.end() ? 0 : found->second;
        // If the player left at the last line of a story, only the server knows that it was told.
        const bool isMissed = times == 0 && std::ranges::count(progress.endedStories, row->Id) == 0;
        if (times > 1 || (isMissed && !isOfPresidents))
            wrong += fmt::format("  story {} told {} times", row->Id, times);
    });
    int chapters = 0;
    ChapterConfManager::ForEach([&](const Configs::ChapterConf* row) {
        if (++chapters > 1 && !career.introduced.contains(row->ChapterId))
            wrong += fmt::format("  chapter {} has not introduced itself", row->ChapterId);
    });
    for (const int lesson : career.lateLessons) wrong += fmt::format("  lesson {} late", lesson);
    for (const auto& [feature, times] : career.announced)
        if (times > 1) wrong += fmt::format("  {} announced {} times", feature, times);
    for (const auto& [what, time] : career.faults) wrong += fmt::format("  {} ({})", what, time);
    if (progress.rewardedChapters != chapters)
        wrong += fmt::format("  {} of {} chapters paid", progress.rewardedChapters, chapters);
    return wrong;
}

int Careers(const std::vector<std::string>& arguments) {
    int players = 5, seed = 1;
    const std::string mistake =
        dev::ReadOptions(arguments, {{"--players", &players}, {"--seed", &seed}});
    if (!mistake.empty() || players < 1) return fmt::print(stderr, "{}\n\n{}", mistake, Usage), 2;
    int wrong = 0;
    for (const int last = seed + players; seed < last; ++seed) {
        const std::string folder = std::filesystem::temp_directory_path() /
                                   fmt::format("plumora_career_{}_{}", getpid(), seed);
        std::filesystem::remove_all(folder);
        Career career(seed);
        std::string verdict;
        constexpr int Most = 60;
        int& sittings = career.sittings;
        while (!career.isOver && career.trouble.empty() && ++sittings < Most) {
            const engine::Engine engine;
            engine::Log::SetTerminalLevel(engine::LogLevel::Error);
            engine::FinishWorkEveryFrame(true);
            engine::Random::Seed(seed);
            engine::Screen::SetSize(540, 960);
            Sitting(career, folder).Play();
            verdict = Judge(career, PassDay(folder));
        }
        if (sittings == Most && !verdict.empty())
            verdict = "  he has not got to the end:" + verdict;
        fmt::print("player {}, {}, {} sittings:{}\n", seed, career.isHasty ? "hasty" : "patient",
                   sittings, verdict.empty() ? "  all is well" : verdict);
        std::fflush(stdout);
        wrong += !verdict.empty();
        std::filesystem::remove_all(folder);
    }
    return wrong > 0;
}
DEV_COMMAND("careers", "[OPTIONS]: plays the whole game with automatic players and reports faults",
            Careers);

}  // namespace
