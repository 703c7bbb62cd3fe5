#include "page_visitor.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/utils/input_utils.h"
#include "engine/tasks/clock.h"
#include "match/battle_manager.h"
#include "ui/framework/ui_mgr.h"

namespace dev {

// Closes an advertisement after its end, when it shows this text. Before that, it gives no reward.
static const std::string CloseVideo = "RewardedVideo/btnClose 看完了，关闭后领奖励";

// After the actions, the same item must be selected as when the panel is opened anew, because both
// are compared. "UIPlayerAvatarSetting/1" is the second cell of a list, after the selected one.
const std::vector<Visit> Visits = {
    {{}, {"UIMain/btn"}},
    {{"UIBottomMenu/stamina"}, {"UiMore/receiveBtn", "UISelectConfirm/BtnConfirm"}},
    {{"UIBottomMenu/stamina"}, {"UiMore/adBtn", CloseVideo}},
    {{"UIMain/SignInBtn"}, {"uisignin/ReceiveBtn"}},
    {{"UIMain/SignInBtn"}, {"uisignin/AgainBtn", CloseVideo}},
    {{"UIMain/giftPackage"}, {"UIFirstGiftPack/buyBtn", CloseVideo, "UIFirstGiftPack/receiveBtn"}},
    {{"UIMain/giftPackage"}, {"UIFirstGiftPack/receiveBtn"}},
    {{"UIMain/btnTask"}, {"UITask/receiveBtn"}},
    {{"UIMain/btnTask", "UITask/main"}, {"UITask/receiveBtn"}},
    {{"UIMain/btnTask", "UITask/achievements"}, {"UITask/receiveBtn"}},
    {{"UIMain/btnClub"}, {"UIEmail/btnGet"}},
    {{"UIMain/btnClub"}, {"UIEmail/btn", "UIEmailDetail/confirm"}},
    {{}, {"UIMain/TreasureBoxBtn", "UIChest/openChestBtn"}},
    {{}, {"UIMain/bagBtn", "Ui_BallBag/btnOnce"}},
    {{"UIMain/BtnPvp"}, {"UIRank/cliamAllBtn"}},
    {{"UIMain/BtnPvp"}, {"UIRank/startBtn"}},
    {{"UIMain/practiceBtn"}, {"UIInfinite/enterBtn"}},
    {{"UIMain/trainBtn"}, {"UISpecialty/challengeBtn"}},
    {{"UIMain/trainBtn"}, {"UISpecialty/quickBtn"}},
    {{"UIMain/trainBtn", "UISpecialty/shopBtn"},
     {"UISpecialtyShop/itemBuyButton", "UICommonBuy/buyBtn"}},
    {{"UIMain/BtnPve", "UISelectLv/changeChapterBtn", "UIChapterSelection/btn"},
     {"UISelectLv/quickBattleBtn", "UIQuickBattle/quickBattleBtn"}},
    {{"UIMain/BtnPve"}, {"UISelectLv/m_StarBtn", "UIPresidentChallenge/startBtn"}},
    {{"UIBottomMenu/tagShop"}, {"UICoachRecruit/LotteryFreeBtn"}},
    {{"UIBottomMenu/tagShop"}, {"UICoachRecruit/LotteryTenBtn"}},
    {{"UIBottomMenu/tagShop", "UICoachRecruit/shopBtn"}, {"UIStore/itemBuyButton"}},
    {{"UIBottomMenu/tagCourse"}, {"UICoach/slot1", "UICoachSelect/btn", "UICoachDetail/ActiveBtn"}},
    {{"UIBottomMenu/tagCourse"}, {"UICoach/slot2", "UICoachSelect/btn", "UICoachDetail/ActiveBtn"}},
    {{"UIBottomMenu/tagCourse"}, {"UICoachLvUp/AutoAddBtn", "UICoachLvUp/PresentBtn"}},
    {{"UIBottomMenu/tagCourse", "UICoach/starUp"}, {"UICoachStarUp/StarUpBtn"}},
    {{"UIBottomMenu/tagCourse", "UICoach/train"}, {"UICoachExercise/SkillUpBtn"}},
    {{"UIBottomMenu/tagRole", "UIEquip/BtnRacket", "UIEquip/btnItem 装备中"},
     {"UIEquip/btnItem", "UIEquip/btnWear"}},
    {{"UIBottomMenu/tagRole", "UIEquip/BtnRacket", "UIEquip/btnItem 装备中"},
     {"UIEquip/btnLvUp", "UIEquipUpgradeInfo/BtnUpgrade"}},
    {{"UIBottomMenu/tagRole", "UIEquip/BtnShoes", "UIEquip/btnItem 装备中"},
     {"UIEquip/btnLvUp", "UIEquipUpgradeInfo/BtnUpgrade"}},
    {{"UIBottomMenu/tagRole", "UIEquip/BtnConsumable", "UIEquip/btnItem 装备中"},
     {"UIEquip/btnLvUp", "UIEquipUpgradeInfo/BtnUpgrade"}},
    {{"UIBottomMenu/tagRole", "UIEquip/BtnExercise"}, {"UIExercise/exerciseBtn"}},
    {{"UIBottomMenu/tagRole", "UIEquip/BtnExercise", "UIExercise/consumeBtn"},
     {"uiconsumables/upgradeBtn"}},
    {{"UIBottomMenu/tagStadium"},
     {"UISkinCustom/BuyBtn", "UISelectConfirm/BtnConfirm", "UISkinCustom/wearBtn"}},
    {{"UIBottomMenu/btnHead"},
     {"UIPlayerInfo/BtnHead", "UIPlayerAvatarSetting/1", "UIPlayerAvatarSetting/BtnWear"}},
    {{"UIBottomMenu/btnHead"},
     {"UIPlayerInfo/BtnTitle", "UIPlayerTitleSetting/1", "UIPlayerTitleSetting/BtnWear"}},
};

// Lets the player act until the condition is true. Returns false if this takes longer than
// `seconds`, if the player quits, or if a match begins.
bool PageVisitor::PlayUntil(const std::function<bool()>& isDone, double seconds) {
    for (const double end = engine::Clock::UnscaledTime() + seconds; !isDone();) {
        if (engine::Clock::UnscaledTime() >= end || hasQuit_ ||
            BattleManager::GetInstance().isInBattle)
            return false;
        navigator_.Update(Frame);
        RunFrame();
    }
    return true;
}

// Taps these buttons one after another. Returns false if one of them can't be tapped.
bool PageVisitor::Tap(const std::vector<std::string>& buttons) {
    constexpr double MaxTime = 8, MaxVideoTime = 20;  // for each button
    return std::ranges::all_of(buttons, [this](const std::string& button) {
        const std::vector<std::string>& taps = navigator_.Taps();
        const std::size_t before = taps.size();
        navigator_.buttons = {button};
        return PlayUntil([&] { return taps.size() > before && taps.back() == button; },
                         button == CloseVideo ? MaxVideoTime : MaxTime);
    });
}

// Closes the page and opens it again.
bool PageVisitor::Reopen(const Visit& visit) {
    return Tap({"UIBottomMenu/tagRole", "UIBottomMenu/tagMain"}) && Tap(visit.way);
}

bool PageVisitor::Make(const Visit& visit) {
    if (!Reopen(visit)) return false;
    page_ = UIMgr::Opens().back();
    return Tap(visit.actions);
}

std::string PageVisitor::CompareWithNewPage(const Visit& visit) {
    constexpr double MaxTime = 20;
    constexpr std::int64_t Hour = 3600'000;  // in milliseconds
    navigator_.buttons.clear();  // so that the player closes what the last button has opened
    const auto isBack = [&] {
        return UIMgr::Opens().back() == page_ && InputUtils::InputBlock() == 0;
    };
    if (!PlayUntil(isBack, MaxTime)) return {};
    const std::string panel = visit.actions[0].substr(0, visit.actions[0].find('/'));
    std::set<std::string> unsteady;
    const PanelContent open = Read(panel, unsteady);
    if (open.empty() || !Reopen(visit)) return {};
    const PanelContent anew = Read(panel, unsteady);
    // What also changes within an hour, such as a countdown, is no fault.
    engine::Clock::SetUtcMilliseconds(engine::Clock::UtcMilliseconds() + Hour);
    if (anew.empty() || !Reopen(visit)) return {};
    unsteady.merge(Differences(anew, Read(panel, unsteady)));
    std::set<std::string> outdated = Differences(open, anew);
    std::erase_if(outdated, [&](const std::string& path) { return unsteady.contains(path); });
    if (hasQuit_ || outdated.empty()) return {};
    const std::string& first = *outdated.begin();
    return fmt::format("{} and {} other nodes show something else when opened anew: {}, not {}",
                       first, outdated.size() - 1, TextsOf(anew, first), TextsOf(open, first));
}

// Returns what the panel shows. Adds what changes by itself, such as animations, to `unsteady`.
PanelContent PageVisitor::Read(const std::string& panel, std::set<std::string>& unsteady) {
    constexpr int Times = 5;
    constexpr double Pause = 0.5;
    PanelContent content;
    for (int i = 0; i < Times; ++i) {
        for (const double end = engine::Clock::UnscaledTime() + Pause;
             engine::Clock::UnscaledTime() < end && !hasQuit_;)
            RunFrame();
        const PanelContent before = std::exchange(content, ReadPanel(panel));
        if (i > 1) unsteady.merge(Differences(before, content));  // the panel has opened by now
    }
    return content;
}

}  // namespace dev
