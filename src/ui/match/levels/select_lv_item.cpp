/*
 * Draws one level of the map and the texts that belong to it. Init() binds the item to a row of
 * the level table and chooses the left or right set of nodes; the other methods work on that
 * choice. The state then decides which nodes are visible and fills the guide's bubble with the
 * hint. ShowAdvice() builds its text from that same bubble, so a state has to be set before advice
 * is shown. Tips and the bubble replace each other: showing a tip hides the bubble until the next
 * SetState().
 */
#include "ui/match/levels/select_lv_item.h"

#include <boost/algorithm/string/replace.hpp>

#include "config/tables/level_conf.h"
#include "data/match/battle_helper.h"
#include "data/match/battle_lv_data.h"
#include "data/player_datas.h"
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
        // What is left of the comment tells how many bytes have been read. The line break is
        // inserted into UTF-8 text, so character positions have to be turned into byte positions.
        ends.push_back(comment.size() - rest.size());
    }
    const int count = static_cast<int>(characters.size());
    if (count <= LineLength) return comment;
    const auto isMark = [&](int i) { return Marks.find(characters[i]) != Marks.npos; };
    int first = 0;  // length of the first line; 0: no mark is close enough to the middle
    // Both lines have to fit: with 14 characters, the first line may have 3 to 11. If marks end at
    // 4 and 8, the distances are 6 and 2, so the break comes after 8. Above 22 characters the
    // range is empty and the comment stays as it is. Testing the next character too keeps a run of
    // marks together, so that no line begins with one.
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
    // The first level has no path to fill.
    if (!isFirst_) LineMask->fillAmount = lockedShare;
}

void UISelectLvListItemPositionType::ShowTips(const std::string& text) {
    TipsObj->SetActive(true);
    TipsText->text = text;
}

void UISelectLvListItemPositionType::ShowLineAni(std::function<void()> onOpened) {
    constexpr float Seconds = 2;
    // The mask covers the whole path at first and shrinks to nothing. The callback runs when the
    // path is open.
    LineMask->fillAmount = 1;
    engine::TweenFill(LineMask, 0, Seconds).OnComplete(std::move(onOpened));
}

void UISelectLvListItem::OnCreated() {
    Btn->Get<engine::Button>()->onClick.Add(GetLife(), [this] {
        // Both are checked at the time of the tap: before Init(), or without a handler, a tap does
        // nothing.
        if (conf_ && onClick) onClick(conf_->LevelId);
    });
}

int UISelectLvListItem::LevelId() const {
    return conf_ ? conf_->LevelId : 0;
}

// Has to run before the methods that set a state or show tips, since they use conf_ and current_
// without a check. Keeps a pointer to the row, which must therefore outlive the item's use of it.
// Can be called again for another level, so it ends the object's tweens and hides the tips of both
// sides, not just of the new one.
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
    // Keeps RefreshAdvice() from replacing the opponent's comment with advice.
    showsAdvice_ = false;
    guideBubbleObj->SetActive(false);
    current_->ShowTips(BreakAfterMark(comment));
    return ReadingTime(comment);
}

double UISelectLvListItem::ShowAdvice() {
    showsAdvice_ = true;
    guideBubbleObj->SetActive(false);
    const std::string& hint = guideBubbleText->text;
    // Splits the hint after its first line break, which stays in the plain part. Without a line
    // break, npos + 1 wraps around to 0: the plain part is empty and the whole hint is bold.
    const std::size_t lineBreak = hint.find('\n') + 1;
    std::string plain = hint.substr(0, lineBreak), bold = hint.substr(lineBreak);  // what wins
    if (const char* const wayToWin = Datas().battleLvData->Hint()) bold = wayToWin;
    const DefeatTexts texts = DefeatTextsInLevel();
    if (texts.MainAdvice().empty()) {
        current_->ShowTips(plain + bold);
        return ReadingTime(plain + bold);
    }
    const bool hasBoth = !texts.advice.empty() && !texts.errand.empty();
    // If the hint already contains the advice, it is not repeated and the hint itself stays bold.
    // Otherwise the hint becomes the plain part, and the mistake with its advice becomes the bold
    // one. The plain part has to be built first, because bold is overwritten next.
    if (texts.advice.empty() || bold.find(texts.advice) == bold.npos) {
        // The bubble has room for four lines.
        plain = (hasBoth ? "" : plain) + bold + "\n";
        bold = fmt::format("上次输在“{}”：\n{}", texts.mistake, texts.MainAdvice());
    }
    // The errand takes a line of its own. To make room for it, the code above drops the first line
    // of the hint when it adds the mistake.
    if (hasBoth) bold += "\n" + texts.errand;
    current_->ShowTips(fmt::format("{}<color=#C2410C><b>{}</b></color>", plain, bold));
    // Measures the text without the tags, which nobody reads.
    return ReadingTime(plain + bold);
}

void UISelectLvListItem::RefreshAdvice() {
    if (current_->ShowsTips() && showsAdvice_) ShowAdvice();
}

void UISelectLvListItem::SetRobotImage() {
    const std::string icon = RobotHelper::GetRobotIconPath(conf_->RobotId);
    for (const auto& image : RobotImages) UIMgr::SetSprite(*image, icon);
}

void UISelectLvListItem::RefreshState(int curLevel) {
    // With a current level of 5, level 4 is complete, 5 is unlocked and 6 is locked.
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
    // A locked level shows its hint too, but with a fainter bubble. A completed level, or one
    // without a preview text, has none.
    guideBubbleObj->SetActive(state != LvItemState::Complete && !conf_->PreviewText.empty());
    guideBubbleObj->Get<engine::Image>()->color.a = isLocked ? 0.55f : 0.95f;
    // The table writes line breaks as a backslash and an n. ShowAdvice() needs real ones to split
    // the hint, and reads this text even while the bubble is hidden, so it is set in every state.
    guideBubbleText->text = boost::replace_all_copy(conf_->PreviewText, "\\n", "\n");
}

// Switches just the nodes that change during the unlock animation. Unlike SetState(), leaves the
// path, the bubble and the icons alone.
void UISelectLvListItem::SetLocked(bool isLocked) {
    DisabledObj->SetActive(isLocked);
    LockedObj->SetActive(isLocked);
    UnlockedObj->SetActive(!isLocked);
    UnLockAniObj->SetActive(!isLocked);
}

void UISelectLvListItem::FadeHintAbove(float top) {
    constexpr float Margin = 0.15f;  // above the text, as a part of the bubble's height
    const engine::Rect hint = engine::Rectangle::Of(*guideBubbleObj)->ScreenRect();
    // With a height of 200, the margin is 30 pixels: a bubble that reaches 15 pixels too high is
    // half transparent, and from 30 pixels on it is invisible.
    guideBubbleObj->Get<engine::CanvasGroup>()->alpha =
        std::clamp(1 - (hint.Top() - top) / (Margin * hint.height), 0.0f, 1.0f);
}

void UISelectLvListItem::ShowUnLockAni() {
    // Goes back to the locked look first, so that the level visibly opens once the path has
    // reached it.
    SetLocked(true);
    current_->ShowLineAni([this] { SetLocked(false); });
}
