/*
 * Fills in the player data that a match reads, then preloads and starts the match, all in one task
 * that Play() detaches, so Play() may return before the match runs.
 */
#include "drive/offline_matches.h"

#include "config/config_mgr.h"
#include "data/match/actor_data.h"
#include "data/match/battle_lv_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/tasks/wait.h"
#include "match/match_content.h"

namespace {

engine::Task<> Enter(int levelId) {
    co_await engine::WaitUntil([] { return ConfigMgr::GetInstance().configInited; });
    PlayerDatas& datas = Datas();
    // Sets the player's progress, which decides whether the player can smash and run.
    datas.userData->accountLevel = 1;
    // Level 0 counts as level 1 here and for the opponent's plan, while curLvId stays 0.
    datas.battleLvData->data.emplace().bestLv = std::max(levelId, 1);
    datas.battleLvData->isPVE = true;
    datas.battleLvData->curLvId = datas.battleLvData->challengingLvId = levelId;
    if (const std::optional<MatchPlan> plan = PlanMatch(MatchMode::Level, std::max(levelId, 1)))
        datas.actorData->curFakeInfo = MakeOpponent(*plan);
    if (levelId > 0) {
        MatchStarter::Current().PreloadGame();
    } else {
        datas.userData->curGuideId = UserDatas::GetCurGuideId(0);
        MatchStarter::Current().PreloadGuideGame();
    }
    MatchStarter::Current().StartGame();
}

}  // namespace

void OfflineMatches::Play(int levelId) {
    engine::Detach(Enter(levelId), "OfflineMatches", GetLife());
}

// Calls back at once, before returning, because there is no server whose answer the caller would
// have to wait for.
void OfflineMatches::ReportResult(const MatchReport&, std::function<void()> answered) {
    answered();
}
