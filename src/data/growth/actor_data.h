// What the player brings into a match, and whom he meets there.
//
//   Datas().actorData->GenActorInfo();
#pragma once

#include <map>
#include <vector>

#include "data/data_module.h"
#include "match/actors/actor_info.h"

namespace Player {
class NotifyAttribute;
}
namespace Share {
class RobotData;
}

class ActorData : public DataModule {
  public:
    ActorInfoProp attribute;  // as the server computes them
    ActorInfo curFakeInfo;    // the opponent who was made last
    std::vector<int> killBossList;

    void OnLogin() override;
    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;
    // All attributes of the player, by id. A match that is being played feels them at once.
    template <class Attributes>
    void AddEequipProp(const Attributes& attributes) {
        SetAttributes({attributes.begin(), attributes.end()});
    }
    // What a level of an item gives.
    static void AddEquipAttr(ActorInfoProp& props, int equipUpgradeId);
    static void AddEquipProp(ActorInfoProp& props, const std::vector<int>& equipUpgradeIds);
    int GetActorProp(Configs::Attribute attr) const { return attribute.GetFinalValue(attr); }

    ActorInfo GenActorInfo() const;  // the player himself
    ActorInfo GenRobotInfo(const Share::RobotData& serverRobot);
    ActorInfo GenFakeRobotInfo(int trainingId);  // the ball launcher of a drill
    const ActorInfo& GetRobotInfo() const { return curFakeInfo; }

  private:
    void OnNotifyAttribute(const Player::NotifyAttribute& push);
    void SetAttributes(const std::map<int, float>& attributes);
};
