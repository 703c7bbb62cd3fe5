// The equipment that the player owns, with its levels and stars, and which pieces are worn.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "config/tables/enums.h"
#include "data/data_module.h"

namespace Equip {
class NotifyEquips;
class NotifyPlayerEquip;
}  // namespace Equip
namespace Share {
class PlayerEquip;
}

// A piece of equipment that the player owns.
struct EquipData {
    int id = 0;
    int lv = 0;
    int star = 0;
};

class EquipsData : public DataModule {
  public:
    // The ID of the worn piece or coach in each slot. -1: a coach who is not in the table Coach.
    std::map<Configs::EquipPart, int> equipMap;
    std::map<int, EquipData> allEquipMap;  // by equipment ID

    void OnLogin() override;
    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;
    void RefreshEquipMap(const EquipData& equip);
    // Shows a red dot at each slot for which the player owns better equipment than the worn piece.
    void RefreshRedDot();

    // Store which pieces are worn, as the server reports it. An ID of 0 changes nothing.
    void WearEquip(int equipId);
    void WearCoach(int id, Configs::EquipPart position);

    void WearEquipReq(int equipId);
    void UpgradeEquipLevelReq(int equipId);

    int GetCurEquipId(Configs::EquipPart part) const;  // returns -1 if nothing is worn
    std::map<Configs::EquipPart, int> GenEquipDic() const { return equipMap; }
    std::vector<int> GenEquipList() const;
    // Returns null if the player does not own this equipment.
    const EquipData* GetEquipData(int equipId) const;
    bool HasEquip(int equipId) const { return GetEquipData(equipId) != nullptr; }
    int GetEquipLevel(int equipId) const;
    int GetEquipStar(int equipId) const;
    bool canEquipEvolve(int equipId) const;  // returns whether the piece can get another star

    static std::string GetPropText(Configs::Attribute attribute);
    static std::string GetEquipStarPath(int starIndex);

  private:
    void OnNotifyPlayerEquip(const Equip::NotifyPlayerEquip& push);
    void OnNotifyEquip(const Equip::NotifyEquips& push);
    void Wear(const Share::PlayerEquip& worn);
};
