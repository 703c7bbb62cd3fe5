// Rules for the shops, advertisements, and the gift for new players. Goods and prices come from the
// tables.
#include <algorithm>

#include "config/goods_price.h"
#include "config/tables/first_charge_pack_conf.h"
#include "config/tables/item_conf.h"
#include "config/tables/normal_const_parameter.h"
#include "config/tables/prize_pool_conf.h"
#include "config/tables/rank_score.h"
#include "config/tables/shop.h"
#include "config/tables/shop_goods.h"
#include "config/tables/treasure_chest_draw_conf.h"
#include "gameserver/external.pb.h"
#include "gameserver/player.pb.h"
#include "gameserver/shop.pb.h"
#include "local_server/rules.h"
#include "local_server/saved_numbers.h"
#include "local_server/tables.h"

namespace server {
namespace {

// The id of the shop that sells prize draws. Each draw gives coins and one prize. After a certain
// number of draws, the prize comes from a pool of special prizes.
constexpr int DrawShop = 1;

// Returns whether the player has watched an advertisement. An empty token is accepted, because some
// panels don't send a token.
bool PayByAd(PlayerAccount& account, const std::string& token) {
    return token.empty() || account.RedeemAdToken(token);
}

// Returns how often the player has bought an article. If the player already owns the outfit or
// equipment, returns at least the limit of purchases, so that the article is sold out.
int PurchasesOf(PlayerAccount& account, int goodsId) {
    const Configs::ShopGoods* goods = Row<ShopGoodsManager>(goodsId);
    const int bought = CountFor(account.progress.purchases, goodsId);
    if (!goods) return bought;
    const bool isOwned = account.OwnsOutfit(goods->RewardItemId) ||
                         FindById(account.Snapshot().mutable_equips(), goods->RewardItemId);
    return isOwned ? std::max(bought, goods->BuyTimesLimit) : bought;
}

// Returns how many prizes the player draws with one purchase.
int DrawsOf(const Configs::ShopGoods& goods) {
    constexpr int CoinsPerDraw = 20;
    return goods.Shop == DrawShop ? goods.RewardItemCount / CoinsPerDraw : 0;
}

// Returns whether the player may draw so many prizes today. All draws together have a daily limit.
bool MayDraw(PlayerAccount& account, int draws) {
    return draws == 0 || account.today.prizeDraws + draws <=
                             Row<TreasureChestDrawConfManager>(DrawShop)->PurchaseLimit;
}

// Returns whether an article still requires a rank, or more purchases of other articles.
bool IsLocked(PlayerAccount& account, const Configs::ShopGoods& goods) {
    using enum Configs::ShopGoodsConditionType;
    if (goods.ConditionType == ShopGoodsConditionTypeRank) {
        const auto* rank = First<RankScoreManager>(
            [&](const Configs::RankScore& row) { return row.Rank == goods.ConditionValue; });
        return rank && account.Snapshot().playerdata().rankscoremax() < rank->NeedScore;
    }
    if (goods.ConditionType != ShopGoodsConditionTypeFrequency) return false;
    int otherPurchases = 0;
    for (const int id : goods.PreCommodity) otherPurchases += PurchasesOf(account, id);
    return otherPurchases < goods.ConditionValue;
}

void Fill(PlayerAccount& account, const Configs::ShopGoods& goods, Share::GoodsGrid& grid) {
    const int bought = PurchasesOf(account, goods.Id);
    // Sold-out goods keep the price of the last purchase.
    const int priced = goods.BuyTimesLimit > 0 ? std::min(bought, goods.BuyTimesLimit - 1) : bought;
    const Configs::GoodsPrice price(goods, priced);
    grid.set_grid(goods.Grid);
    grid.set_goodsid(goods.Id);
    grid.set_buytimes(bought);
    grid.mutable_price()->set_id(goods.ConsumeItemId);
    grid.mutable_price()->set_type(CommonProtocol::Commonshare::Prop);
    grid.mutable_price()->set_num(price.Of(1));
    grid.set_discount(static_cast<float>(price.Percent()) / 100);
    grid.set_islock(IsLocked(account, goods));
    grid.set_adtimes(CountFor(account.progress.adsWatched, goods.Id));
}

// Adds the three counters of prize draws to the response. The client reads only the third one: the
// draws since the last special prize.
template <class Response>
void AddDrawCounters(PlayerAccount& account, Response& response) {
    const int guaranteedAfter =
        std::max(Row<TreasureChestDrawConfManager>(DrawShop)->GuaranteedNumber[0], 1);
    for (const int record : {0, 0, account.progress.prizeDraws % guaranteedAfter})
        response.add_records(record);
}

void Fill(PlayerAccount& account, const Configs::Shop& row, Share::ShopData& shop) {
    shop.set_shopid(row.Id);
    shop.set_refreshnum(CountFor(account.today.shopRefreshes, row.Id));
    shop.set_refreshtime(NextDayStart());
    for (const Configs::ShopGoods* goods : Rows<ShopGoodsManager>())
        if (goods->Shop == row.Id) Fill(account, *goods, *shop.add_goods());
    if (row.Id == DrawShop) AddDrawCounters(account, shop);
}

Code GetShopData(PlayerAccount& account, const Shop::GetShopDataReq& request,
                 Shop::GetShopDataRsp& response) {
    for (const Configs::Shop* row : Rows<ShopManager>())
        if (request.shopid() == 0 || request.shopid() == row->Id)
            Fill(account, *row, *response.add_shops());
    return SUCCESS;
}

Code GetGoodsData(PlayerAccount& account, const Shop::GetGoodsDataReq& request,
                  Shop::GetGoodsDataRsp& response) {
    for (const int id : request.goodsids())
        if (const Configs::ShopGoods* goods = Row<ShopGoodsManager>(id))
            Fill(account, *goods, *response.add_goods());
    return SUCCESS;
}

// Returns the state of the gift for new players.
Share::GiftData& GiftOf(PlayerAccount& account) {
    Share::GiftData& gift = *account.State<Shop::OpenGiftRsp>().mutable_data();
    LimitDays(gift, static_cast<int>(Rows<FirstChargePackConfManager>().size()));
    return gift;
}

// Unlocks the gift for new players, which costs an advertisement and gives one reward per day.
void UnlockFirstGift(PlayerAccount& account, int goodsId) {
    Share::GiftData& gift = GiftOf(account);
    if (gift.goodsid() != goodsId || gift.total() > 0) return;
    gift.set_total(1);
    SendGift(account);
}

void Draw(PlayerAccount& account, int draws, std::vector<int>& ids, std::vector<int>& counts) {
    const Configs::TreasureChestDrawConf* rule = Row<TreasureChestDrawConfManager>(DrawShop);
    if (!rule || rule->GeneralPrizePoolId.empty() || rule->GuaranteedNumber.empty()) return;
    for (; draws > 0; --draws) {
        const int drawn = ++account.progress.prizeDraws;
        const int pool = drawn % std::max(rule->GuaranteedNumber.front(), 1) == 0
                             ? rule->SpecialPrizePoolId
                             : rule->GeneralPrizePoolId.front();
        const auto* prize =
            DrawRow(Rows<PrizePoolConfManager>(), [&](const Configs::PrizePoolConf& row) {
                return row.PrizePoolId == pool ? row.RewardPropsWeight : 0;
            });
        if (!prize) continue;
        ids.push_back(prize->RewardPropsId);
        counts.push_back(prize->RewardPropsQuantity);
    }
}

template <class Response>
Code Buy(PlayerAccount& account, const Configs::ShopGoods* goods, int times,
         const std::string& adToken, Response& response) {
    if (!goods || times < 1 || times > 999) return PARAM_INVALID;
    if (goods->BuyTimesLimit > 0 && PurchasesOf(account, goods->Id) + times > goods->BuyTimesLimit)
        return UP_LIMIT;
    if (IsLocked(account, *goods)) return LOCK;
    const int draws = DrawsOf(*goods) * times;
    if (!MayDraw(account, draws)) return UP_LIMIT;
    Share::GoodsGrid& grid = *response.mutable_grid();
    Fill(account, *goods, grid);
    if (goods->ConsumeItemId == ItemConfManager::adID) {
        if (!PayByAd(account, adToken)) return AD_VERIFY_FAIL;
        // Some articles cost several advertisements.
        int& watched = account.progress.adsWatched[goods->Id];
        watched = grid.adtimes() + 1;
        response.set_shopid(goods->Shop);
        if (watched < goods->ConsumeItemCount) {
            Fill(account, *goods, grid);
            return SUCCESS;
        }
        watched = 0;
        UnlockFirstGift(account, goods->Id);
    } else if (!account.Pay({{goods->ConsumeItemId,
                              Configs::GoodsPrice(*goods, grid.buytimes()).Of(times)}})) {
        return ITEM_NOT_ENOUGH;
    }
    account.progress.purchases[goods->Id] = PurchasesOf(account, goods->Id) + times;
    // A purchase counts for missions only if the player has unlocked the store. Before that, other
    // pages already sell some articles.
    if (goods->ConsumeItemId != ItemConfManager::adID &&
        IsOpen(account, Configs::FunctionMark::FunctionMarkShop))
        account.Count(PlayerAction::Buy, times);
    Fill(account, *goods, grid);
    response.set_shopid(goods->Shop);
    std::vector<int> ids{goods->RewardItemId}, counts{goods->RewardItemCount * times};
    Draw(account, draws, ids, counts);
    account.today.prizeDraws += draws;
    if (goods->Shop == DrawShop) AddDrawCounters(account, response);
    *response.mutable_items() = account.Give(ids, counts, "shop_buy");
    return SUCCESS;
}

Code BuyGrid(PlayerAccount& account, const Shop::BuyShopGoodReq& request,
             Shop::BuyShopGoodRsp& response) {
    const auto* goods = First<ShopGoodsManager>([&](const Configs::ShopGoods& row) {
        return row.Shop == request.shopid() && row.Grid == request.grid();
    });
    return Buy(account, goods, 1, request.adtoken(), response);
}

template <class Request>
Code BuyGoods(PlayerAccount& account, const Request& request,
              typename Request::Response& response) {
    return Buy(account, Row<ShopGoodsManager>(request.goodsid()), request.num(), request.adtoken(),
               response);
}

Code RefreshShop(PlayerAccount& account, const Shop::RefreshShopReq& request,
                 Shop::RefreshShopRsp& response) {
    const Configs::Shop* shop = Row<ShopManager>(request.shopid());
    if (!shop) return PARAM_INVALID;
    if (CountFor(account.today.shopRefreshes, shop->Id) >= shop->RefreshNum) return UP_LIMIT;
    if (shop->RefreshConsumableItemsId == ItemConfManager::adID) {
        if (!PayByAd(account, request.adtoken())) return AD_VERIFY_FAIL;
    } else if (!account.Pay(
                   {{shop->RefreshConsumableItemsId, shop->RefreshConsumableItemsCount}})) {
        return ITEM_NOT_ENOUGH;
    }
    ++account.today.shopRefreshes[shop->Id];
    for (const Configs::ShopGoods* goods : Rows<ShopGoodsManager>())
        if (goods->Shop == shop->Id) account.progress.purchases.erase(goods->Id);
    Fill(account, *shop, *response.mutable_shop());
    return SUCCESS;
}

Code OpenGift(PlayerAccount& account, const Shop::OpenGiftReq&, Shop::OpenGiftRsp& response) {
    *response.mutable_data() = GiftOf(account);
    return SUCCESS;
}

Code ReceiveGiftReward(PlayerAccount& account, const Shop::ReceiveGiftRewardReq&,
                       Shop::ReceiveGiftRewardRsp& response) {
    Share::GiftData& gift = GiftOf(account);
    int day = 1;
    while (Row<FirstChargePackConfManager>(day) && gift.receive() >> (day - 1) & 1) ++day;
    const Configs::FirstChargePackConf* row = Row<FirstChargePackConfManager>(day);
    if (!row || day > gift.total()) return MISS_DATA;
    gift.set_receive(gift.receive() | 1 << (day - 1));
    *response.mutable_items() = account.Give(
        {row->RewardPropsId1, row->RewardPropsId2, row->RewardPropsId3},
        {row->RewardPropsNumber1, row->RewardPropsNumber2, row->RewardPropsNumber3}, "first_gift");
    SendGift(account);
    return SUCCESS;
}

Code GetAdToken(PlayerAccount& account, const External::GetAdTokenReq&,
                External::GetAdTokenRsp& response) {
    if (account.Snapshot().addata().n() >= Row<NormalConstParameterManager>(1)->AdsLimit)
        return UP_LIMIT;
    response.set_token(account.CreateAdToken());
    return SUCCESS;
}

}  // namespace

bool HasFreeGoods(PlayerAccount& account) {
    // Only the first purchase is free: the store asks for an advertisement before the second draw.
    for (const Configs::ShopGoods* goods : Rows<ShopGoodsManager>())
        if (goods->ConsumeItemCount == 0 && goods->BuyTimesLimit > 0 &&
            PurchasesOf(account, goods->Id) == 0 && !IsLocked(account, *goods) &&
            MayDraw(account, DrawsOf(*goods)))
            return true;
    return false;
}

void SendGift(PlayerAccount& account) {
    Shop::NotifyGift notification;
    *notification.mutable_data() = GiftOf(account);
    account.Notify(notification);
}

bool HasClaimedGift(PlayerAccount& account) {
    const int days = static_cast<int>(Rows<FirstChargePackConfManager>().size());
    return GiftOf(account).receive() == (1 << days) - 1;
}

void Rules::AddShop() {
    Register(GetShopData);
    Register(GetGoodsData);
    Register(BuyGrid);
    Register(BuyGoods<Shop::BuyShopGoodWithGoodsIdReq>);
    Register(BuyGoods<Shop::BuyShopGoodWithGoodsId2Req>);
    Register(RefreshShop);
    Register(OpenGift);
    Register(ReceiveGiftReward);
    Register(GetAdToken);
}

}  // namespace server
