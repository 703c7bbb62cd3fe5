/*
 * Leads a match from the request to its start. EnterLevel() lets BattleLvData ask the server, then
 * hands the request to CommonBattle(), which chooses the panel for the opponent. That panel
 * receives Prepare() to preload the game and StartCommonBattle() to start it. RobotHelper reads
 * the icon and power of opponents from their table.
 */
#include "data/match/battle_helper.h"

#include "config/tables/level_conf.h"
#include "config/tables/random_text.h"
#include "config/tables/robot_numeric_conf.h"
#include "data/guide/plot_data.h"
#include "data/match/battle_lv_data.h"
#include "data/match/match_starter.h"
#include "data/player_datas.h"
#include "engine/tasks/log.h"
#include "engine/tasks/random.h"
#include "engine/ui/text.h"
#include "match/battle_manager.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"

namespace {

void Prepare() {
    MatchStarter::Current().PreloadGame();
}

}  // namespace

engine::Task<bool> BattleHelper::EnterLevel(int levelId) {
    // Held by this coroutine while it waits for the server, then shared with the callbacks of the
    // panel. Each early return lets go of it.
    const MatchRequestPtr request = MatchRequest::Begin();
    if (!request) co_return false;
    const engine::Ref levels(Datas().battleLvData.get());
    // Set before the server answers, so both values stay even if the level is refused.
    // CommonBattle() later chooses the panel by isPVE.
    levels->curLvId = levelId;
    levels->isPVE = true;
    const engine::Task<bool> started = levels->StartLv(levelId);
    const bool isStarted = co_await started;
    if (!levels || !isStarted) co_return false;  // `levels` is null if the player has logged out
    const Configs::LevelConf* const level = LevelConfManager::Get(levelId);
    // Filled in before CommonBattle(), which may already start the match. Ordinary opponents skip
    // this.
    if (level && level->EnemyType != Configs::EnemyType::Ordinary)
        BattleManager::GetInstance().gameStartShowData = {level->RobotId, level->EnemyType,
                                                          RobotHelper::GetPower(level->RobotId),
                                                          level->LevelTimeline};
    CommonBattle(false, request);
    co_return true;
}

void BattleHelper::CommonBattle(bool isAutoEnter, const MatchRequestPtr& request) {
    BattleLvData& levels = *Datas().battleLvData;
    levels.isAutoEnterBattle = isAutoEnter;
    // This path neither calls Prepare() or StartGame() nor passes the request on.
    if (isAutoEnter) return StartAutoEnterBattle();
    levels.isPVE ? ShowOpponent<UIMatchGameLevel>(request, Prepare, StartCommonBattle)
                 : ShowOpponent<UIMatchGame>(request, Prepare, StartCommonBattle);
}

void BattleHelper::StartAutoEnterBattle() {
    UIBottomMenu::CloseSelfAndCurTab();
    UIGameTips::Preload();
}

void BattleHelper::StartCommonBattle() {
    UIBottomMenu::CloseSelfAndCurTab();
    // The match starts only when the preloading calls back, and Current() is evaluated at that
    // moment.
    UIGameTips::Preload([] { MatchStarter::Current().StartGame(); });
}

void BattleHelper::SetRandomBattleTips(engine::Text& text) {
    // The IDs in the table should run from 1 without gaps: 20 rows give Range(1, 21). If the
    // chosen ID has no row, the text stays as it is.
    int count = 0;
    RandomTextManager::ForEach([&](const Configs::RandomText*) { ++count; });
    const auto* tip = RandomTextManager::Get(engine::Random::Range(1, count + 1));
    if (tip) text.text = tip->Text;
}

std::string RobotHelper::GetRobotIconPath(int robotId) {
    const Configs::RobotNumericConf* robot = RobotNumericConfManager::Get(robotId);
    // An unknown robot is treated like avatar ID 0, which logs an error and gives an empty path.
    return GetRobotIconPathForAvatar(robot ? robot->AvatarId : 0);
}

int RobotHelper::GetPower(int robotId) {
    const Configs::RobotNumericConf* robot = RobotNumericConfManager::Get(robotId);
    // The cast drops any fraction. BattleHelper::EnterLevel() gets 0 for a robot without a row.
    return robot ? static_cast<int>(robot->Power()) : 0;
}

std::string RobotHelper::GetRobotIconPathForAvatar(int avatarId) {
    if (avatarId != 0) return PlotData::GetHeadIcon(fmt::format("icon-{}", avatarId));
    engine::Log::Error("Robot", "Avatar ID is 0");
    return "";
}
