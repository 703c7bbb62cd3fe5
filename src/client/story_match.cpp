/*
 * Keeps the player in a loop of story levels. Play() cancels an earlier preparation and starts
 * Prepare(), which waits for the config, briefly for a login and then for the match, before it
 * starts the BattleManager or offers a retry. At the end of a match, OnFinish() chooses the level
 * and opens the result screen, and closing that screen leads to Play() again.
 */
#include "client/story_match.h"

#include "assets/assets_manager.h"
#include "client/services.h"
#include "config/config_mgr.h"
#include "config/tables/level_conf.h"
#include "core/app.h"
#include "core/events/event_dispatcher.h"
#include "core/events/lobby_events.h"
#include "data/battle_lv_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/device/application.h"
#include "engine/tasks/log.h"
#include "engine/tasks/wait.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"
#include "match_view/play/prepare_match.h"
#include "ui/framework/ui_mgr.h"
#include "ui/match/match_panels.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"

namespace {

// Pictures and sounds may be missing.
bool IsNeeded(std::string_view path) {
    // Looks only at the end of the text, so it also works on a whole error message, provided that
    // the path comes last.
    return path.ends_with(".prefab") || path.ends_with(".scene") || path.ends_with(".anim") ||
           path.ends_with(".controller");
}

engine::Task<> KnowPlayer() {
    co_await engine::WaitUntil([] { return PlayerDatas::GetInstance().userData->hasEnterView; });
}

}  // namespace

StoryMatch::StoryMatch() {
    MatchRunner::Use(this);
    ListenToPanels();
    AssetsManager::LoadFailed().Add(GetLife(), [this](const std::string& error) {
        if (IsNeeded(error)) missing_ = error.substr(error.rfind(':') + 3) + " cannot be loaded";
    });
    client::StartedOver().Add(GetLife(), [this] {
        ListenToPanels();
        Play(levelId_);
    });
}

StoryMatch::~StoryMatch() {
    MatchRunner::Use(nullptr);
}

void StoryMatch::ListenToPanels() {
    App::Instance->globalDispatcher->Register(EventsDef::MESSAGE_VIEW_CLOSE, this,
                                              &StoryMatch::OnViewClose);
}

void StoryMatch::OnFinish(const RVGameLogic& logic) {
    // After a win in level 7, level 8 follows if the table has it. After a defeat or the last
    // level, the number stays and the same level is played again.
    if (logic.statisticsMgr.isHomeWin && LevelConfManager::Get(levelId_ + 1)) ++levelId_;
    UIResultScoreLv::Open();
}

void StoryMatch::ReportResult(const MatchReport& report, std::function<void()> answered) {
    reports_.End(report);
    // Answers at once, because no reply from a server is awaited.
    answered();
}

void StoryMatch::OnViewClose(int uid, std::string) {
    // The event comes for other panels too, so the uid picks out the result screen.
    if (uid == UIResultScoreLv::Uid) Play(levelId_);
}

void StoryMatch::Play(int levelId) {
    levelId_ = levelId;
    hasBegun_ = false;
    preparing_ = std::make_unique<engine::CancellationSource>();  // one that still prepares ends
    // A retry must not fail because of a file that was missing last time. Without an earlier error
    // the note stays, since a file that failed before the match is still missing.
    if (!error_.empty()) missing_.clear();
    engine::Forget(Prepare(levelId), "StoryMatch", preparing_->GetLife());
}

engine::Task<> StoryMatch::Prepare(int levelId) {
    const ConfigMgr& config = ConfigMgr::GetInstance();
    co_await engine::WaitUntil([&] { return config.configInited || !config.error.empty(); });
    if (!App::Instance->ppsUrl.empty()) {  // a login will say who plays, if it comes in time
        engine::Task<> known = KnowPlayer();
        // The result is ignored: after two seconds the match is prepared without a login.
        co_await engine::FinishedWithin(known, 2000);
    }
    match_panels::Use();
    PlayerDatas::GetInstance().battleLvData->isPVE = true;
    error_ = config.error;
    if (error_.empty()) {
        engine::Task<std::string> prepared = PrepareMatch(*this, MatchMode::Level, levelId);
        // Who waits for what cannot be loaded waits for ever.
        while (!co_await engine::FinishedWithin(prepared, 2000) && missing_.empty()) continue;
        // A finished preparation counts even if a file has failed meanwhile. Its result is empty
        // on success.
        error_ = prepared.Done() ? prepared.Result() : missing_;
    }
    if (!error_.empty()) {
        engine::Log::Error("Match", "{}", error_);
        co_return co_await OfferRetry();
    }
    UIMgr::SetBackground(false);
    // Begins the report before the match, so that ReportResult() always has one to end.
    reports_.Begin(levelId);
    BattleManager::GetInstance().StartGame();
    hasBegun_ = true;
}

engine::Task<> StoryMatch::OfferRetry() {
    UIPopupTip::ShowTips(
        "无法开始比赛", "游戏内容缺失或损坏：\n" + error_ + "\n取消将退出游戏。",
        [self = engine::Ref(this)] {
            if (self) self->Play(self->levelId_);
        },
        engine::Application::Quit, true, "重试");
    // Where even the dialog is damaged, only the terminal can tell.
    const IUIViewBehaviour& dialog = Panels::Find(UIPopupTip::Info());
    // The dialog loads first, so its state says nothing about success until it has left Loading.
    co_await engine::WaitUntil([&] { return dialog.State() != UIState::Loading; });
    if (dialog.State() != UIState::Open) engine::Application::Quit();
}
