/*
 * Fills one store section from its entry in dicShopData, which Refresh() and AddCurrencies() look
 * up by shopID at each call. Refresh() hands a shop it finds to the virtual RefreshShow(), which
 * shows one cell for each of its goods. The daily section adds a refresh button, whose text, look
 * and click check all rest on RefreshesLeft().
 */
#include "ui/rewards/store/store_sections.h"

#include "config/tables/shop.h"
#include "engine/scene/component_type.h"
#include "gameserver/share.pb.h"
#include "ui/panels/messages.h"
#include "ui/widgets/button_look.h"

COMPONENT(UIStoreCommonStore);
COMPONENT(UIStoreDailyStore);

void StoreSection::Refresh() {
    const auto shop = Shops().dicShopData.find(shopID);
    Object().SetActive(shop != Shops().dicShopData.end());
    if (shop != Shops().dicShopData.end()) RefreshShow(*shop->second);
}

void StoreSection::AddCurrencies(std::set<int>& items) const {
    const auto shop = Shops().dicShopData.find(shopID);
    if (shop == Shops().dicShopData.end()) return;
    // Several sections can add to the same set, and a currency shared by several goods is in it
    // once.
    for (const Share::GoodsGrid& goods : shop->second->goods()) items.insert(goods.price().id());
}

void UIStoreCommonStore::RefreshShow(const Share::ShopData& shop) {
    cells_.Show(*goodItem, *goodsParent, shop.goods().size(), [&](UIStoreCommonItem& cell, int i) {
        cell.shopID = shopID;
        cell.Show(shop.goods(i));
    });
}

void UIStoreDailyStore::OnCreated() {
    refeshBtn->onClick.Add(GetLife(), [this] {
        if (!clicks_.Accept()) return;
        if (RefreshesLeft() < 1) return UITips::Show("刷新次数不足");
        Shops().ReqRefreshShop(shopID);
    });
}

int UIStoreDailyStore::RefreshesLeft() const {
    const Configs::Shop* const row = ShopManager::Get(shopID);
    // With RefreshNum 5 and 2 refreshes used, 3 are left. A shop without a row starts from 0, so
    // no refresh is requested for it.
    return (row ? row->RefreshNum : 0) - Shops().GetShopRefreshTimes(shopID);
}

void UIStoreDailyStore::RefreshShow(const Share::ShopData& shop) {
    UIStoreCommonStore::RefreshShow(shop);
    refreshTimeText->text = fmt::format("刷新({})", RefreshesLeft());
    SetButtonLook(*refeshBtn, RefreshesLeft() > 0 ? "quiet" : "off");
    if (const Configs::Shop* const row = ShopManager::Get(shopID))
        refreshMaterialCostItem->ShowCostData(row->RefreshConsumableItemsId,
                                              row->RefreshConsumableItemsCount, "x");
}
