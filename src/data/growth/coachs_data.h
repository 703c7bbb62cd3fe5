// The player's coaches. Levels, training and gifts belong to the slot in which a coach stands,
// stars to the coach himself.
//
//   coachData->UpgradeCoachLevel(slotId, coachData->FillGifts(slotId), [] { ... });
#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "data/growth/coach_list.h"
#include "data/growth/coach_looks.h"
#include "data/growth/slot_gift_container.h"

namespace Coach {
class LotteryCoachRsp;
class NotifyCoachs;
class NotifySlots;
}  // namespace Coach
namespace Configs {
struct CoachAdvance;
struct CoachTrainUpgrade;
struct CoachUpgrade1;
struct ItemConf;
}  // namespace Configs
namespace Shop {
class BuyShopGoodRsp;
}

// What the panels of coaches hand to one another.
struct CoachUICache {
    int selectedSlot = 0;   // that is improved
    int changeSlot = 0;     // whose coach is replaced
    int starUpCoachId = 0;  // who gets a star
    int addPower = 0;       // what the last upgrade brought
    int addEndurance = 0;
    int addStamina = 0;
    int showDetailCoachId = 0;
    std::vector<CommonProtocol::Commonshare::Item> lotteryReward;
    int toShowCoachId = 0;  // his item: who is presented as a new coach
    bool isShownCoachNew = false;
    bool skipGetCoachAnim = false;
};

class CoachsData : public CoachList, public CoachLooks {
  public:
    using Done = std::function<void()>;

    static constexpr const char *lv = "等级 ", *mainPosTip = "主", *otherPosTip = "助",
                                *skillType_0 = "被动", *skillType_1 = "主动";

    std::map<int, Share::CoachSlotData> slotData;  // by slot
    std::map<int, Share::CoachData> coachData;     // by coach
    int curCoachDescID = -1;                       // whose description is shown
    int firstSelectedCoach = 0;
    std::optional<Share::ShopData> coachShop;               // no server has one yet
    std::vector<const Configs::ItemConf*> sortedGiftConfs;  // gifts, the plain ones first
    SlotGiftContainer slotGift;
    CoachUICache uicache;

    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;

    const Share::CoachSlotData* Taken(int slotId) const;  // null: nobody stands there

    // `done` only after a success.
    void UseCoach(int coachId, int slotId, Done done = nullptr);
    void UpgradeCoachLevel(int slotId, const SlotGiftContainer& gift, Done done = nullptr);
    void CoachStarUp(int coachId, Done done = nullptr);
    void CoachTrain(int slotId, Done done = nullptr);

    bool CanSlotLvUp(int slotId) const;
    bool CanSlotTrainUp(int slotId) const;
    bool CanCoachSlotStarUp(int slotId) const;
    bool CanCoachStarUp(int coachId) const;

    // Red dots: a better coach is free; a slot is free and so is a coach; something can be
    // improved.
    bool GetSlotRedDot(int slotId) const;
    bool GetSlotEmptyRedDot(int slotId) const;
    bool GetCoachRedDot(int slotId) const;
    bool GetCoachListItemRedDot(int slotId, int targetCoachId) const;
    bool GetRedDot() const;

    // The plainest gifts of his bag that fill the slot's level, in slotGift.
    SlotGiftContainer& FillGifts(int slotId);
    bool CanAutoFill() const;

    // Null after a refusal.
    void GetLotteryCoachData(std::function<void(const Share::LotteryCoachData*)> onRsp);
    // Paid with an advertisement, the player watches it first.
    void LotteryCoach(int count, Share::ConsumptionType type,
                      std::function<void(const Coach::LotteryCoachRsp&)> onRsp);
    void SelectCoach(int coachId, Done done);

    bool hadBuy(int grid) const;
    const Share::GoodsGrid* GetGridGood(int grid) const;  // null: there is none
    void ReqBuyShopGood(int shopId, int grid);

  private:
    void OnNotifySlots(const Coach::NotifySlots& push);
    void OnNotifyCoaches(const Coach::NotifyCoachs& push);
    void BuyShopGoodRsp(const Shop::BuyShopGoodRsp& answer);

    int StarOf(int coachId) const;
    std::vector<int> FreeCoaches() const;
};
