// The results of duels. A result is stored until the server has received it, even if the connection
// is lost or the game is restarted. The server responds with the change of the score and the
// rewards.
#pragma once

#include <string>

#include "data/data_module.h"
#include "data/match/match_result.h"
#include "data/match/stored_request.h"

namespace Battle {
class ReportBattle3Rsp;
}

class BattleResultDatas : public DataModule {
  public:
    ResultInfo resultInfo;  // of the last duel

    void OnSnapshot(const Player::EnterMainViewRsp&) override { ResendResult(); }
    // Sends a stored result that the server has not received yet. Called with the snapshot and
    // before the next duel.
    void ResendResult();
    void OnStart() const { storedResult_.Delete(); }  // or an old result would count for this duel
    // Reports the result to the server. Opens the result panel when the response arrives.
    void SendFinishInfo(const MatchReport& report);
    // Requests the reward of the match a second time, in return for an advertisement.
    void ReqDoubleReward(const std::string& adToken);

  private:
    void OnFinishReq(const Battle::ReportBattle3Rsp& answer);

    const StoredRequest storedResult_{"duelEnd"};
};
