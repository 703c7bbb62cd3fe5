// Lists all drinks. Shows the effect of the selected one and upgrades it, which takes time.
#include "config/tables/consumable.h"
#include "config/tables/consumable_upgrade.h"
#include "config/tables/item_conf.h"
#include "core/events/equip_events.h"
#include "core/events/player_events.h"
#include "data/growth/consumable_data.h"
#include "data/growth/equip_helper.h"
#include "data/item_helper.h"
#include "data/items_data.h"
#include "data/player_datas.h"
#include "ui/framework/lists/copies.h"
#include "ui/framework/lobby_page.h"
#include "ui/growth/exercise/drink_texts.h"
#include "ui/growth/exercise/ui_consumables_item.h"
#include "ui/panels/growth.h"
#include "ui/widgets/disabled_reason.h"
#include "ui/widgets/double_click_filter.h"
#include "ui/widgets/ui_equip_material_cost_item.h"
#include "ui/widgets/ui_player_top_info.h"

namespace {

// Returns why the drink can't be upgraded, or an empty string. The button shows this text instead
// of its label.
std::string ReasonNotToUpgrade(int id) {
    // The checks go from the account level to a running upgrade and then to the materials, and
    // only the first reason that applies is shown.
    const UpgradeCheck check = Datas().consumableData->CanUpgrade(id);
    if (!check.levelEnough)
        return EquipHelper::GetMissingLevelText(Datas().consumableData->GetDrinkLevel(id) + 1,
                                                RoleLvLimitType::Consumable);
    return check ? "" : Datas().consumableData->existUpgradeItem ? "另一种正在升级" : "材料不足";
}

struct uiconsumablesProperties : UIViewProperties {
    NODES(engine::SceneObject, itemParent, item, upgradeGo, upgradeCostParent, quickBuyGo, highest);
    NODES(engine::Button, descBtn, upgradeBtn, quickBuyBtn, closeBtn);
    NODES(engine::Image, rareImg, iconImg);
    NODES(engine::Text, showName, lv, effectDesc, nextDesc, limitDesc, upgradeCountDown);
    NODES(UIEquipMaterialCostItem, upgradeCost, quickMaterialCost);
    NODES(RedPointShowItem, redPointShowItem_Up, redPointShowItem_QuickUp);
    NODES(UIPlayerTopInfo, topInfo);
    NODES(DisabledReason, disabledReason, disabledReasonQuick);
};

// ShowList builds the items and selects the first drink. SelectItem then fills the details and
// chooses between the upgrade button and the countdown. Most events simply select the current
// drink again, which redraws everything from the player's data. The buttons send requests and
// change nothing here: the page follows when the events arrive.
class uiconsumablesPanel : public LobbyWindow<uiconsumables, uiconsumablesProperties> {
    void Bind() override;
    void Internal_Initialize() override;

    void ShowList();
    void SelectItem(int id);
    void ShowUpgrade(const Configs::ConsumableUpgrade& level);
    void ShowRunningUpgrade(const Configs::ConsumableUpgrade& level, std::int64_t secondsLeft);

    void OnUpdate(int id);
    // Only the drink in use affects the items, so other equipment needs no redraw.
    void OnWear(Configs::EquipPart part) {
        if (part == Configs::EquipPart::Juice) RefreshItems();
    }
    void RefreshItems() { SelectItem(curId_); }

    // The buttons and both upgrade views work on this id. SelectItem changes it only after it has
    // found the drink.
    int curId_ = 0;
    Copies<UIConsumablesItem> items_;
    Copies<UIEquipMaterialCostItem> costs_;
    // When an upgrade starts, its button is replaced by the button that finishes the upgrade at
    // once. The filter ignores the second tap of a double tap, which would press the new button.
    DoubleClickFilter clicks_;
};
PANEL(uiconsumablesPanel);

void uiconsumablesPanel::Bind() {
    CloseOnClick(Nodes().closeBtn);
    BindingClick(Nodes().descBtn, Sfx::General, [] { uiconsumablesprobdesc::Open(); });
    BindingClick(Nodes().upgradeBtn, Sfx::General, [this] {
        if (clicks_.Accept()) Datas().consumableData->UpgradeConsumableReq(curId_);
    });
    BindingClick(Nodes().quickBuyBtn, Sfx::General, [this] {
        if (clicks_.Accept()) Datas().consumableData->QuickUpgradeConsumableReq(curId_);
    });
    Nodes().topInfo->Register();
}

void uiconsumablesPanel::Internal_Initialize() {
    Listen(EventsDef::ON_CONSUME_SELECT, &uiconsumablesPanel::SelectItem);
    Listen(EventsDef::ON_CONSUME_REFRESH, &uiconsumablesPanel::ShowList);
    Listen(EventsDef::ON_CONSUME_UPDATE, &uiconsumablesPanel::OnUpdate);
    Listen(EventsDef::ON_CONSUME_REFRESH_STATE, &uiconsumablesPanel::RefreshItems);
    Listen(EventsDef::ON_SYNC_ITEM_COUNT, &uiconsumablesPanel::RefreshItems);
    Listen(EventsDef::ON_EQUIP_WEAR, &uiconsumablesPanel::OnWear);
    ShowList();
}

void uiconsumablesPanel::ShowList() {
    const std::vector<int> ids = Datas().consumableData->GetConsumableList();
    // Whenever the list is sent again, the selection returns to the first drink. With an empty
    // list nothing is selected, and the details stay as they are.
    items_.Show(*Nodes().item, *Nodes().itemParent, ids.size(),
                [&](UIConsumablesItem& item, int i) {
                    item.Show(ids[static_cast<std::size_t>(i)], i == 0);
                });
    if (!ids.empty()) SelectItem(ids.front());
}

void uiconsumablesPanel::SelectItem(int id) {
    const Configs::Consumable* const drink = FindDrink(id);
    // An unknown id leaves the earlier selection and its details in place.
    if (!drink) return;
    curId_ = id;
    // Stands before the loop because each item asks for its red points again when it is shown.
    if (Datas().consumableData->IsNew(id)) Datas().consumableData->ClickJuiceNewMap(id);
    // All items are shown again, not only the selected one, since the earlier one must lose its
    // mark and the drink in use may have changed.
    for (int i = 0; i < items_.Count(); ++i) items_[i].Show(items_[i].Id(), items_[i].Id() == id);
    const uiconsumablesProperties& nodes = Nodes();
    ShowDrink(*drink, *nodes.rareImg, *nodes.iconImg);
    nodes.showName->text = drink->Name;
    const int level = Datas().consumableData->GetDrinkLevel(id);
    nodes.lv->text = fmt::format("{}{}", ConsumableData::lv, std::max(level, 1));
    // Both parts are hidden first, and at most one comes back below. The early returns thus leave
    // neither for a drink that is unowned, at its highest level or without a row.
    nodes.quickBuyGo->SetActive(false);
    nodes.upgradeGo->SetActive(false);
    const bool isHighest = level >= drink->MaxLv;
    nodes.highest->SetActive(isHighest);
    // An unowned drink has level 0 and is described by its row for level 1.
    const auto* const row = ConsumableUpgradeManager::GetByConsumableIdLv(id, std::max(level, 1));
    if (!row) return;
    nodes.effectDesc->text = row->Desc1;
    nodes.limitDesc->text = row->Desc2;
    const auto* const next =
        level > 0 ? ConsumableUpgradeManager::GetByConsumableIdLv(id, level + 1) : nullptr;
    nodes.nextDesc->text = next ? "升级后：" + next->Desc1 : "";
    // Unowned drinks must stop here: at() below throws if the id isn't in the map.
    if (level == 0 || isHighest) return;
    const std::int64_t left =
        Datas().consumableData->allMap.at(id).upgradeAt - Datas().GetServerTime();
    // The row of the current level holds the costs of leaving it, so both views get this row and
    // not the next one.
    left > 0 ? ShowRunningUpgrade(*row, left) : ShowUpgrade(*row);
}

void uiconsumablesPanel::ShowUpgrade(const Configs::ConsumableUpgrade& level) {
    std::vector<std::pair<int, int>> costs;
    // Costs of zero are left out: 500 coins and no material give a single entry, and the coins
    // come first.
    if (level.CoinNum != 0) costs.emplace_back(ItemConfManager::coinID, level.CoinNum);
    if (level.UpgradeMaterialId != 0 && level.UpgradeMaterialNum != 0)
        costs.emplace_back(level.UpgradeMaterialId, level.UpgradeMaterialNum);
    costs_.Show(Nodes().upgradeCost->Object(), *Nodes().upgradeCostParent, costs.size(),
                [&](UIEquipMaterialCostItem& cost, int i) {
                    const auto [item, count] = costs[static_cast<std::size_t>(i)];
                    cost.ShowCostAndHaveData(item, count);
                });
    Nodes().upgradeGo->SetActive(true);
    // The red point and the reason rest on the same CanUpgrade check, so an upgrade that is
    // possible has a red point and no reason.
    Nodes().redPointShowItem_Up->Show(Datas().consumableData->CanUpgrade(curId_));
    Nodes().disabledReason->Show(ReasonNotToUpgrade(curId_));
}

void uiconsumablesPanel::ShowRunningUpgrade(const Configs::ConsumableUpgrade& level,
                                            std::int64_t secondsLeft) {
    Nodes().upgradeCountDown->text = UpgradeTimeText(secondsLeft);
    // The row names the material, but the count comes from the drink data. That call takes no id,
    // unlike CanQuickUpgrade.
    Nodes().quickMaterialCost->ShowCostAndHaveData(
        level.MaterialId, Datas().consumableData->GetQuickUpgradeMaterialCount());
    Nodes().quickBuyGo->SetActive(true);
    const bool canPay = Datas().consumableData->CanQuickUpgrade(curId_);
    Nodes().redPointShowItem_QuickUp->Show(canPay);
    // Names the material: players would read 材料不足 beside 升级中 as a failed upgrade.
    Nodes().disabledReasonQuick->Show(
        canPay ? "" : ItemHelper::GetItemName(level.MaterialId) + "不足");
}

// Called once a second while a drink is being upgraded.
void uiconsumablesPanel::OnUpdate(int id) {
    // The selected drink needs the full redraw: once no time is left, SelectItem replaces the
    // countdown with the upgrade button or the mark for the highest level. For other drinks the
    // countdown in the list is enough.
    if (id == curId_) return SelectItem(id);
    for (int i = 0; i < items_.Count(); ++i)
        if (items_[i].Id() == id) items_[i].RefreshCountDown();
}

}  // namespace
