// Rules for coaches: recruiting them, putting them into slots, and upgrading them.
#include <algorithm>
#include <numeric>

#include "config/tables/coach.h"
#include "config/tables/coach_advance.h"
#include "config/tables/coach_collect.h"
#include "config/tables/coach_gacha_drop.h"
#include "config/tables/coach_gacha_drop_pool.h"
#include "config/tables/coach_gacha_pool.h"
#include "config/tables/coach_skill.h"
#include "config/tables/coach_slot.h"
#include "config/tables/coach_train_upgrade.h"
#include "config/tables/coach_upgrade1.h"
#include "config/tables/item_conf.h"
#include "config/tables/role_lv.h"
#include "gameserver/ballcourt.pb.h"
#include "gameserver/coach.pb.h"
#include "gameserver/guide.pb.h"
#include "gameserver/player.pb.h"
#include "local_server/rules.h"
#include "local_server/tables.h"

namespace server {
namespace {

// Returns null both for an unknown slot and for one without a coach, so the upgrade functions
// answer MISS_DATA in either case. The pointer leads into the snapshot, so changes made through it
// change the account.
Share::CoachSlotData* SlotOf(PlayerAccount& account, int id) {
    Share::CoachSlotData* slot = FindById(account.Snapshot().mutable_slots(), id);
    return slot && slot->coachid() != 0 ? slot : nullptr;
}

// Puts a coach into a slot. A coach who was in another slot swaps places with this slot's coach. If
// there is none, the other slot would become empty, so the request is refused. Levels belong to the
// slots, not to the coaches.
Code UseCoach(PlayerAccount& account, const Coach::UseCoachReq& request,
              Coach::UseCoachRsp& response) {
    Player::EnterMainViewRsp& player = account.Snapshot();
    Share::CoachSlotData* slot = FindById(player.mutable_slots(), request.slotid());
    const Configs::CoachSlot* row = Row<CoachSlotManager>(request.slotid());
    if (!slot || !row || !FindById(player.mutable_coachs(), request.coachid())) return MISS_DATA;
    if (account.Level() < row->UnlockLv) return UNLOCK_LV;
    for (Share::CoachSlotData& other : *player.mutable_slots()) {
        if (other.coachid() != request.coachid() || &other == slot) continue;
        // This is reached before any slot has changed, so a refusal leaves all slots as they were.
        if (slot->coachid() == 0) return OPERATE_REPEAT;
        // The target slot must keep its old coach until the loop has ended, because that coach
        // moves to the other slot. If slot 1 holds coach 7 and slot 2 holds coach 5, a request for
        // coach 5 in slot 1 first writes 7 into slot 2, then 5 into slot 1.
        other.set_coachid(slot->coachid());
        *response.add_slots() = other;
    }
    slot->set_coachid(request.coachid());
    *response.add_slots() = *slot;
    account.UpdatePower();
    return SUCCESS;
}

// Refuses an outdated request. The client still sends it together with Coach::UseCoachReq, which
// has replaced it, and shows no message for this result code.
Code UseCoachOfCourt(PlayerAccount&, const Ballcourt::UseCoachReq&, Ballcourt::UseCoachRsp&) {
    return PARAM_INVALID;
}

// Adds the value of the gifts to the slot's progress and raises the level by at most one per
// request. Everything is checked and paid before the slot changes. An empty list of gifts is
// valid, and can still raise the level with progress stored earlier.
Code UpgradeLevel(PlayerAccount& account, const Coach::UpgradeCoachLevelReq& request,
                  Coach::UpgradeCoachLevelRsp& response) {
    Share::CoachSlotData* slot = SlotOf(account, request.slotid());
    if (!slot) return MISS_DATA;
    const auto* upgrade = UpgradeRow<CoachUpgrade1Manager>(slot->coachid(), slot->coachlv());
    if (!upgrade) return UP_LIMIT;
    // The player's own level limits the level of the slots. At the limit, even gifts that would
    // only add progress are refused.
    if (slot->coachlv() + 1 > Row<RoleLvManager>(account.Level())->CoachMaxLv) return UNLOCK_LV;

    std::map<int, std::int64_t> gifts;
    std::int64_t progress = slot->coachlvexp();
    for (const auto& [item, count] : request.resource()) {
        const Configs::ItemConf* row = Row<ItemConfManager>(item);
        // A negative count would lower the progress and reach Pay() as a negative price.
        if (!row || row->ItemType != Configs::SysItemType::Likability || count < 0)
            return PARAM_INVALID;
        gifts[item] = count;
        progress += std::int64_t{row->Value} * count;
    }
    // If the next level costs material, the client sends two requests: the first one gives the
    // gifts, the second one pays for the level. The gifts in the first request must not raise the
    // level yet, so they are not counted here.
    const int countedProgress =
        upgrade->MaterialId == 0 ? static_cast<int>(progress) : slot->coachlvexp();
    // Example with 80 points stored, gifts worth 30 and 100 needed: without a material, 110 points
    // count and the level rises. With a material, only the stored 80 count, so 110 are stored. The
    // next request finds these 110 and raises the level.
    const bool isLevelUp = countedProgress >= upgrade->UpgradeProgress;
    if (isLevelUp) {
        gifts[ItemConfManager::coinID] = upgrade->CoinNum;
        if (upgrade->MaterialId != 0) gifts[upgrade->MaterialId] = upgrade->MaterialNum;
    }
    // Gifts, coins and material are paid in one call, so a missing item refuses the whole request
    // before the slot changes.
    if (!account.Pay(gifts)) return ITEM_NOT_ENOUGH;
    // Surplus points carry over to the next level: 110 points with 100 needed leave 10.
    slot->set_coachlvexp(
        static_cast<int>(isLevelUp ? progress - upgrade->UpgradeProgress : progress));
    if (isLevelUp) slot->set_coachlv(slot->coachlv() + 1);
    *response.mutable_slot() = *slot;
    if (isLevelUp) account.Count(PlayerAction::UpgradeCoach);
    account.UpdatePower();
    return SUCCESS;
}

// Stars belong to the coach, unlike levels, so they move along when the coach changes slots. The
// coach need not be in a slot.
Code UpgradeStar(PlayerAccount& account, const Coach::UpgradeCoachStarReq& request,
                 Coach::UpgradeCoachStarRsp& response) {
    Share::CoachData* coach = FindById(account.Snapshot().mutable_coachs(), request.coachid());
    if (!coach) return MISS_DATA;
    const auto* upgrade = UpgradeRow<CoachAdvanceManager>(coach->id(), coach->star());
    if (!upgrade) return UP_LIMIT;
    if (!account.Pay({{ItemConfManager::coinID, upgrade->CoinNum},
                      {upgrade->MaterialId, upgrade->MaterialNum}}))
        return ITEM_NOT_ENOUGH;
    coach->set_star(coach->star() + 1);
    *response.mutable_coach() = *coach;
    // Must follow the new star, because GiveKeepsakes() reads the stars from the snapshot.
    GiveKeepsakes(account);
    account.UpdatePower();
    return SUCCESS;
}

// The skill level stays with the slot, but the row with its price depends on the coach in it.
// Another coach in the same slot can therefore have a different price or limit.
Code UpgradeSkill(PlayerAccount& account, const Coach::UpgradeCoachSkillReq& request,
                  Coach::UpgradeCoachSkillRsp& response) {
    Share::CoachSlotData* slot = SlotOf(account, request.slotid());
    if (!slot) return MISS_DATA;
    const auto* upgrade = UpgradeRow<CoachSkillManager>(slot->coachid(), slot->skilllv());
    if (!upgrade) return UP_LIMIT;
    if (!account.Pay({{ItemConfManager::coinID, upgrade->CoinNum},
                      {upgrade->MaterialId, upgrade->MaterialNum}}))
        return ITEM_NOT_ENOUGH;
    slot->set_skilllv(slot->skilllv() + 1);
    *response.mutable_slot() = *slot;
    return SUCCESS;
}

// The steps are found by the coach's TrainId rather than the coach's id, so coaches with the same
// TrainId share prices and limits. The level reached belongs to the slot.
Code UpgradeTraining(PlayerAccount& account, const Coach::UpgradeCoachTrainingReq& request,
                     Coach::UpgradeCoachTrainingRsp& response) {
    Share::CoachSlotData* slot = SlotOf(account, request.slotid());
    const Configs::Coach* coach = slot ? Row<CoachManager>(slot->coachid()) : nullptr;
    if (!coach) return MISS_DATA;
    const auto* upgrade = UpgradeRow<CoachTrainUpgradeManager>(coach->TrainId, slot->traininglv());
    if (!upgrade) return UP_LIMIT;
    // Training is also limited by the slot's coach level, which UpgradeLevel() raises.
    if (slot->coachlv() < upgrade->CoachLv) return UNLOCK_LV;
    if (!account.Pay({{ItemConfManager::coinID, upgrade->CoinNum},
                      {upgrade->MaterialId, upgrade->MaterialNum}}))
        return ITEM_NOT_ENOUGH;
    slot->set_traininglv(slot->traininglv() + 1);
    *response.mutable_slot() = *slot;
    response.mutable_training()->set_slotid(slot->id());
    response.mutable_training()->set_trainingid(coach->TrainId);
    response.mutable_training()->set_traininglv(slot->traininglv());
    account.UpdatePower();
    return SUCCESS;
}

// Returns the state of the coach draws, such as the number of draws today. `showjump` lets the
// player skip the animation for a coach that they already own.
Share::LotteryCoachData& RecruitsOf(PlayerAccount& account) {
    // The reference leads to the state kept in the account, so the counters that Recruit() changes
    // through it persist. The two fields below are set again on each call.
    Share::LotteryCoachData& data = *account.State<Coach::GetLotteryCoachDataRsp>().mutable_data();
    data.set_resetat(NextDayStart());
    data.set_showjump(true);
    return data;
}

Code GetLottery(PlayerAccount& account, const Coach::GetLotteryCoachDataReq&,
                Coach::GetLotteryCoachDataRsp& response) {
    *response.mutable_data() = RecruitsOf(account);
    return SUCCESS;
}

// Draws a coach from one of several pools. The first pool contains the rare coaches. After a
// certain number of draws from other pools, the first pool is always used.
const Configs::CoachGachaDropPool* DrawCoach(const Configs::CoachGachaDrop& drop,
                                             Share::LotteryCoachData& data) {
    // Index 0 is the first pool. It stays selected if the guarantee applies and the random choice
    // is skipped.
    std::size_t pool = 0;
    // Recruit() raises the counter before this check. With a guarantee of 10, nine draws without
    // the first pool leave it at 9; the tenth raises it to 10, which fails the comparison and
    // selects the first pool.
    if (data.pool1count() < drop.GuaranteeNumPositive[0]) {
        const auto& weights = drop.PoolWeight;
        // Each pool gets a share of the numbers as large as its weight. With weights 5, 25 and 70,
        // the numbers 1 to 5 select pool 0, 6 to 30 pool 1, and 31 to 100 pool 2. For 30,
        // subtracting 5 leaves 25, and subtracting 25 leaves 0, which stops at pool 1.
        int drawn = RandomNumber(1, std::accumulate(weights.begin(), weights.end(), 0));
        while (pool + 1 < weights.size() && (drawn -= weights[pool]) > 0) ++pool;
    }
    // A lucky draw from the first pool restarts the count just as a guaranteed one does.
    if (pool == 0) data.set_pool1count(0);
    // Rows of other pools get weight 0 and cannot be drawn. The result is null if the selected
    // pool has no row with a weight.
    return DrawRow(Rows<CoachGachaDropPoolManager>(), [&](const Configs::CoachGachaDropPool& row) {
        return row.PoolId == drop.PoolId[pool] ? row.Weight : 0;
    });
}

// Checks the limits, takes the payment, then draws. All rewards are collected first and given in a
// single call, so that the response lists them together.
Code Recruit(PlayerAccount& account, const Coach::LotteryCoachReq& request,
             Coach::LotteryCoachRsp& response) {
    const Configs::CoachGachaPool& pool = *Row<CoachGachaPoolManager>(1);
    // The response gets this state before the checks, so that a refusal also carries the current
    // counters. It is copied again after the draws.
    Share::LotteryCoachData& data = RecruitsOf(account);
    *response.mutable_data() = data;
    // Only the listed numbers of draws are allowed, and the position in the list selects the
    // price. If GachaNum were 1, 10 and MaterialNum 1, 9, ten draws would cost 9.
    const auto draws = std::ranges::find(pool.GachaNum, request.n());
    if (draws == pool.GachaNum.end()) return PARAM_INVALID;
    // Free draws and draws for advertisements count towards this limit too. A request is not
    // split: with 45 draws made and a limit of 50, ten more are refused.
    if (data.daycount() + request.n() > pool.EverydayGachaMax) return UP_LIMIT;
    if (request.typ() == Share::CONSUMPTION_FREE) {
        if (request.n() != 1 || data.freecount() >= pool.FreeGachaNum) return UP_LIMIT;
        data.set_freecount(data.freecount() + 1);
    } else if (request.typ() == Share::CONSUMPTION_AD) {
        if (request.n() != 1 || data.adcount() >= pool.EverydayAdsTime) return UP_LIMIT;
        // Redeemed only after the limit check, so that a request over the limit does not use up
        // the token.
        if (!account.RedeemAdToken(request.adtoken())) return AD_VERIFY_FAIL;
        data.set_adcount(data.adcount() + 1);
    } else if (!account.Pay({{pool.MaterialId, pool.MaterialNum[draws - pool.GachaNum.begin()]}})) {
        return ITEM_NOT_ENOUGH;
    }
    const auto* initial =
        First<CoachManager>([](const Configs::Coach& row) { return row.IsInitial != 0; });
    std::vector<int> ids, counts;
    for (int i = 0; i < request.n(); ++i) {
        data.set_pool1count(data.pool1count() + 1);
        // The first draw always gives the same coach.
        if (account.Snapshot().initcoachid() == 0 && initial) {
            // Set inside the loop, so that only the first of several draws is fixed. A choice made
            // through SelectCoach() also sets this id, and then all draws are random.
            account.Snapshot().set_initcoachid(initial->Id);
            ids.push_back(CardOfCoach(initial->Id));
            counts.push_back(1);
        } else if (const auto* drawn = DrawCoach(*Row<CoachGachaDropManager>(pool.DropId), data)) {
            ids.push_back(drawn->ItemId);
            counts.push_back(drawn->ItemNum);
        }
    }
    // The extra item is given for each draw, whichever way it was paid for: 3 per draw make 30 for
    // ten draws.
    ids.push_back(pool.ExtraItemId);
    counts.push_back(pool.ExtraItemNum * request.n());
    data.set_daycount(data.daycount() + request.n());
    *response.mutable_data() = data;
    *response.mutable_reward() = account.Give(ids, counts);
    return SUCCESS;
}

// The player can choose a coach only once, and only before the first draw, since Recruit() sets
// the same id.
Code SelectCoach(PlayerAccount& account, const Guide::SelectCoachReq& request,
                 Guide::SelectCoachRsp& response) {
    Player::EnterMainViewRsp& player = account.Snapshot();
    // A coach that no item unlocks cannot be chosen, which also rejects unknown ids.
    const int card = CardOfCoach(request.coachid());
    if (card == 0) return PARAM_INVALID;
    if (player.initcoachid() != 0) return OPERATE_REPEAT;
    player.set_initcoachid(request.coachid());
    player.set_selectcoach(true);
    response.set_coachid(request.coachid());
    account.Give({card}, {1}, "select_coach");
    return SUCCESS;
}

}  // namespace

// For items of the type Coach, Value holds the id of the coach that they unlock. Callers must
// handle 0, which means that there is no such item.
int CardOfCoach(int coach) {
    const auto* card = First<ItemConfManager>([&](const Configs::ItemConf& row) {
        return row.ItemType == Configs::SysItemType::Coach && row.Value == coach;
    });
    return card ? card->Id : 0;
}

// Can be called at any time and repeatedly, because it skips keepsakes that the player already
// has. The item is found by its Value, which holds the id of the CoachCollect row, not of the
// coach.
void GiveKeepsakes(PlayerAccount& account) {
    for (const Configs::CoachCollect* row : Rows<CoachCollectManager>()) {
        const Share::CoachData* coach = FindById(account.Snapshot().mutable_coachs(), row->CoachId);
        const auto* keepsake = First<ItemConfManager>([&](const Configs::ItemConf& item) {
            return item.ItemType == Configs::SysItemType::CoachCollect && item.Value == row->Id;
        });
        // Stars above the required number count as well, so a keepsake missed at an earlier star
        // is still given later.
        if (coach && coach->star() >= row->UnlockQuality && keepsake &&
            account.CountOf(keepsake->Id) == 0)
            account.Give({keepsake->Id}, {1}, "coach_star");
    }
}

// Register() deduces the request type from each function's parameters. A second function for the
// same request would replace the first.
void Rules::AddCoaches() {
    Register(UseCoach);
    Register(UseCoachOfCourt);
    Register(UpgradeLevel);
    Register(UpgradeStar);
    Register(UpgradeSkill);
    Register(UpgradeTraining);
    Register(GetLottery);
    Register(Recruit);
    Register(SelectCoach);
}

}  // namespace server
