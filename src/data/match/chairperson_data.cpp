/*
 * Holds the latest state of the president's challenges and takes a challenge from the request to
 * its result. The snapshot, a notification and the response to a result each replace the state
 * through UpdataChairpersonData(). StartChallenge() asks the server only after results_ has
 * allowed the next match, and EndChallenge() sends the result through the same results_.
 */
#include "data/match/chairperson_data.h"

#include "config/tables/challenge_clubchairman_conf.h"
#include "data/items_data.h"
#include "data/match/match_records.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/tasks/log.h"
#include "gameserver/battle.h"
#include "gameserver/battle.pb.h"
#include "gameserver/player.pb.h"
#include "net/messages/json.h"
#include "ui/panels/messages.h"

using Battle::EndchairpersonChallengeRsp;

// The constructor and destructor are defined here because the header only declares
// Share::Chairperson, and the unique_ptr needs the complete type to delete it.
ChairpersonData::ChairpersonData() = default;
ChairpersonData::~ChairpersonData() = default;

void ChairpersonData::OnLogin() {
    ListenToServer(&ChairpersonData::OnNotify);
}

void ChairpersonData::OnSnapshot(const Player::EnterMainViewRsp& snapshot) {
    results_.OnSnapshot();
    if (snapshot.has_chairperson()) UpdataChairpersonData(snapshot.chairperson());
}

const Configs::ChallengeClubchairmanConf* ChairpersonData::ChallengeBean() const {
    // A missing state and an ID of 0 both lead to row 1, so the first challenge is found even
    // before the server has sent anything.
    const int id = chairpersonData_ ? chairpersonData_->id() : 0;
    return ChallengeClubchairmanConfManager::Get(id == 0 ? 1 : id);
}

bool ChairpersonData::IsOpen() {
    return Datas().userData->IsOpenFunction(Configs::FunctionMark::ChallengeClubchairman);
}

// The end itself is already too late: with end_at() at 1000, the challenge is open at 999 and
// closed at 1000. An end_at() of 0 means that none is open.
bool ChairpersonData::IsTargetPlot() const {
    return IsOpen() && chairpersonData_ && chairpersonData_->end_at() > 0 &&
           Datas().GetServerTime() < chairpersonData_->end_at();
}

void ChairpersonData::StartChallenge(std::function<void(const Share::RobotData&)> started) {
    engine::Detach(RequestChallenge(std::move(started)), "the next challenge", GetLife());
}

engine::Task<> ChairpersonData::RequestChallenge(
    std::function<void(const Share::RobotData&)> started) {
    // Must be read before the wait, during which OnResult() or OnNotify() can replace the state.
    // If the ID goes from 3 to 4 meanwhile, the rows differ and no request is sent.
    const auto* const challenge = ChallengeBean();
    const engine::Task<bool> isAllowed = results_.AllowNextMatch();
    if (!co_await isAllowed) co_return;
    // The response for the previous match may have shown that this challenge is already won.
    if (challenge != ChallengeBean()) co_return UITips::Show("上一场挑战已获胜，奖励已发放");
    Ask(
        Server().Battle().StartchairpersonChallenge(),
        [this, started = std::move(started)](const Battle::StartchairpersonChallengeRsp& response) {
            results_.OnMatchStart();
            started(response.robot());
        },
        [](const Refusal& refusal) {
            engine::Log::Info("Chairperson", "res.Code = {}", ToString(refusal.code));
            // The player has accepted a challenge that has just expired.
            if (refusal.code == Code::LOCK) return UITips::Show(NoChallengeText);
            refusal.InformPlayer();
        });
}

// If the server refuses, `done` still receives the scores of the match, and the challenge stays
// open.
void ChairpersonData::EndChallenge(const MatchReport& report,
                                   std::function<void(ChallengeResult)> done) {
    // Built now and copied into the handler, because `report` is only a reference and may be gone
    // when the response arrives.
    ChallengeResult result{report.result == MatchResult::Win, report.selfMatchScore,
                           report.rivalMatchScore};
    result.lostMostBy = report.lostMostBy;
    results_.Send(MakePresidentEndRequest(report),
                  [result, done](const EndchairpersonChallengeRsp& response) mutable {
                      if (response.code() == Code{})
                          result.reward = ItemsData::ConvertToReawrd(response.reward());
                      // Moves the captured result out, which is why the lambda is mutable. The
                      // handler is therefore good for one call.
                      done(std::move(result));
                  });
}

void ChairpersonData::OnResult(const EndchairpersonChallengeRsp& response) {
    if (response.code() == Code{} && response.has_chairperson())
        UpdataChairpersonData(response.chairperson());
}

void ChairpersonData::UpdataChairpersonData(const Share::Chairperson& chairperson) {
    engine::Log::Info("Chairperson", "updata chairperson data: {}", ToJson(chairperson));
    // Destroys the previous state, so pointers from Chairperson() must not be kept across an
    // update.
    chairpersonData_ = std::make_unique<Share::Chairperson>(chairperson);
}

void ChairpersonData::OnNotify(const Battle::NotifychairpersonData& push) {
    if (push.has_data()) UpdataChairpersonData(push.data());
}
