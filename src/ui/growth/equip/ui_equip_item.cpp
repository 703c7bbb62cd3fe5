/*
 * Draws one equipment row and its state for the player: lock, level, progress and red dot. Init()
 * and InitOnCard() both start with InnerInit(), which stores the row in equip_. The refresh
 * functions read it from there, so they must not run earlier. A click on the item just sends an
 * event with its Id, while the advertisement button starts a chain of requests that ends in
 * RefreshLockState().
 */
#include "ui/growth/equip/ui_equip_item.h"

#include "config/tables/equip_1.h"
#include "config/tables/shop_goods.h"
#include "core/events/dispatch.h"
#include "core/events/equip_events.h"
#include "core/texts/language_client_manager.h"
#include "data/growth/equip_helper.h"
#include "data/growth/equips_data.h"
#include "data/items_data.h"
#include "data/player_datas.h"
#include "data/rewards/ad_data.h"
#include "data/rewards/shop_datas.h"
#include "data/unit_helper.h"
#include "engine/scene/component_type.h"
#include "gameserver/share.pb.h"
#include "ui/framework/ui_mgr.h"

COMPONENT(UIEquipItem);

void UIEquipItem::OnCreated() {
    btnItem->onClick.Add(GetLife(), [this] {
        // equip_ is null until the first Init() or InitOnCard(), and a click does nothing until
        // then.
        if (equip_) Dispatch(EventsDef::ON_EQUIP_ITEM_CLICK, equip_->Id);
    });
    adBtn->onClick.Add(GetLife(), [this] { WatchAd(); });
}

void UIEquipItem::Init(const Configs::Equip1& row) {
    InnerInit(row);
    // The bar measures the material for the next upgrade, so it makes sense only for owned
    // equipment below its highest level. In other cases its contents are not refreshed.
    const bool isGrowing = Datas().equipsData->HasEquip(row.Id) && !EquipHelper::IsMaxLv(row.Id);
    sliderProgress->Object().SetActive(isGrowing);
    if (isGrowing) RefreshProgressState();
    RefreshRedPoint();
}

void UIEquipItem::InitOnCard(const Configs::Equip1& row) {
    InnerInit(row);
    sliderProgress->Object().SetActive(false);
    btnItem->interactable = false;
    RefreshRedPoint();
}

void UIEquipItem::InnerInit(const Configs::Equip1& row) {
    // Keeps a pointer and not a copy. The row must stay valid for as long as this item shows it,
    // because later clicks and responses read it again.
    equip_ = &row;
    UIMgr::SetSprite(*imgBg, ItemsData::GetItemRareBgIcon(row.Quality));
    UIMgr::SetSprite(*imgEquip, EquipHelper::GetEquipIcon(row.Id));
    const bool isRacket = row.Part == Configs::EquipPart::Racket;
    imgEquip->Transform().SetLocalEuler({0, 0, isRacket ? racketRotationZ : otherRotationZ});
    nodeEquiping->SetActive(EquipHelper::IsCurWearEquip(row.Id));
    txtName->text = row.Name;
    RefreshLockState();
    constexpr int Epic = 4, Legendary = 5;
    // The parent node is on for both qualities, and one of the two effects is chosen below. With
    // any other quality all three are off.
    nodeEffect->SetActive(row.Quality == Epic || row.Quality == Legendary);
    effectZi->SetActive(row.Quality == Epic);
    effectCheng->SetActive(row.Quality == Legendary);
    txtLv->text = EquipHelper::IsMaxLv(row.Id)
                      ? "Max"
                      : fmt::format("{}级", Datas().equipsData->GetEquipLevel(row.Id));
}

// Shows how to get equipment that the player does not own: a text for rackets and shoes, a button
// that shows an advertisement for consumables.
void UIEquipItem::RefreshLockState() {
    const bool isOwned = Datas().equipsData->HasEquip(equip_->Id);
    const bool isConsumable = EquipHelper::IsConsumable(*equip_);
    nodeLock->SetActive(!isOwned);
    nodeUnlockConditions->SetActive(!isConsumable);
    txtGetWay->text = LanguageClientManager::GetInstance().GetText(equip_->GetDescription);
    const auto& grids = Datas().shopDatas->consumeEquipGrid;
    const auto grid = grids.find(equip_->ShopId);
    const Configs::ShopGoods* const goods = ShopGoodsManager::Get(equip_->ShopId);
    // The last two conditions also protect the code below, which reads `goods` and `grid`. Goods
    // without an entry in the grid get no button.
    const bool isOffered = !isOwned && isConsumable && goods && grid != grids.end();
    adBtn->Object().SetActive(isOffered);
    // If 3 advertisements are needed and adtimes() is 2, the label is "2/3解锁". If one is enough,
    // the count is left out.
    if (isOffered)
        adText->text =
            goods->ConsumeItemCount == 1
                ? "解锁"
                : fmt::format("{}/{}解锁", grid->second->adtimes(), goods->ConsumeItemCount);
}

void UIEquipItem::RefreshProgressState() {
    const auto [material, needed] = EquipHelper::GetEquipUpgradeCostMaterial(equip_->Id);
    const std::int64_t owned = Datas().itemDatas->GetItemCount(material);
    // The colour, the arrow and the light follow this result, not the ratio in the bar.
    const bool isEnough = EquipHelper::HasUpgradeMaterial(equip_->Id);
    // 5 of 20 gives 0.25. If nothing is needed, the bar is full, which also avoids a division by
    // zero.
    sliderProgress->value =
        needed > 0 ? static_cast<float>(owned) / static_cast<float>(needed) : 1.0f;
    txtProgress->text = fmt::format("{}/{}", UnitHelper::ShortCount(owned), needed);
    imgProgress->color = isEnough ? enoughColor : notEnoughColor;
    nodeArrow->SetActive(isEnough);
    nodeLight->SetActive(isEnough);
}

// The red dot recommends an owned item that is better than the worn one, or that the player can
// upgrade and whose quality is at least as high.
void UIEquipItem::RefreshRedPoint() {
    const EquipsData& equips = *Datas().equipsData;
    const Configs::Equip1* const worn = Equip1Manager::Get(equips.GetCurEquipId(equip_->Part));
    // If nothing is worn in this part, the quality to reach is 0.
    const int quality = worn ? worn->Quality : 0;
    redPointShow->Show(equips.HasEquip(equip_->Id) &&
                       (EquipHelper::IsBetterThanWorn(*equip_) ||
                        (equip_->Quality >= quality && EquipHelper::CanUpgrade(equip_->Id))));
}

void UIEquipItem::WatchAd() {
    // 0 covers both an item without a row and a row without goods. The id is copied into the
    // requests, so they still buy these goods if the cell has changed in the meantime.
    const int goods = equip_ ? equip_->ShopId : 0;
    if (goods == 0) return;
    // When the server responds, this cell may already show another item. RefreshLockState() always
    // uses the item that is shown at that time.
    const auto refresh = [this, life = GetLife()] {
        if (!life.Ended()) RefreshLockState();
    };
    // The steps depend on each other: the advertisement yields the token, the token pays for the
    // goods, and then the grid is reloaded. The refresh comes last because the label reads its
    // count from the grid.
    Datas().adData->WatchAd(AdType::Repeated, [goods, refresh](const std::string& token) {
        Datas().shopDatas->ReqAdBuyShopGood(
            goods, token, [refresh] { Datas().shopDatas->RefreshConsumeEquipGrid(refresh); });
    });
}
