#include "client/story_match.h"

#include "config/config_mgr.h"
#include "config/tables/level_conf.h"
#include "core/app.h"
#include "core/events/event_dispatcher.h"
#include "engine/tasks/log.h"
#include "engine/tasks/wait.h"
#include "match/battle_manager.h"
#include "match/headless/match_content.h"
#include "match/rally/game_logic.h"
#include "match_view/actors/actor_view.h"
#include "match_view/maps/map_loader.h"
#include "match_view/scene/rv_game_scene.h"
#include "ui/framework/ui_mgr.h"

namespace {

// Who the player is until the server says so.
constexpr int PlayerLikeRobot = 1002, FirstRacket = 30001;

constexpr int UIGameTips = 1735625228, UIResultScoreLv = 1747215162;

}  // namespace

StoryMatch::StoryMatch() {
    BattleManager::GetInstance().SetListener(this);
    App::Instance->globalDispatcher->Register(EventsDef::MESSAGE_VIEW_CLOSE, this,
                                              &StoryMatch::OnViewClose);
}

StoryMatch::~StoryMatch() {
    BattleManager::GetInstance().SetListener(nullptr);
}

void StoryMatch::OnFinish(const RVGameLogic& logic) {
    MatchPresenter::OnFinish(logic);
    if (logic.statisticsMgr.isHomeWin && LevelConfManager::Get(levelId_ + 1)) ++levelId_;
    UIMgr::Panel(UIResultScoreLv).Open();
}

void StoryMatch::OnViewClose(int uid, std::string) {
    if (uid == UIResultScoreLv) Play(levelId_);
}

void StoryMatch::Play(int levelId) {
    levelId_ = levelId;
    hasBegun_ = false;
    engine::Forget(Prepare(levelId), "StoryMatch", GetLife());
}

engine::Task<> StoryMatch::Prepare(int levelId) {
    const ConfigMgr& config = ConfigMgr::GetInstance();
    co_await engine::WaitUntil([&] { return config.configInited || !config.error.empty(); });
    const std::optional<MatchPlan> plan = PlanMatch(MatchMode::Level, levelId);
    if (!config.error.empty() || !plan) {
        error_ = config.error.empty() ? fmt::format("there is no level {}", levelId) : config.error;
        engine::Log::Error("Match", "{}", error_);
        co_return;
    }
    UIMgr::Panel(UIGameTips).Preload();
    co_await engine::WaitUntil([] { return RVGameScene::GetInstance() != nullptr; });
    MapLoader* const maps = RVGameScene::GetInstance()->GetMapLoader();
    maps->ChangeMatchScene(*plan);
    co_await engine::WaitUntil([maps] { return !maps->Cache().IsLoading(); });
    if (!maps->Cache().CurScene()) {
        error_ = fmt::format("the map of level {} is missing", levelId);
        engine::Log::Error("Match", "{}", error_);
        co_return;
    }

    BattleManager& manager = BattleManager::GetInstance();
    manager.rivalInfo = MakeOpponent(*plan, *this);
    manager.myInfo = MakePlayer(PlayerLikeRobot);
    manager.myInfo.nickName = "匿名玩家";
    for (ActorInfo* info : {&manager.myInfo, &manager.rivalInfo})
        info->wearEquipDic.try_emplace(Configs::EquipPart::Racket, FirstRacket);
    if (!manager.PreloadGame(*plan)) {
        error_ = "the match cannot be prepared";
        co_return;
    }
    const ActorViewMgr& players = View()->actorViewMgr;
    co_await engine::WaitUntil(
        [&] { return players.GetHomeView()->initFinish && players.GetAwayView()->initFinish; });
    UIMgr::SetBackground(false);
    manager.StartGame();
    hasBegun_ = true;
}
