// Equipment: what an upgrade costs, whether it is allowed, and the red dots that call for it.
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "data/growth/upgrades.h"
#include "match/actors/actor_part.h"

namespace Configs {
struct Equip1;
struct EquipUpgrade1;
struct Skill;
}  // namespace Configs

// Whose levels the account level limits.
enum class RoleLvLimitType : int { Equip, Consumable };

struct EquipHelper : EquipModels {
    // Bottles and protein powders.
    static bool IsConsumable(Configs::EquipPart part);
    static bool IsConsumable(const Configs::Equip1& equip);
    static std::string GetEquipIcon(int id);
    // The model that panels show: of shoes both, standing alone.
    static std::string GetEquipUIShowModelPath(int id);
    static bool IsCurWearEquip(int id);
    // What is worn, what he has besides, what he lacks; the best of his first, of the others last.
    static void EquipSort(std::vector<const Configs::Equip1*>& list);
    static const Configs::Skill* TryGetSkill(const Configs::EquipUpgrade1& row);  // null: none
    // What a bottle or powder of that level does; 0 for anything else.
    static int GetSkill(const Configs::Equip1& equip, int lv);

    static bool CanUpgradeByLv(int lv, RoleLvLimitType type);
    static bool IsMaxLv(int id);  // his account level allows no more
    // What his account level lacks for the next one; empty when nothing.
    static std::string GetCapText(int id);
    static std::string GetCapText(int lv, RoleLvLimitType type);
    static int GetEquipUpgradeCostCoin(int equipId);
    static std::pair<int, int> GetEquipUpgradeCostMaterial(int equipId);  // item, how many
    static bool HasUpgradeMaterial(int equipId);                          // or it takes none
    // Without the level, what he owns does not count: only one thing is missing at a time.
    static UpgradeCheck CanUpgrade(int equipId);

    static bool HasAnyEquipCanUpgradeByPart(Configs::EquipPart part);
    // One at least as good as what is worn.
    static bool HasAtLeastCurrentQualityEquipCanUpgradeByPart(Configs::EquipPart part);
    static bool HasBetterQualityEquipCanUpgradeByPart(Configs::EquipPart part);
    static bool HasBetterQualityEquipByPart(Configs::EquipPart part);

    // The dot "there is better equipment" is remembered as read on this device.
    static bool HasQualityRedDotReadByPart(Configs::EquipPart part);
    static void SetQualityRedDotReadDataByPart(Configs::EquipPart part);
    static void SetQualityRedDotUnReadDataByPart(Configs::EquipPart part);
    static void CheckAndResetQualityRedDot(Configs::EquipPart part);
    // And when he last looked at the list of a part; false when he never did.
    static bool HasRedDotTodayUnReadByPart(Configs::EquipPart part);
    static void SetRedDotTodayReadDataByPart(Configs::EquipPart part);
};
