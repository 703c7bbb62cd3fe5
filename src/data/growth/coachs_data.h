// The player's coaches. Each slot can hold one coach. Level, training and gifts belong to the slot,
// so a new coach continues with them; stars belong to the coach.
//
//   coachData->UpgradeCoachLevel(slotId, coachData->FillGifts(slotId), [] { ... });
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "data/growth/coach_list.h"
#include "data/growth/coach_looks.h"
#include "data/growth/slot_gift_container.h"
#include "data/growth/upgrades.h"
#include "data/rewards/reward_item.h"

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
namespace Share {
enum ConsumptionType : int;
class GoodsGrid;
class LotteryCoachData;
class ShopData;
}  // namespace Share
namespace Shop {
class BuyShopGoodRsp;
}

struct CoachSlotData {
    int id = 0;
    int coachId = 0;  // 0: the slot is empty
    int coachLv = 0;
    int coachLvExp = 0;  // the progress towards the next level
    int skillLv = 0;
    int trainingLv = 0;
};

// Temporary state that the coach panels share.
struct CoachUICache {
    int selectedSlot = 0;   // the coach slot whose level is raised
    int changeSlot = 0;     // the coach slot whose coach is replaced
    int starUpCoachId = 0;  // the coach who gets a star
    int addPower = 0;       // by how much the last upgrade has raised the attributes
    int addEndurance = 0;
    int addStamina = 0;
    int showDetailCoachId = 0;
    std::vector<RewardItem> lotteryReward;
    int toShowCoachId = 0;  // the new coach to present, as an ID in the table ItemConf
    bool isShownCoachNew = false;
    bool skipGetCoachAnim = false;
};

class CoachsData : public CoachList, public CoachLooks {
  public:
    using Done = std::function<void()>;

    static constexpr const char *lv = "等级 ", *mainPosTip = "主", *otherPosTip = "助",
                                *skillType_0 = "被动", *skillType_1 = "主动";

    CoachsData();
    ~CoachsData() override;

    std::map<int, CoachSlotData> slotData;  // by slot ID
    std::map<int, CoachData> coachData;     // by coach ID
    int curCoachDescID = -1;  // the ID of the coach whose description is shown; -1: none
    int firstSelectedCoach = 0;
    // Always null, because the server has no coach shop yet.
    std::unique_ptr<Share::ShopData> coachShop;
    // All gifts for coaches, by rising quality.
    std::vector<const Configs::ItemConf*> sortedGiftConfs;
    SlotGiftContainer slotGift;
    CoachUICache uicache;

    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;

    // Returns the data of a slot, or null if the slot is empty.
    const CoachSlotData* OccupiedSlot(int slotId) const;
    // Returns whether the player can put a coach into a slot. A coach from another slot can only
    // change places with the one in this slot, because no slot may become empty again.
    bool CanUse(int coachId, int slotId) const;

    // Send requests that change coaches or slots. They call `done` only if the request succeeds.
    void UseCoach(int coachId, int slotId, Done done = nullptr);
    void UpgradeCoachLevel(int slotId, const SlotGiftContainer& gift, Done done = nullptr);
    void CoachStarUp(int coachId, Done done = nullptr);
    void CoachTrain(int slotId, Done done = nullptr);

    // Expects enough gifts for the whole next level, even if earlier gifts have begun it.
    bool CanSlotLvUp(int slotId) const;
    bool CanSlotTrainUp(int slotId) const;  // also true while training is locked
    bool CanTrainNow(int slotId) const;
    bool CanCoachSlotStarUp(int slotId) const;
    bool CanCoachStarUp(int coachId) const;

    // Return whether to show a red dot at a coach slot.
    //   GetSlotRedDot       a coach without a slot is better than the one in this slot
    //   GetSlotEmptyRedDot  this slot is empty, and there is a coach without a slot
    //   GetCoachRedDot      this slot or its coach can be upgraded
    bool GetSlotRedDot(int slotId) const;
    bool GetSlotEmptyRedDot(int slotId) const;
    bool GetCoachRedDot(int slotId) const;
    bool GetCoachListItemRedDot(int slotId, int targetCoachId) const;
    bool GetRedDot() const;

    // Return what the player can pay for in all slots together. The levels of coaches are either
    // those for which gifts are enough, or those that require a breakthrough.
    AffordableGain AffordableLevels(bool byBreakthrough) const;
    AffordableGain AffordableTraining() const;
    AffordableGain AffordableStars() const;
    // Returns what a coach without a slot would add: in an empty slot, or in place of another coach
    // who has fewer stars. Empty if there is no such slot, or if the player would not get stronger.
    AffordableGain GainByUsing(int coachId, bool inEmptySlot) const;
    std::vector<int> FreeCoaches() const;  // returns the coaches without a slot

    // Chooses gifts that raise a coach slot to its next level, from those that the player owns.
    // Starts with the gifts of the lowest quality. Stores them in slotGift and returns it.
    SlotGiftContainer& FillGifts(int slotId);
    bool CanAutoFill() const;

    // Requests the state of the coach lottery. Calls `onRsp` with null if the server refuses.
    void GetLotteryCoachData(std::function<void(const Share::LotteryCoachData*)> onRsp);
    // Draws coaches in the lottery. If the type is CONSUMPTION_AD, the player has to watch an
    // advertisement first.
    void LotteryCoach(int count, Share::ConsumptionType type,
                      std::function<void(const Coach::LotteryCoachRsp&)> onRsp);
    void SelectCoach(int coachId, Done done);

    bool hadBuy(int grid) const;
    // Returns the goods at a place of the coach shop, or null. `grid` is the number of the place.
    const Share::GoodsGrid* GetGridGood(int grid) const;
    void ReqBuyShopGood(int shopId, int grid);

  private:
    void OnNotifySlots(const Coach::NotifySlots& push);
    void OnNotifyCoaches(const Coach::NotifyCoachs& push);
    void BuyShopGoodRsp(const Shop::BuyShopGoodRsp& response);

    int StarOf(int coachId) const;
    // Returns whether this coach has more stars than the coach of the slot, and would not make the
    // player weaker there.
    bool IsBetterInSlot(int coachId, const CoachSlotData& slot) const;
    bool IsInSlot(int coachId) const;
};
