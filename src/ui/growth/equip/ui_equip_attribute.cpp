/*
 * Compares the effects of a piece of equipment at two levels and shows them as a list.
 * UIEquipAttribute::Init() gets the lines from EffectsOf() and passes them by index to
 * UIEquipAttributeItem::Show(), which decides whether the second value is worth showing.
 * EffectsOf() asks three tables in turn, and a table without a row for the current level adds
 * nothing, so callers need not know which kind of equipment they have.
 */
#include "ui/growth/equip/ui_equip_attribute.h"

#include "config/tables/bottle_upgrade_conf.h"
#include "config/tables/equip_upgrade_1.h"
#include "config/tables/protein_powder_upgrade_conf.h"
#include "data/growth/attribute_helper.h"
#include "data/growth/consumable_helper.h"
#include "engine/scene/component_type.h"
#include "ui/framework/ui_mgr.h"

COMPONENT(UIEquipAttributeItem);
COMPONENT(UIEquipAttribute);

namespace {

// Looks up the rows of two levels in one table. `now` can be null, so test it before use. If it is
// not null, `next` is not null either.
template <class Row>
struct Levels {
    const Row *now, *next;  // `next` is the same as `now` at the last level

    template <class Get>
    Levels(Get get, int equipId, int level, int nextLevel)
        : now(get(equipId, level)), next(get(equipId, nextLevel)) {
        if (!next) next = now;
    }
};

}  // namespace

std::vector<EquipEffect> EffectsOf(int equipId, int level, int nextLevel) {
    std::vector<EquipEffect> effects;
    using Configs::BottleUpgradeConf, Configs::ProteinPowderUpgradeConf, Configs::EquipUpgrade1;
    const Levels<BottleUpgradeConf> bottle(BottleUpgradeConfManager::GetByEquipIdGrade, equipId,
                                           level, nextLevel);
    // Each function writes one text from a row, so a bottle gives three effects in this order.
    if (bottle.now)
        for (const auto text :
             {ConsumableHelper::GetUseFrequencyStr, ConsumableHelper::GetUseIntervalStr,
              ConsumableHelper::GetRecoveryStr})
            effects.push_back({"", "", text(*bottle.now), text(*bottle.next)});
    const Levels<ProteinPowderUpgradeConf> powder(
        ProteinPowderUpgradeConfManager::GetByEquipIdGrade, equipId, level, nextLevel);
    // `powder.now` is tested before its Effect is read, so a missing row ends the loop at once.
    // The current row sets the number of lines, and the same index is used for both rows.
    for (int i = 0; powder.now && i < static_cast<int>(powder.now->Effect.size()); ++i)
        effects.push_back({"", "", ConsumableHelper::GetDesc(*powder.now, i),
                           ConsumableHelper::GetDesc(*powder.next, i)});
    const Levels<EquipUpgrade1> equip(EquipUpgrade1Manager::GetByEidLv, equipId, level, nextLevel);
    if (equip.now)
        for (const int number : equip.now->AttributeType) {
            const auto type = static_cast<Configs::Attribute>(number);
            // The types come from the current row, so an attribute that is listed only in the next
            // row gets no line.
            const auto value = [type](const EquipUpgrade1& row) {
                return AttributeHelper::GetAttributeValueStr(type, row.GetAttributeValue(type));
            };
            effects.push_back({AttributeHelper::GetAttributeIconPath(type),
                               AttributeHelper::GetAttributeName(type) + ":", value(*equip.now),
                               value(*equip.next)});
        }
    return effects;
}

void UIEquipAttributeItem::Show(const EquipEffect& effect, bool isUpgrade) {
    imgAttr->Object().SetActive(!effect.icon.empty());
    // Whole sentences have no icon. The image is then hidden, and no sprite is requested for an
    // empty path.
    if (!effect.icon.empty()) UIMgr::SetSprite(*imgAttr, effect.icon);
    txtCur->text = effect.name.empty()
                       ? effect.now
                       : fmt::format("<color={}><size=26>{}</size></color><b>{}</b>", wordColor,
                                     effect.name, effect.now);
    txtNext->text = effect.next;
    // Compares the texts, not the numbers. At the last level both come from the same row, so the
    // arrow stays hidden even if `isUpgrade` is true.
    const bool isBetter = isUpgrade && effect.next != effect.now;
    txtNext->Object().SetActive(isBetter);
    arrow->SetActive(isBetter);
}

void UIEquipAttribute::Init(int equipId, int level, bool isUpgrade) {
    // `isUpgrade` counts as 0 or 1: at level 3, an upgrade compares levels 3 and 4, otherwise 3 is
    // compared with itself.
    const std::vector<EquipEffect> effects = EffectsOf(equipId, level, level + isUpgrade);
    attributeItems_.Show(*attributeItem, Object(), effects.size(),
                         [&](UIEquipAttributeItem& row, int i) {
                             row.Show(effects[static_cast<std::size_t>(i)], isUpgrade);
                         });
}
