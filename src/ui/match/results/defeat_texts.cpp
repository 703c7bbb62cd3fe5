#include "ui/match/results/defeat_texts.h"

#include <fmt/format.h>

#include "data/growth/errand.h"
#include "data/match/actor_data.h"
#include "data/match/battle_helper.h"
#include "data/match/battle_lv_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"

std::string DefeatTexts::Reason(const char* beginning) const {
    return fmt::format("{}“{}”{}{}", beginning, mistake, *detail ? "：" : "", detail);
}

// Returns the mistake and how to avoid it.
static DefeatTexts TextsFor(LostBy reason, const char* wayToWin) {
    const bool needsNoSmash = wayToWin && std::string_view(wayToWin).starts_with("别扣");
    switch (reason) {
        case LostBy::Nothing:
            break;
        case LostBy::Serve:
            return {"没进框", "", "发球往亮起的框里划"};
        case LostBy::NoSwipe:
            return {"漏接了", "", "每个球都划一下"};
        case LostBy::Late:
            return {"太晚了", "", wayToWin ? wayToWin : "往中间划快些"};
        case LostBy::Early:
        case LostBy::SlightlyEarly:
            return {reason == LostBy::Early ? "太早了" : "早了一点", "",
                    wayToWin ? wayToWin : "光圈快合拢再划"};
        case LostBy::EarlySmash:
            return {"扣早了", "", needsNoSmash ? wayToWin : "箭头朝下再往下划"};
        case LostBy::LowSmash:
            return {"球太低了", "", needsNoSmash ? wayToWin : "箭头朝下再往下划"};
        case LostBy::MissedSmash:
            return {"该往下划", "", "箭头朝下就往下划"};
        case LostBy::Aside:
            // Smashes from the corners fly out most often. A smash flies to the left if the player
            // swipes to the right, so the advice names where to hit, not where to swipe.
            return {"打偏了", "", needsNoSmash ? wayToWin : "每一拍都打到对面中间"};
        case LostBy::Long:
            return {"划长了", "", "划短一点，别变成吊球"};
        case LostBy::Exhausted:
            // Exhausted players, too, win more by another way to play than by a little more power.
            return {"体力不足", "累了，球容易飞出界",
                    wayToWin ? wayToWin : "累了就不快不慢往中间划"};
        case LostBy::Chance:
            return {"出界、没过网", "", wayToWin ? wayToWin : "每一拍都打到对面中间"};
    }
    return {};
}

DefeatTexts DefeatTextsFor(LostBy reason, std::string errand, const char* wayToWin) {
    DefeatTexts texts = TextsFor(reason, wayToWin);
    if (reason != LostBy::Nothing) texts.errand = std::move(errand);
    return texts;
}

DefeatTexts DefeatTextsInLevel() {
    BattleLvData& levels = *Datas().battleLvData;
    return DefeatTextsFor(levels.LostMostBy(), levels.errand.Text(), levels.WayToWin());
}

DefeatTexts DefeatTextsInMatch(LostBy reason) {
    const int power = RobotHelper::GetPower(static_cast<int>(Datas().actorData->curFakeInfo.id));
    const bool isExhausted = reason == LostBy::Exhausted;
    const bool needsPower = isExhausted || Datas().userData->powerCount < power;
    return DefeatTextsFor(reason, needsPower ? Errand::TextForNextMatch(isExhausted) : "");
}
