// The tower: the floor on which the player stands, and those around it.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "data/data_module.h"
#include "data/match/kept_request.h"
#include "data/match/match_result.h"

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

    // One above the last when all have been passed; there is no row then.
    int CurrentFloorId() const { return curFloorId_; }
    void SetCurrentFloorId(int floorId);
    // The floor below, his own and three above; null where there is none.
    const std::vector<const Configs::TowerConf*>& CurShowFloors() const {
        return curShowTowerList_;
    }
    const Configs::TowerConf* CurFloorBean() const;

    // Once the server has named who waits there.
    void StartFloor(std::function<void(const Share::RobotData& robot)> started);
    // Tells the server how the present floor ended. None when it does not count it.
    void EndFloor(const MatchReport& report,
                  std::function<void(std::optional<ChallengeResult>)> done);
    // With the snapshot and before the next floor: an end that the server has not heard yet.
    void ReportUntold();

  private:
    void OnEnd(const Battle::EndTowerChallengeRsp& answer);

    static constexpr int curShowTowerListCount = 5;

    std::vector<int> floorKeys_;  // rising
    int curFloorId_ = 0;
    std::vector<const Configs::TowerConf*> curShowTowerList_;
    const KeptRequest kept_{"towerEnd"};
};
