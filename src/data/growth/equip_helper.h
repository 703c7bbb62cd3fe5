// Functions about equipment: the costs and conditions of upgrades, and the red dots for them.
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

// The kinds of equipment whose highest level depends on the account level.
enum class RoleLvLimitType : int { Equip, Consumable };

struct EquipHelper : EquipModels {
    // Return whether this is a bottle or a protein powder.
    static bool IsConsumable(Configs::EquipPart part);
    static bool IsConsumable(const Configs::Equip1& equip);
    static std::string GetEquipIcon(int id);
    // Returns the path of the model that panels show. Shoes have a separate one for this.
    static std::string GetEquipUIShowModelPath(int id);
    static bool IsCurWearEquip(int id);
    // Sorts the worn piece first, then the owned ones by falling quality, then the others by rising
    // quality.
    static void EquipSort(std::vector<const Configs::Equip1*>& list);
    static const Configs::Skill* TryGetSkill(const Configs::EquipUpgrade1& row);  // null: none
    // Returns the effect of a bottle or protein powder at this level, as a skill ID. 0 for other
    // equipment.
    static int GetSkill(const Configs::Equip1& equip, int lv);

    static bool CanUpgradeByLv(int lv, RoleLvLimitType type);
    static bool IsMaxLv(int id);  // the account level allows no higher one
    // Return a text that names the account level required for the next level of this equipment, or
    // for level `lv`. Empty if the player has reached it.
    static std::string GetCapText(int id);
    static std::string GetCapText(int lv, RoleLvLimitType type);
    static int GetEquipUpgradeCostCoin(int equipId);
    static std::pair<int, int> GetEquipUpgradeCostMaterial(int equipId);  // item ID and count
    static bool HasUpgradeMaterial(int equipId);                          // true if none is needed
    // If the account level is too low, the materials are not checked and materialEnough is false.
    static UpgradeCheck CanUpgrade(int equipId);

    static bool HasAnyEquipCanUpgradeByPart(Configs::EquipPart part);
    // The equipment to upgrade must be at least as good as the worn piece.
    static bool HasAtLeastCurrentQualityEquipCanUpgradeByPart(Configs::EquipPart part);
    static bool HasBetterQualityEquipCanUpgradeByPart(Configs::EquipPart part);
    static bool HasBetterQualityEquipByPart(Configs::EquipPart part);

    // Return and set whether the player has seen the red dot for better equipment. Stored on this
    // device.
    static bool HasQualityRedDotReadByPart(Configs::EquipPart part);
    static void SetQualityRedDotReadDataByPart(Configs::EquipPart part);
    static void SetQualityRedDotUnReadDataByPart(Configs::EquipPart part);
    static void CheckAndResetQualityRedDot(Configs::EquipPart part);
    // Returns whether the player last opened the list of this part on an earlier day; false if
    // never. Also stored on this device.
    static bool HasRedDotTodayUnReadByPart(Configs::EquipPart part);
    static void SetRedDotTodayReadDataByPart(Configs::EquipPart part);
};
