// The player's coaches. The level, the training and the gifts belong to a slot, the stars belong to
// the coach.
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

// State that the coach panels share.
struct CoachUICache {
    int selectedSlot = 0;   // the slot that is upgraded
    int changeSlot = 0;     // the slot whose coach is replaced
    int starUpCoachId = 0;  // the coach who gets a star
    int addPower = 0;       // increases of the last upgrade
    int addEndurance = 0;
    int addStamina = 0;
    int showDetailCoachId = 0;
    std::vector<CommonProtocol::Commonshare::Item> lotteryReward;
    int toShowCoachId = 0;  // the item of the new coach to present
    bool isShownCoachNew = false;
    bool skipGetCoachAnim = false;
};

class CoachsData : public CoachList, public CoachLooks {
  public:
    using Done = std::function<void()>;

    static constexpr const char *lv = "等级 ", *mainPosTip = "主", *otherPosTip = "助",
                                *skillType_0 = "被动", *skillType_1 = "主动";

    std::map<int, Share::CoachSlotData> slotData;  // by slot ID
    std::map<int, Share::CoachData> coachData;     // by coach ID
    int curCoachDescID = -1;                       // the coach whose description is shown
    int firstSelectedCoach = 0;
    std::optional<Share::ShopData> coachShop;               // always empty: no server has one yet
    std::vector<const Configs::ItemConf*> sortedGiftConfs;  // by rising quality
    SlotGiftContainer slotGift;
    CoachUICache uicache;

    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;

    const Share::CoachSlotData* Taken(int slotId) const;  // null: the slot is empty

    // Send requests. `done` is called only if the request succeeds.
    void UseCoach(int coachId, int slotId, Done done = nullptr);
    void UpgradeCoachLevel(int slotId, const SlotGiftContainer& gift, Done done = nullptr);
    void CoachStarUp(int coachId, Done done = nullptr);
    void CoachTrain(int slotId, Done done = nullptr);

    bool CanSlotLvUp(int slotId) const;
    bool CanSlotTrainUp(int slotId) const;
    bool CanCoachSlotStarUp(int slotId) const;
    bool CanCoachStarUp(int coachId) const;

    // Return whether to show a red dot. GetSlotRedDot: a free coach has more stars than the one in
    // the slot. GetSlotEmptyRedDot: the slot is empty and a coach is free. GetCoachRedDot: the slot
    // or its coach can be upgraded.
    bool GetSlotRedDot(int slotId) const;
    bool GetSlotEmptyRedDot(int slotId) const;
    bool GetCoachRedDot(int slotId) const;
    bool GetCoachListItemRedDot(int slotId, int targetCoachId) const;
    bool GetRedDot() const;

    // Chooses owned gifts for the next level of the slot, those of low quality first. The result is
    // stored in slotGift.
    SlotGiftContainer& FillGifts(int slotId);
    bool CanAutoFill() const;

    // Calls `onRsp` with null if the server refuses.
    void GetLotteryCoachData(std::function<void(const Share::LotteryCoachData*)> onRsp);
    // If the type is CONSUMPTION_AD, the player has to watch an advertisement first.
    void LotteryCoach(int count, Share::ConsumptionType type,
                      std::function<void(const Coach::LotteryCoachRsp&)> onRsp);
    void SelectCoach(int coachId, Done done);

    bool hadBuy(int grid) const;
    const Share::GoodsGrid* GetGridGood(int grid) const;  // null: nothing is on offer
    void ReqBuyShopGood(int shopId, int grid);

  private:
    void OnNotifySlots(const Coach::NotifySlots& push);
    void OnNotifyCoaches(const Coach::NotifyCoachs& push);
    void BuyShopGoodRsp(const Shop::BuyShopGoodRsp& answer);

    int StarOf(int coachId) const;
    std::vector<int> FreeCoaches() const;
};
