// The shops with their goods and the player's purchases, and the first gift pack. Equipment and
// titles that are for sale are also stored separately, because their panels look them up by goods
// ID.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "config/tables/enums.h"
#include "data/data_module.h"

namespace Configs {
struct PrizePoolConf;
}
namespace Share {
class GoodsGrid;
class ShopData;
}  // namespace Share
namespace Shop {
class BuyShopGoodRsp;
class BuyShopGoodWithGoodsIdRsp;
class GetGoodsDataRsp;
class GetShopDataRsp;
class NotifyGift;
class RefreshShopRsp;
}  // namespace Shop

// The state of the first gift pack, which has a reward for each of three days.
struct GiftData {
    int shopId = 0;
    int grid = 0;
    int total = 0;    // the number of days whose rewards are available; 0: not bought yet
    int receive = 0;  // the claimed rewards; bit 0 stands for the first day
    int goodsId = 0;
};

class ShopDatas : public DataModule {
  public:
    using Done = std::function<void()>;
    // The goods on offer, by goods ID.
    using Grids = std::map<int, std::unique_ptr<Share::GoodsGrid>>;

    // The IDs of the shops.
    static constexpr int StoreAppearanceConfigID = 1, StoreRankGiftBagConfigID = 2,
                         StoreDiamondConfigID = 3, StoreDailyConfigID = 5,
                         StoreMaterialConfigID = 6, StoreCoinConfigID = 7, RacketStoreConfigID = 10,
                         HairStoreConfigID = 11, CoatStoreConfigID = 12, PantsStoreConfigID = 13,
                         ShoeStoreConfigID = 14;
    // The appearance shop shows each of its goods at a numbered place. These are the numbers.
    static constexpr int AppearanceFreeGrid = 1, AppearanceSingleTicketGrid = 2,
                         AppearanceTenTicketGrid = 3, AppearanceSingleDiamondGrid = 4,
                         AppearanceTenDiamondGrid = 5;
    static constexpr const char *AppearanceTimeLeftTip = "今日剩余购买次数：{0}/{1}",
                                *AppearanceNoTimeTip = "今日次数不足",
                                *AppearanceGuaranteeLeftTip = "再开{0}次必得闪耀造型",
                                *MaterialNoEnough = "材料不足",
                                *RankBoxNoTimeTip = "永久限购，次数不足",
                                *RankBoxName = "{0}段位宝箱礼包", *RankBoxLimit = "永久限购{0}/{1}",
                                *DiamondItemCount = "x{0}",
                                *DiamondItemBuyCount = "限购次数{0}/{1}",
                                *BuyTimeOver = "今日已售罄",
                                *BuyTimeBefore = "请先购买{0}品质的{1}{2}个";

    // By shop ID. The goods are sorted by their place in the shop. After a refresh of the shop,
    // they are in the server's order.
    std::map<int, std::unique_ptr<Share::ShopData>> dicShopData;
    std::map<int, std::vector<const Configs::PrizePoolConf*>> prizePoolDict;
    std::optional<GiftData> giftData;  // empty until the server has sent it
    Grids consumeEquipGrid;            // bottles and protein powders
    std::vector<int> consumeIds;
    Grids titleGrid;
    std::vector<int> titleIds;

    ShopDatas();
    ~ShopDatas() override;

    void OnLogin() override;
    void ReqAllShop();
    void ReqAllShopInBackground();  // the player can continue meanwhile, even if it takes long
    // Returns the goods at a place of a shop, or null. `grid` is the number of the place.
    const Share::GoodsGrid* GetGoodsGruid(int shopId, int grid) const;
    static const Share::GoodsGrid* FindGoods(const Share::ShopData& shop, int grid);
    // Replaces the goods that were bought, as the server sent them.
    static void StorePurchase(Share::ShopData& shop, const Share::GoodsGrid& bought);

    void ReqBuyShopGood(int shopId, int grid);
    // Calls `refused` if the player does not get the goods.
    void ReqBuyShopGoodWithGoodsId(int shopGoodId, Done refused = {});
    // Buys several of the same goods. Then calls `bought` with the goods and their new price, but
    // not if the server refuses.
    void BuySeveral(const Share::GoodsGrid& goods, int count,
                    std::function<void(const Share::GoodsGrid&)> bought);
    // Buys goods that are paid with an advertisement. `token` proves that the player has watched
    // it.
    void ReqAdBuyShopGood(int shopGoodId, const std::string& token, Done callback);
    void ReqRefreshShop(int shopId);
    void GetGoodsData(const std::vector<int>& goodsIds,
                      std::function<void(const Shop::GetGoodsDataRsp&)> callback) const;
    void RefreshConsumeEquipGrid(Done callback);
    void RefreshTitleGrid(Done callback);

    static bool isShopGoodCostEnough(int goodsId);
    int GetShopBuyTimes(int shopId) const;  // counts a draw of ten as ten purchases
    int GetShopRefreshTimes(int shopId) const;
    struct Lock {
        bool isLocked = false;
        int bought = 0, needed = 0;
    };
    // Returns whether these goods are locked until the player has bought enough of certain other
    // goods.
    Lock GetIsLockedByBefore(int goodsId) const;
    static std::string GetGoodLockTip(Configs::ShopGoodsConditionType conditionType, int param);

    void OpenGiftUI();
    void BuyGiftPack();
    void ReceiveGiftReward(int index);  // `index` is ignored: the server chooses the reward
    bool HasUnclaimedFirstGift() const { return giftData && giftData->total == 0; }
    // Opens the panel with the gift for new players, unless they have it already or have hidden the
    // offer for today.
    void OfferFirstGift() const;

  private:
    void ShopDataRsp(const Shop::GetShopDataRsp& response);
    void BuyShopGoodRsp(const Shop::BuyShopGoodRsp& response);
    // Stores the number of purchases and the next price, as the server sent them.
    template <class Response>
    void UpdateShop(const Response& purchase);
    void RefreshShopGoodRsp(const Shop::RefreshShopRsp& response);
    void RefreshGrids(Grids& grids, std::vector<int>& requestedIds, std::vector<int> goodsIds,
                      Done callback);
    void OnNotifyGift(const Shop::NotifyGift& push);
};
