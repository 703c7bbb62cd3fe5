// Sends the results of duels to the server, which responds with the change of the player's score
// and the rewards. Each result is stored on the device until the server has received it, even if
// the connection is lost or the game is restarted.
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
    ResultInfo resultInfo;  // the result of the last duel

    void OnSnapshot(const Player::EnterMainViewRsp&) override { ResendResult(); }
    // Sends the stored result again if the server has not received it. Called when the server has
    // sent the player's data after a login, and before the next duel.
    void ResendResult();
    // Called when a duel starts. Deletes the stored result of the previous duel. If it were sent
    // now, the server would count it for the new duel.
    void OnStart() const { storedResult_.Delete(); }
    // Sends the result of the duel to the server. Opens the result panel when the response arrives.
    void SendFinishInfo(const MatchReport& report);
    // Requests the reward of the duel a second time. The player has watched an advertisement for
    // this; adToken proves it.
    void ReqDoubleReward(const std::string& adToken);

  private:
    void OnFinishReq(const Battle::ReportBattle3Rsp& response);

    const StoredRequest storedResult_{"duelEnd"};
};
