// The tower: the player's current floor and the floors around it.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "data/data_module.h"
#include "data/match/match_result.h"
#include "data/match/stored_request.h"

namespace Battle {
class EndTowerChallengeRsp;
}
namespace Configs {
struct TowerConf;
}
namespace Share {
class RobotData;
}

class ChallengeData : public DataModule {
  public:
    static constexpr const char* OnTop = "你已站在塔顶，没有更高的楼层了";

    void OnLogin() override;
    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;

    // If the player has won all floors, this is the last floor plus 1, which is not in the table.
    int CurrentFloorId() const { return curFloorId_; }
    void SetCurrentFloorId(int floorId);
    // The floor below the current one, the current one and three above it; null where there is
    // none.
    const std::vector<const Configs::TowerConf*>& CurShowFloors() const {
        return curShowTowerList_;
    }
    const Configs::TowerConf* CurFloorBean() const;

    // Requests the current floor. Calls `started` with the opponent when the server has accepted
    // it.
    void StartFloor(std::function<void(const Share::RobotData& robot)> started);
    // Reports the result of the current floor, then calls `done`: with nothing if the server
    // refuses it.
    void EndFloor(const MatchReport& report,
                  std::function<void(std::optional<ChallengeResult>)> done);
    // Sends a stored result that the server has not received yet. Called with the snapshot and
    // before the next floor.
    void ResendResult();

  private:
    void OnEnd(const Battle::EndTowerChallengeRsp& answer);

    static constexpr int curShowTowerListCount = 5;

    std::vector<int> floorKeys_;  // in rising order
    int curFloorId_ = 0;
    std::vector<const Configs::TowerConf*> curShowTowerList_;
    const StoredRequest storedResult_{"towerEnd"};
};
