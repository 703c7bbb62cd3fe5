/*
 * Keeps a local copy of the server's shops and lets panels read purchases, prices and locks from
 * it. ReqAllShop fills dicShopData; later purchases and refreshes only change shops that are
 * already in it, and then dispatch an event so that listeners read the new state. Equipment and
 * titles take a separate path through RefreshGrids, which fills a map by goods ID. The state of
 * the first gift pack comes from a push or from the response to OpenGiftUI, and BuyGiftPack does
 * nothing before it has arrived.
 */
#include "data/rewards/shop_datas.h"

#include <algorithm>

#include "config/tables/equip_1.h"
#include "config/tables/item_conf.h"
#include "config/tables/prize_pool_conf.h"
#include "config/tables/rank_score.h"
#include "config/tables/shop.h"
#include "config/tables/shop_goods.h"
#include "config/tables/title_conf.h"
#include "core/events/dispatch.h"
#include "core/events/reward_events.h"
#include "data/ask_in_turn.h"
#include "data/item_helper.h"
#include "data/items_data.h"
#include "data/player_datas.h"
#include "data/rewards/ad_data.h"
#include "data/ui_utils.h"
#include "engine/tasks/log.h"
#include "gameserver/shop.h"
#include "gameserver/shop.pb.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"
#include "ui/panels/rewards.h"

using Configs::ShopGoodsConditionType;

namespace {

// Limits a sum that was calculated from numbers of the server, so that it fits into an int.
int LimitToInt(std::int64_t count) {
    // The clamp works on 64 bits before the cast, so 3,000,000,000 becomes 100,000,000 instead of
    // wrapping to a negative int.
    return static_cast<int>(std::clamp<std::int64_t>(count, 0, 100'000'000));
}

// The values are matched to the fields of GiftData by position. All of them are numbers, so a
// changed order would still compile.
GiftData FromServer(const Share::GiftData& gift) {
    return {gift.shopid(), gift.grid(), gift.total(), gift.receive(), gift.goodsid()};
}

}  // namespace

// The header only declares the message classes. Constructor and destructor are defined here, where
// the types are complete, because unique_ptr needs that to delete them.
ShopDatas::ShopDatas() = default;
ShopDatas::~ShopDatas() = default;

void ShopDatas::OnLogin() {
    ListenToServer(&ShopDatas::OnNotifyGift);
    // Without this, another login would append the same rows a second time.
    prizePoolDict.clear();
    PrizePoolConfManager::ForEach([this](const Configs::PrizePoolConf* row) {
        // Only pointers are stored, so the rows of the config table must outlive this dictionary.
        prizePoolDict[row->PrizePoolId].push_back(row);
    });
}

void ShopDatas::ReqAllShop() {
    Ask(Server().Shop().GetShopData(0),
        [this](const Shop::GetShopDataRsp& response) { ShopDataRsp(response); });
}

void ShopDatas::ReqAllShopInBackground() {
    ReqAllShop();
    ContinueInBackground(Shop::GetShopDataRsp::IDENTITY);
}

void ShopDatas::ShopDataRsp(const Shop::GetShopDataRsp& response) {
    // Destroys the stored shops, so pointers that GetGoodsGruid returned earlier must not be used
    // after this.
    dicShopData.clear();
    for (const Share::ShopData& shop : response.shops()) {
        auto& stored = dicShopData[shop.shopid()] = std::make_unique<Share::ShopData>(shop);
        // Places 3, 1, 2 become 1, 2, 3. Goods with the same place keep the server's order.
        std::ranges::stable_sort(*stored->mutable_goods(), {}, &Share::GoodsGrid::grid);
    }
    Dispatch(EventsDef::ON_ALL_SHOP_REFRESH);
}

// The result points into dicShopData. Copy the goods if they are needed after a request, because a
// new list or a refresh can invalidate the pointer.
const Share::GoodsGrid* ShopDatas::GetGoodsGruid(int shopId, int grid) const {
    const auto shop = dicShopData.find(shopId);
    return shop == dicShopData.end() ? nullptr : FindGoods(*shop->second, grid);
}

const Share::GoodsGrid* ShopDatas::FindGoods(const Share::ShopData& shop, int grid) {
    // Searches one by one instead of relying on the sorting, which a refresh of the shop doesn't
    // restore.
    const auto found = std::ranges::find(shop.goods(), grid, &Share::GoodsGrid::grid);
    return found == shop.goods().end() ? nullptr : &*found;
}

void ShopDatas::StorePurchase(Share::ShopData& shop, const Share::GoodsGrid& bought) {
    auto& goods = *shop.mutable_goods();
    const auto stored = std::ranges::find(goods, bought.grid(), &Share::GoodsGrid::grid);
    // A place that isn't stored is ignored; no goods are added.
    if (stored == goods.end()) return;
    // Keeps the number of watched advertisements. The pages that show it request it again.
    const int adTimes = stored->adtimes();
    *stored = bought;
    // The assignment replaces all fields, so the saved number can only be written back after it.
    stored->set_adtimes(adTimes);
}

void ShopDatas::ReqBuyShopGood(int shopId, int grid) {
    const Share::GoodsGrid* const goods = GetGoodsGruid(shopId, grid);
    // Nothing is requested for an unknown place, so the list of shops must have been received
    // first.
    if (!goods) return;
    // The click is reported before the server answers, so it counts even if the purchase is
    // refused.
    if (goods->price().id() == ItemConfManager::adID) UIUtils::OpenAdsEvent("2、商城");
    Ask(Server().Shop().BuyShopGood(shopId, grid, ""),
        [this](const Shop::BuyShopGoodRsp& response) { BuyShopGoodRsp(response); });
}

// A template, because both purchase responses offer shopid(), records() and grid(). It is defined
// in this source file, so only code here can instantiate it.
template <class Response>
void ShopDatas::UpdateShop(const Response& purchase) {
    const auto shop = dicShopData.find(purchase.shopid());
    if (shop == dicShopData.end()) return;
    // A response without records leaves the stored ones as they are.
    if (!purchase.records().empty()) *shop->second->mutable_records() = purchase.records();
    StorePurchase(*shop->second, purchase.grid());
}

void ShopDatas::BuyShopGoodRsp(const Shop::BuyShopGoodRsp& response) {
    UpdateShop(response);
    Dispatch(EventsDef::ON_ALL_SHOP_REFRESH);
}

void ShopDatas::ReqBuyShopGoodWithGoodsId(int shopGoodId, Done refused) {
    Ask(
        Server().Shop().BuyShopGoodWithGoodsId(shopGoodId, 1, ""),
        [this](const Shop::BuyShopGoodWithGoodsIdRsp& response) {
            // The copy is updated before the events, so that their listeners already see the new
            // number of purchases.
            UpdateShop(response);
            Dispatch(EventsDef::ON_SHOP_BUY);
            Dispatch(EventsDef::ON_GOODS_BUY_SUCCESS);
        },
        [refused = std::move(refused)](const Refusal& refusal) {
            // All prize draws together have a daily limit, which the caller doesn't know.
            refusal.code == CommonProtocol::Commonerror::UP_LIMIT
                ? UITips::Show(AppearanceNoTimeTip)
                : refusal.InformPlayer();
            // The tip comes first. `refused` is empty by default, hence the check.
            if (refused) refused();
        });
}

void ShopDatas::BuySeveral(const Share::GoodsGrid& goods, int count,
                           std::function<void(const Share::GoodsGrid&)> bought) {
    // `goods` and `bought` are captured by value: the reference may point into dicShopData, whose
    // entries can change before the response arrives.
    Ask(Server().Shop().BuyShopGoodWithGoodsId(goods.goodsid(), count, ""),
        [this, goods, bought](const Shop::BuyShopGoodWithGoodsIdRsp& response) {
            UpdateShop(response);
            // Starts from the caller's goods and takes over only what a purchase changes. Other
            // fields, such as the number of watched advertisements, keep the caller's values.
            Share::GoodsGrid next = goods;
            next.set_buytimes(response.grid().buytimes());
            *next.mutable_price() = response.grid().price();
            next.set_discount(response.grid().discount());
            next.set_islock(response.grid().islock());
            Dispatch(EventsDef::ON_GOODS_BUY_SUCCESS);
            if (bought) bought(next);
        });
}

void ShopDatas::ReqAdBuyShopGood(int shopGoodId, const std::string& token, Done callback) {
    Ask(Server().Shop().BuyShopGoodWithGoodsId(shopGoodId, 1, token),
        [this, callback](const Shop::BuyShopGoodWithGoodsIdRsp& response) {
            UpdateShop(response);
            // Here the callback runs before the event; in BuySeveral it runs after it.
            if (callback) callback();
            Dispatch(EventsDef::ON_GOODS_BUY_SUCCESS);
        });
}

void ShopDatas::ReqRefreshShop(int shopId) {
    const Configs::Shop* const shop = ShopManager::Get(shopId);
    // A shop without a config row is still refreshed, only the advertisement isn't reported.
    if (shop && shop->RefreshConsumableItemsId == ItemConfManager::adID)
        UIUtils::OpenAdsEvent("2、商店");
    Ask(Server().Shop().RefreshShop(shopId, ""),
        [this](const Shop::RefreshShopRsp& response) { RefreshShopGoodRsp(response); });
}

void ShopDatas::RefreshShopGoodRsp(const Shop::RefreshShopRsp& response) {
    const auto shop = dicShopData.find(response.shop().shopid());
    // Replaces the whole shop, including its number of refreshes. A shop that isn't stored is not
    // added, but the event is dispatched anyway.
    if (shop != dicShopData.end()) *shop->second = response.shop();
    Dispatch(EventsDef::ON_ALL_SHOP_REFRESH);
}

void ShopDatas::GetGoodsData(const std::vector<int>& goodsIds,
                             std::function<void(const Shop::GetGoodsDataRsp&)> callback) const {
    // The request is built by a lambda that may run later, so it holds its own copy of the IDs.
    // The callback also receives refusals and must check the code itself.
    AskInTurn<Shop::GetGoodsDataRsp>(
        GetLife(), [goodsIds] { return Server().Shop().GetGoodsData(goodsIds); },
        std::move(callback));
}

void ShopDatas::RefreshConsumeEquipGrid(Done callback) {
    std::vector<int> goodsIds;
    // ShopId of an equipment row is used as a goods ID; rows with 0 are skipped.
    for (const auto part : {Configs::EquipPart::Bottle, Configs::EquipPart::ProteinPowder})
        for (const Configs::Equip1* equip : Equip1Manager::ManyByPart(part))
            if (equip->ShopId != 0) goodsIds.push_back(equip->ShopId);
    RefreshGrids(consumeEquipGrid, consumeIds, std::move(goodsIds), std::move(callback));
}

void ShopDatas::RefreshTitleGrid(Done callback) {
    std::vector<int> goodsIds;
    TitleConfManager::ForEach([&](const Configs::TitleConf* title) {
        if (title->GoodsId != 0) goodsIds.push_back(title->GoodsId);
    });
    RefreshGrids(titleGrid, titleIds, std::move(goodsIds), std::move(callback));
}

// `grids` is captured by reference until the response arrives, so it must be a member of this
// object and not a local variable.
void ShopDatas::RefreshGrids(Grids& grids, std::vector<int>& requestedIds,
                             std::vector<int> goodsIds, Done callback) {
    // The IDs change at once, the goods only with the response. Until then, the two may not match.
    requestedIds = std::move(goodsIds);
    GetGoodsData(requestedIds, [&grids, callback](const Shop::GetGoodsDataRsp& response) {
        // The old goods stay until new ones arrive, so that the shop is never empty. If the server
        // refuses, its response usually contains no goods.
        if (response.code() == Code{} || response.goods_size() > 0) {
            // A successful response without goods does empty the map, while a refusal without
            // goods keeps it.
            grids.clear();
            for (const Share::GoodsGrid& goods : response.goods())
                grids[goods.goodsid()] = std::make_unique<Share::GoodsGrid>(goods);
        }
        // Runs after a refusal too, so it doesn't prove that the goods are new.
        if (callback) callback();
    });
}

// Checks the price of a single purchase in the config table. Owning exactly the price is enough;
// unknown goods give false.
bool ShopDatas::isShopGoodCostEnough(int goodsId) {
    const Configs::ShopGoods* const goods = ShopGoodsManager::Get(goodsId);
    return goods &&
           Datas().itemDatas->GetItemCount(goods->ConsumeItemId) >= goods->ConsumeItemCount;
}

int ShopDatas::GetShopBuyTimes(int shopId) const {
    const auto shop = dicShopData.find(shopId);
    if (shop == dicShopData.end()) return 0;
    std::int64_t times = 0;
    for (const Share::GoodsGrid& goods : shop->second->goods()) {
        // In the appearance shop, 3 single draws and 2 draws of ten give 3 + 2 * 10 = 23.
        const bool isTenfold =
            shopId == StoreAppearanceConfigID &&
            (goods.grid() == AppearanceTenTicketGrid || goods.grid() == AppearanceTenDiamondGrid);
        // Widened before the multiplication, because an int could overflow when multiplied by 10.
        times += std::int64_t{goods.buytimes()} * (isTenfold ? 10 : 1);
    }
    return LimitToInt(times);
}

int ShopDatas::GetShopRefreshTimes(int shopId) const {
    const auto shop = dicShopData.find(shopId);
    return shop == dicShopData.end() ? 0 : shop->second->refreshnum();
}

ShopDatas::Lock ShopDatas::GetIsLockedByBefore(int goodsId) const {
    const Configs::ShopGoods* const row = ShopGoodsManager::Get(goodsId);
    if (!row) return {};
    // Other conditions are not judged here: the goods are reported as not locked, with 0 bought.
    if (row->ConditionType != ShopGoodsConditionType::ShopGoodsConditionTypeFrequency)
        return {.needed = row->ConditionValue};
    // Adds up the purchases of the required goods over all stored shops. With purchases of 2 and 1
    // and a ConditionValue of 5, the result is locked, 3 of 5; it unlocks at exactly 5. Shops that
    // haven't been received count as 0.
    std::int64_t sum = 0;
    for (const auto& [shopId, shop] : dicShopData)
        for (const Share::GoodsGrid& goods : shop->goods())
            sum += goods.buytimes() * std::ranges::count(row->PreCommodity, goods.goodsid());
    const int bought = LimitToInt(sum);
    return {bought < row->ConditionValue, bought, row->ConditionValue};
}

std::string ShopDatas::GetGoodLockTip(ShopGoodsConditionType conditionType, int param) {
    if (conditionType == ShopGoodsConditionType::ShopGoodsConditionTypeNone) return "无解锁条件";
    // Goods that depend on earlier purchases get an empty text here; GetIsLockedByBefore has the
    // numbers for them.
    if (conditionType != ShopGoodsConditionType::ShopGoodsConditionTypeRank) return "";
    const Configs::RankScore* const rank = RankScoreManager::Get(param);
    return fmt::format("段位到达{}解锁", rank ? rank->Name : "");
}

void ShopDatas::OnNotifyGift(const Shop::NotifyGift& push) {
    // A push without data keeps the known state.
    if (push.has_data()) giftData = FromServer(push.data());
    UIMain::ShowFirstGiftBtn();
    if (push.ispop()) return engine::Log::Info("Shop", "[First] popup");
    // The open panel is updated through a new request, not directly from this push.
    if (UIFirstGiftPack::IsOpen()) OpenGiftUI();
}

void ShopDatas::OpenGiftUI() {
    AskQuietly(Server().Shop().OpenGift(), [this](const Shop::OpenGiftRsp& response) {
        if (response.has_data()) giftData = FromServer(response.data());
        // After a refusal, the panel shows what is known, so that its buttons appear.
        if (giftData) UIFirstGiftPack::RefreshUI(*giftData);
    });
}

void ShopDatas::OfferFirstGift() const {
    // Before the server has sent giftData, HasUnclaimedFirstGift returns false, so nothing opens.
    if (HasUnclaimedFirstGift() && !ItemHelper::IsFirstGiftTodayToggle()) UIFirstGiftPack::Open();
}

void ShopDatas::BuyGiftPack() {
    if (!giftData) return;  // the data of the gift pack has not arrived
    // Runs after the advertisement, when this object may be gone, hence the check of the
    // reference. The goods ID is read at that moment, so it comes from the latest giftData.
    const auto buy = [self = engine::Ref(this)](const std::string& token) {
        if (self)
            self->AskForAnyResponse(
                Server().Shop().BuyShopGoodWithGoodsId(self->giftData->goodsId, 1, token), nullptr);
    };
    Datas().adData->WatchAd(AdType::FirstGift, buy);
}

void ShopDatas::ReceiveGiftReward(int) {
    UIUtils::OpenAdsEvent("1、首充");
    // The response isn't used to change giftData. That happens only in OnNotifyGift and
    // OpenGiftUI.
    AskForAnyResponse(Server().Shop().ReceiveGiftReward(), nullptr);
}
