// What the player wears, and the equipment that he owns with its levels and stars.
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
    std::map<Configs::EquipPart, int> equipMap;  // what is worn; a coach who is unknown is -1
    std::map<int, Share::EquipData> allEquipMap;

    void OnLogin() override;
    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;
    void RefreshEquipMap(const Share::EquipData& equip);
    // Says again where there is better equipment than what he wears.
    void RefreshRedDot();

    // As the server says: 0 leaves a part as it is.
    void WearEquip(int equipId);
    void WearCoach(int id, Configs::EquipPart position);

    void WearEquipReq(int equipId);
    void UpgradeEquipLevelReq(int equipId);

    int GetCurEquipId(Configs::EquipPart part) const;  // -1: none
    std::map<Configs::EquipPart, int> GenEquipDic() const { return equipMap; }
    std::vector<int> GenEquipList() const;
    const Share::EquipData* GetEquipData(int equipId) const;  // null: he does not own it
    bool HasEquip(int equipId) const { return GetEquipData(equipId) != nullptr; }
    int GetEquipLevel(int equipId) const;
    int GetEquipStar(int equipId) const;
    bool canEquipEvolve(int equipId) const;  // to one more star

    static std::string GetPropText(Configs::Attribute attribute);
    static std::string GetEquipStarPath(int starIndex);

  private:
    void OnNotifyPlayerEquip(const Equip::NotifyPlayerEquip& push);
    void OnNotifyEquip(const Equip::NotifyEquips& push);
    void Wear(const Share::PlayerEquip& worn);
};
