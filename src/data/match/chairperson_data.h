// The challenges of the chairperson, which are open for a while now and then.
#pragma once

#include <functional>
#include <optional>

#include "data/data_module.h"
#include "data/match/kept_request.h"
#include "data/match/match_result.h"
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
    bool IsTargetPlot() const;  // one can be challenged now, so his story may be told
    // Once the server has named him who stands in for the president.
    void StartChallenge(std::function<void(const Share::RobotData& robot)> started);
    // Tells the server how it ended. What it does not count brings no reward.
    void EndChallenge(const MatchReport& report, std::function<void(ChallengeResult)> done);
    // With the snapshot and before the next challenge: an end that the server has not heard yet.
    void ReportUntold();

    void UpdataChairpersonData(const Share::Chairperson& chairperson);

  private:
    void OnNotify(const Battle::NotifychairpersonData& push);
    void OnEnd(const Battle::EndchairpersonChallengeRsp& answer);

    std::optional<Share::Chairperson> chairpersonData_;
    const KeptRequest kept_{"presidentEnd"};
};
