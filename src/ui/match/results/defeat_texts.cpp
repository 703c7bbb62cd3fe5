#include "ui/match/results/defeat_texts.h"

#include <fmt/format.h>

#include "config/tables/equip_1.h"
#include "data/growth/coachs_data.h"
#include "data/growth/equip_helper.h"
#include "data/growth/equips_data.h"
#include "data/growth/exercise_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"

std::string WayToGetStronger() {
    using Configs::EquipPart;
    const PlayerDatas& player = Datas();
    if (player.exericeData->CanAddMuchPower()) return "去装备页，点锻炼";
    for (const auto& [part, name] :
         {std::pair(EquipPart::Racket, "球拍"), {EquipPart::Shoes, "球鞋"}}) {
        const int worn = player.equipsData->GetCurEquipId(part);
        const Configs::Equip1* const best = EquipHelper::StrongestEquip(part);
        if (!best || !player.userData->IsMuchPower(EquipHelper::PowerOf(best->Id, true) -
                                                   EquipHelper::PowerOf(worn)))
            continue;
        return best->Id == worn ? fmt::format("{}能升级了", name)
                                : fmt::format("换上更好的{}“{}”", name, best->Name);
    }
    if (player.coachData->CanAddMuchPower()) return "去教练页，提升教练";
    return "先去旧关快速比赛";
}

DefeatTexts DefeatTextsFor(LostBy reason, const std::string& wayToGetStronger,
                           const char* wayToWin) {
    const bool needsNoSmash = wayToWin && std::string_view(wayToWin).starts_with("别扣");
    switch (reason) {
        case LostBy::Nothing:
            break;
        case LostBy::Serve:
            return {"发球失误", "往亮起的框里划"};
        case LostBy::NoSwipe:
            return {"漏接球", "每个球都划一下"};
        case LostBy::Late:
            return {"划得太晚", wayToWin ? wayToWin : "光圈快合拢就划"};
        case LostBy::Early:
            return {"划得太早", "光圈快合拢再划"};
        case LostBy::EarlySmash:
            return {"扣错时机", needsNoSmash ? wayToWin : "箭头朝下再往下划"};
        case LostBy::MissedSmash:
            return {"该扣没扣", "箭头朝下就往下划"};
        case LostBy::Long:
            return {"划得太长", "每一拍划短些"};
        case LostBy::Aside:
            // Smashes from the corners fly out most often. They fly to the other side than their
            // swipe points, so the advice names where to hit, not where to swipe.
            return {"打偏出界", needsNoSmash ? wayToWin : "每一拍都打到对面中间"};
        case LostBy::Exhausted:
            // Exhausted players, too, win more by another way to play than by a little more power.
            return {"体力不足", wayToWin ? wayToWin : wayToGetStronger};
        case LostBy::Close:
            if (wayToWin) return {"失误太多", wayToWin};
            return {"早了一点", "光圈快合拢，往中间划"};
        case LostBy::Weak:
            return {"力气不够", wayToGetStronger};
    }
    return {};
}
