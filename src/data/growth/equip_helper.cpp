/*
 * Combines the config tables with the levels and worn pieces in EquipsData to answer what an
 * upgrade costs, whether it is possible and which piece is better. An upgrade check runs from the
 * account limit to the row of the current level and then to the player's coins and material. The
 * checks for whole slots run it on the owned pieces. Results are computed anew on each call; the
 * only state written here is the red dot marks in the preferences.
 */
#include "data/growth/equip_helper.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <optional>

#include "config/power_of.h"
#include "config/tables/bottle_upgrade_conf.h"
#include "config/tables/equip_1.h"
#include "config/tables/equip_upgrade_1.h"
#include "config/tables/item_conf.h"
#include "config/tables/protein_powder_upgrade_conf.h"
#include "config/tables/role_lv.h"
#include "config/tables/skill.h"
#include "core/events/dispatch.h"
#include "core/events/equip_events.h"
#include "core/utils/time_util.h"
#include "data/growth/equips_data.h"
#include "data/player_datas.h"
#include "data/player_helper.h"
#include "data/user_datas.h"
#include "engine/files/preferences.h"

using Configs::EquipPart;

namespace {

// The zeros matter: callers use a default Cost where there is no next level.
struct Cost {
    int coins = 0, material = 0, count = 0;
};

// Returns the cost of the next level of this equipment, or nothing if there is no such level.
std::optional<Cost> CostOf(int equipId) {
    const Configs::Equip1* const equip = Equip1Manager::Get(equipId);
    if (!equip) return {};
    const int level = Datas().equipsData->GetEquipLevel(equipId);
    // Generic because the bottle and powder tables have different row types with the same column
    // names. The row of the current level holds the price of the next one: at level 3, row 3 gives
    // the price of level 4.
    const auto consumable = [](const auto* row) -> std::optional<Cost> {
        if (!row) return {};
        return Cost{row->CoinQuantity, row->UpgradeMaterialId, row->UpgradeMaterialQuantity};
    };
    if (equip->Part == EquipPart::Bottle)
        return consumable(BottleUpgradeConfManager::GetByEquipIdGrade(equipId, level));
    if (equip->Part == EquipPart::ProteinPowder)
        return consumable(ProteinPowderUpgradeConfManager::GetByEquipIdGrade(equipId, level));
    const Configs::EquipUpgrade1* const row = EquipUpgrade1Manager::GetByEidLv(equipId, level);
    if (!row) return {};
    return Cost{row->CoinNum, row->MaterialId, row->MaterialNum};
}

RoleLvLimitType LimitOf(const Configs::Equip1& equip) {
    return EquipHelper::IsConsumable(equip) ? RoleLvLimitType::Consumable : RoleLvLimitType::Equip;
}

// The limits are inclusive: with EquipMaxLv 10, level 10 is allowed and 11 is not.
bool Allows(const Configs::RoleLv& row, int lv, RoleLvLimitType type) {
    switch (type) {
        case RoleLvLimitType::Equip:
            return lv <= row.EquipMaxLv;
        case RoleLvLimitType::Consumable:
            return lv <= row.ConsumableMaxLv;
    }
    return false;
}

bool IsOpen(EquipPart part) {
    using enum Configs::FunctionMark;
    return Datas().userData->IsOpenFunction(part == EquipPart::Bottle          ? Bottle
                                            : part == EquipPart::ProteinPowder ? ProteinPowder
                                                                               : Equipment);
}

// An empty slot has the ID -1. Callers take a null row to mean that nothing is worn.
const Configs::Equip1* WornEquip(EquipPart part) {
    return Equip1Manager::Get(Datas().equipsData->GetCurEquipId(part));
}

// Returns the row of a racket or pair of shoes at its current level. Null if there is none.
const Configs::EquipUpgrade1* LevelOf(int equipId) {
    return EquipUpgrade1Manager::GetByEidLv(equipId, Datas().equipsData->GetEquipLevel(equipId));
}

// Calls the test only for owned pieces of this slot that have a row in Equip1, and stops at the
// first match. Other IDs in the map are skipped.
template <class Test>
bool OwnsAny(EquipPart part, Test&& test) {
    return std::ranges::any_of(Datas().equipsData->allEquipMap, [&](const auto& entry) {
        const Configs::Equip1* const row = Equip1Manager::Get(entry.first);
        return row && row->Part == part && test(*row);
    });
}

// Returns the key of the preference that stores whether the player has seen a red dot at this
// equipment slot. Empty if the slot has no red dots.
std::string KeyOf(const char* dot, EquipPart part) {
    switch (part) {
        case EquipPart::Racket:
            return fmt::format("{}_RedDot_Racket", dot);
        case EquipPart::Shoes:
            return fmt::format("{}_RedDot_Shoes", dot);
        case EquipPart::Bottle:
            return fmt::format("{}_RedDot_Bottle", dot);
        case EquipPart::ProteinPowder:
            return fmt::format("{}_RedDot_ProteinPowder", dot);
        default:
            return {};
    }
}
// Prefixes of the stored keys, as in "Equip_RedDot_Racket". Changing one orphans the marks already
// stored on devices. Quality keys hold 1 for seen and 0 for unseen; Today keys hold a time.
constexpr const char *Quality = "Quality", *Today = "Equip";

// Stores first, so that listeners of the event read the new value. A slot without red dots has an
// empty key and causes neither a write nor an event.
void StorePreference(const std::string& key, std::int64_t value) {
    if (key.empty()) return;
    engine::Preferences::SetInt(key, value);
    Dispatch(EventsDef::ON_EQUIP_RED_POINT_UPDATE);
}

}  // namespace

bool EquipHelper::IsConsumable(EquipPart part) {
    return part == EquipPart::Bottle || part == EquipPart::ProteinPowder;
}

bool EquipHelper::IsConsumable(const Configs::Equip1& equip) {
    return IsConsumable(equip.Part);
}

// Only shoes have an icon for each sex: ID 5 gives equip_icon_5_1.png for a female player if it is
// a pair of shoes, and equip_icon_5.png if it is a racket or unknown.
std::string EquipHelper::GetEquipIcon(int id) {
    const Configs::Equip1* const row = Equip1Manager::Get(id);
    const char* const sex = !row || row->Part != EquipPart::Shoes ? ""
                            : PlayerHelper::IsPlayerFemaleSex()   ? "_1"
                                                                  : "_2";
    return fmt::format("{}/ui_textures/item_tex/equip_icon_{}{}.png", UIConst::TEXTURE_ROOT, id,
                       sex);
}

std::string EquipHelper::GetEquipUIShowModelPath(int id) {
    const Configs::Equip1* const row = Equip1Manager::Get(id);
    if (!row || row->Part != EquipPart::Shoes)
        return GetEquipModelPath(id, false, Datas().userData->sexType);
    // The sex appears twice, as the folder and as the start of the file name.
    return fmt::format("{0}/Prop/Shose/{1}/prefab/{1}_{2}.prefab", UIConst::ASSET_ROOT,
                       PlayerHelper::IsPlayerFemaleSex() ? "female" : "male", row->Path);
}

bool EquipHelper::IsCurWearEquip(int id) {
    const Configs::Equip1* const row = Equip1Manager::Get(id);
    return row && Datas().equipsData->GetCurEquipId(row->Part) == id;
}

// Sorts by a tuple in which false comes before true, hence the negated conditions. Owned pieces
// use the negative quality, so 5 becomes -5 and comes before 3, which becomes -3. The ID breaks
// ties, because this sort does not keep the order of equal elements. The list must not contain
// null.
void EquipHelper::EquipSort(std::vector<const Configs::Equip1*>& list) {
    std::ranges::sort(list, {}, [](const Configs::Equip1* row) {
        const bool isOwned = Datas().equipsData->HasEquip(row->Id);
        return std::tuple(!IsCurWearEquip(row->Id), !isOwned,
                          isOwned ? -row->Quality : row->Quality, row->Id);
    });
}

const Configs::Skill* EquipHelper::TryGetSkill(const Configs::EquipUpgrade1& row) {
    return row.SkillId.empty() ? nullptr : SkillManager::Get(row.SkillId.front());
}

// A bottle row names a single skill, while a powder row has a list, of which only the first counts
// here. A level without a row gives 0.
int EquipHelper::GetSkill(const Configs::Equip1& equip, int lv) {
    if (equip.Part == EquipPart::Bottle) {
        const auto* const row = BottleUpgradeConfManager::GetByEquipIdGrade(equip.Id, lv);
        return row ? row->Effect : 0;
    }
    if (equip.Part != EquipPart::ProteinPowder) return 0;
    const auto* const row = ProteinPowderUpgradeConfManager::GetByEquipIdGrade(equip.Id, lv);
    return row && !row->Effect.empty() ? row->Effect[0] : 0;
}

// `lv` is the level to reach, not the current one, so callers that ask about an upgrade pass the
// current level plus 1.
bool EquipHelper::CanUpgradeByLv(int lv, RoleLvLimitType type) {
    const auto* const row = RoleLvManager::Get(Datas().userData->accountLevel);
    // Before the server has sent the account level, there is no row for it.
    return row && Allows(*row, lv, type);
}

std::string EquipHelper::GetMissingLevelText(int id) {
    const Configs::Equip1* const equip = Equip1Manager::Get(id);
    if (!equip) return "";
    // Above this text stands "Max". Players would think that the equipment is finished.
    const int next = Datas().equipsData->GetEquipLevel(id) + 1;
    // Tests the same level as IsMaxLv: for a piece at level 10, the account row must allow level
    // 11.
    return MissingLevelText(
        [&](const Configs::RoleLv& row) { return Allows(row, next, LimitOf(*equip)); },
        "角色{}级后能继续升级");
}

// Tests `lv` itself, whereas the overload for a piece tests one above its current level.
std::string EquipHelper::GetMissingLevelText(int lv, RoleLvLimitType type) {
    return MissingLevelText([&](const Configs::RoleLv& row) { return Allows(row, lv, type); },
                            "角色{}级后能升级");
}

// Looks only at the account limit. That the upgrade table has no further row is found by CostOf
// instead. An unknown ID gives false.
bool EquipHelper::IsMaxLv(int id) {
    const Configs::Equip1* const row = Equip1Manager::Get(id);
    return row && !CanUpgradeByLv(Datas().equipsData->GetEquipLevel(id) + 1, LimitOf(*row));
}

// Gives 0 both for a free upgrade and when there is no next level; CostOf can tell these apart.
int EquipHelper::GetEquipUpgradeCostCoin(int equipId) {
    return CostOf(equipId).value_or(Cost()).coins;
}

std::pair<int, int> EquipHelper::GetEquipUpgradeCostMaterial(int equipId) {
    const Cost cost = CostOf(equipId).value_or(Cost());
    return {cost.material, cost.count};
}

// Also true when there is no next level, since the cost is then zero. CanUpgrade therefore checks
// the cost row itself first.
bool EquipHelper::HasUpgradeMaterial(int equipId) {
    const auto [material, count] = GetEquipUpgradeCostMaterial(equipId);
    return material == 0 || count == 0 || PlayerHas(material, count);
}

// An unknown ID, the account limit and a missing cost row all give the empty result. Coins and
// material share one flag, so the caller cannot tell which of them is short.
UpgradeCheck EquipHelper::CanUpgrade(int equipId) {
    const Configs::Equip1* const row = Equip1Manager::Get(equipId);
    if (!row || IsMaxLv(equipId)) return {};
    const std::optional<Cost> cost = CostOf(equipId);
    if (!cost) return {};
    const bool isEnough =
        PlayerHas(ItemConfManager::coinID, cost->coins) && HasUpgradeMaterial(equipId);
    return {isEnough, isEnough, true};
}

bool EquipHelper::HasAnyEquipCanUpgradeByPart(EquipPart part) {
    return IsOpen(part) && OwnsAny(part, [](const auto& row) { return CanUpgrade(row.Id); });
}

// With a worn piece of quality 3, pieces of quality 3 and above count, including the worn one. If
// nothing is worn, any upgradable piece will do.
bool EquipHelper::HasAtLeastCurrentQualityEquipCanUpgradeByPart(EquipPart part) {
    const Configs::Equip1* const worn = WornEquip(part);
    if (!worn) return HasAnyEquipCanUpgradeByPart(part);
    return IsOpen(part) && OwnsAny(part, [&](const Configs::Equip1& row) {
               return row.Quality >= worn->Quality && CanUpgrade(row.Id);
           });
}

// The comparison is strict, so the worn piece itself never counts, unlike in the check for at
// least the current quality.
bool EquipHelper::HasBetterQualityEquipCanUpgradeByPart(EquipPart part) {
    const Configs::Equip1* const worn = WornEquip(part);
    if (!worn) return HasAnyEquipCanUpgradeByPart(part);
    return OwnsAny(part, [&](const Configs::Equip1& row) {
        return row.Quality > worn->Quality && CanUpgrade(row.Id);
    });
}

// An empty slot gives false here, although IsBetterThanWorn regards every piece as better than
// nothing.
bool EquipHelper::HasBetterQualityEquipByPart(EquipPart part) {
    return WornEquip(part) && IsOpen(part) && OwnsAny(part, IsBetterThanWorn);
}

// The candidate is rated after the upgrades that the player can afford, the worn piece as it is
// now. A candidate with power 80 that can gain 30 passes against a worn 100. If neither has a row
// in EquipUpgrade1, both powers are 0 and quality alone decides.
bool EquipHelper::IsBetterThanWorn(const Configs::Equip1& equip) {
    const Configs::Equip1* const worn = WornEquip(equip.Part);
    return !worn || (equip.Quality > worn->Quality && PowerOf(equip.Id, true) >= PowerOf(worn->Id));
}

// Buys levels on paper, one at a time, until the account limit, the end of the table or the
// player's means stop it. Suppose the piece is at level 3, the next levels cost 100 and 150 coins,
// and the player has 200. The first total of 100 fits, so `last` moves to level 4; the second
// total of 250 does not, so the gain is one level.
AffordableGain EquipHelper::AffordableLevels(int equipId) {
    const auto* const current = LevelOf(equipId);
    if (!current) return {};
    const Configs::EquipUpgrade1* last = current;  // the highest level that the player can buy now
    std::map<int, std::int64_t> prices;            // of all levels together, by item ID
    while (CanUpgradeByLv(last->Lv + 1, RoleLvLimitType::Equip)) {
        // The prices add up over the levels, because all of them are paid from the same stock.
        // Testing each level alone would count the same coins several times.
        prices[ItemConfManager::coinID] += last->CoinNum;
        prices[last->MaterialId] += last->MaterialNum;
        const auto* const next = EquipUpgrade1Manager::GetByEidLv(equipId, last->Lv + 1);
        if (!next || !std::ranges::all_of(prices, [](const auto& price) {
                return price.second == 0 || PlayerHas(price.first, price.second);
            }))
            break;
        last = next;
    }
    AffordableGain gain;
    // If no level was affordable, `last` is still `current`, and this adds zero levels and two
    // equal attribute maps.
    gain.Add(last->Lv - current->Lv, current->AttributeMap, last->AttributeMap);
    return gain;
}

// Compares both pieces at their current levels, without affordable upgrades. A missing row counts
// as having no attributes, and a piece that is not owned is rated at level 1.
AffordableGain EquipHelper::GainByWearing(int equipId) {
    const auto attributesOf = [](int id) {
        const auto* const current = LevelOf(id);
        return current ? current->AttributeMap : std::unordered_map<int, int>();
    };
    const Configs::Equip1* const row = Equip1Manager::Get(equipId);
    if (!row) return {};
    AffordableGain gain;
    gain.Add(1, attributesOf(Datas().equipsData->GetCurEquipId(row->Part)), attributesOf(equipId));
    return gain.power > 0 ? gain : AffordableGain();
}

float EquipHelper::PowerOf(int equipId, bool afterUpgrades) {
    const auto* const row = LevelOf(equipId);
    if (!row) return 0;
    // The namespace is required: without it, the name would refer to this method instead of the
    // function that rates attributes.
    return Configs::PowerOf(row->AttributeMap) +
           (afterUpgrades ? AffordableLevels(equipId).power : 0);
}

bool EquipHelper::HasQualityRedDotReadByPart(EquipPart part) {
    const std::string key = KeyOf(Quality, part);
    return !key.empty() && engine::Preferences::GetInt(key) == 1;
}

void EquipHelper::SetQualityRedDotReadDataByPart(EquipPart part) {
    StorePreference(KeyOf(Quality, part), 1);
}

void EquipHelper::SetQualityRedDotUnReadDataByPart(EquipPart part) {
    StorePreference(KeyOf(Quality, part), 0);
}

// Makes the dot appear again once a better piece becomes upgradable. Slots that are already unread
// are left alone, which saves a write and an event.
void EquipHelper::CheckAndResetQualityRedDot(EquipPart part) {
    if (HasQualityRedDotReadByPart(part) && HasBetterQualityEquipCanUpgradeByPart(part))
        SetQualityRedDotUnReadDataByPart(part);
}

bool EquipHelper::HasRedDotTodayUnReadByPart(EquipPart part) {
    const std::string key = KeyOf(Today, part);
    return engine::Preferences::Has(key) && engine::Preferences::GetTime(key) / TimeUtil::OneDay !=
                                                TimeUtil::Stamp_NowDateTime() / TimeUtil::OneDay;
}

// Stores the time instead of a flag, so the mark runs out by itself when the day number changes.
void EquipHelper::SetRedDotTodayReadDataByPart(EquipPart part) {
    StorePreference(KeyOf(Today, part), TimeUtil::Stamp_NowDateTime());
}
