/*
 * Shows one grid of a shop and lets the player buy it. Show() checks the goods against the tables
 * and then fills the item, label, limits, requirement and price in turn, storing what the click
 * handlers need later. Buy() uses the stored price and grid, and the two lock masks explain why
 * the goods can't be bought.
 */
#include "ui/widgets/ui_store_common_item.h"

#include "config/goods_price.h"
#include "config/tables/item_conf.h"
#include "config/tables/quality.h"
#include "config/tables/shop.h"
#include "config/tables/shop_goods.h"
#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "data/item_helper.h"
#include "data/items_data.h"
#include "data/player_datas.h"
#include "data/rewards/shop_datas.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/log.h"
#include "gameserver/share.pb.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"
#include "ui/widgets/button_look.h"
#include "ui/widgets/purchase_question.h"

using Configs::GoodsPrice, Configs::ShopGoods;

COMPONENT(UIStoreCommonItem);

void UIStoreCommonItem::OnCreated() {
    itemBuyButton->onClick.Add(GetLife(), [this] { Buy(); });
    // The message depends on isRenewedDaily_ at the time of the click, so the listener stays right
    // when the cell shows other goods.
    lockMaskBtn_Times->onClick.Add(
        GetLife(), [this] { UITips::Show(isRenewedDaily_ ? ShopDatas::BuyTimeOver : "已售罄"); });
    lockMaskBtn_Before->onClick.Add(GetLife(), [this] { ShowRequiredItem(); });
    itemButton->onClick.Add(GetLife(), [this] {
        App::Instance->audioManager->PlaySfx("sfx_general_btn");
        UiGeneralItemTips::OpenTips(itemId_, &itemButton->Object());
    });
}

void UIStoreCommonItem::Show(const Share::GoodsGrid& record) {
    const ShopGoods* const goods = ShopGoodsManager::Get(record.goodsid());
    const bool isKnown = goods && ItemConfManager::Get(goods->RewardItemId);
    // A cell with unknown goods is hidden, and it reappears when it is given known ones.
    Object().SetActive(isKnown);
    if (!isKnown)
        return engine::Log::Error(
            "UI", "goods {} are not in the table ShopGoods, or their item is not in ItemConf",
            record.goodsid());
    grid_ = record.grid();
    ShowItem(*goods);
    // The discount is a text in the table; both an empty one and "0" mean that there is no label.
    ShowLabel(!goods->Discount.empty() && goods->Discount != "0", goods->Discount);
    ShowLimits(*goods, record);
    ShowRequirement(*goods, record);
    // Has to come after ShowLimits(), because the red dot depends on whether lockGo_Times is
    // active.
    ShowPrice(record.price().id(), record.price().num());
}

void UIStoreCommonItem::ShowItem(const ShopGoods& goods) {
    // Dereferenced without a check, so call this only after Show() has found the item.
    const Configs::ItemConf& item = *ItemConfManager::Get(goods.RewardItemId);
    // Goods can override the quality of their item, but only if QualityConfiguration isn't 0.
    const int quality = goods.QualityConfiguration != 0 ? goods.Quality : item.Quality;
    itemId_ = item.Id;
    UIMgr::SetSprite(*rareBg, ItemsData::GetItemRareBgIcon(std::max(quality, 1)));
    ItemsData::SetIconSprite(*icon, item);
    itemName->text = ItemHelper::GetItemName(item.Id);
    itemCount->text = fmt::format(ShopDatas::DiamondItemCount, goods.RewardItemCount);
}

void UIStoreCommonItem::ShowLimits(const ShopGoods& goods, const Share::GoodsGrid& record) {
    const Configs::Shop* const shop = ShopManager::Get(goods.Shop);
    isRenewedDaily_ = !shop || shop->AutoRefresh;
    // A limit of 0 means unlimited. With a limit of 3 and 3 purchases, `left` is 0 and the lock
    // appears.
    const int limit = goods.BuyTimesLimit, left = limit - record.buytimes();
    buyLimitText->Object().SetActive(limit != 0);
    buyLimitText->text = fmt::format(ShopDatas::DiamondItemBuyCount, left, limit);
    lockGo_Times->SetActive(limit != 0 && left <= 0);
}

// Some goods can only be bought after others. The server decides whether they are locked.
void UIStoreCommonItem::ShowRequirement(const ShopGoods& goods, const Share::GoodsGrid& record) {
    // Clears the state of the goods shown before, since goods without this condition return early.
    lockGo_Before->SetActive(false);
    // An animation in progress is left alone, so that a refresh doesn't cut it off.
    if (!lockedBeforeAnim->IsPlaying()) lockedBeforeAnim->Hide();
    if (goods.ConditionType != Configs::ShopGoodsConditionType::ShopGoodsConditionTypeFrequency)
        return;
    const ShopDatas::Lock lock = Datas().shopDatas->GetIsLockedByBefore(goods.Id);
    buyNum_ = lock.bought;
    limitBuyNum_ = lock.needed;
    // Only the first of the required goods is named in the hint.
    if (!goods.PreCommodity.empty())
        if (const ShopGoods* const before = ShopGoodsManager::Get(goods.PreCommodity.front()))
            requiredItemId_ = before->RewardItemId;
    buyTimeBeforeText->text = fmt::format("解锁进度{}/{}", buyNum_, limitBuyNum_);
    // The lock is visible only while both the purchase count and the server's record say locked.
    // If the count is already sufficient but the record still says locked, the unlocking animation
    // plays instead.
    lockGo_Before->SetActive(lock.isLocked && record.islock());
    // The exchange comes last in the condition, so firstPlay_ is used up only when the animation
    // really starts.
    if (!lock.isLocked && record.islock() && std::exchange(firstPlay_, false))
        lockedBeforeAnim->Play();
}

// Tells apart advertisements, free goods and priced goods. An amount of 0 means free, unless the
// currency is adID.
void UIStoreCommonItem::ShowPrice(int item, std::int64_t count) {
    const bool isAd = item == ItemConfManager::adID, isFree = !isAd && count == 0;
    adGo->SetActive(isAd);
    freeGo->SetActive(isFree);
    costGo->SetActive(!isAd && !isFree);
    // Free goods get a red dot only while they can still be taken.
    rpShow->Show(isFree && !lockGo_Times->ActiveSelf());
    // Zeros make ShowCostData() return true, so Buy() lets advertisements and free goods through
    // without looking in the bag.
    priceID_ = isAd || isFree ? 0 : item;
    priceNum_ = isAd || isFree ? 0 : count;
    costItem->ShowCostData(priceID_, priceNum_, "x");
    SetButtonLook(*itemBuyButton, isAd || isFree ? "leaf" : "gain");
}

void UIStoreCommonItem::ShowLabel(bool isShown, const std::string& text) {
    discountGo->SetActive(isShown);
    discountText->text = text;
}

// Replaces the label that Show() took from the table with a calculated percentage, so it has to be
// called after Show(). 100 hides the label, as do goods that aren't in the table.
void UIStoreCommonItem::ShowDiscount(const Share::GoodsGrid& record) {
    const ShopGoods* const goods = ShopGoodsManager::Get(record.goodsid());
    const int percent = goods ? GoodsPrice{*goods, record.buytimes()}.Percent() : 100;
    ShowLabel(percent != 100, fmt::format("{}%超值", percent));
}

void UIStoreCommonItem::Buy() {
    if (!clicks_.Accept()) return;
    // Checks again at the time of the tap, because the player's money may have changed since the
    // cell was filled.
    if (!costItem->ShowCostData(priceID_, priceNum_, "x"))
        return UITips::Show(ShopDatas::MaterialNoEnough);
    // A callback replaces the standard purchase entirely, including its question, but runs only if
    // the price can be paid.
    if (BuyBtnClick) return BuyBtnClick();
    // This path needs shopID to be set, as Show() stores only the grid.
    BuyFromStore(shopID, grid_);
}

void UIStoreCommonItem::ShowRequiredItem() const {
    // The temporary award item serves only to look up the quality of the required item.
    const Configs::Quality* const quality =
        QualityManager::Get(CommonAwardItem{requiredItemId_}.quality());
    // The last number is how many purchases are missing: with 5 needed and 2 made, it is 3.
    UITips::Show(fmt::format(ShopDatas::BuyTimeBefore, quality ? quality->Name : "",
                             ItemHelper::GetItemName(requiredItemId_), limitBuyNum_ - buyNum_));
}
