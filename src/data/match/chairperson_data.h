// The challenges of the club's president: special matches, each of which is only open for a limited
// time.
#pragma once

#include <functional>
#include <memory>

#include "data/data_module.h"
#include "data/match/match_result.h"
#include "data/match/result_sender.h"

namespace Battle {
class EndchairpersonChallengeReq;
class EndchairpersonChallengeRsp;
class NotifychairpersonData;
}  // namespace Battle
namespace Configs {
struct ChallengeClubchairmanConf;
}
namespace Share {
class Chairperson;
class RobotData;
}  // namespace Share

class ChairpersonData : public DataModule {
  public:
    // Tells the player how to get the next challenge.
    static constexpr const char* NoChallengeText = "再打几场比赛，会长就会来挑战你";

    ChairpersonData();
    ~ChairpersonData() override;

    void OnLogin() override;
    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;

    // Returns null until the server has sent the state of the challenges.
    const Share::Chairperson* Chairperson() const { return chairpersonData_.get(); }
    const Configs::ChallengeClubchairmanConf* ChallengeBean() const;
    static bool IsOpen();
    // Returns whether a challenge is open. Only then is its story shown.
    bool IsTargetPlot() const;
    // Requests the current challenge from the server. If the server accepts, calls `started` with
    // the opponent.
    void StartChallenge(std::function<void(const Share::RobotData& robot)> started);
    // Sends the result of the challenge to the server, then calls `done`. If the server refuses the
    // result, there is no reward.
    void EndChallenge(const MatchReport& report, std::function<void(ChallengeResult)> done);

    void UpdataChairpersonData(const Share::Chairperson& chairperson);

  private:
    engine::Task<> RequestChallenge(std::function<void(const Share::RobotData& robot)> started);
    void OnNotify(const Battle::NotifychairpersonData& push);
    void OnResult(const Battle::EndchairpersonChallengeRsp& response);

    std::unique_ptr<Share::Chairperson> chairpersonData_;
    ResultSender<Battle::EndchairpersonChallengeReq, Battle::EndchairpersonChallengeRsp> results_{
        MatchMode::President, [this](const auto& response) { OnResult(response); }};
};
