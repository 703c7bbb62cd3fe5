/*
 * Fills the card for one selected item and handles its two buttons. InitSelected() stores the id
 * and picks the buttons, texts and height for one of three cases: not owned, upgradable, or at the
 * highest level. The buttons later act on the stored id. Wear() sends a request and Upgrade()
 * opens another panel, and neither redraws the card itself.
 */
#include "ui/growth/equip/ui_equip_selectedtem.h"

#include "config/tables/equip_1.h"
#include "config/tables/item_conf.h"
#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "data/growth/equip_helper.h"
#include "data/growth/equips_data.h"
#include "data/items_data.h"
#include "data/player_datas.h"
#include "engine/scene/component_type.h"
#include "engine/ui/rectangle.h"
#include "ui/panels/growth.h"
#include "ui/panels/messages.h"
#include "ui/widgets/button_look.h"

COMPONENT(UIEquipSelectedtem);

void UIEquipSelectedtem::OnCreated() {
    // Gives both buttons the same sound and the same check for a selected item. The handler copies
    // `action`, because it runs long after this function has returned.
    const auto bind = [this](engine::Button& button, void (UIEquipSelectedtem::*action)() const) {
        button.onClick.Add(GetLife(), [=, this] {
            App::Instance->audioManager->PlaySfx("sfx_general_btn");
            if (equipId_ != 0) (this->*action)();
        });
    };
    bind(*btnWear, &UIEquipSelectedtem::Wear);
    bind(*btnLvUp, &UIEquipSelectedtem::Upgrade);
}

void UIEquipSelectedtem::InitSelected(int equipId) {
    const Configs::Equip1* const row = Equip1Manager::Get(equipId);
    // An unknown id leaves the card and equipId_ unchanged, so the buttons still match what is
    // shown.
    if (!row) return;
    equipId_ = equipId;
    uiEquipItem->InitOnCard(*row);
    const bool isOwned = Datas().equipsData->HasEquip(equipId);
    const bool canUpgrade = isOwned && !EquipHelper::IsMaxLv(equipId);
    btnWear->Object().SetActive(isOwned);
    btnLvUp->Object().SetActive(canUpgrade);
    // An empty text hides the node below. This covers equipment that is not owned or can still be
    // upgraded.
    const std::string cap = isOwned && !canUpgrade ? EquipHelper::GetMissingLevelText(equipId) : "";
    capText->Object().SetActive(!cap.empty());
    capText->text = cap;
    // Hides the price of the previous item. RefreshUpgrade() shows it again, but it runs only if
    // an upgrade is possible.
    nodeCost->Object().SetActive(false);
    engine::Rectangle::Of(Object())->SetHeight(canUpgrade ? unLockHeight
                                               : isOwned  ? maxHeight
                                                          : lockHeight);
    if (canUpgrade) RefreshUpgrade();
    const bool isWorn = EquipHelper::IsCurWearEquip(equipId);
    txtWear->text = isWorn ? "装备中" : "装备";
    // Compares with the item worn in the same part. Equal power does not count as weaker, and the
    // worn item itself gets "off" before this matters.
    const bool isWeaker = EquipHelper::PowerOf(equipId) <
                          EquipHelper::PowerOf(Datas().equipsData->GetCurEquipId(row->Part));
    SetButtonLook(*btnWear, isWorn ? "off" : isWeaker ? "quiet" : "gain");
}

// If the player lacks material for the upgrade, the button has the label "详情" (details) and shows
// no price.
void UIEquipSelectedtem::RefreshUpgrade() {
    const bool isEnough = EquipHelper::HasUpgradeMaterial(equipId_);
    txtUpgrade->text = isEnough ? "升级" : "详情";
    SetButtonLook(*btnLvUp, isEnough ? "leaf" : "quiet");
    nodeCost->Object().SetActive(isEnough);
    nodeCost->ShowCostDataCol(ItemConfManager::coinID,
                              EquipHelper::GetEquipUpgradeCostCoin(equipId_), "");
}

void UIEquipSelectedtem::Wear() const {
    // Wearing the same item again would change nothing, so the player gets a message and no
    // request is sent.
    if (EquipHelper::IsCurWearEquip(equipId_)) return UITips::Show("无需再装备！");
    Datas().equipsData->WearEquipReq(equipId_);
}

void UIEquipSelectedtem::Upgrade() const {
    // The row is looked up now and kept by the callback, so a later selection does not change what
    // the panel shows. It can be dereferenced because equipId_ is set only after its row was
    // found, and the click handler rejects 0.
    UIEquipUpgradeInfo::Open(
        [row = Equip1Manager::Get(equipId_)] { UIEquipUpgradeInfo::RefreshView(*row); });
}
