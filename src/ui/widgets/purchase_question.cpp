/*
 * Decides whether a purchase needs a confirmation and then runs it or opens the dialog.
 * BuyFromStore() looks up the goods and the price of a grid, and hands ConfirmPurchase() the
 * request to the server as a callback. That callback runs at once or is passed on to the dialog.
 */
#include "ui/widgets/purchase_question.h"

#include <fmt/format.h>

#include "config/tables/item_conf.h"
#include "config/tables/shop.h"
#include "config/tables/shop_goods.h"
#include "core/texts/language_client_manager.h"
#include "data/item_helper.h"
#include "data/player_datas.h"
#include "data/rewards/shop_datas.h"
#include "engine/text/text_pattern.h"
#include "gameserver/share.pb.h"
#include "ui/panels/messages.h"

void ConfirmPurchase(const Configs::ShopGoods& goods, int currencyId, std::int64_t price,
                     std::function<void()> buy, std::string name) {
    const Configs::Shop* const shop = ShopManager::Get(goods.Shop);
    // A shop that is missing from the table counts as renewed daily, so only prices in diamonds
    // lead to a question there.
    const bool isRenewedDaily = !shop || shop->AutoRefresh;
    if (isRenewedDaily && currencyId != ItemConfManager::diamondID) return buy();
    const auto& texts = LanguageClientManager::GetInstance();
    if (name.empty()) {
        name = ItemHelper::GetItemName(goods.RewardItemId);
        // A single item is named without a number, while three of them get "x3" after the name.
        if (goods.RewardItemCount > 1) name += fmt::format("x{}", goods.RewardItemCount);
    }
    const std::string question = engine::FillPattern(
        texts.GetText("purchase_confirmation"),
        {fmt::format("{}{}", ItemHelper::GetItemName(currencyId), price), name});
    // The dialog's function owns its strings and `buy`, because the parameters and locals of this
    // call may be gone when it runs.
    UISelectConfirm::Open([title = texts.GetText("buying_tips"), question, buy = std::move(buy)] {
        UISelectConfirm::ShowConfirmView(title, question, "", buy);
    });
}

void BuyFromStore(int shopId, int grid, const std::string& name) {
    const Share::GoodsGrid* const record = Datas().shopDatas->GetGoodsGruid(shopId, grid);
    const Configs::ShopGoods* const goods =
        record ? ShopGoodsManager::Get(record->goodsid()) : nullptr;
    // An unknown grid, or goods without a table row, end the purchase silently.
    if (!goods) return;
    ConfirmPurchase(
        *goods, record->price().id(), record->price().num(),
        [shopId, grid] { Datas().shopDatas->ReqBuyShopGood(shopId, grid); }, name);
}
