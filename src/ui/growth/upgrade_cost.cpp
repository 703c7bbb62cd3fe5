/*
 * Writes the held and needed amounts of coins and material, and leaves the icon unchanged if the
 * material has no table row.
 */
#include "ui/growth/upgrade_cost.h"

#include "config/tables/item_conf.h"
#include "engine/scene/component_type.h"

COMPONENT(UpgradeCost);

void UpgradeCost::Show(std::int64_t coins, int material, std::int64_t materials) {
    coinText->text = ItemCostText(ItemConfManager::coinID, coins);
    materialText->text = ItemCostText(material, materials);
    if (const Configs::ItemConf* const item = ItemConfManager::Get(material))
        ItemsData::SetIconSprite(*materialIcon, *item);
}
