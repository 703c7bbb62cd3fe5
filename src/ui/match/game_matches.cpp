/*
 * Takes a match from its preparation to its result. The preload methods choose a mode and an id
 * for Prepare(), which loads the match in a background task. Play begins in StartIfReady() once
 * the loading is done and a start was requested, in either order. An error during preparation goes
 * through Fail() back to the lobby. After the match, ReportResult() passes the report to the data
 * class of its mode.
 */
#include "ui/match/game_matches.h"

#include "config/tables/challenge_clubchairman_conf.h"
#include "config/tables/rank_score.h"
#include "core/app.h"
#include "data/match/actor_data.h"
#include "data/match/battle_lv_data.h"
#include "data/match/battle_result_datas.h"
#include "data/match/chairperson_data.h"
#include "data/match/challenge_data.h"
#include "data/match/match_records.h"
#include "data/match/rank_data.h"
#include "data/match/specialty_helper.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/tasks/log.h"
#include "engine/tasks/random.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"
#include "match_view/play/prepare_match.h"
#include "ui/framework/character_stage.h"
#include "ui/framework/studio/scene_environment_system.h"
#include "ui/framework/ui_mgr.h"
#include "ui/match/back_to_lobby.h"
#include "ui/match/match_panels.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"
#include "ui/panels/messages.h"

GameMatches::GameMatches() {
    MatchStarter::Use(this);
    MatchRunner::Use(this);
}

GameMatches::~GameMatches() {
    // Removes both registrations, which would otherwise point to a destroyed object.
    MatchStarter::Use(nullptr);
    MatchRunner::Use(nullptr);
}

void GameMatches::PreloadGame() {
    const BattleLvData& levels = *Datas().battleLvData;
    // A PVE level is identified by its own id, and any other match by the row of the player's rank
    // score, or 0 if there is no such row.
    if (levels.isPVE) return Prepare(MatchMode::Level, levels.challengingLvId);
    const Configs::RankScore* rank =
        Datas().rankData->GetRankScoreConf(Datas().rankData->rankScore);
    Prepare(MatchMode::Duel, rank ? rank->Id : 0);
}

void GameMatches::PreLoadTowerGame(const Share::RobotData& robot) {
    // Comes before Prepare(), because LoadMatch() reads curFakeInfo from the same actorData.
    Datas().actorData->GenRobotInfo(robot);
    Prepare(MatchMode::Tower, Datas().challengeData->CurrentFloorId());
}

void GameMatches::StartTrainGame(int /*trainId*/, const Share::RobotData& robot) {
    PreLoadTowerGame(robot);  // the lesson depends on the current tower floor, not on trainId
    StartTowerGame();
}

void GameMatches::PreLoadPresidentChallenge(const Share::RobotData& robot) {
    Datas().actorData->GenRobotInfo(robot);
    const auto* challenge = Datas().chairpersonData->ChallengeBean();
    Prepare(MatchMode::President, challenge ? challenge->Id : 0);
}

void GameMatches::PreloadSpecializeTrainingGame(int drillId) {
    Prepare(MatchMode::Training, drillId);
}

void GameMatches::PreloadGuideGame() {
    Prepare(MatchMode::Tutorial, Datas().userData->curGuideId);
}

void GameMatches::Prepare(MatchMode mode, int id) {
    // Forgets an earlier match, so that its flags can't start this one. A StartGame() call
    // therefore counts only if it comes after the preload call.
    isReady_ = isStartRequested_ = false;
    // Replacing the source destroys the previous one, which cancels a loading that is still
    // running.
    preparing_ = std::make_unique<engine::CancellationSource>();
    const std::optional<MatchPlan> plan = PlanMatch(mode, id);
    if (!plan) return Fail(mode, "这场比赛还没有准备好。");
    CharacterStage::Current().EnterGame(true, false);
    match_panels::RegisterAll();
    // The task is bound to preparing_, so Cancel(), Fail() or another Prepare() stops it.
    engine::Detach(LoadMatch(*plan), "GameMatches", preparing_->GetLife());
}

engine::Task<> GameMatches::LoadMatch(MatchPlan plan) {
    // Copied first, because `plan` is moved away below and Fail() still needs the mode.
    const MatchMode mode = plan.mode;
    const std::string error =
        co_await PrepareMatch(*this, std::move(plan), Datas().actorData->curFakeInfo);
    if (!error.empty()) {
        // The log gets the exact error, while the player sees a general message.
        engine::Log::Error("Match", "{}", error);
        co_return Fail(mode, "游戏内容缺失或损坏，请重新安装游戏。");
    }
    isReady_ = true;
    StartIfReady();
}

void GameMatches::StartGame() {
    isStartRequested_ = true;
    StartIfReady();
}

void GameMatches::Cancel() {
    isReady_ = isStartRequested_ = false;
    preparing_.reset();
}

void GameMatches::StartTowerGame() {
    UIBottomMenu::CloseSelfAndCurTab();
    StartGame();
}

void GameMatches::StartIfReady() {
    // LoadMatch() and StartGame() both call this, and the later one gets past this line. If the
    // player starts during loading, StartGame() sets isStartRequested_ and returns here;
    // LoadMatch() then sets isReady_ and starts the match.
    if (!isReady_ || !isStartRequested_) return;
    // Uses up both flags, so that another StartGame() can't start the same match twice.
    isReady_ = isStartRequested_ = false;
    UIMgr::SetBackground(false);
    App::Instance->sceneEnvironmentSystem->ApplyEnvironmentForPage(SceneEnvironmentType::Battle);
    BattleManager& manager = BattleManager::GetInstance();
    // Gives the match logic a new random seed before the match starts.
    manager.Logic()->random.SyncSeed(engine::Random::Range(0, 1 << 30));
    manager.StartGame();
}

void GameMatches::EnterStarShow(const GameStartShowData& opponent) {
    match_panels::IntroduceOpponent(opponent);
}

// Returns to the lobby after an error. Also closes the panels that introduce the opponent, because
// they would wait for the match forever.
void GameMatches::Fail(MatchMode mode, const std::string& reason) {
    preparing_.reset();
    ReportUnplayed(mode);
    UIMatchGame::Close();
    UIMatchGameLevel::Close();
    UIMatchGameLevel_TowerChallenge::Close();
    UiSpecialtyGame::Close();
    BattleManager::GetInstance().gameStartShowData.reset();  // no opponent will be introduced
    // Captures a copy of `reason`, because the popup is shown only after the lobby has opened.
    BackToLobby([reason] { UIPopupTip::ShowTips("无法开始比赛", reason); });
}

void GameMatches::StoreResult(const MatchReport& report) {
    // Stores nothing if no request can be made from the report. The mode selects the store.
    if (const auto request = MakeEndRequest(report)) StoredResult(report.mode).Store(*request);
}

// Calls `answered` once for each report. Level, Duel, Training and Tutorial leave the switch and
// call it at the end, without waiting for a reply.
void GameMatches::ReportResult(const MatchReport& report, std::function<void()> answered) {
    switch (report.mode) {
        case MatchMode::Level:
            Datas().battleLvData->EndLv(report);
            break;
        case MatchMode::Duel:
            Datas().battleResultDatas->SendFinishInfo(report);
            break;
        case MatchMode::Tower:
            // Returns instead of breaking, because `answered` is moved away here and EndTower()
            // calls it when the reply arrives. EndPresident() works the same way.
            return EndTower(report, std::move(answered));
        case MatchMode::President:
            return EndPresident(report, std::move(answered));
        case MatchMode::Training:
            SpecialtyHelper::Instance().EndSpecialty(report);
            break;
        case MatchMode::Tutorial:
            // A tutorial sends nothing here and has no result panel, so it goes straight to the
            // lobby.
            BackToLobby({});
            break;
    }
    answered();
}

void GameMatches::ReportUnplayed(MatchMode mode) {
    // Other matches cost nothing.
    if (mode == MatchMode::Level) Datas().battleLvData->CancelLv();
    if (mode == MatchMode::Training) SpecialtyHelper::Instance().CancelSpecialty();
}

void GameMatches::EndTower(const MatchReport& report, std::function<void()> answered) {
    Datas().challengeData->EndFloor(
        report, [answered = std::move(answered)](const std::optional<ChallengeResult>& result) {
            answered();
            const auto back = [] { BackToLobby([] { UIInfinite::Open(); }); };
            // Without a result there is nothing to show, so the player goes back to the page of
            // the tower at once.
            if (!result) return back();
            UIResultScoreTower::Open([result] { UIResultScoreTower::ShowView(*result); }, back);
        });
}

void GameMatches::EndPresident(const MatchReport& report, std::function<void()> answered) {
    Datas().chairpersonData->EndChallenge(report, [answered = std::move(answered)](
                                                      const ChallengeResult& result) {
        answered();
        // Copies `result` into the callback, because the reference may be gone by the time the
        // panel is open.
        UIResultPresidentChallenge::Open([result] { UIResultPresidentChallenge::ShowView(result); },
                                         [] { BackToLobby([] { UISelectLv::Open(); }); });
    });
}
