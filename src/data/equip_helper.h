// Equipment: what an upgrade costs, whether it is allowed, and the red dots that call for it.
#pragma once

#include <string>
#include <utility>

#include "data/upgrades.h"
#include "match/actors/actor_part.h"

namespace Configs {
struct Equip1;
}

// Whose levels the account level limits.
enum class RoleLvLimitType : int { Equip, Consumable };

struct EquipHelper : EquipModels {
    // Bottles and protein powders.
    static bool IsConsumable(Configs::EquipPart part);
    static bool IsConsumable(const Configs::Equip1& equip);
    static std::string GetEquipIcon(int id);
    // What a bottle or powder of that level does; 0 for anything else.
    static int GetSkill(const Configs::Equip1& equip, int lv);

    static bool CanUpgradeByLv(int lv, RoleLvLimitType type);
    static int GetEquipUpgradeCostCoin(int equipId);
    static std::pair<int, int> GetEquipUpgradeCostMaterial(int equipId);  // item, how many
    // Without the level, what he owns does not count: only one thing is missing at a time.
    static UpgradeCheck CanUpgrade(int equipId);

    static bool HasAnyEquipCanUpgradeByPart(Configs::EquipPart part);
    static bool HasBetterQualityEquipCanUpgradeByPart(Configs::EquipPart part);
    static bool HasBetterQualityEquipByPart(Configs::EquipPart part);

    // The dot "there is better equipment" is remembered as read on this device.
    static bool HasQualityRedDotReadByPart(Configs::EquipPart part);
    static void SetQualityRedDotReadDataByPart(Configs::EquipPart part);
    static void SetQualityRedDotUnReadDataByPart(Configs::EquipPart part);
    static void CheckAndResetQualityRedDot(Configs::EquipPart part);
};
