// Functions about the player's equipment: images and models, the costs and conditions of upgrades,
// and red dots.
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

// The maximum level of equipment depends on the account level. There is one rule for bottles and
// protein powders (Consumable), and another for all other equipment.
enum class RoleLvLimitType : int { Equip, Consumable };

struct EquipHelper : EquipModels {
    // Return whether this is a bottle or a protein powder.
    static bool IsConsumable(Configs::EquipPart part);
    static bool IsConsumable(const Configs::Equip1& equip);

    static std::string GetEquipIcon(int id);
    // Returns the path of the model that panels show. Shoes have a separate model for this.
    static std::string GetEquipUIShowModelPath(int id);
    static bool IsCurWearEquip(int id);
    // Sorts a list as the panels show it: first the worn piece, then the owned ones by falling
    // quality, then the others by rising quality.
    static void EquipSort(std::vector<const Configs::Equip1*>& list);
    // Returns the skill that the equipment has at this level, or null.
    static const Configs::Skill* TryGetSkill(const Configs::EquipUpgrade1& row);
    // Returns the ID of the skill that a bottle or protein powder gives at this level, or 0 for
    // other equipment.
    static int GetSkill(const Configs::Equip1& equip, int lv);

    static bool CanUpgradeByLv(int lv, RoleLvLimitType type);
    static bool IsMaxLv(int id);  // returns whether the account level prevents the next level
    // Return a text that tells the player which account level allows the next level of this
    // equipment, or is required for level `lv`. Empty if the player's level is high enough.
    static std::string GetMissingLevelText(int id);
    static std::string GetMissingLevelText(int lv, RoleLvLimitType type);

    static int GetEquipUpgradeCostCoin(int equipId);
    // Returns the item ID and the count of the material for the next level.
    static std::pair<int, int> GetEquipUpgradeCostMaterial(int equipId);
    static bool HasUpgradeMaterial(int equipId);  // returns true if no material is needed
    // Returns whether the player can upgrade this equipment now. If the account level is too low,
    // materialEnough is always false.
    static UpgradeCheck CanUpgrade(int equipId);

    static bool HasAnyEquipCanUpgradeByPart(Configs::EquipPart part);
    // Returns whether the player can upgrade equipment of this slot that is at least as good as the
    // worn piece.
    static bool HasAtLeastCurrentQualityEquipCanUpgradeByPart(Configs::EquipPart part);
    static bool HasBetterQualityEquipCanUpgradeByPart(Configs::EquipPart part);
    // Returns whether the player owns equipment of this slot that is better than the worn piece.
    static bool HasBetterQualityEquipByPart(Configs::EquipPart part);
    // Returns whether equipment is of better quality than the worn piece, and does not make the
    // player weaker after the upgrades for which the player can pay now.
    static bool IsBetterThanWorn(const Configs::Equip1& equip);
    static AffordableGain AffordableLevels(int equipId);  // of a racket or pair of shoes
    // Returns what the player gets by wearing this racket or pair of shoes instead of the worn one.
    // Empty if they would not get stronger.
    static AffordableGain GainByWearing(int equipId);
    // Returns how much power a racket or pair of shoes gives. If `afterUpgrades` is true, this is
    // the power after all upgrades for which the player can pay now.
    static float PowerOf(int equipId, bool afterUpgrades = false);

    // Return and set whether the player has seen the red dot which shows that there is better
    // equipment for this slot. Stored on this device.
    static bool HasQualityRedDotReadByPart(Configs::EquipPart part);
    static void SetQualityRedDotReadDataByPart(Configs::EquipPart part);
    static void SetQualityRedDotUnReadDataByPart(Configs::EquipPart part);

    static void CheckAndResetQualityRedDot(Configs::EquipPart part);
    // Returns whether the player has opened the equipment list of this slot before, but not yet
    // today. Stored on this device.
    static bool HasRedDotTodayUnReadByPart(Configs::EquipPart part);
    static void SetRedDotTodayReadDataByPart(Configs::EquipPart part);
};
