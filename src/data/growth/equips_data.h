// The equipment that the player owns, with its levels and stars, and the pieces that are worn.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "config/tables/enums.h"
#include "data/data_module.h"
#include "gameserver/share.pb.h"

namespace Equip {
class NotifyEquips;
class NotifyPlayerEquip;
}  // namespace Equip

class EquipsData : public DataModule {
  public:
    std::map<Configs::EquipPart, int> equipMap;  // worn pieces; -1: an unknown coach
    std::map<int, Share::EquipData> allEquipMap;

    void OnLogin() override;
    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;
    void RefreshEquipMap(const Share::EquipData& equip);
    // Updates the red dots of the parts for which the player owns better equipment than the worn
    // piece.
    void RefreshRedDot();

    // Store which pieces are worn, as reported by the server. ID 0 changes nothing.
    void WearEquip(int equipId);
    void WearCoach(int id, Configs::EquipPart position);

    void WearEquipReq(int equipId);
    void UpgradeEquipLevelReq(int equipId);

    int GetCurEquipId(Configs::EquipPart part) const;  // -1: none
    std::map<Configs::EquipPart, int> GenEquipDic() const { return equipMap; }
    std::vector<int> GenEquipList() const;
    const Share::EquipData* GetEquipData(int equipId) const;  // null: not owned
    bool HasEquip(int equipId) const { return GetEquipData(equipId) != nullptr; }
    int GetEquipLevel(int equipId) const;
    int GetEquipStar(int equipId) const;
    bool canEquipEvolve(int equipId) const;  // can get another star

    static std::string GetPropText(Configs::Attribute attribute);
    static std::string GetEquipStarPath(int starIndex);

  private:
    void OnNotifyPlayerEquip(const Equip::NotifyPlayerEquip& push);
    void OnNotifyEquip(const Equip::NotifyEquips& push);
    void Wear(const Share::PlayerEquip& worn);
};
