// The levels of a chapter, one above the other on a map, with their rewards and the button that
// starts a match.
#include "config/tables/chapter_conf.h"
#include "config/tables/item_conf.h"
#include "config/tables/level_conf.h"
#include "config/tables/plot_trigger.h"
#include "core/audio/audio_manager.h"
#include "core/events/dispatch.h"
#include "core/events/guide_events.h"
#include "core/events/player_events.h"
#include "core/events/red_dot_events.h"
#include "core/events/reward_events.h"
#include "core/red_dots/red_point_module.h"
#include "core/texts/language_client_manager.h"
#include "core/utils/input_utils.h"
#include "data/guide/plot_data.h"
#include "data/items_data.h"
#include "data/jump_module.h"
#include "data/match/battle_helper.h"
#include "data/match/battle_lv_data.h"
#include "data/match/chairperson_data.h"
#include "data/match/challenge_data.h"
#include "data/match/specialty_helper.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"
#include "engine/tasks/wait.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"
#include "gameserver/share.pb.h"
#include "ui/framework/lobby_page.h"
#include "ui/framework/resizable_view.h"
#include "ui/framework/turns.h"
#include "ui/framework/ui_mgr.h"
#include "ui/framework/ui_queue_module.h"
#include "ui/match/levels/chapters.h"
#include "ui/match/levels/president_challenge_btn.h"
#include "ui/match/levels/select_lv_item.h"
#include "ui/panels/guide.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"
#include "ui/panels/messages.h"
#include "ui/panels/rewards.h"
#include "ui/widgets/award_cells.h"

namespace {

using Configs::ChapterConf, Configs::LevelConf, Configs::ViceControl;
using engine::Log;

struct UISelectLvProperties : ResizableViewProperties {
    NODES(engine::Text, titleText, startConsumeText, conditionText, quickConsumeText,
          quickBattleText, quickCostText, TipsLevelName, nextGoalText);
    NODES(engine::Button, changeChapterBtn, startBtn, quickBattleBtn, quickAddBtn, quickReduceBtn,
          btnBack, trainBtn, practiceBtn);
    NODES(engine::SceneObject, lvParent, lvPrefab, rewardParent, rewardPrefab, clearedObj);
    NODES(engine::ScrollView, lvScroll);
    NODES(engine::Image, ChapterImg);
    NODES(UICommonAwardItem, TipsRewardItem);
    NODES(RedPointShowItem, trainRedPoint);
    NODES(UIPresidentChallengeBtn, presidentChallengeBtn);
};

std::string Localized(const std::string& key) {
    return LanguageClientManager::GetInstance().GetText(key);
}

class UISelectLvPanel : public LobbyPage<UISelectLv, UISelectLvProperties> {
  public:
    int CurSelectedId() const { return curSelectedId_; }
    void SetChapter(int chapterId) {
        curCptId_ = chapterId;
        ShowChapter();
        engine::Detach(ShowLastDefeat(), "the advice after a defeat", WhileOpen());
    }
    void Close() override {
        // After a defeat, the gift is offered here as soon as the map is open. The president's
        // challenge opens after its story. Players who leave the map before that must not be
        // interrupted later.
        if (Turns::IsWaitingFor(Uid(), UIFirstGiftPack::Info().name)) UIFirstGiftPack::Close();
        if (Turns::IsWaitingFor(Uid(), UIPresidentChallenge::Info().name))
            UIPresidentChallenge::Close();
        LobbyPage::Close();
        Dispatch(EventsDef::ON_CLICK_SELECT_LV_START_BTN);
    }

  private:
    void Bind() override;
    void Internal_Initialize() override;
    void OnFocus() override;

    void ShowChapter();
    void RefreshChapter();
    void ShowNextGoal();
    engine::Task<> ShowOpponentComment();
    engine::Task<> ShowLastDefeat();
    double ShowComment(int level, bool isWon);
    UISelectLvListItem* FindLevel(int level);  // null: the chapter on the map has no such level
    bool SkipToStory();
    void SelectLv(int levelId);
    void SetScrollPos();
    void OnScrolled();
    void RefreshMaxLevelRewardInfo();

    void RefreshMult();
    void ChangeMult(int change);

    void OnStartBtnClick();

    void CheckChapterEnd();
    void OnNewDay();
    engine::Task<> ShowChapters();
    void OpenPresidentStory();
    void OnStoryFinish(int story);

    Copies<UISelectLvListItem> levelItems_;  // the highest level first
    AwardCells rewards_;
    int curCptId_ = 0;
    int curSelectedId_ = 0;
    int curPowerMult_ = 1;          // the number of quick matches
    bool isChapterEnding_ = false;  // the story at the end of the chapter is open
    bool isCommentSkipped_ = false;
};
PANEL(UISelectLvPanel, SetChapter, CurSelectedId);

void UISelectLvPanel::Bind() {
    UISelectLvProperties& nodes = Nodes();
    nodes.trainRedPoint->ShowStateOf(RedPointConst::tutoriallevel);
    BindingClick(nodes.changeChapterBtn, Sfx::General, [this] {
        if (!SkipToStory()) UIChapterSelection::Open();
    });
    BindingClick(nodes.practiceBtn, Sfx::General, [] { UIInfinite::Open(); });
    BindingClick(nodes.trainBtn, Sfx::General,
                 [] { SpecialtyHelper::Instance().OpenUISpecialty(); });
    BindingClick(nodes.startBtn, [this] { OnStartBtnClick(); });
    BindingClick(nodes.quickBattleBtn, Sfx::General, [] { UIQuickBattle::Open(); });
    BindingClick(nodes.quickAddBtn, Sfx::General, [this] { ChangeMult(1); });
    BindingClick(nodes.quickReduceBtn, Sfx::General, [this] { ChangeMult(-1); });
    CloseOnClick(nodes.btnBack);
    nodes.lvScroll->onChanged.Add(GetLife(), [this](engine::Vector2) { OnScrolled(); });
    nodes.onResized.Add(GetLife(), [this] { SetScrollPos(); });
    curSelectedId_ = Datas().battleLvData->CurLv();
}

void UISelectLvPanel::Internal_Initialize() {
    Listen(EventsDef::ON_SYNC_ITEM_COUNT, &UISelectLvPanel::RefreshMult);
    Listen(EventsDef::ON_STORY_FINISH, &UISelectLvPanel::OnStoryFinish);
    Listen(EventsDef::ON_NEW_DAY, &UISelectLvPanel::OnNewDay);
    curPowerMult_ = 1;
    isChapterEnding_ = false;
    curCptId_ = ChapterOf(Datas().battleLvData->CurLv());
    ShowChapter();
    if (Datas().battleLvData->CloseResult)
        engine::Detach(ShowOpponentComment(), "the opponent's comment", WhileOpen());
    else
        engine::Detach(ShowLastDefeat(), "the advice after a defeat", WhileOpen());
    Nodes().presidentChallengeBtn->Object().SetActive(ChairpersonData::IsOpen());
    const UserDatas& user = *Datas().userData;
    Nodes().practiceBtn->Object().SetActive(user.IsOpenFunction(Configs::FunctionMark::Tower));
    Nodes().trainBtn->Object().SetActive(
        user.IsOpenFunction(Configs::FunctionMark::SpecializedTraining));
    EventDispatcher& events = Events();
    events.Dispatch(EventsDef::ON_OPEN_SELECT_LV_UI);
    CheckChapterEnd();
    events.Dispatch(EventsDef::On_OPEN_SELECTLV);
    events.Dispatch(EventsDef::ON_REDPOINT_GET, RedPointConst::tutoriallevel);
}

void UISelectLvPanel::ShowChapter() {
    RefreshChapter();
    SelectLv(curSelectedId_);
    SetScrollPos();
}

void UISelectLvPanel::RefreshChapter() {
    const ChapterConf* const chapter = ChapterConfManager::Get(curCptId_);
    if (!chapter) return Log::Error("Level", "the table ChapterConf has no chapter {}", curCptId_);
    Nodes().titleText->text = Localized(chapter->ChapterName);
    UIMgr::SetSprite(*Nodes().ChapterImg, chapter->BackgroundImage);

    const auto levels = LevelConfManager::ManyByChapterId(curCptId_);
    const std::vector<const LevelConf*> rows(levels.begin(), levels.end());
    // The map shows the levels before `curLevel` as won. In a completed chapter, CurLv() may still
    // be the last level, which would then not be shown as won. BestLv() is the level after it.
    const int curLevel =
        IsChapterWon(curCptId_) ? Datas().battleLvData->BestLv() : Datas().battleLvData->CurLv();
    for (const LevelConf* row : rows)
        if (curLevel >= row->LevelId) curSelectedId_ = row->LevelId;
    std::vector<const LevelConf*> descending = rows;
    std::ranges::sort(descending, std::greater(), &LevelConf::LevelId);
    levelItems_.Show(*Nodes().lvPrefab, *Nodes().lvParent, descending.size(),
                     [&](UISelectLvListItem& node, int i) {
                         node.onClick = [this](int level) {
                             App::Instance->audioManager->PlaySfx(Sfx::General);
                             curSelectedId_ = level;
                             SelectLv(level);
                         };
                         node.Init(*descending[i], i % 2 == 0, i + 1 == std::ssize(descending));
                         node.RefreshState(curLevel);
                     });
    RefreshMaxLevelRewardInfo();
}

// Shows when the next chapter can be unlocked, unless its date has come. Players who have won all
// open levels also read which matches they can play instead.
void UISelectLvPanel::ShowNextGoal() {
    const ChapterConf* next = CurrentChapter();
    if (!next) return;
    const char* const otherMatches = Datas().challengeData->CurFloorBean() ? "挑战塔" : "大师赛";
    std::string& text = Nodes().nextGoalText->text;
    if (IsChapterWon(next->ChapterId)) {
        text = fmt::format("全部通关！接着去{}", otherMatches);
        return;
    }
    const bool isWaiting = !IsUnlockDateReached(*next);
    if (!isWaiting) next = ChapterConfManager::Get(next->ChapterId + 1);
    if (!next || IsUnlockDateReached(*next)) return text.clear();
    const bool isTomorrow = Datas().userData->RegisterDay() + 1 == next->UnlockDays;
    text = isTomorrow ? "明天可解锁下一章" : fmt::format("可在{}解锁下一章", UnlockDate(*next));
    if (isWaiting) text += fmt::format("，先去{}", otherMatches);
}

// Shows the last opponent's comment on the match. Then reveals the next level, or shows advice
// after a defeat.
engine::Task<> UISelectLvPanel::ShowOpponentComment() {
    const bool isWon = Datas().battleLvData->resultInfo.isHomeWin;
    isCommentSkipped_ = false;
    const int played = Datas().battleLvData->curLvId, next = Datas().battleLvData->BestLv();
    if (UISelectLvListItem* const node = FindLevel(next); node && isWon) node->SetLocked(true);
    Turns::Turn turn = co_await Turns::Take(Turns::OpponentSpeech, WhileOpen());
    double readingTime = ShowComment(played, isWon);
    if (UISelectLvListItem* const node = FindLevel(next); node && isWon) node->ShowUnLockAni();
    // A story follows soon, before the player reaches for a button of this page. The comment then
    // stays visible behind it.
    constexpr double SecondsBeforeStory = 0.5;
    const double begin = engine::Clock::Time();
    const auto isOver = [=, this](double end) {
        const double now = engine::Clock::Time();
        return isCommentSkipped_ || Turns::IsWaiting(UIPresidentChallenge::Info().name) ||
               (Turns::IsWaiting(UIStory::Info().name) && now >= begin + SecondsBeforeStory) ||
               now >= end;
    };
    if (!isWon) {
        co_await engine::WaitUntil([=] { return isOver(begin + readingTime); }, WhileOpen());
        if (UISelectLvListItem* const node = FindLevel(played)) readingTime += node->ShowAdvice();
    }
    // An animation of two seconds opens the path to the next level. After a defeat, players need
    // longer to find the advice.
    const double end = begin + std::max(isWon ? 2.5 : 5, readingTime);
    co_await engine::WaitUntil([=] { return isOver(end); }, WhileOpen());
    turn.End();
    co_await engine::WaitUntil(
        [=, this] { return isCommentSkipped_ || engine::Clock::Time() >= end; }, WhileOpen());
    // After a defeat, the advice stays.
    if (UISelectLvListItem* const node = FindLevel(played); node && isWon) node->HideTips();
}

// Shows the advice after a defeat again, until the player has beaten the opponent or lost in
// another way. Waits until rewards of another match have been shown, because they would cover it.
engine::Task<> UISelectLvPanel::ShowLastDefeat() {
    const BattleLvData& levels = *Datas().battleLvData;
    if (levels.curLvId != levels.BestLv() || levels.LostMostBy() == LostBy::Nothing) co_return;
    const Turns::Turn turn = co_await Turns::Take(Turns::OpponentSpeech, WhileOpen());
    if (UISelectLvListItem* const node = FindLevel(levels.curLvId)) node->ShowAdvice();
}

// Shows what the opponent of this level says after a match. Returns how many seconds the player
// needs to read it.
double UISelectLvPanel::ShowComment(int level, bool isWon) {
    UISelectLvListItem* const node = FindLevel(level);
    if (!node) return 0;
    const LevelConf& row = *LevelConfManager::Get(level);
    const std::string& key = isWon ? row.FailureLines : row.VictoryLines;
    return key.empty() ? 0 : node->ShowTips(Localized(key));
}

UISelectLvListItem* UISelectLvPanel::FindLevel(int level) {
    for (int i = 0; i < levelItems_.Count(); ++i)
        if (levelItems_[i].LevelId() == level) return &levelItems_[i];
    return nullptr;
}

// If a story waits for the end of the opponent's comment, ends the comment and returns true. The
// story must be told before the next match, and before the list of chapters shows the next chapter.
bool UISelectLvPanel::SkipToStory() {
    const bool isQueued =
        !App::Instance->uiQueueModule->IsQueueEmptyByUid(UIQueueDefine::IMMEDIATE_OPEN_VIEW);
    if (!isQueued && !Turns::IsWaiting(UIStory::Info().name)) return false;
    return isCommentSkipped_ = true;
}

void UISelectLvPanel::SelectLv(int levelId) {
    for (int i = 0; i < levelItems_.Count(); ++i)
        levelItems_[i].SetSelect(levelItems_[i].LevelId() == levelId);
    const LevelConf* const level = LevelConfManager::Get(levelId);
    if (!level) return;
    const int next = Datas().battleLvData->BestLv();
    const bool isCleared = levelId < next;
    std::vector<CommonAwardItem> awards = Awards(level->ClearAwardId, level->ClearAwardCount);
    const int repeatedCount = static_cast<int>(awards.size());
    if (isCleared) {
        RefreshMult();
    } else {
        for (const CommonAwardItem& first : Awards(level->FirstAwardId, level->FirstAwardCount))
            awards.push_back(first);
        const int coach = Datas().userData->initCoachId;
        const auto* token = ItemsData::FindItem(Configs::SysItemType::Coach, coach);
        if (coach != 0 && level->CoachNum != 0 && token)
            awards.push_back({token->Id, level->CoachNum});
    }
    rewards_.Show(*Nodes().rewardPrefab, *Nodes().rewardParent, awards, isCleared);
    for (int i = 0; i < rewards_.Count(); ++i)
        rewards_[i].Object().Find("first")->SetActive(i >= repeatedCount);
    for (const auto* cost : {&Nodes().startConsumeText, &Nodes().quickCostText})
        (*cost)->text = std::to_string(level->Consumption);
    Nodes().startBtn->Object().SetActive(levelId == next);
    Nodes().conditionText->Object().SetActive(levelId > next);
    Nodes().clearedObj->SetActive(isCleared);
    Nodes().quickBattleBtn->Object().SetActive(isCleared);
    Dispatch(EventsDef::ON_VIEW_CHANGE, Root().Name());
}

void UISelectLvPanel::SetScrollPos() {
    engine::RebuildLayout(*Nodes().lvScroll->content);
    for (int i = 0; i < levelItems_.Count(); ++i)
        if (levelItems_[i].LevelId() == curSelectedId_)
            Nodes().lvScroll->SetVerticalPosition(
                levelItems_.Count() == 1
                    ? 1
                    : 1 - static_cast<float>(i) / static_cast<float>(levelItems_.Count() - 1));
    OnScrolled();
}

void UISelectLvPanel::OnScrolled() {
    // The chapter's image is as wide as the panel and moves more slowly than the levels in front of
    // it.
    constexpr float Proportion = 2048 / 750.0f;  // height divided by width, the same for all images
    const float width = engine::Rectangle::Of(Root())->Width(), height = width * Proportion;
    const float scrolled = 1 - Nodes().lvScroll->VerticalPosition();
    engine::Rectangle& image = *engine::Rectangle::Of(Nodes().ChapterImg->Object());
    image.sizeDelta = {width, height};
    image.anchoredPosition = {0, height * (0.1f + 0.08f * scrolled)};
    // Players can't read hints that are partly behind the signs at the top.
    const float top = engine::Rectangle::Of(Nodes().lvScroll->Object())->ScreenRect().Top();
    for (int i = 0; i < levelItems_.Count(); ++i) levelItems_[i].FadeHintAbove(top);
}

void UISelectLvPanel::RefreshMaxLevelRewardInfo() {
    const ChapterConf* const chapter = ChapterConfManager::Get(curCptId_);
    if (!chapter) return;
    const auto levels = LevelConfManager::ManyByChapterId(curCptId_);
    if (levels.begin() != levels.end())
        Nodes().TipsLevelName->text =
            fmt::format("通关第<color=#fff000>{}</color>关可获得", levels.back()->LevelName);
    // Shows the chapter's best reward. Among equally good ones, this is the one with the lowest id.
    CommonAwardItem best;
    for (const CommonAwardItem& award :
         Awards(chapter->ChapterAwardId, chapter->ChapterAwardCount)) {
        if (!ItemConfManager::Get(award.id)) continue;
        const int better = best.id == 0 ? 1 : award.quality() - best.quality();
        if (better > 0 || (better == 0 && award.id < best.id)) best = award;
    }
    Nodes().TipsRewardItem->Object().SetActive(best.id != 0);
    if (best.id == 0) return;
    // After the last level, the player gets the reward when this page opens again.
    const bool isTaken = IsChapterWon(curCptId_) && !Datas().battleLvData->isCurCptFinished;
    ShowAward(*Nodes().TipsRewardItem, best, isTaken);
    Nodes().TipsRewardItem->SetCompleteState(isTaken);
}

void UISelectLvPanel::RefreshMult() {
    const LevelConf* const level = LevelConfManager::Get(curSelectedId_);
    if (!level) return;
    Nodes().quickConsumeText->text = fmt::format("{}/{}", level->Consumption * curPowerMult_,
                                                 Datas().itemDatas->GetStaminaCount());
    Nodes().quickBattleText->text = fmt::format("快速比赛x{}", curPowerMult_);
}

void UISelectLvPanel::ChangeMult(int change) {
    const LevelConf* const level = LevelConfManager::Get(curSelectedId_);
    if (!level) return;
    const std::int64_t affordable =
        level->Consumption ? Datas().itemDatas->GetStaminaCount() / level->Consumption : 0;
    curPowerMult_ = std::max(curPowerMult_ + change, 1);
    if (change > 0 && affordable < curPowerMult_) {
        curPowerMult_ = static_cast<int>(std::max<std::int64_t>(affordable, 1));
        UITips::Show("体力不足");
    }
    RefreshMult();
}

void UISelectLvPanel::OnStartBtnClick() {
    const LevelConf* const level = LevelConfManager::Get(curSelectedId_);
    if (!level || MatchRequest::IsPending()) return;
    App::Instance->audioManager->PlaySfx(Sfx::General);
    if (curSelectedId_ < Datas().battleLvData->BestLv()) return BattleLvData::ShowLateVictory();
    // If a victory was counted while this page was open, its story has not begun yet.
    OnFocus();
    if (SkipToStory()) return;
    if (Datas().itemDatas->GetStaminaCount() < level->Consumption) {
        JumpModule::ShowMore(ItemConfManager::staminaID);
        return;
    }
    const auto enter = [id = level->LevelId] {
        engine::Detach(BattleHelper::EnterLevel(id), "EnterLevel");
    };
    const std::int64_t power = Datas().userData->powerCount;
    if (power >= level->RecommendFight) return enter();
    UIPopupTip::ShowTips(
        "提示",
        fmt::format("对手战斗力({})大幅高于我方战斗力({})，强行挑战有可能失败，是否继续？",
                    RobotHelper::GetPower(level->RobotId), power),
        enter, nullptr, true, "强行挑战");
}

// After the last level of a chapter, opens the chapter's story. Without a story, or after it, opens
// the chapter list, which shows the reward and the next chapter.
void UISelectLvPanel::CheckChapterEnd() {
    if (Datas().battleLvData->isCurCptFinished) {
        isChapterEnding_ = Datas().plotData->TriggerPlot(ViceControl::ViceControlType8, curCptId_);
        if (isChapterEnding_) return;
    } else if (!IsNewChapterDue()) {
        return;
    }
    engine::Detach(ShowChapters(), "the end of a chapter", WhileOpen());
}

// The date of the next chapter may have come. Does not refresh the levels: this would close the
// opponent's comment and select the latest level.
void UISelectLvPanel::OnNewDay() {
    ShowNextGoal();
    CheckChapterEnd();
}

engine::Task<> UISelectLvPanel::ShowChapters() {
    // Another page may be in front of the map when a new day begins.
    co_await engine::WaitUntil([] { return UIMgr::CurrentPage() == UISelectLv::Uid; }, WhileOpen());
    const Turns::Turn turn = co_await Turns::Take(Turns::NewChapter, WhileOpen());
    // The list may have shown the chapter while this task was waiting.
    if (!Datas().battleLvData->isCurCptFinished && !IsNewChapterDue()) co_return;
    const auto block = std::make_shared<engine::Subscription>(InputUtils::Block());
    const auto release = [block] { block->End(); };
    UIChapterSelection::Open(release, release);
}

// Opens a story that is due, unless a new chapter has to be introduced first. When the story
// closes, the panel gets the focus again and opens the next one.
void UISelectLvPanel::OnFocus() {
    RefreshMaxLevelRewardInfo();  // the player may have got the reward in the list of chapters
    ShowNextGoal();               // the server may have counted a victory in the tower late
    for (int i = 0; i < levelItems_.Count(); ++i) levelItems_[i].RefreshAdvice();
    if (IsNewChapterDue() || isChapterEnding_) return;
    const int curLevel = Datas().battleLvData->CurLv();
    PlotData& stories = *Datas().plotData;
    if (!Datas().battleLvData->isCurCptFinished &&
        stories.TriggerPlot(ViceControl::ViceControlType9, curLevel))
        return InputUtils::Reset();
    if (!stories.TriggerPlot(ViceControl::ViceControlType10, curLevel)) OpenPresidentStory();
}

void UISelectLvPanel::OpenPresidentStory() {
    const ChairpersonData& president = *Datas().chairpersonData;
    if (president.IsTargetPlot())
        Datas().plotData->TriggerPlot(ViceControl::ViceControlType13,
                                      president.Chairperson()->id());
}

// Uses the ID that the event contains, because another story may already be open.
void UISelectLvPanel::OnStoryFinish(int story) {
    const Configs::PlotTrigger* const row = PlotTriggerManager::Get(story);
    if (!row) return;
    if (row->ViceControl == ViceControl::ViceControlType13)
        Nodes().presidentChallengeBtn->OnStarBtnClick();
    if (row->ViceControl == ViceControl::ViceControlType8 && std::exchange(isChapterEnding_, false))
        UIBottomMenu::OnClickGameTab();
}

}  // namespace
