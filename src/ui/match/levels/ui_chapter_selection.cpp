// The list of all chapters, including locked ones. Also celebrates the end of a chapter and unlocks
// the next one.
#include "config/tables/chapter_conf.h"
#include "config/tables/item_conf.h"
#include "core/audio/audio_manager.h"
#include "core/automatic_action.h"
#include "core/events/reward_events.h"
#include "core/texts/language_client_manager.h"
#include "core/utils/input_utils.h"
#include "data/items_data.h"
#include "data/match/battle_lv_data.h"
#include "data/player_datas.h"
#include "engine/anim/animator.h"
#include "engine/tasks/log.h"
#include "engine/tasks/wait.h"
#include "gameserver/share.pb.h"
#include "ui/framework/lists/ui_virtual_list.h"
#include "ui/framework/lobby_page.h"
#include "ui/framework/turns.h"
#include "ui/framework/ui_mgr.h"
#include "ui/match/levels/chapters.h"
#include "ui/panels/growth.h"
#include "ui/panels/match.h"
#include "ui/panels/messages.h"
#include "ui/panels/rewards.h"
#include "ui/widgets/award_cells.h"

namespace {

using Configs::ChapterConf;

// An item doesn't store its state. SetState() turns it into visible nodes at once, so the
// animations can show a chapter in a state that differs from the player's real progress.
enum class ChapterItemState { Completed, Unlocked, Locked };

// A row of the list. Init() has to come first: SetState() and RefreshRewardItems() read `conf`
// without a check, and SetState() marks the reward cells that RefreshRewardItems() has created.
class UIChapterItem : public engine::BoundComponent {
  public:
    // Null until the list has filled the row for the first time. FindItem() relies on this to skip
    // unused rows.
    const ChapterConf* conf = nullptr;
    std::function<void(const ChapterConf&)> onClick;

    void OnCreated() override {
        // Both buttons lead to the same handler, so a tap on a locked chapter is answered too.
        // `onClick` and `conf` are read at the time of the tap, so a row can get another chapter
        // without binding its buttons again.
        for (const auto* button : {&btn, &lockBtn})
            (*button)->onClick.Add(GetLife(), [this] { onClick(*conf); });
    }
    void Init(const ChapterConf& chapter, bool isClaimed) {
        conf = &chapter;
        nameText->text = LanguageClientManager::GetInstance().GetText(chapter.ChapterName);
        RefreshRewardItems(isClaimed);
        UIMgr::SetSprite(*iconImg, chapter.ChapterAbbreviation);
        // Unlock() leaves this animator on "ui_unlock", so the lock is put back whenever the row
        // is filled again.
        lockAnim->Play("ui_lock");
        lockTipsText->text = fmt::format("可在{}解锁本章", UnlockDate(chapter));
        lockTipsText->Object().SetActive(!IsUnlockDateReached(chapter));
    }
    void RefreshRewardItems(bool isClaimed) {
        rewards_.Show(*rewardItemPrefab, *rewardItemParent,
                      Awards(conf->ChapterAwardId, conf->ChapterAwardCount), isClaimed);
    }
    // The lock and the enter button exclude each other, while the mask and the completion image
    // appear together.
    void SetState(ChapterItemState state) {
        const bool isLocked = state == ChapterItemState::Locked;
        const bool isCompleted = state == ChapterItemState::Completed;
        lockObj->SetActive(isLocked);
        enterBtn->SetActive(!isLocked);
        // The text tells the player to complete the previous chapters first. It is hidden if they
        // are complete and the chapter is only locked because its date has not come.
        conditionText->Object().SetActive(
            isLocked && conf->ChapterId > ChapterOf(Datas().battleLvData->BestLv()));
        maskImg->Object().SetActive(isCompleted);
        allCompleteImg->Object().SetActive(isCompleted);
        for (int i = 0; i < rewards_.Count(); ++i) rewards_[i].SetCompleteState(isCompleted);
    }
    void HideCompleted() { allCompleteImg->Object().SetActive(false); }

    // Plays the animation of a completed chapter.
    engine::Task<> ShowUnLockAni(const engine::Life life) {
        // Shows the rewards as claimed from the start of the clip, but the mask and the completion
        // image only after it.
        RefreshRewardItems(true);
        co_await Play(*Object().Get<engine::Animator>(), "tx_chapterItem_perfect", life);
        SetState(ChapterItemState::Completed);
    }
    engine::Task<> Unlock(const engine::Life life) {
        // The row may already look unlocked, because the server has answered by now. The lock must
        // be visible before it can open.
        SetState(ChapterItemState::Locked);
        co_await Play(*lockAnim, "ui_unlock", life);
    }

  private:
    static engine::Task<> Play(engine::Animator& animator, const char* clip,
                               const engine::Life life) {
        animator.Play(clip);
        // The clip's length is in seconds and the delay in milliseconds: 1.5 becomes 1500.
        co_await engine::Delay(static_cast<int>(animator.ClipLength(clip) * 1000),
                               engine::TimeKind::Scaled, life);
    }

    NODES(engine::Text, nameText, lockTipsText, conditionText);
    NODES(engine::Image, iconImg, maskImg, allCompleteImg);
    NODES(engine::SceneObject, rewardItemParent, rewardItemPrefab, lockObj, enterBtn);
    NODES(engine::Animator, lockAnim);
    NODES(engine::Button, btn, lockBtn);

    AwardCells rewards_;
};
COMPONENT(UIChapterItem);

struct UIChapterSelectionProperties : UIViewProperties {
    NODES(engine::Button, closeBtn, closeBtn_1);
    NODES(UIVirtualList, ChapterList);
};

// Opening the panel builds the list and then starts one of two paths. If a chapter has just ended,
// Celebrate() replays its completion and asks for the reward, and ShowReward() goes on to the next
// chapter. Otherwise PlayNewChapterLocked() starts directly. Both end in UnlockNewChapter() if a
// chapter is due.
class UIChapterSelectionPanel : public LobbyPage<UIChapterSelection, UIChapterSelectionProperties> {
  public:
    void Close() override {
        LobbyPage::Close();
        // The panel can close in the middle of an animation. The block would then outlast it,
        // because the task that should release it no longer gets that far.
        block_.End();
    }

  private:
    void Bind() override {
        CloseOnClick(Nodes().closeBtn, Nodes().closeBtn_1);
        Nodes().ChapterList->ItemProvideHandler = [this](engine::SceneObject& row, int index) {
            // The index is valid because the number of rows is set from the size of the same
            // vector. Changing the vector later requires setting the count again.
            ShowRow(*row.Get<UIChapterItem>(), *showChapterList_.at(index));
        };
    }
    void Internal_Initialize() override;

    void ShowRow(UIChapterItem& item, const ChapterConf& chapter);
    void OnChapterClick(const ChapterConf& chapter);
    void OnNewDay();
    engine::Task<UIChapterItem*> FindItem(int chapterId);

    engine::Task<> Celebrate();
    void ShowReward(const std::vector<BattleLvData::Item>& items);
    void PlayNewChapterLocked();
    engine::Task<> UnlockNewChapter();

    // Sorted by ChapterId and cut off a few chapters after the current one. The position in it is
    // the row number.
    std::vector<const ChapterConf*> showChapterList_;
    engine::Subscription block_;  // blocks input during animations
};
PANEL(UIChapterSelectionPanel);

void UIChapterSelectionPanel::Internal_Initialize() {
    constexpr int MaxAhead = 5;
    Listen(EventsDef::ON_NEW_DAY, &UIChapterSelectionPanel::OnNewDay);
    block_.End();
    const int current = ChapterOf(Datas().battleLvData->BestLv());
    showChapterList_.clear();
    ChapterConfManager::ForEach(
        [this](const ChapterConf* chapter) { showChapterList_.push_back(chapter); });
    // The binary search below needs this order.
    std::ranges::sort(showChapterList_, {}, &ChapterConf::ChapterId);
    const auto index = static_cast<int>(
        std::ranges::lower_bound(showChapterList_, current, {}, &ChapterConf::ChapterId) -
        showChapterList_.begin());
    // Keeps the current chapter and five after it. With the current chapter at index 2 and 12
    // chapters in the table, 8 rows remain, with the indexes 0 to 7.
    if (std::ssize(showChapterList_) > index + 1 + MaxAhead)
        showChapterList_.resize(static_cast<std::size_t>(index) + 1 + MaxAhead);
    Nodes().ChapterList->SetItemCount(static_cast<int>(showChapterList_.size()));
    // Begins one row before the current chapter, because Celebrate() needs the completed chapter
    // as well as the next one, and FindItem() finds only rows that exist. For the first chapter,
    // the start stays at 0.
    Nodes().ChapterList->RefillCells(std::max(index - 1, 0));

    // Lasts until this method returns. UnlockNewChapter() therefore has to note the flag before it
    // waits for anything.
    const AutomaticAction action;
    if (!Datas().battleLvData->isCurCptFinished) return PlayNewChapterLocked();
    engine::Detach(Celebrate(), "the end of a chapter", WhileOpen());
}

void UIChapterSelectionPanel::ShowRow(UIChapterItem& item, const ChapterConf& chapter) {
    const int reached = ChapterOf(Datas().battleLvData->CurLv());
    const bool isWon = IsChapterWon(chapter.ChapterId);
    item.onClick = [this](const ChapterConf& tapped) { OnChapterClick(tapped); };
    item.Init(chapter, isWon);
    // Being won is checked first. If the player has reached chapter 4, chapter 5 is locked, and
    // chapter 4 is unlocked unless it is won already.
    item.SetState(isWon                         ? ChapterItemState::Completed
                  : chapter.ChapterId > reached ? ChapterItemState::Locked
                                                : ChapterItemState::Unlocked);
}

void UIChapterSelectionPanel::OnChapterClick(const ChapterConf& chapter) {
    App::Instance->audioManager->PlaySfx(Sfx::General);
    // Progress and date must both allow the chapter. The row shows which of them is missing, so
    // one message is enough here.
    if (chapter.ChapterId > ChapterOf(Datas().battleLvData->BestLv()) ||
        !IsUnlockDateReached(chapter))
        return UITips::Show("章节未解锁");
    // The list unlocks a chapter by itself when its date comes. If the server has refused it, the
    // player can try again.
    if (IsNewChapterDue() && &chapter == CurrentChapter()) return PlayNewChapterLocked();
    Close();
    UISelectLv::SetChapter(chapter.ChapterId);
}

// The date of a chapter may have come.
void UIChapterSelectionPanel::OnNewDay() {
    // Fills the rows again first, so that the hint with the date disappears from a chapter whose
    // date has come.
    Nodes().ChapterList->Refresh();
    PlayNewChapterLocked();
}

// Returns the item of a chapter. Waits until the list has created it.
engine::Task<UIChapterItem*> UIChapterSelectionPanel::FindItem(int chapterId) {
    // Looks again in each frame and never returns null. The chapter must be in `showChapterList_`,
    // otherwise the wait lasts until the panel closes.
    const engine::Life life = WhileOpen();
    for (;;) {
        for (auto* item : Nodes().ChapterList->Object().GetAllInChildren<UIChapterItem>())
            if (item->conf && item->conf->ChapterId == chapterId) co_return item;
        co_await engine::NextFrame(life);
    }
}

// The list already shows the progress after the victory. This sets both chapters back to their
// earlier look, so that the player sees the change happen.
engine::Task<> UIChapterSelectionPanel::Celebrate() {
    constexpr int Pause = 500;
    const engine::Life life = WhileOpen();
    // Shared with the callback of GetCptReward(), so that the turn lasts until the answer has been
    // handled, although this coroutine ends earlier.
    const auto turn = std::make_shared<Turns::Turn>();
    *turn = co_await Turns::Take(Turns::NewChapter, life);
    // Cleared only after the turn has come. If the panel closes during the wait, the flag stays
    // set and the celebration starts at the next opening.
    Datas().battleLvData->isCurCptFinished = false;
    // Blocks input only when the animation begins. Before that, the player may have to close a
    // story.
    block_ = InputUtils::Block();
    UIChapterItem* next = co_await FindItem(ChapterOf(Datas().battleLvData->BestLv()));
    next->SetState(ChapterItemState::Locked);
    // Selects the last level of the completed chapter, because the player may have played another
    // level in the meantime.
    Datas().battleLvData->curLvId = Datas().battleLvData->PreCurLv();
    // Depends on `curLvId`, which has just been set to the completed chapter's last level.
    UIChapterItem* finished = co_await FindItem(ChapterOf(Datas().battleLvData->curLvId));
    finished->SetState(ChapterItemState::Unlocked);
    finished->RefreshRewardItems(false);
    finished->HideCompleted();
    co_await engine::Delay(Pause, engine::TimeKind::Scaled, life);
    co_await finished->ShowUnLockAni(life);
    co_await engine::Delay(Pause, engine::TimeKind::Scaled, life);
    Datas().battleLvData->GetCptReward(
        [this, life, turn](const std::vector<BattleLvData::Item>& items) {
            // The answer can arrive after the panel has closed, and then nothing may be opened
            // from here.
            if (!life.Ended()) ShowReward(items);
        });
}

// Shows the reward, then unlocks the next chapter. `items` is empty if the server has refused the
// reward.
void UIChapterSelectionPanel::ShowReward(const std::vector<BattleLvData::Item>& items) {
    // Comes before everything else, because the player must be able to close the reward panels,
    // and input must also return after a refusal.
    block_.End();
    const auto rewards = ItemsData::ConvertToReawrd({items.begin(), items.end()});
    if (!rewards.empty()) UIRewardList::ShowPrizeList(rewards, "恭喜获得");
    // Stops at the first equipment fragment, so one reward introduces at most one piece of
    // equipment.
    const auto equip = std::ranges::find_if(items, [](const BattleLvData::Item& item) {
        const Configs::ItemConf* const row = ItemConfManager::Get(item.id());
        return row && row->ItemType == Configs::SysItemType::EquipFragment;
    });
    // Copies the number now, because `items` is only a reference and the function may run later.
    // The row can't be null here, as the search accepts only items that have one.
    if (equip != items.end())
        UIEquipObtain::Open(
            [id = ItemConfManager::Get(equip->id())->Value] { UIEquipObtain::ShowGetEquip(id); });
    PlayNewChapterLocked();
}

void UIChapterSelectionPanel::PlayNewChapterLocked() {
    if (IsNewChapterDue()) engine::Detach(UnlockNewChapter(), "a new chapter", WhileOpen());
}

engine::Task<> UIChapterSelectionPanel::UnlockNewChapter() {
    const engine::Life life = WhileOpen();
    // Read before the first wait. By the time the turn comes, the caller's AutomaticAction may be
    // gone, so the request below creates it again from this value.
    const bool isAutomatic = AutomaticAction::IsRunning();
    const Turns::Turn turn = co_await Turns::Take(Turns::NewChapter, life);
    block_ = InputUtils::Block();
    // The callback holds its own copy, so a late answer doesn't touch this coroutine after the
    // panel has closed.
    const engine::CompletionSource<bool> answered;
    {
        const AutomaticAction action(isAutomatic);
        Datas().battleLvData->UnlockNewChapter(
            Share::MAIN_LEVEL, [answered](bool isUnlocked) { answered.SetResult(isUnlocked); });
    }
    // After a refusal, the list stays open and usable. `block_` belongs to the panel and not to
    // this task, so it has to be ended by hand.
    if (!co_await answered.Wait(life)) {
        block_.End();
        co_return;
    }
    const int chapter = ChapterOf(Datas().battleLvData->BestLv());
    UIChapterItem* const item = co_await FindItem(chapter);
    co_await item->Unlock(life);
    // Allows input again. The introduction of the chapter may have to wait for another panel, which
    // the player must be able to close.
    block_.End();
    // Closes the list only when the introduction covers the screen. Otherwise the panels behind the
    // list would be visible for a moment.
    const auto showChapter = [chapter] {
        Datas().battleLvData->OnChapterSeen();
        UIChapterSelection::Close();
        UISelectLv::SetChapter(chapter);
    };
    // The function captures only the chapter's number and uses no member, so it doesn't depend on
    // this panel still being open.
    UIUnLockChapterShow::Open(showChapter, showChapter);
}

}  // namespace
