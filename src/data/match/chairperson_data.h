// The challenges of the club's president, each of which is open for a limited time.
#pragma once

#include <functional>
#include <optional>

#include "data/data_module.h"
#include "data/match/match_result.h"
#include "data/match/stored_request.h"
#include "gameserver/share.pb.h"

namespace Battle {
class EndchairpersonChallengeRsp;
class NotifychairpersonData;
}  // namespace Battle
namespace Configs {
struct ChallengeClubchairmanConf;
}

class ChairpersonData : public DataModule {
  public:
    void OnLogin() override;
    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;

    const std::optional<Share::Chairperson>& Chairperson() const { return chairpersonData_; }
    const Configs::ChallengeClubchairmanConf* ChallengeBean() const;
    static bool IsOpen();
    bool IsTargetPlot() const;  // a challenge is open, so its story can be shown
    // Requests a challenge. Calls `started` with the opponent when the server has accepted it.
    void StartChallenge(std::function<void(const Share::RobotData& robot)> started);
    // Reports the result to the server, then calls `done`. If the server refuses it, there is no
    // reward.
    void EndChallenge(const MatchReport& report, std::function<void(ChallengeResult)> done);
    // Sends a stored result that the server has not received yet. Called with the snapshot and
    // before the next challenge.
    void ResendResult();

    void UpdataChairpersonData(const Share::Chairperson& chairperson);

  private:
    void OnNotify(const Battle::NotifychairpersonData& push);
    void OnEnd(const Battle::EndchairpersonChallengeRsp& answer);

    std::optional<Share::Chairperson> chairpersonData_;
    const StoredRequest storedResult_{"presidentEnd"};
};
