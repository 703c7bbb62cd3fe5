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
    // Add the attributes of equipment to `props`. Each ID belongs to the table EquipUpgrade1 and
    // stands for one piece of equipment at one level.
    static void AddEquipAttr(ActorInfoProp& props, int equipUpgradeId);
    static void AddEquipProp(ActorInfoProp& props, const std::vector<int>& equipUpgradeIds);
    int GetActorProp(Configs::Attribute attr) const { return attribute.GetFinalValue(attr); }

    ActorInfo GenActorInfo() const;  // returns the player's character for a match
    ActorInfo GenRobotInfo(const Share::RobotData& serverRobot);
    // Returns the machine that throws shuttles in a drill, as an opponent.
    ActorInfo GenFakeRobotInfo(int trainingId);
    const ActorInfo& GetRobotInfo() const { return curFakeInfo; }

  private:
    void OnNotifyAttribute(const Player::NotifyAttribute& push);
    void SetAttributes(const std::map<int, float>& attributes);
};
