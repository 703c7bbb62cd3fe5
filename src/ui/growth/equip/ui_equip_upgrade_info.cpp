// Shows the next level of a piece of equipment, with its effects and its cost.
#include "config/tables/equip_1.h"
#include "config/tables/item_conf.h"
#include "core/audio/audio_manager.h"
#include "core/events/equip_events.h"
#include "core/events/player_events.h"
#include "core/texts/language_client_manager.h"
#include "data/growth/equip_helper.h"
#include "data/growth/equips_data.h"
#include "data/items_data.h"
#include "data/jump_module.h"
#include "data/player_datas.h"
#include "data/unit_helper.h"
#include "ui/framework/lobby_page.h"
#include "ui/framework/ui_mgr.h"
#include "ui/growth/equip/ui_equip_attribute.h"
#include "ui/panels/growth.h"
#include "ui/widgets/equip_picture.h"

namespace {

// Shows how many of an item the player has and needs, such as "3/10". The colours suit a dark
// background.
void ShowCost(engine::Image& icon, engine::Text& text, int item, std::int64_t needed) {
    // The count is read anew at each call, so the text is as current as the last refresh.
    const std::int64_t owned = Datas().itemDatas->GetItemCount(item);
    // Fragments of equipment have the same icon as their equipment, so the icon also depends on the
    // type of the item.
    if (const Configs::ItemConf* const row = ItemConfManager::Get(item))
        ItemsData::SetIconSprite(icon, *row);
    // These are texts for display. The colour below compares the full numbers, so shortened texts
    // cannot change it.
    const auto [has, costs] = UnitHelper::FormatCost(owned, needed);
    // Having exactly the needed amount is enough: 10 of 10 is green, 3 of 10 is red.
    text.text =
        fmt::format("<color={}>{}</color>/{}", owned >= needed ? "#55c900" : "#ff2a14", has, costs);
}

struct UIEquipUpgradeInfoProperties : UIViewProperties {
    NODES(engine::Button, MaskBtn, BtnClose, BtnUpgrade);
    NODES(engine::Text, TxtTitle, TextDes, TxtCurLv, TxtNextLv, TxtCostNum, TxtMaterialNum,
          capText);
    NODES(engine::Image, frame, ImgEquip, ImgCost, ImgMaterial);
    NODES(engine::RawImage, rImgModel);
    NODES(engine::SceneObject, NodeLvArrow, costs, NodeMaterial, highest);
    NODES(UIEquipAttribute, UIEquipAttr);
};

// RefreshView() stores the row, and Refresh() draws the parts that stay the same at all levels.
// RefreshLevel() draws the rest, and events call it on its own, so an upgrade or a new item count
// does not load the picture again.
class UIEquipUpgradeInfoPanel
    : public LobbyWindow<UIEquipUpgradeInfo, UIEquipUpgradeInfoProperties> {
  public:
    void RefreshView(const Configs::Equip1& equip) {
        // Keeps a pointer, because later events and clicks read the row again. The row must stay
        // valid for that time.
        equip_ = &equip;
        Refresh();
    }
    void Close() override {
        LobbyWindow::Close();
        picture_.Release();
    }

  private:
    void Bind() override {
        CloseOnClick(Nodes().BtnClose, Nodes().MaskBtn);
        BindingClick(Nodes().BtnUpgrade, Sfx::General, [this] { Upgrade(); });
    }
    void Internal_Initialize() override {
        // These events can arrive before RefreshView() has set a row, so their handlers have to
        // cope with a null equip_.
        Listen(EventsDef::ON_EQUIP_UPGRADE, &UIEquipUpgradeInfoPanel::OnUpgrade);
        // Coins and material are counted in the costs, so the costs have to be redrawn when a
        // count changes.
        Listen(EventsDef::ON_SYNC_ITEM_COUNT, &UIEquipUpgradeInfoPanel::RefreshLevel);
    }

    void Refresh() {
        UIMgr::SetSprite(*Nodes().frame, ItemsData::GetItemRareBgIcon(equip_->Quality));
        picture_.Show(*Nodes().rImgModel, *Nodes().ImgEquip, *equip_);
        Nodes().TxtTitle->text = equip_->Name;
        Nodes().TextDes->text = LanguageClientManager::GetInstance().GetText(equip_->Description);
        RefreshLevel();
    }
    void RefreshLevel() {
        if (!equip_) return;
        const int level = Datas().equipsData->GetEquipLevel(equip_->Id);
        const bool canUpgrade = !EquipHelper::IsMaxLv(equip_->Id);
        const UIEquipUpgradeInfoProperties& nodes = Nodes();
        nodes.TxtCurLv->text = canUpgrade ? fmt::format("{}级", level) : "Max";
        // At level 4 this is "5级". At the highest level there is no such level, and the next line
        // hides the text.
        nodes.TxtNextLv->text = fmt::format("{}级", level + 1);
        nodes.TxtNextLv->Object().SetActive(canUpgrade);
        nodes.NodeLvArrow->SetActive(canUpgrade);
        nodes.BtnUpgrade->Object().SetActive(canUpgrade);
        nodes.costs->SetActive(canUpgrade);
        nodes.highest->SetActive(!canUpgrade);
        nodes.capText->text = EquipHelper::GetMissingLevelText(equip_->Id);
        // At the highest level `canUpgrade` is false, so the list shows the current effects
        // without arrows.
        nodes.UIEquipAttr->Init(equip_->Id, level, canUpgrade);
        if (canUpgrade) ShowCosts();
    }
    void ShowCosts() {
        const UIEquipUpgradeInfoProperties& nodes = Nodes();
        const auto [material, count] = EquipHelper::GetEquipUpgradeCostMaterial(equip_->Id);
        ShowCost(*nodes.ImgCost, *nodes.TxtCostNum, ItemConfManager::coinID,
                 EquipHelper::GetEquipUpgradeCostCoin(equip_->Id));
        // If the material or its count is 0, the upgrade costs only coins. The node is hidden, and
        // ShowCost() is not asked for an item 0.
        const bool hasMaterial = material != 0 && count != 0;
        nodes.NodeMaterial->SetActive(hasMaterial);
        if (hasMaterial) ShowCost(*nodes.ImgMaterial, *nodes.TxtMaterialNum, material, count);
    }

    // Upgrades the equipment. If material or coins are missing, shows where to get them.
    void Upgrade() {
        if (!equip_) return;
        // Material is checked before coins. If both are missing, the player is first shown where
        // to get the material.
        if (!EquipHelper::HasUpgradeMaterial(equip_->Id)) {
            JumpModule::ShowMore(EquipHelper::GetEquipUpgradeCostMaterial(equip_->Id).first);
        } else if (!PlayerHas(ItemConfManager::coinID,
                              EquipHelper::GetEquipUpgradeCostCoin(equip_->Id))) {
            JumpModule::ShowMore(ItemConfManager::coinID);
        } else {
            // Nothing is redrawn here. The new level appears when ON_EQUIP_UPGRADE calls
            // OnUpgrade().
            Datas().equipsData->UpgradeEquipLevelReq(equip_->Id);
        }
    }

    void OnUpgrade(int id) {
        App::Instance->audioManager->PlaySfx("sfx_level_up");
        // The sound plays for any upgraded equipment, but a redraw is needed only if it is the one
        // shown here.
        if (equip_ && id == equip_->Id) RefreshLevel();
    }

    // Null until the first RefreshView().
    const Configs::Equip1* equip_ = nullptr;
    EquipPicture picture_;
};
PANEL(UIEquipUpgradeInfoPanel, RefreshView);

}  // namespace
