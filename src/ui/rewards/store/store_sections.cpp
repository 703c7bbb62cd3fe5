#include "ui/rewards/store/store_sections.h"

#include "config/tables/shop.h"
#include "config/tables/shop_goods.h"
#include "engine/scene/component_type.h"
#include "gameserver/share.pb.h"
#include "ui/panels/messages.h"
#include "ui/widgets/button_look.h"
#include "ui/widgets/purchase_question.h"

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
    for (const Share::GoodsGrid& goods : shop->second->goods()) items.insert(goods.price().id());
}

void UIStoreCommonStore::RefreshShow(const Share::ShopData& shop) {
    // Goods that are not renewed each day, such as rackets and clothes, cost the savings of weeks.
    const Configs::Shop* const row = ShopManager::Get(shopID);
    const bool isExpensive = row && !row->AutoRefresh;
    cells_.Show(*goodItem, *goodsParent, shop.goods().size(), [&](UIStoreCommonItem& cell, int i) {
        const Share::GoodsGrid& goods = shop.goods(i);
        cell.shopID = shopID;
        cell.Show(goods);
        if (isExpensive) cell.BuyBtnClick = [this, goods] { AskToBuy(goods); };
    });
}

void UIStoreCommonStore::AskToBuy(const Share::GoodsGrid& goods) const {
    const Configs::ShopGoods* const row = ShopGoodsManager::Get(goods.goodsid());
    if (!row) return;
    AskBeforeBuying(*row, goods.price().id(), goods.price().num(),
                    [shop = shopID, grid = goods.grid()] { Shops().ReqBuyShopGood(shop, grid); });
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
