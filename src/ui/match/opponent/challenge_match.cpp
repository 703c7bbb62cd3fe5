/*
 * Marks the battle as PVE and hands the request to BattleHelper::ShowOpponent, together with the
 * steps that prepare and start the tower game and a callback that fills the tower's screen.
 */
#include "ui/match/opponent/challenge_match.h"

#include "data/match/battle_helper.h"
#include "data/match/battle_lv_data.h"
#include "data/match/match_starter.h"
#include "data/player_datas.h"
#include "gameserver/share.pb.h"
#include "ui/panels/match.h"

void StartChallengeMatch(const MatchRequestPtr& request, const Share::RobotData& robot,
                         const std::function<void()>& prepare, const std::string& title) {
    using Screen = UIMatchGameLevel_TowerChallenge;
    Datas().battleLvData->isPVE = true;
    const auto start = [] { MatchStarter::Current().StartTowerGame(); };
    // Captures copies, including one of the robot, because the callback may run after the caller's
    // arguments are gone.
    BattleHelper::ShowOpponent<Screen>(request, prepare, start, [=] {
        if (!title.empty()) Screen::SetTitle(title);
        Screen::ShowInfo(robot, prepare, start);
    });
}
