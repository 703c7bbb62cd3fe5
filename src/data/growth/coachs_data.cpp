/*
 * Holds the player's coaches and the slots they work in, and sends the requests that change them.
 * The snapshot at login fills both maps; after that, pushes and responses overwrite single
 * records. The requests follow one pattern: store what the server returned, call `done`, then send
 * the events, so that both the caller and the listeners see the new state. The second half deals
 * with gifts for levelling up, with drawing coaches and with the coach shop.
 */
#include "data/growth/coachs_data.h"

#include <algorithm>

#include "config/tables/coach_upgrade1.h"
#include "config/tables/item_conf.h"
#include "config/tables/shop_goods.h"
#include "core/events/coach_events.h"
#include "core/events/dispatch.h"
#include "data/ask_in_turn.h"
#include "data/items_data.h"
#include "data/player_datas.h"
#include "data/rewards/ad_data.h"
#include "data/rewards/shop_datas.h"
#include "data/ui_utils.h"
#include "data/user_datas.h"
#include "engine/tasks/log.h"
#include "gameserver/coach.h"
#include "gameserver/coach.pb.h"
#include "gameserver/guide.h"
#include "gameserver/guide.pb.h"
#include "gameserver/player.pb.h"
#include "gameserver/shop.h"
#include "gameserver/shop.pb.h"
#include "net/messages/json.h"

using engine::Log;

namespace {

constexpr const char* RecruitPage = "3、教练招募";

CoachData FromServer(const Share::CoachData& coach) {
    return {coach.id(), coach.lv(), coach.star()};
}
CoachSlotData FromServer(const Share::CoachSlotData& slot) {
    return {slot.id(),         slot.coachid(), slot.coachlv(),
            slot.coachlvexp(), slot.skilllv(), slot.traininglv()};
}

// Overwrites the records that arrive and keeps all others, so a message may contain only what has
// changed: if slots 1 to 3 are stored, a push with slot 2 replaces just that one. Nothing is ever
// removed.
template <class Records, class Map>
void StoreById(const Records& records, Map& map) {
    for (const auto& record : records) map[record.id()] = FromServer(record);
}

template <class... Events>
void DispatchAll(const Events&... events) {
    (Dispatch(events), ...);
}

}  // namespace

CoachsData::CoachsData() = default;
CoachsData::~CoachsData() = default;

void CoachsData::OnSnapshot(const Player::EnterMainViewRsp& snapshot) {
    StoreById(snapshot.slots(), slotData);
    StoreById(snapshot.coachs(), coachData);
    // Listens only after the snapshot has been stored, so that it cannot overwrite newer data from
    // a push.
    ListenToServer(&CoachsData::OnNotifySlots);
    ListenToServer(&CoachsData::OnNotifyCoaches);
    Dispatch(EventsDef::ON_COACH_RP_CHECK);
    const auto gifts = ItemConfManager::ManyByItemType(Configs::SysItemType::Likability);
    sortedGiftConfs.assign(gifts.begin(), gifts.end());
    // Rising quality: FillGifts() goes through this list from the front and so spends the lowest
    // gifts first.
    std::ranges::stable_sort(sortedGiftConfs, {}, &Configs::ItemConf::Quality);
}

void CoachsData::OnNotifySlots(const Coach::NotifySlots& push) {
    StoreById(push.slots(), slotData);
    DispatchAll(EventsDef::ON_COACH_POS_CHANGE_REFRESH, EventsDef::ON_COACH_RP_CHECK);
}

void CoachsData::OnNotifyCoaches(const Coach::NotifyCoachs& push) {
    StoreById(push.coachs(), coachData);
    Dispatch(EventsDef::ON_COACH_RP_CHECK);
}

void CoachsData::UseCoach(int coachId, int slotId, Done done) {
    AskForAnyResponse(Server().Coach().UseCoach(coachId, slotId),
                      [this, done = std::move(done)](const Coach::UseCoachRsp& response) {
                          StoreById(response.slots(), slotData);
                          // Without slots in the response nothing has changed, so `done` is not
                          // called. The events are sent in either case.
                          if (done && !response.slots().empty()) done();
                          DispatchAll(EventsDef::ON_COACH_POS_CHANGE_REFRESH,
                                      EventsDef::ON_COACH_RP_CHECK);
                      });
}

void CoachsData::UpgradeCoachLevel(int slotId, const SlotGiftContainer& gift, Done done) {
    AskForAnyResponse(Server().Coach().UpgradeCoachLevel(slotId, gift.gifts),
                      [this, done = std::move(done)](const Coach::UpgradeCoachLevelRsp& response) {
                          // A response without a slot means that nothing was upgraded: the old
                          // record stays, and neither `done` nor the events follow.
                          if (!response.has_slot()) return;
                          slotData[response.slot().id()] = FromServer(response.slot());
                          if (done) done();
                          DispatchAll(EventsDef::ON_COACH_POS_CHANGE_REFRESH,
                                      EventsDef::ON_COACH_RP_CHECK);
                      });
}

void CoachsData::CoachStarUp(int coachId, Done done) {
    AskForAnyResponse(Server().Coach().UpgradeCoachStar(coachId),
                      [this, done = std::move(done)](const Coach::UpgradeCoachStarRsp& response) {
                          if (!response.has_coach()) return;
                          coachData[response.coach().id()] = FromServer(response.coach());
                          if (done) done();
                          // Besides the two usual events, this one starts the star animation,
                          // after `done` and the refresh.
                          DispatchAll(EventsDef::ON_COACH_POS_CHANGE_REFRESH,
                                      EventsDef::ON_COACH_RP_CHECK,
                                      EventsDef::ON_COACH_UPSTAR_ANIM);
                      });
}

void CoachsData::CoachTrain(int slotId, Done done) {
    AskForAnyResponse(
        Server().Coach().UpgradeCoachTraining(slotId),
        [this, done = std::move(done)](const Coach::UpgradeCoachTrainingRsp& response) {
            if (!response.has_slot()) return;
            slotData[response.slot().id()] = FromServer(response.slot());
            if (done) done();
            // Unlike a new level, training does not send ON_COACH_POS_CHANGE_REFRESH; callers that
            // show the training level can use `done`.
            Dispatch(EventsDef::ON_COACH_RP_CHECK);
        });
}

// Chooses gifts from the player's stock to complete the current level of the slot's coach. Returns
// a reference to the shared slotGift, which the next call resets and fills again.
SlotGiftContainer& CoachsData::FillGifts(int slotId) {
    slotGift.Reset();
    const CoachSlotData* const slot = OccupiedSlot(slotId);
    const Configs::CoachUpgrade1* const level =
        slot ? CoachUpgrade1Manager::GetByCoachIdGrade(slot->coachId, slot->coachLv) : nullptr;
    // An empty slot, or a level without a row, leaves the container empty.
    if (!level) return slotGift;
    // For example, a level that needs 1000 with 750 already reached leaves 250. With two gifts
    // worth 100 and one worth 500, the loop takes both small ones (50 left) and then the large
    // one, which ends at -450. The surplus is accepted, since gifts cannot be split.
    std::int64_t need = level->UpgradeProgress - slot->coachLvExp;
    for (const Configs::ItemConf* gift : sortedGiftConfs) {
        if (gift->Value <= 0) continue;  // would cause a division by zero
        const std::int64_t owned = Datas().itemDatas->GetItemCount(gift->Id);
        // Rounds up, because a remainder still needs a whole gift: 250 at 100 each gives (250 +
        // 99) / 100 = 3. Once `need` is zero or negative, the count must be set to 0, or a surplus
        // of 450 would give -3 gifts.
        const std::int64_t needed = need <= 0 ? 0 : (need + gift->Value - 1) / gift->Value;
        const std::int64_t count = std::min(owned, needed);
        slotGift.Add(gift->Id, static_cast<int>(count));
        need -= count * gift->Value;
    }
    return slotGift;
}

bool CoachsData::CanAutoFill() const {
    // One gift in stock is enough; whether the slot has a coach or still needs anything is not
    // considered.
    return std::ranges::any_of(
        sortedGiftConfs, [](const Configs::ItemConf* gift) { return PlayerHas(gift->Id, 1); });
}

void CoachsData::GetLotteryCoachData(std::function<void(const Share::LotteryCoachData*)> onRsp) {
    // If a draw is the first request after midnight, the page asks twice: after the draw, and
    // because a new day has begun.
    AskInTurn<Coach::GetLotteryCoachDataRsp>(
        GetLife(), [] { return Server().Coach().GetLotteryCoachData(); },
        [onRsp = std::move(onRsp)](const Coach::GetLotteryCoachDataRsp& response) {
            // The callback gets null if the response has no data. Otherwise the pointer leads into
            // the response, so the callback must copy what it wants to keep.
            if (onRsp) onRsp(response.has_data() ? &response.data() : nullptr);
        });
}

void CoachsData::LotteryCoach(int count, Share::ConsumptionType type,
                              std::function<void(const Coach::LotteryCoachRsp&)> onRsp) {
    // Captures everything by value, because the draw may only be sent after an ad has ended, long
    // after this method has returned.
    const auto draw = [this, count, type, onRsp = std::move(onRsp)](const std::string& token) {
        Ask(
            Server().Coach().LotteryCoach(count, type, token),
            [onRsp](const Coach::LotteryCoachRsp& response) {
                // The first coach drawn is the one whose cards the story levels give.
                int& firstCoach = Datas().userData->initCoachId;
                const auto* card = response.reward().empty()
                                       ? nullptr
                                       : ItemConfManager::Get(response.reward(0).id());
                // 0 means that no first coach is known yet, so later draws do not replace it. The
                // Value of a coach's card is the coach's ID.
                if (firstCoach == 0 && card) firstCoach = card->Value;
                if (onRsp) onRsp(response);
            },
            [](const Refusal& refusal) {
                // Repeated refusals are kept out of the log, but the player is informed each time.
                if (!refusal.isRepeated)
                    Log::Error("Coach", "lottery coach server error: {}", ToString(refusal.code));
                refusal.InformPlayer();
            });
    };
    // Only draws paid with an ad have to wait for a token; all others are sent at once.
    if (type != Share::CONSUMPTION_AD) return draw("");
    UIUtils::OpenAdsEvent(RecruitPage);
    Datas().adData->WatchAd(AdType::Repeated, [life = GetLife(), draw](const std::string& token) {
        // This object may have ended while the ad was playing, and `draw` uses it.
        if (!life.Ended()) draw(token);
    });
}

void CoachsData::SelectCoach(int coachId, Done done) {
    Log::Info("Coach", "req id: {}", coachId);
    // Set before the server answers, and kept even if it refuses, unlike initCoachId below.
    firstSelectedCoach = coachId;
    AskForAnyResponse(
        Server().Guide().SelectCoach(coachId),
        [done = std::move(done)](const Guide::SelectCoachRsp& response) {
            if (response.code() == Code{})  // after a refusal, the player keeps the old coach
                Datas().userData->initCoachId = response.coachid();
            // Called after a refusal too, so callers cannot take it as a sign of success.
            if (done) done();
        });
}

const Share::GoodsGrid* CoachsData::GetGridGood(int grid) const {
    // Null as long as no shop is loaded; the methods below rely on this.
    return coachShop ? ShopDatas::FindGoods(*coachShop, grid) : nullptr;
}

bool CoachsData::hadBuy(int grid) const {
    const Share::GoodsGrid* const good = GetGridGood(grid);
    const Configs::ShopGoods* const row = good ? ShopGoodsManager::Get(good->goodsid()) : nullptr;
    // True once the limit is reached: with a BuyTimesLimit of 1, after the first purchase. An
    // unknown grid or a product without a row counts as not bought.
    return row && good->buytimes() >= row->BuyTimesLimit;
}

void CoachsData::ReqBuyShopGood(int shopId, int grid) {
    const Share::GoodsGrid* const good = GetGridGood(grid);
    // Nothing is requested for a grid that the loaded shop does not contain.
    if (!good) return;
    if (good->price().id() == ItemConfManager::adID) UIUtils::OpenAdsEvent(RecruitPage);
    Ask(Server().Shop().BuyShopGood(shopId, grid, ""),
        [this](const Shop::BuyShopGoodRsp& response) { BuyShopGoodRsp(response); });
}

void CoachsData::BuyShopGoodRsp(const Shop::BuyShopGoodRsp& response) {
    // Only the purchased entry is updated, so hadBuy() sees the new count before the event makes
    // the panels redraw.
    if (coachShop) ShopDatas::StorePurchase(*coachShop, response.grid());
    Dispatch(EventsDef::ON_COACH_BUY_REFRESH);
}
