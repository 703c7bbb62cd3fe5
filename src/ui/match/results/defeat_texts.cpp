#include "ui/match/results/defeat_texts.h"

#include "config/tables/role_lv.h"
#include "data/growth/exercise_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"

bool CanLevelUp() {
    return RoleLvManager::Get(Datas().userData->accountLevel + 1);
}

const char* WayToGetStronger() {
    if (Datas().exericeData->CanAddMuchPower()) return "先去锻炼，再来挑战";
    // The player lacks the coins or the account level for more exercise. Both come from playing on.
    return CanLevelUp() ? "先升级，再来挑战" : "先升装备，再来挑战";
}

DefeatTexts DefeatTextsFor(LostBy reason, const char* wayToGetStronger, const char* wayToWin) {
    const bool needsNoSmash = wayToWin && std::string_view(wayToWin).starts_with("别扣");
    switch (reason) {
        case LostBy::Nothing:
            break;
        case LostBy::Serve:
            return {"发球失误", "往亮起的框里划"};
        case LostBy::NoSwipe:
            return {"漏接球", "每个球都划一下"};
        case LostBy::Late:
            // Slow players can't start earlier, but quick swipes end in time. So this replaces the
            // way to win, which mostly asks for slower swipes. It never advises against smashes,
            // because slow players have the most time for them.
            return {"划得太晚", "往中间划快些"};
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
