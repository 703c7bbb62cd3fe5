// Reports the results of duels to the server, which responds with the change of the player's score
// and the rewards.
#pragma once

#include <string>

#include "data/data_module.h"
#include "data/match/match_result.h"
#include "data/match/result_sender.h"

namespace Battle {
class ReportBattle3Req;
class ReportBattle3Rsp;
}  // namespace Battle

class BattleResultDatas : public DataModule {
  public:
    ResultInfo resultInfo;  // the result of the last duel
    ResultSender<Battle::ReportBattle3Req, Battle::ReportBattle3Rsp> results{
        MatchMode::Duel, [](const auto& response) { OnResult(response); }};

    void OnSnapshot(const Player::EnterMainViewRsp&) override { results.OnSnapshot(); }
    // Sends the result of the duel to the server. Opens the result panel when the response arrives.
    void SendFinishInfo(const MatchReport& report);
    // Requests the reward of the duel a second time. The player has watched an advertisement for
    // this; adToken proves it.
    void ReqDoubleReward(const std::string& adToken);

  private:
    static void OnResult(const Battle::ReportBattle3Rsp& response);
    void OnFinishReq(const Battle::ReportBattle3Rsp& response);
};
