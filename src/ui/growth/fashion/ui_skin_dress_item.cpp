/*
 * Fills one cell of the clothes list and handles trying on, wearing and buying its piece. Show()
 * sets the whole cell from the table row and the player's data. DressSelect() then adjusts it to
 * the selection. TryOn() reports the selection as an event instead of marking the cell itself, so
 * that the other cells can give up their mark.
 */
#include "ui/growth/fashion/ui_skin_dress_item.h"

#include "config/tables/attributes_1.h"
#include "config/tables/fashion.h"
#include "config/tables/shop_goods.h"
#include "core/analytics_reports.h"
#include "core/events/dispatch.h"
#include "core/events/fashion_events.h"
#include "data/growth/skin_data.h"
#include "data/growth/upgrades.h"
#include "data/items_data.h"
#include "data/jump_module.h"
#include "data/player_datas.h"
#include "data/rewards/shop_datas.h"
#include "engine/scene/component_type.h"
#include "ui/framework/ui_mgr.h"
#include "ui/widgets/purchase_question.h"

COMPONENT(UISkinDressItem);

void UISkinDressItem::OnCreated() {
    selectedBtn->onClick.Add(GetLife(), [this] { TryOn(); });
    wearBtn->onClick.Add(GetLife(), [this] {
        Datas().skinData->ClickNew(curId_);
        Datas().skinData->SendPlayerFashion(curId_);
    });
    BuyBtn->onClick.Add(GetLife(), [this] { Buy(); });
}

void UISkinDressItem::Show(int skinId) {
    const Configs::Fashion* const row = FashionManager::Get(skinId);
    // An unknown id leaves the cell and `curId_` as they were.
    if (!row) return;
    curId_ = skinId;
    selectedGo->SetActive(false);
    UIMgr::SetSprite(*skinImg, SkinData::GetSkinIcon(skinId));
    UIMgr::SetSprite(*qualityBg, ItemsData::GetItemRareBgIcon(row->Grade));
    skinName->text = SkinData::GetDressName(skinId);
    const bool hasAttribute = !row->AttrType.empty() && !row->AttrNum.empty();
    skinName->Object().SetActive(hasAttribute && row->AttrType.front() != 0);
    attributeObj->SetActive(hasAttribute);
    if (hasAttribute) {
        // The cell has room for the first attribute only, even if the row has more.
        const auto* const attribute = Attributes1Manager::Get(row->AttrType.front());
        attributeNameText->text = attribute ? attribute->Des : "";
        attributeValueText->text = fmt::format("+{}", row->AttrNum.front());
    }
    newImg->Object().SetActive(std::ranges::find(Datas().skinData->newList, skinId) !=
                               Datas().skinData->newList.end());
    const bool isOwned = Datas().skinData->IsUnLocked(skinId);
    lockedGo->SetActive(!isOwned);
    wearBtn->Object().SetActive(isOwned);
    const Configs::ShopGoods* const goods = ShopGoodsManager::Get(row->ShopId);
    // A piece can be bought only if it isn't owned and its ShopId leads to an article in the shop.
    BuyBtn->Object().SetActive(!isOwned && goods);
    if (!isOwned && goods)
        equipMaterialCostItem->ShowCostData(goods->ConsumeItemId, goods->ConsumeItemCount, "");
    // Must come last, because it hides the wear button that was turned on above for an owned
    // piece.
    ShowWorn();
}

// It can hide the wear button but doesn't show it again; that is left to Show().
void UISkinDressItem::ShowWorn() {
    const bool isWorn = Datas().skinData->IsWearing(curId_);
    wearingGo->SetActive(isWorn);
    nodeEquiping->SetActive(isWorn);
    if (isWorn) wearBtn->Object().SetActive(false);  // a label replaces the button
}

void UISkinDressItem::DressSelect(int skinId) {
    const bool isSelected = curId_ == skinId;
    if (isSelected) {
        Show(skinId);
    } else {
        wearBtn->Object().SetActive(false);
        ShowWorn();
    }
    // Must follow Show(), which sets the name's visibility by other rules. Here the name is shown
    // only on an owned piece that is neither selected nor worn.
    skinName->Object().SetActive(!isSelected && Datas().skinData->IsUnLocked(curId_) &&
                                 !Datas().skinData->IsWearing(curId_));
    selectedGo->SetActive(isSelected);
}

void UISkinDressItem::TryOn() {
    const Configs::Fashion* const row = FashionManager::Get(curId_);
    if (!row) return;
    Dispatch(EventsDef::ON_SKIN_SELECT, curId_);
    Datas().skinData->EquipOne(row->Part, curId_);
    constexpr std::int64_t Outfit = 2;
    AnalyticsReports::Current().ReportTovikEvent(
        "number_of_trials", {{"appearance_id", std::int64_t{curId_}}, {"try_on_type", Outfit}});
    // Must follow the dispatch: the selection leads to Show(), which turns the image on while the
    // id is in `newList`.
    newImg->Object().SetActive(false);
    Datas().skinData->ClickNew(curId_);
}

void UISkinDressItem::Buy() const {
    const Configs::Fashion* const row = FashionManager::Get(curId_);
    // Looked up again at the click, and null if either the row or the article is missing.
    const Configs::ShopGoods* const goods = row ? ShopGoodsManager::Get(row->ShopId) : nullptr;
    if (!goods) return;
    if (!PlayerHas(goods->ConsumeItemId, goods->ConsumeItemCount)) {
        JumpModule::ShowMore(goods->ConsumeItemId);
        return;
    }
    // The id is captured by value, as the player may confirm after this method has returned.
    ConfirmPurchase(*goods, goods->ConsumeItemId, goods->ConsumeItemCount,
                    [id = goods->Id] { Datas().shopDatas->ReqBuyShopGoodWithGoodsId(id); });
}
