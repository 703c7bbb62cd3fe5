#include "ui/match/results/defeat_texts.h"

#include <fmt/format.h>

#include <algorithm>
#include <functional>
#include <vector>

#include "config/tables/equip_1.h"
#include "data/growth/coachs_data.h"
#include "data/growth/equip_helper.h"
#include "data/growth/equips_data.h"
#include "data/growth/exercise_data.h"
#include "data/match/actor_data.h"
#include "data/match/battle_helper.h"
#include "data/match/battle_lv_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"

std::string DefeatTexts::Reason(const char* beginning) const {
    return fmt::format("{}{}{}{}", beginning, mistake, detail.empty() ? "" : "：", detail);
}

namespace {

struct Upgrade {
    float power;  // how much it adds
    std::string text;
    bool isFree = false;  // the player already owns it, and only has to choose it
};

// Names at most two tabs of the coaches' page, because the map has no room for more. The page opens
// on 升级, so this comes last.
Upgrade CoachUpgrade() {
    const CoachsData& coaches = *Datas().coachData;
    const auto isPossible = [&coaches](auto check) {
        return std::ranges::any_of(coaches.slotData, [&](const auto& slot) {
            return std::invoke(check, coaches, slot.first);
        });
    };
    const float power = coaches.AffordablePower();
    if (isPossible(&CoachsData::GetSlotEmptyRedDot) || isPossible(&CoachsData::GetSlotRedDot))
        return {power, "去教练页，让新教练上场", power > 0};
    std::vector<const char*> tabs;
    if (isPossible(&CoachsData::CanSlotTrainUp)) tabs.push_back("特训");
    if (isPossible(&CoachsData::CanCoachSlotStarUp)) tabs.push_back("进阶");
    if (isPossible(&CoachsData::CanSlotLvUp) && tabs.size() < 2) tabs.push_back("升级");
    return {power, fmt::format("去教练页，点{}", fmt::join(tabs, "、"))};
}

Upgrade EquipmentUpgrade(Configs::EquipPart part, const char* name) {
    const Configs::Equip1* const best = EquipHelper::StrongestEquip(part);
    if (!best) return {};
    const int worn = Datas().equipsData->GetCurEquipId(part);
    const float power = EquipHelper::PowerOf(worn);
    return {EquipHelper::PowerOf(best->Id, true) - power,
            best->Id == worn ? fmt::format("{}能升级了", name)
                             : fmt::format("换上更好的{}“{}”", name, best->Name),
            EquipHelper::PowerOf(best->Id) > power};
}

}  // namespace

std::string AffordableUpgrade() {
    const Upgrade upgrades[] = {{Datas().exericeData->AffordablePower(), "去装备页，点锻炼"},
                                CoachUpgrade(),
                                EquipmentUpgrade(Configs::EquipPart::Racket, "球拍"),
                                EquipmentUpgrade(Configs::EquipPart::Shoes, "球鞋")};
    constexpr float Least = 0.01f;  // of the player's power
    float sum = 0;
    for (const Upgrade& upgrade : upgrades) sum += upgrade.power;
    if (sum <= 0 || sum < Least * static_cast<float>(Datas().userData->powerCount)) return "";
    const auto rank = [](const Upgrade& upgrade) {
        return std::pair(upgrade.isFree, upgrade.power);
    };
    return std::ranges::max_element(upgrades, {}, rank)->text;
}

// Returns how to avoid the mistake. Names an upgrade only if the player need not play differently.
static DefeatTexts TextsFor(LostBy reason, const std::string& upgrade, bool isTooWeak,
                            const char* wayToWin) {
    const std::string wayToGetStronger = upgrade.empty() ? "先去旧关快速比赛" : upgrade;
    const bool needsNoSmash = wayToWin && std::string_view(wayToWin).starts_with("别扣");
    switch (reason) {
        case LostBy::Nothing:
            break;
        case LostBy::Serve:
            return {"发球失误", "", "往亮起的框里划"};
        case LostBy::NoSwipe:
            return {"漏接球", "", "每个球都划一下"};
        case LostBy::Late:
            return {"划得太晚", "", wayToWin ? wayToWin : "往中间划快些"};
        case LostBy::Early:
            return {"划得太早", "", "光圈快合拢再划"};
        case LostBy::EarlySmash:
            return {"扣错时机", "", needsNoSmash ? wayToWin : "箭头朝下再往下划"};
        case LostBy::MissedSmash:
            return {"该扣没扣", "", "箭头朝下就往下划"};
        case LostBy::Long:
            return {"划得太长", "", "每一拍划短些"};
        case LostBy::Aside:
            // Smashes from the corners fly out most often. A smash flies to the left if the player
            // swipes to the right, so the advice names where to hit, not where to swipe.
            return {"打偏出界", "", needsNoSmash ? wayToWin : "每一拍都打到对面中间"};
        case LostBy::Exhausted:
            // Exhausted players, too, win more by another way to play than by a little more power.
            return {"体力不足", "接重球费体力", wayToWin ? wayToWin : wayToGetStronger};
        case LostBy::Close:
            if (wayToWin) return {"失误太多", "", wayToWin};
            if (isTooWeak) return {"力气不够", "", wayToGetStronger};
            return {"早了一点", "", "光圈快合拢，往中间划"};
    }
    return {};
}

DefeatTexts DefeatTextsFor(LostBy reason, const std::string& upgrade, bool isTooWeak,
                           const char* wayToWin) {
    DefeatTexts texts = TextsFor(reason, upgrade, isTooWeak, wayToWin);
    if (isTooWeak && !upgrade.empty() && !texts.advice.empty() && texts.advice != upgrade)
        texts.detail = std::exchange(texts.advice, upgrade);
    return texts;
}

DefeatTexts DefeatTextsInLevel() {
    const BattleLvData& levels = *Datas().battleLvData;
    const LostBy reason = levels.LostMostBy();
    return DefeatTextsFor(reason, AffordableUpgrade(), levels.IsPlayerTooWeak(), levels.WayToWin());
}

DefeatTexts DefeatTextsInMatch(LostBy reason) {
    const int power = RobotHelper::GetPower(static_cast<int>(Datas().actorData->curFakeInfo.id));
    return DefeatTextsFor(reason, AffordableUpgrade(), Datas().userData->powerCount < power);
}
