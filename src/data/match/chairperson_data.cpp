#include "data/match/chairperson_data.h"

#include "config/tables/challenge_clubchairman_conf.h"
#include "data/ask_in_turn.h"
#include "data/items_data.h"
#include "data/match/match_records.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/tasks/log.h"
#include "gameserver/battle.h"
#include "gameserver/battle.pb.h"
#include "gameserver/player.pb.h"
#include "net/messages/json.h"

using Battle::EndchairpersonChallengeReq, Battle::EndchairpersonChallengeRsp;

void ChairpersonData::OnLogin() {
    OnPush(&ChairpersonData::OnNotify);
}

void ChairpersonData::OnSnapshot(const Player::EnterMainViewRsp& snapshot) {
    ResendResult();
    if (snapshot.has_chairperson()) UpdataChairpersonData(snapshot.chairperson());
}

const Configs::ChallengeClubchairmanConf* ChairpersonData::ChallengeBean() const {
    const int id = chairpersonData_ ? chairpersonData_->id() : 0;
    return ChallengeClubchairmanConfManager::Get(id == 0 ? 1 : id);
}

bool ChairpersonData::IsOpen() {
    return Datas().userData->IsOpenFunction(Configs::FunctionMark::ChallengeClubchairman);
}

bool ChairpersonData::IsTargetPlot() const {
    return IsOpen() && chairpersonData_ && chairpersonData_->end_at() > 0 &&
           Datas().GetServerTime() < chairpersonData_->end_at();
}

void ChairpersonData::StartChallenge(std::function<void(const Share::RobotData&)> started) {
    ResendResult();
    AfterPreviousResult(EndchairpersonChallengeRsp::IDENTITY, GetLife(),
                        [this, started = std::move(started)] { RequestChallenge(started); });
}

void ChairpersonData::RequestChallenge(std::function<void(const Share::RobotData&)> started) {
    Ask(
        Server().Battle().StartchairpersonChallenge(),
        [this, started = std::move(started)](const Battle::StartchairpersonChallengeRsp& response) {
            // The stored result belongs to an earlier match. If it were sent now, the server would
            // count it for this challenge.
            storedResult_.Delete();
            started(response.robot());
        },
        [](const Refusal& refusal) {
            engine::Log::Info("Chairperson", "res.Code = {}", ToString(refusal.code));
            refusal.InformPlayer();
        });
}

// If the server refuses, `done` still receives the scores of the match, and the challenge stays
// open.
void ChairpersonData::EndChallenge(const MatchReport& report,
                                   std::function<void(ChallengeResult)> done) {
    ChallengeResult result{report.result == MatchResult::Win, report.selfMatchScore,
                           report.rivalMatchScore};
    const EndchairpersonChallengeReq request = MakePresidentEndRequest(report);
    storedResult_.Store(request);
    AskForAnyResponse(
        Server().Battle().EndchairpersonChallenge(request),
        [this, result, done](const EndchairpersonChallengeRsp& response) mutable {
            OnEnd(response);
            if (response.code() != Code{}) return;
            result.reward = ItemsData::ConvertToReawrd(response.reward());
            done(std::move(result));
        },
        [result, done](const Refusal&) { done(result); });
}

void ChairpersonData::ResendResult() {
    EndchairpersonChallengeReq stored;
    if (storedResult_.Load(stored))
        SendResultAgain(Server().Battle().EndchairpersonChallenge(stored), GetLife(),
                        [this](const EndchairpersonChallengeRsp& response) { OnEnd(response); });
}

void ChairpersonData::OnEnd(const EndchairpersonChallengeRsp& response) {
    storedResult_.OnResponse(response.code());
    if (response.code() == Code{} && response.has_chairperson())
        UpdataChairpersonData(response.chairperson());
}

void ChairpersonData::UpdataChairpersonData(const Share::Chairperson& chairperson) {
    engine::Log::Info("Chairperson", "updata chairperson data: {}", ToJson(chairperson));
    chairpersonData_ = chairperson;
}

void ChairpersonData::OnNotify(const Battle::NotifychairpersonData& push) {
    if (push.has_data()) UpdataChairpersonData(push.data());
}
