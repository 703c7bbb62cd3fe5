#include "data/growth/errand.h"

#include <fmt/format.h>

#include <algorithm>
#include <vector>

#include "config/tables/coach.h"
#include "config/tables/equip_1.h"
#include "config/tables/equip_upgrade_1.h"
#include "data/growth/coachs_data.h"
#include "data/growth/equip_helper.h"
#include "data/growth/equips_data.h"
#include "data/growth/exercise_data.h"
#include "data/match/battle_lv_data.h"
#include "data/player_datas.h"
#include "data/rewards/chest_util.h"
#include "data/user_datas.h"

using Configs::EquipPart, Configs::FunctionMark;

struct ErrandKind {
    FunctionMark page;  // the feature that unlocks the page
    const char* text;   // {count}: the number of levels; {name}: of the equipment or coach
    // Returns how many levels, coaches or pieces of equipment the player has. Each step of the
    // errand adds 1. `id` is Errand::id_.
    int (*done)(int id);
    AffordableGain (*possible)(int id);  // returns what the player can still do
    bool isFree = false;
};

namespace {

template <class Value>
int SumOfSlots(Value&& valueOf) {
    int sum = 0;
    for (const auto& [id, slot] : Datas().coachData->slotData) sum += valueOf(slot);
    return sum;
}

int CountCoachLevels(int) {
    return SumOfSlots([](const auto& slot) { return slot.coachLv; });
}

int IsWorn(int equipId) {
    return EquipHelper::IsCurWearEquip(equipId);
}
const ErrandKind UseRacket = {FunctionMark::Equipment, "去装备页，装备“{name}”", IsWorn,
                              EquipHelper::GainByWearing, true};
const ErrandKind WearShoes = {FunctionMark::Equipment, "去装备页，穿上“{name}”", IsWorn,
                              EquipHelper::GainByWearing, true};
const ErrandKind FillSlot = {
    FunctionMark::Coach, "去教练页，点选择教练",
    [](int) { return SumOfSlots([](const auto& slot) { return slot.coachId != 0; }); },
    [](int) {
        AffordableGain best;
        for (const int coach : Datas().coachData->FreeCoaches())
            if (const auto gain = Datas().coachData->GainByUsing(coach, true);
                gain.power > best.power)
                best = gain;
        return best;
    },
    true};
const ErrandKind ReplaceCoach = {
    FunctionMark::Coach, "去教练页，替换成{name}",
    [](int id) { return SumOfSlots([id](const auto& slot) { return slot.coachId == id; }); },
    [](int id) { return Datas().coachData->GainByUsing(id, false); }, true};

// Returns how many levels the player has bought for a racket or pair of shoes. 0: for all of them.
int CountEquipmentUpgrades(int equipId) {
    int sum = 0;
    for (const auto& [id, equip] : Datas().equipsData->allEquipMap)
        if (const auto* row = Equip1Manager::Get(id);
            row && !EquipHelper::IsConsumable(*row) && (equipId == 0 || equipId == id))
            sum += equip.lv - 1;
    return sum;
}
AffordableGain UpgradesOfWorn(int equipId) {
    return IsWorn(equipId) ? EquipHelper::AffordableLevels(equipId) : AffordableGain();
}
const ErrandKind UpgradeRacket = {FunctionMark::Equipment, "去装备页，{name}拍升{count}次",
                                  CountEquipmentUpgrades, UpgradesOfWorn};
// The equipment page opens on the rackets, so the text must say that these are shoes.
const ErrandKind UpgradeShoes = {FunctionMark::Equipment, "去装备页，{name}鞋升{count}次",
                                 CountEquipmentUpgrades, UpgradesOfWorn};

const ErrandKind OtherUpgrades[] = {
    {FunctionMark::Equipment, "去装备页，锻炼{count}次",
     [](int) {
         const auto& exercise = Datas().exericeData->data;
         return exercise ? exercise->lv : 0;
     },
     [](int) { return Datas().exericeData->AffordableLevels(); }},
    {FunctionMark::Coach, "去教练页，赠送升级{count}次", CountCoachLevels,
     [](int) { return Datas().coachData->AffordableLevels(false); }},
    {FunctionMark::Coach, "去教练页，赠送突破{count}次", CountCoachLevels,
     [](int) { return Datas().coachData->AffordableLevels(true); }},
    {FunctionMark::FunctionMarkCoachTrain, "去教练页，特训{count}次",
     [](int) { return SumOfSlots([](const auto& slot) { return slot.trainingLv; }); },
     [](int) { return Datas().coachData->AffordableTraining(); }},
    {FunctionMark::Coach, "去教练页，进阶{count}次",
     [](int) {
         return SumOfSlots([&coaches = Datas().coachData->coachData](const auto& slot) {
             const auto coach = coaches.find(slot.coachId);
             return coach == coaches.end() ? 0 : coach->second.star;
         });
     },
     [](int) { return Datas().coachData->AffordableStars(); }}};

// Errands that bring coaches, gold, materials or experience. Text() replaces the chests when they
// are open. The others are done when the player has bought an upgrade.
int CountUpgrades(int) {
    int sum = CountEquipmentUpgrades(0);
    for (const ErrandKind& kind : OtherUpgrades) sum += kind.done(0);
    return sum;
}
const ErrandKind OpenChests = {
    FunctionMark::TreasureChest, "去球馆主页，打开礼盒", CountUpgrades,
    [](int) { return AffordableGain{ChestUtil::UnopenedChests() > 0 ? 1 : 0}; }};
const ErrandKind RecruitCoaches = {
    FunctionMark::Coach, "去签约页，签约教练", CountUpgrades,
    [](int) { return AffordableGain{PlayerHas(ItemConfManager::recruitID, 1) ? 1 : 0}; }};
const ErrandKind RepeatLevels = {
    FunctionMark::MainLevel, "去旧关快速比赛，攒经验", CountUpgrades,
    // The first level can't be repeated before the player has won it.
    [](int) { return AffordableGain{Datas().battleLvData->BestLv() > 1 ? 1 : 0}; }};

AffordableGain Possible(const ErrandKind& kind, int id) {
    return Datas().userData->IsOpenFunction(kind.page) ? kind.possible(id) : AffordableGain();
}

// Returns the owned equipment that the player may wear instead of the worn piece. Equipment of the
// same or a lower quality must be much stronger, also after all upgrades of the worn piece that the
// player can pay for. Otherwise, the equipment page would soon recommend the worn piece again.
std::vector<int> EquipmentToWear() {
    std::vector<int> list;
    for (const auto& [id, equip] : Datas().equipsData->allEquipMap) {
        const Configs::Equip1* const row = Equip1Manager::Get(id);
        if (!row || EquipHelper::IsConsumable(*row)) continue;
        const auto* const worn = Equip1Manager::Get(Datas().equipsData->GetCurEquipId(row->Part));
        if (worn && (row->Quality > worn->Quality ||
                     Datas().userData->IsMuchPower(EquipHelper::PowerOf(id) -
                                                   EquipHelper::PowerOf(worn->Id, true))))
            list.push_back(id);
    }
    return list;
}

}  // namespace

Errand::Errand(const ErrandKind& kind, int id)
    : kind_(&kind),
      id_(id),
      goal_(kind.done(id) + std::min(Possible(kind, id).levels, MostLevels)) {}

float Errand::Power(bool isExhausted) const {
    const AffordableGain gain = Possible(*kind_, id_);
    return isExhausted && gain.stamina <= 0 ? 0 : gain.power;
}

Errand Errand::Choose(bool isExhausted, bool isReadOnce) {
    std::vector<Errand> free = {Errand(FillSlot)}, upgrades;
    for (const int equip : EquipmentToWear()) {
        const bool isRacket = Equip1Manager::Get(equip)->Part == EquipPart::Racket;
        free.push_back(Errand(isRacket ? UseRacket : WearShoes, equip));
    }
    for (const int coach : Datas().coachData->FreeCoaches())
        free.push_back(Errand(ReplaceCoach, coach));
    for (const ErrandKind& kind : OtherUpgrades) upgrades.push_back(Errand(kind));
    const EquipsData& equips = *Datas().equipsData;
    upgrades.push_back(Errand(UpgradeRacket, equips.GetCurEquipId(EquipPart::Racket)));
    upgrades.push_back(Errand(UpgradeShoes, equips.GetCurEquipId(EquipPart::Shoes)));
    const auto powerOf = [isExhausted](const Errand& errand) { return errand.Power(isExhausted); };
    const Errand &change = *std::ranges::max_element(free, {}, powerOf),
                 &upgrade = *std::ranges::max_element(upgrades, {}, powerOf);
    const float least = 0.01f * static_cast<float>(Datas().userData->powerCount);
    const auto isWorthwhile = [&](const Errand& errand) {
        return powerOf(errand) > 0 && powerOf(errand) >= least;
    };
    if (isWorthwhile(change)) return change;
    Errand errand = isReadOnce && isWorthwhile(upgrade)      ? upgrade
                    : Possible(OpenChests, 0).levels > 0     ? Errand(OpenChests)
                    : isWorthwhile(upgrade)                  ? upgrade
                    : Possible(RecruitCoaches, 0).levels > 0 ? Errand(RecruitCoaches)
                    : isExhausted          ? Choose()  // also what saves no stamina
                    : powerOf(change) > 0  ? change
                    : powerOf(upgrade) > 0 ? upgrade
                                           : Errand(RepeatLevels);
    errand.isExhausted_ = isExhausted;
    return errand;
}

Errand Errand::Choose(bool isExhausted) {
    return Choose(isExhausted, false);
}

std::string Errand::TextForNextMatch(bool isExhausted) {
    return Choose(isExhausted, true).Text();
}

std::string Errand::Text() {
    if (!kind_) return "";
    // The game offers an upgrade to players who have opened chests. It may add little, so the
    // errand still names the best one afterwards.
    if (kind_ == &OpenChests || (kind_->done == CountUpgrades && kind_->done(id_) < goal_)) {
        const int goal = goal_;
        Errand next = Choose(isExhausted_);
        // The chests may have contained better equipment. An upgrade still follows it, but neither
        // letters to coaches nor old levels.
        if (kind_ == &OpenChests && next.kind_->isFree) {
            goal_ = 0;
            return next.Text();
        }
        *this = next;
        if (kind_->done == CountUpgrades) goal_ = std::min(goal_, goal);
    }
    const int left = kind_ == &OpenChests ? 1 : goal_ - kind_->done(id_);
    if (left <= 0) *this = {};
    // If the player has spent gold on something else, fewer levels than planned are possible.
    const int possible = kind_ ? std::min(left, Possible(*kind_, id_).levels) : 0;
    if (possible == 0) return "";
    const Configs::Equip1* const equip = Equip1Manager::Get(id_);
    const Configs::Coach* const coach = CoachManager::Get(id_);
    const std::string name = equip ? equip->Name : coach ? coach->Name : "";
    return fmt::format(fmt::runtime(kind_->text), fmt::arg("count", possible),
                       fmt::arg("name", name));
}
