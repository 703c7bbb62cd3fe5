/*
 * Starts a level as soon as the config tables are loaded, with its opponent stored beforehand, and
 * answers the report of the match without sending it.
 */
#include "client/drive/practice.h"

#include "config/config_mgr.h"
#include "data/actor_data.h"
#include "data/battle_lv_data.h"
#include "data/player_datas.h"
#include "engine/tasks/wait.h"
#include "match/headless/match_content.h"

namespace {

engine::Task<> Enter(int levelId) {
    co_await engine::WaitUntil([] { return ConfigMgr::GetInstance().configInited; });
    PlayerDatas& datas = PlayerDatas::GetInstance();
    datas.battleLvData->isPVE = true;
    datas.battleLvData->challengingLvId = levelId;
    // Without a plan, curFakeInfo keeps its earlier value.
    if (const std::optional<MatchPlan> plan = PlanMatch(MatchMode::Level, levelId))
        datas.actorData->curFakeInfo = MakeOpponent(*plan);
    MatchEntries::Current().PreloadGame();
    MatchEntries::Current().StartGame();
}

}  // namespace

void Practice::Play(int levelId) {
    engine::Forget(Enter(levelId), "Practice", GetLife());
}

void Practice::ReportResult(const MatchReport&, std::function<void()> answered) {
    // Answers before returning, so the caller must be ready for the callback within its own call.
    answered();
}
