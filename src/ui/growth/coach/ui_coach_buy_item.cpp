/*
 * Fills a shop cell from the goods in its grid position and handles the purchase. Show() looks up
 * the goods, keeps their id in goodID_ and shows either the buy button or the sold-out tip.
 * OnBuy() works from that stored id, so it relies on an earlier Show().
 */
#include "ui/growth/coach/ui_coach_buy_item.h"

#include "config/tables/item_conf.h"
#include "config/tables/shop_goods.h"
#include "data/items_data.h"
#include "data/jump_module.h"
#include "data/player_datas.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/log.h"
#include "gameserver/share.pb.h"
#include "ui/growth/coach/slot_coach.h"

COMPONENT(UICoachBuyItem);

static const Configs::ShopGoods* FindGoods(int id) {
    const Configs::ShopGoods* const row = ShopGoodsManager::Get(id);
    if (!row) engine::Log::Info("Coach", "商品 ID： {} 未找到配置", id);
    return row;
}

void UICoachBuyItem::OnRegister() {
    buyBtn->onClick.Add(GetLife(), [this] { OnBuy(); });
    coachItem->OnRegister();
}

void UICoachBuyItem::Show() {
    // The cell starts as purchasable and stays so if one of the two lookups below finds nothing.
    buyGo->SetActive(true);
    buyTip->SetActive(false);
    const Share::GoodsGrid* const good = Datas().coachData->GetGridGood(grid);
    if (!good) return;
    goodID_ = good->goodsid();
    const Configs::ShopGoods* const row = FindGoods(goodID_);
    if (!row) return;
    const bool isSoldOut = Datas().coachData->hadBuy(grid);
    buyGo->SetActive(!isSoldOut);
    buyTip->SetActive(isSoldOut);
    coachItem->gridIndex = grid;
    if (const Configs::ItemConf* const item = ItemConfManager::Get(row->RewardItemId))
        coachItem->Show(item->Value, false);
    buyCost->ShowCostData(row->ConsumeItemId, row->ConsumeItemCount, "");
}

void UICoachBuyItem::OnBuy() const {
    constexpr int CoachShop = 8;
    const Configs::ShopGoods* const row = FindGoods(goodID_);
    if (!row) return;
    // With 90 of the 100 items needed, the click leads to JumpModule; with exactly 100 it sends
    // the request.
    if (Datas().itemDatas->GetItemCount(row->ConsumeItemId) < row->ConsumeItemCount)
        JumpModule::ShowMore(row->ConsumeItemId);
    else
        Datas().coachData->ReqBuyShopGood(CoachShop, grid);
}
