/*
 * Writes a price into the text and compares it with the player's bag. ShowCostData() and
 * ShowCostDataCol() share Show() and differ in colouring and in how they treat a price of zero.
 * ShowCostAndHaveData() works on its own and also displays the owned amount.
 */
#include "ui/widgets/ui_equip_material_cost_item.h"

#include "config/tables/item_conf.h"
#include "data/items_data.h"
#include "data/player_datas.h"
#include "data/unit_helper.h"
#include "engine/scene/component_type.h"
#include "ui/framework/ui_mgr.h"

COMPONENT(UIEquipMaterialCostItem);

bool UIEquipMaterialCostItem::ShowCostAndHaveData(int costID, std::int64_t costCount) {
    // For an unknown item, the icon and text stay as they were.
    if (!ItemConfManager::Get(costID)) return false;
    UIMgr::SetSprite(*itemIcon, ItemsData::GetPropIconPath(costID));
    const std::int64_t owned = Datas().itemDatas->GetItemCount(costID);
    const bool isEnough = owned >= costCount;
    // Only the owned amount is coloured and shortened; the needed amount is written in full. With
    // 3 of 10, the 3 gets notEnoughColor and the result is false.
    costText->text = fmt::format("<color={}>{}</color>/{}", isEnough ? enoughColor : notEnoughColor,
                                 UnitHelper::ShortCount(owned), costCount);
    return isEnough;
}

bool UIEquipMaterialCostItem::ShowCostData(int costID, std::int64_t costCount,
                                           const std::string& commonSymbol) {
    // The short circuit leaves the old price in the text, so callers have to hide it themselves if
    // it shouldn't be seen.
    return costID == 0 || costCount == 0 || Show(costID, costCount, commonSymbol, false);
}

bool UIEquipMaterialCostItem::ShowCostDataCol(int costID, std::int64_t costCount,
                                              const std::string& commonSymbol) {
    // Unlike ShowCostData(), this also writes an amount of 0, for example as "x0".
    return Show(costID, costCount, commonSymbol, true);
}

bool UIEquipMaterialCostItem::Show(int costID, std::int64_t costCount,
                                   const std::string& commonSymbol, bool isColored) {
    // Money isn't counted in the bag, so its price has no icon and always counts as payable.
    const bool isMoney = costID == ItemsData::moneyID;
    itemIcon->Object().SetActive(!isMoney);
    if (isMoney) {
        costText->text = fmt::format("￥{}", costCount);
        return true;
    }
    // Unknown items have a price but no icon.
    if (const Configs::ItemConf* const item = ItemConfManager::Get(costID))
        ItemsData::SetIconSprite(*itemIcon, *item);
    const bool isEnough = Datas().itemDatas->GetItemCount(costID) >= costCount;
    const std::string text = fmt::format("{}{}", commonSymbol, costCount);
    costText->text =
        isColored && !isEnough ? fmt::format("<color={}>{}</color>", notEnoughColor, text) : text;
    return isEnough;
}
