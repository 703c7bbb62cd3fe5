#include "ui/match/levels/select_lv_item.h"

#include <boost/algorithm/string/replace.hpp>

#include "config/tables/equip_1.h"
#include "config/tables/level_conf.h"
#include "data/growth/coachs_data.h"
#include "data/growth/equip_helper.h"
#include "data/growth/equips_data.h"
#include "data/growth/exercise_data.h"
#include "data/match/battle_helper.h"
#include "data/match/battle_lv_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/anim/tween_values.h"
#include "engine/scene/component_type.h"
#include "engine/text/utf8.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "ui/framework/ui_mgr.h"
#include "ui/match/results/defeat_texts.h"
#include "ui/widgets/reading_time.h"

namespace {

// Breaks a comment that needs two lines after a punctuation mark, as close to its middle as
// possible, so that no word is split.
std::string BreakAfterMark(std::string comment) {
    constexpr int LineLength = 11;  // number of Chinese characters that fit in a line
    constexpr std::u32string_view Marks = U"，。！？；…";
    std::u32string characters;
    std::vector<std::size_t> ends;  // where each character ends in the comment, in bytes
    for (std::string_view rest = comment; !rest.empty();) {
        characters += engine::TakeCharacter(rest);
        ends.push_back(comment.size() - rest.size());
    }
    const int count = static_cast<int>(characters.size());
    if (count <= LineLength) return comment;
    const auto isMark = [&](int i) { return Marks.find(characters[i]) != Marks.npos; };
    int first = 0;  // length of the first line; 0: no mark is close enough to the middle
    for (int i = count - LineLength; i <= LineLength; ++i)
        if (isMark(i - 1) && !isMark(i) && std::abs(2 * i - count) < std::abs(2 * first - count))
            first = i;
    if (first > 0) comment.insert(ends[first - 1], "\n");
    return comment;
}

}  // namespace

COMPONENT(UISelectLvListItemPositionType);
COMPONENT(UISelectLvListItem);

void UISelectLvListItemPositionType::SetFirst(bool first) {
    isFirst_ = first;
    LineObj->Object().SetActive(!first);
    LineMask->Object().SetActive(!first);
}

void UISelectLvListItemPositionType::SetFillAmount(float lockedShare) {
    if (!isFirst_) LineMask->fillAmount = lockedShare;
}

void UISelectLvListItemPositionType::ShowTips(const std::string& text) {
    TipsObj->SetActive(true);
    TipsText->text = text;
}

void UISelectLvListItemPositionType::ShowLineAni(std::function<void()> onOpened) {
    constexpr float Seconds = 2;
    LineMask->fillAmount = 1;
    engine::TweenFill(LineMask, 0, Seconds).OnComplete(std::move(onOpened));
}

void UISelectLvListItem::OnCreated() {
    Btn->Get<engine::Button>()->onClick.Add(GetLife(), [this] {
        if (conf_ && onClick) onClick(conf_->LevelId);
    });
}

int UISelectLvListItem::LevelId() const {
    return conf_ ? conf_->LevelId : 0;
}

void UISelectLvListItem::Init(const Configs::LevelConf& level, bool isLeft, bool isFirst) {
    using Configs::EnemyType;
    engine::KillTweens(&Object());
    conf_ = &level;
    EnableText->text = DisabledText->text = level.LevelName;
    LeftObj->Object().SetActive(isLeft);
    RightObj->Object().SetActive(!isLeft);
    for (const auto* side : {&LeftObj, &RightObj}) (*side)->HideTips();
    current_ = isLeft ? LeftObj.Get() : RightObj.Get();
    current_->SetFirst(isFirst);
    UnLockAniObj->SetActive(false);
    BadmintonObj->SetActive(level.EnemyType != EnemyType::Ordinary);
    BadmintonBossIcon->Object().SetActive(level.EnemyType == EnemyType::Boss);
    BadmintonEliteIcon->Object().SetActive(level.EnemyType == EnemyType::Elite);
    LevelInfoObj->anchoredPosition = engine::Rectangle::Of(current_->Object())->anchoredPosition;
    // Levels are near the left or the right edge. Places the guide's speech bubble towards the
    // middle of the screen, where no other buttons are.
    constexpr float Offset = 224;
    engine::Rectangle::Of(*guideBubbleObj)->anchoredPosition.x =
        LevelInfoObj->anchoredPosition.x + (isLeft ? Offset : -Offset);
    SetRobotImage();
}

double UISelectLvListItem::ShowTips(const std::string& comment) {
    showsAdvice_ = false;
    guideBubbleObj->SetActive(false);
    current_->ShowTips(BreakAfterMark(comment));
    return ReadingTime(comment);
}

double UISelectLvListItem::ShowAdvice() {
    showsAdvice_ = true;
    guideBubbleObj->SetActive(false);
    const std::string& hint = guideBubbleText->text;
    const LostBy mistake = Datas().battleLvData->LostMostBy();
    if (mistake == LostBy::Nothing) {
        current_->ShowTips(hint);
        return ReadingTime(hint);
    }
    const std::size_t lineBreak = hint.find('\n') + 1;
    std::string plain = hint.substr(0, lineBreak), bold = hint.substr(lineBreak);  // what wins
    if (const std::string advice = Advice(); !advice.empty()) {
        // The hint mostly tells players to swipe less quickly. Those who have swiped too late
        // should do the opposite.
        if (mistake != LostBy::Late) plain += bold + "\n";
        bold = advice;
    }
    current_->ShowTips(fmt::format("{}<color=#C2410C><b>{}</b></color>", plain, bold));
    return ReadingTime(plain + bold);
}

void UISelectLvListItem::RefreshAdvice() {
    if (current_->ShowsTips() && showsAdvice_) ShowAdvice();
}

// Returns the most useful advice that the player can follow now, besides the hint on this opponent.
// Empty if the hint says enough. Players who often make the same mistake lose with the best
// equipment too, so they first have to learn to avoid it.
std::string UISelectLvListItem::Advice() const {
    using Configs::EquipPart;
    const PlayerDatas& player = Datas();
    const LostBy mistake = player.battleLvData->LostMostBy();
    const bool isExhausted = mistake == LostBy::Exhausted;
    if (!isExhausted && mistake != LostBy::Weak) {
        const DefeatTexts texts = DefeatTextsFor(mistake, "", player.battleLvData->WayToWin());
        const bool isInHint = guideBubbleText->text.find(texts.advice) != std::string::npos;
        return isInHint ? "" : fmt::format("上次输在{}：\n{}", texts.mistake, texts.advice);
    }
    if (player.exericeData->CanAddMuchPower())
        return fmt::format("{}还不够\n去装备页，点锻炼", isExhausted ? "体力" : "力气");
    for (const auto& [part, name] :
         {std::pair(EquipPart::Racket, "球拍"), {EquipPart::Shoes, "球鞋"}}) {
        const int worn = player.equipsData->GetCurEquipId(part);
        const Configs::Equip1* const best = EquipHelper::StrongestEquip(part);
        if (!best || !player.userData->IsMuchPower(EquipHelper::PowerOf(best->Id, true) -
                                                   EquipHelper::PowerOf(worn)))
            continue;
        if (best->Id == worn) return fmt::format("{}能升级了\n升好了再来", name);
        return fmt::format("换上更好的{}“{}”\n{}", name, best->Name,
                           EquipHelper::CanUpgrade(best->Id) ? "升好了再来" : "再来试试");
    }
    if (player.coachData->CanAddMuchPower()) return "教练能帮更多\n去教练页看看";
    // Repeated levels only help players who are much too weak or have already followed the hint.
    if (player.battleLvData->WayToWin()) return "";
    return CanLevelUp() ? "去旧关快速比赛\n升了级再来" : "去旧关快速比赛\n升好装备再来";
}

void UISelectLvListItem::SetRobotImage() {
    const std::string icon = RobotHelper::GetRobotIconPath(conf_->RobotId);
    for (const auto& image : RobotImages) UIMgr::SetSprite(*image, icon);
}

void UISelectLvListItem::RefreshState(int curLevel) {
    SetState(conf_->LevelId < curLevel   ? LvItemState::Complete
             : conf_->LevelId > curLevel ? LvItemState::Locked
                                         : LvItemState::Unlocked);
}

void UISelectLvListItem::SetState(LvItemState state) {
    using Configs::EnemyType;
    const bool isLocked = state == LvItemState::Locked, isNext = state == LvItemState::Unlocked;
    CompleteObj->SetActive(state == LvItemState::Complete);
    UnlockedObj->SetActive(isNext);
    LockedObj->SetActive(isLocked);
    EnabledObj->SetActive(!isLocked);
    DisabledObj->SetActive(isLocked);
    current_->SetFillAmount(isLocked ? 1.0f : 0.0f);
    BadmintonQiliuObj->SetActive(isNext && conf_->EnemyType == EnemyType::Elite);
    BadmintonFireObj->SetActive(isNext && conf_->EnemyType == EnemyType::Boss);
    const float brightness = isLocked ? 0.5f : 1.0f;
    BadmintonBossIcon->color = BadmintonEliteIcon->color = {brightness, brightness, brightness, 1};
    guideBubbleObj->SetActive(state != LvItemState::Complete && !conf_->PreviewText.empty());
    guideBubbleObj->Get<engine::Image>()->color.a = isLocked ? 0.55f : 0.95f;
    guideBubbleText->text = boost::replace_all_copy(conf_->PreviewText, "\\n", "\n");
}

void UISelectLvListItem::SetLocked(bool isLocked) {
    DisabledObj->SetActive(isLocked);
    LockedObj->SetActive(isLocked);
    UnlockedObj->SetActive(!isLocked);
    UnLockAniObj->SetActive(!isLocked);
}

void UISelectLvListItem::FadeHintAbove(float top) {
    constexpr float Margin = 0.15f;  // above the text, as a part of the bubble's height
    const engine::Rect hint = engine::Rectangle::Of(*guideBubbleObj)->ScreenRect();
    guideBubbleObj->Get<engine::CanvasGroup>()->alpha =
        std::clamp(1 - (hint.Top() - top) / (Margin * hint.height), 0.0f, 1.0f);
}

void UISelectLvListItem::ShowUnLockAni() {
    SetLocked(true);
    current_->ShowLineAni([this] { SetLocked(false); });
}
