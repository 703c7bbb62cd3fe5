// The player's character with everything that affects a match, and the current opponent.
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
    ActorInfoProp attribute;  // computed by the server
    ActorInfo curFakeInfo;    // the current opponent
    std::vector<int> killBossList;

    void OnLogin() override;
    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;
    // Replaces all attributes of the player, given by ID. A running match keeps the old ones.
    template <class Attributes>
    void AddEequipProp(const Attributes& attributes) {
        SetAttributes({attributes.begin(), attributes.end()});
    }
    // Add the attributes that equipment gives, by ID in the table EquipUpgrade1.
    static void AddEquipAttr(ActorInfoProp& props, int equipUpgradeId);
    static void AddEquipProp(ActorInfoProp& props, const std::vector<int>& equipUpgradeIds);
    int GetActorProp(Configs::Attribute attr) const { return attribute.GetFinalValue(attr); }

    ActorInfo GenActorInfo() const;  // the player's own character
    ActorInfo GenRobotInfo(const Share::RobotData& serverRobot);
    ActorInfo GenFakeRobotInfo(int trainingId);  // the ball machine of a drill
    const ActorInfo& GetRobotInfo() const { return curFakeInfo; }

  private:
    void OnNotifyAttribute(const Player::NotifyAttribute& push);
    void SetAttributes(const std::map<int, float>& attributes);
};
