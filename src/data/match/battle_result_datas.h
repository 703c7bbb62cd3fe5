// How duels end: the server hears of it, even after a lost link or a restart of the game, and says
// what it was worth.
#pragma once

#include <string>

#include "data/data_module.h"
#include "data/match/kept_request.h"
#include "data/match/match_result.h"

namespace Battle {
class ReportBattle3Rsp;
}

class BattleResultDatas : public DataModule {
  public:
    ResultInfo resultInfo;  // of the last duel

    void OnSnapshot(const Player::EnterMainViewRsp&) override { ReportUntold(); }
    // With the snapshot and before the next duel: what the server has not heard yet.
    void ReportUntold();
    void OnStart() const { kept_.Forget(); }  // it would be taken for the end of this one
    // Opens the result's panel when the server has answered.
    void SendFinishInfo(const MatchReport& report);
    // The match's reward once more, for an advertisement.
    void ReqDoubleReward(const std::string& adToken);

  private:
    void OnFinishReq(const Battle::ReportBattle3Rsp& answer);

    const KeptRequest kept_{"duelEnd"};
};
