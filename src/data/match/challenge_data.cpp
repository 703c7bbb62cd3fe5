/*
 * Tracks the player's floor in the tower and runs the matches for it. OnLogin() has to fill
 * floorKeys_ before OnSnapshot() sets the floor, because SetCurrentFloorId() checks each new ID
 * against these keys. A match goes from StartFloor() through RequestFloor() to EndFloor(), and
 * OnResult() then takes the next floor from the server's response.
 */
#include "data/match/challenge_data.h"

#include <algorithm>

#include "config/tables/tower_conf.h"
#include "config/tables/tutorial_level.h"
#include "data/items_data.h"
#include "data/match/match_records.h"
#include "data/player_datas.h"
#include "engine/tasks/log.h"
#include "gameserver/battle.h"
#include "gameserver/battle.pb.h"
#include "gameserver/player.pb.h"
#include "ui/panels/messages.h"

using Battle::EndTowerChallengeRsp;

void ChallengeData::OnLogin() {
    floorKeys_.clear();
    TowerConfManager::ForEach(
        [this](const Configs::TowerConf* floor) { floorKeys_.push_back(floor->LayerId); });
    // SetCurrentFloorId() relies on the rising order: it takes the last key as the top floor and
    // the neighbours of a key as the floors around it.
    std::ranges::sort(floorKeys_);
}

void ChallengeData::OnSnapshot(const Player::EnterMainViewRsp& snapshot) {
    results_.OnSnapshot();
    SetCurrentFloorId(snapshot.tower());
}

void ChallengeData::SetCurrentFloorId(int floorId) {
    // An unchanged floor keeps the list as it is. This includes the initial 0, for which the list
    // stays empty.
    if (floorId == curFloorId_) return;
    const auto position = std::ranges::find(floorKeys_, floorId);
    // With floors 1 to 10, 11 is accepted as the completed tower, while 12 is logged as an error
    // and changes nothing.
    const bool isOnTop = !floorKeys_.empty() && floorId == floorKeys_.back() + 1;
    if (position == floorKeys_.end() && !isOnTop)
        return engine::Log::Error("Tower", "赋值了一个不合法的楼层id=》{}", floorId);
    curFloorId_ = floorId;
    curShowTowerList_.clear();
    // Starts one floor below the current one. With floors 1 to 10, floor 9 has index 8, so the
    // indexes 7 to 11 give floors 8, 9, 10 and two nulls. Floor 1 starts at -1, which gives a null
    // first. For 11, `position` is the end, and only floor 10 is followed by nulls.
    const int first = static_cast<int>(position - floorKeys_.begin()) - 1;
    const int floors = static_cast<int>(floorKeys_.size());
    for (int i = first; i < first + curShowTowerListCount; ++i)
        curShowTowerList_.push_back(i >= 0 && i < floors ? TowerConfManager::Get(floorKeys_[i])
                                                         : nullptr);
}

const Configs::TowerConf* ChallengeData::CurFloorBean() const {
    return TowerConfManager::Get(curFloorId_);
}

void ChallengeData::StartFloor(std::function<void(const Share::RobotData&)> started) {
    engine::Detach(RequestFloor(std::move(started)), "the next floor", GetLife());
}

engine::Task<> ChallengeData::RequestFloor(std::function<void(const Share::RobotData&)> started) {
    const engine::Task<bool> isAllowed = results_.AllowNextMatch();
    if (!co_await isAllowed) co_return;
    Ask(
        Server().Battle().StartTowerChallenge(),
        [this, started = std::move(started)](const Battle::StartTowerChallengeRsp& response) {
            results_.OnMatchStart();
            started(response.robot());
        },
        [](const Refusal& refusal) {
            refusal.code == CommonProtocol::Commonerror::UP_LIMIT ? UITips::Show(TopReachedText)
                                                                  : refusal.InformPlayer();
        });
}

void ChallengeData::EndFloor(const MatchReport& report,
                             std::function<void(std::optional<ChallengeResult>)> done) {
    // Looked up before sending, because OnResult() can change curFloorId_ when the response
    // arrives. It is null above the last floor.
    const Configs::TowerConf* const floor = CurFloorBean();
    const Configs::TutorialLevel* const lesson =
        floor ? TutorialLevelManager::Get(static_cast<int>(floor->BotType)) : nullptr;
    results_.Send(MakeFloorEndRequest(report),
                  [report, done = std::move(done), lesson](const EndTowerChallengeRsp& response) {
                      if (response.code() != Code{}) return done({});
                      // The server decides whether the floor is won, but the scores come from the
                      // local report. A floor with a lesson hides its score and names the lesson
                      // instead.
                      done(ChallengeResult{response.result() == Battle::Win, report.selfMatchScore,
                                           report.rivalMatchScore, !lesson,
                                           ItemsData::ConvertToReawrd(response.reward()),
                                           report.lostMostBy, lesson ? lesson->LevelName : ""});
                  });
}

void ChallengeData::OnResult(const EndTowerChallengeRsp& response) {
    if (response.code() == Code{}) SetCurrentFloorId(response.tower());
}
