// The tower, whose floors the player wins one after the other: the current floor, and the floors
// around it, which the panel shows.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "data/data_module.h"
#include "data/match/match_result.h"
#include "data/match/result_sender.h"

namespace Battle {
class EndTowerChallengeReq;
class EndTowerChallengeRsp;
}  // namespace Battle
namespace Configs {
struct TowerConf;
}
namespace Share {
class RobotData;
}

class ChallengeData : public DataModule {
  public:
    static constexpr const char* TopReachedText = "你已站在塔顶，没有更高的楼层了";

    void OnLogin() override;
    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;

    // Returns the ID of the current floor. If the player has won all floors, it is the last floor
    // plus 1, which is not in the table.
    int CurrentFloorId() const { return curFloorId_; }
    void SetCurrentFloorId(int floorId);
    // Returns the five floors that the panel shows: the one below the current floor, the current
    // one, and three above it. Null for floors that don't exist.
    const std::vector<const Configs::TowerConf*>& CurShowFloors() const {
        return curShowTowerList_;
    }
    const Configs::TowerConf* CurFloorBean() const;

    // Requests the match of the current floor from the server. If the server accepts, calls
    // `started` with the opponent.
    void StartFloor(std::function<void(const Share::RobotData& robot)> started);
    // Sends the result of the current floor to the server, then calls `done` with the result and
    // the reward, or with nothing if the server refuses.
    void EndFloor(const MatchReport& report,
                  std::function<void(std::optional<ChallengeResult>)> done);

  private:
    engine::Task<> RequestFloor(std::function<void(const Share::RobotData& robot)> started);
    void OnResult(const Battle::EndTowerChallengeRsp& response);

    static constexpr int curShowTowerListCount = 5;

    std::vector<int> floorKeys_;  // the IDs of all floors, in rising order
    int curFloorId_ = 0;
    std::vector<const Configs::TowerConf*> curShowTowerList_;
    ResultSender<Battle::EndTowerChallengeReq, Battle::EndTowerChallengeRsp> results_{
        MatchMode::Tower, [this](const auto& response) { OnResult(response); }};
};
