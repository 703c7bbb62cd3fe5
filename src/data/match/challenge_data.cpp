#include "data/match/challenge_data.h"

#include <algorithm>

#include "config/tables/tower_conf.h"
#include "data/items_data.h"
#include "data/match/match_records.h"
#include "data/player_datas.h"
#include "engine/tasks/log.h"
#include "gameserver/battle.h"
#include "gameserver/battle.pb.h"
#include "gameserver/player.pb.h"
#include "ui/panels/messages.h"

using Battle::EndTowerChallengeReq, Battle::EndTowerChallengeRsp;

void ChallengeData::OnLogin() {
    floorKeys_.clear();
    TowerConfManager::ForEach(
        [this](const Configs::TowerConf* floor) { floorKeys_.push_back(floor->LayerId); });
    std::ranges::sort(floorKeys_);
}

void ChallengeData::OnSnapshot(const Player::EnterMainViewRsp& snapshot) {
    ReportUntold();
    SetCurrentFloorId(snapshot.tower());
}

void ChallengeData::SetCurrentFloorId(int floorId) {
    if (floorId == curFloorId_) return;
    const auto place = std::ranges::find(floorKeys_, floorId);
    const bool isOnTop = !floorKeys_.empty() && floorId == floorKeys_.back() + 1;
    if (place == floorKeys_.end() && !isOnTop)
        return engine::Log::Error("Tower", "赋值了一个不合法的楼层id=》{}", floorId);
    curFloorId_ = floorId;
    curShowTowerList_.clear();
    const int first = static_cast<int>(place - floorKeys_.begin()) - 1;
    const int floors = static_cast<int>(floorKeys_.size());
    for (int i = first; i < first + curShowTowerListCount; ++i)
        curShowTowerList_.push_back(i >= 0 && i < floors ? TowerConfManager::Get(floorKeys_[i])
                                                         : nullptr);
}

const Configs::TowerConf* ChallengeData::CurFloorBean() const {
    return TowerConfManager::Get(curFloorId_);
}

void ChallengeData::StartFloor(std::function<void(const Share::RobotData&)> started) {
    ReportUntold();
    Ask(
        Server().Battle().StartTowerChallenge(),
        [this, started = std::move(started)](const Battle::StartTowerChallengeRsp& answer) {
            kept_.Forget();  // or an old result would count for this floor
            started(answer.robot());
        },
        [](const Refusal& why) {
            why.code == CommonProtocol::Commonerror::UP_LIMIT ? UITips::Show(OnTop) : why.Tell();
        });
}

void ChallengeData::EndFloor(const MatchReport& report,
                             std::function<void(std::optional<ChallengeResult>)> done) {
    const bool isLesson = CurFloorBean() && static_cast<int>(CurFloorBean()->BotType) != 0;
    const EndTowerChallengeReq request = EndOfFloor(report);
    kept_.Keep(request);
    AskForAny(
        Server().Battle().EndTowerChallenge(request),
        [this, report, done, isLesson](const EndTowerChallengeRsp& answer) {
            OnEnd(answer);
            if (answer.code() != Code{}) return;
            done(ChallengeResult{answer.result() == Battle::Win, report.selfMatchScore,
                                 report.rivalMatchScore, !isLesson,
                                 ItemsData::ConvertToReawrd(answer.reward())});
        },
        [done](const Refusal&) { done({}); });
}

void ChallengeData::ReportUntold() {
    EndTowerChallengeReq untold;
    if (kept_.Find(untold))
        AskQuietly(Server().Battle().EndTowerChallenge(untold),
                   [this](const EndTowerChallengeRsp& answer) { OnEnd(answer); });
}

void ChallengeData::OnEnd(const EndTowerChallengeRsp& answer) {
    kept_.OnAnswer(answer.code());
    if (answer.code() == Code{}) SetCurrentFloorId(answer.tower());
}
