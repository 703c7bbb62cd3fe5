// The player's character with all data that a match needs, and the current opponent.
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
    ActorInfoProp attribute;  // the player's attributes, as calculated by the server
    ActorInfo curFakeInfo;    // the current opponent
    std::vector<int> killBossList;

    void OnLogin() override;
    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;
    // Replaces all attributes of the player. The parameter maps attribute IDs to values. A running
    // match keeps the old attributes.
    template <class Attributes>
    void AddEequipProp(const Attributes& attributes) {
        SetAttributes({attributes.begin(), attributes.end()});
    }
    // Add the attributes that pieces of equipment give at a certain level, by their IDs in the
    // table EquipUpgrade1.
    static void AddEquipAttr(ActorInfoProp& props, int equipUpgradeId);
    static void AddEquipProp(ActorInfoProp& props, const std::vector<int>& equipUpgradeIds);
    int GetActorProp(Configs::Attribute attr) const { return attribute.GetFinalValue(attr); }

    ActorInfo GenActorInfo() const;  // returns the player's character for a match
    ActorInfo GenRobotInfo(const Share::RobotData& serverRobot);
    ActorInfo GenFakeRobotInfo(int trainingId);  // returns the ball launcher of a drill
    const ActorInfo& GetRobotInfo() const { return curFakeInfo; }

  private:
    void OnNotifyAttribute(const Player::NotifyAttribute& push);
    void SetAttributes(const std::map<int, float>& attributes);
};
