// Opens up to ten chests at once. Shows the items one after another, introduces new equipment on a
// panel of its own, and finally lists the equipment that can be upgraded.
#include <set>

#include "core/events/dispatch.h"
#include "core/events/equip_events.h"
#include "core/events/reward_events.h"
#include "data/growth/equip_helper.h"
#include "data/growth/equips_data.h"
#include "data/player_datas.h"
#include "data/rewards/chest_data.h"
#include "engine/anim/animator.h"
#include "engine/anim/tween_values.h"
#include "engine/tasks/log.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"
#include "ui/framework/lists/copies.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/growth.h"
#include "ui/panels/lobby.h"
#include "ui/panels/rewards.h"
#include "ui/rewards/chests/chest_item.h"

namespace {

using Configs::EquipPart;
using Configs::SysItemType;

// Opens chests, reveals their items and leads the player on to upgrading equipment. After the
// opening animation OpenBox sends the request, but the items come through OnReward, which fills
// shownItems_ and adds fragments to allEquip_. getItemSeq_ then plays the reveal and pauses while
// the equipment in newEquips_ is introduced. At its end isShowItemsEnd_ allows the player to open
// more chests or to leave, and LeaveResults either lists what can be upgraded or returns to the
// chests. A fragment is linked to its equipment by the Value in its item row, which EquipOf reads,
// giving 0 for an unknown item.
int EquipOf(int fragmentId) {
    const Configs::ItemConf* const item = ItemConfManager::Get(fragmentId);
    return item ? item->Value : 0;
}

// Shows up to six items larger, three in a row.
void FitCells(engine::SceneObject& grid, std::size_t items) {
    constexpr std::size_t Few = 6;
    grid.Get<engine::GridLayout>()->cellSize =
        items > Few ? engine::Vector2(160, 206) : engine::Vector2(212, 258);
    // Applies the new cell size at once, since OnReward starts the scrolling animation right after
    // this.
    engine::RebuildLayout(*engine::Rectangle::Of(grid));
}

struct UnboxingRewardItem {
    int id = 0;
    std::int64_t count = 0;
    // These stay false for anything but equipment fragments.
    bool isNew = false, canLvUp = false, canStarUp = false;
};

class UIUnboxingItem : public engine::BoundComponent {
  public:
    void Init(const UnboxingRewardItem& entry) {
        ShowChestItem(*iconImg, *bgImg, entry.id);
        const Configs::ItemConf* const item = ItemConfManager::Get(entry.id);
        countText->text = fmt::format("x{}", entry.count);
        nameText->text = item ? item->Name : "";
        // At most one badge is visible: a possible star upgrade hides the level upgrade, and
        // either of them hides the mark for new equipment.
        canStarUpObj->SetActive(entry.canStarUp);
        canLvUpObj->SetActive(entry.canLvUp && !entry.canStarUp);
        newObj->SetActive(entry.isNew && !entry.canLvUp && !entry.canStarUp);
        // A reused cell may still be transparent from an earlier reveal. ShowItemsAnim hides the
        // cells again where they are to fade in.
        SetVisible(true);
    }
    // Changes the opacity rather than deactivating the cell, so that it keeps its place in the
    // grid while it is hidden.
    void SetVisible(bool visible) { group->alpha = visible ? 1 : 0; }
    engine::Tween FadeIn() { return TweenAlpha(group, 1, 0.2f); }
    // Starts at half size and, because of the easing, overshoots the full size slightly before
    // settling.
    engine::Tween Grow() {
        return TweenScale(group.Get(), 1, 0.2f).From({0.5f, 0.5f, 1}).Eased(engine::Ease::OutBack);
    }

  private:
    NODES(engine::Image, iconImg, bgImg);
    NODES(engine::Text, countText, nameText);
    NODES(engine::CanvasGroup, group);
    NODES(engine::SceneObject, canLvUpObj, canStarUpObj, newObj);
};
COMPONENT(UIUnboxingItem);

struct UIUnboxingProperties : UIViewProperties {
    NODES(engine::SceneObject, openPanel, getItemPanel, upgradePanel, newItemParent,
          upgradeItemParent, itemPrefab, getItemClickToCloseTextObj);
    NODES(engine::Image, chestIconImg);
    NODES(engine::Text, chestCountText, reopenText);
    NODES(engine::Animator, openBoxAnim);
    NODES(engine::Button, reopenBtn, getItemCloseBtn, getItemSkipBtn, gotoBtn, closeBtn);
    NODES(engine::ScrollView, getItemScroll);
};

class UIUnboxingPanel : public UIViewBehaviour<UIUnboxing, UIUnboxingProperties> {
  public:
    UIUnboxingPanel() {
        ListenAlways(EventsDef::ON_CLOSE_EQUIP_EVOLVE, &UIUnboxingPanel::OnCloseEquipEvolve);
    }
    void OnReward();

  private:
    void Bind() override;
    void Internal_Initialize() override;

    // Reads the current count each time, so 23 chests are opened as 10, 10 and 3. The chest page
    // has the same limit for its button text.
    static int GetToOpenNum() {
        return static_cast<int>(std::min<std::int64_t>(
            Datas().itemDatas->GetItemCount(Datas().chestData->toOpenId), 10));
    }
    // Takes the id of the fragment, as does CanEquipStarUp, and looks up the equipment itself.
    static bool CanEquipLvUp(int fragmentId) {
        return EquipHelper::CanUpgrade(EquipOf(fragmentId)).possible;
    }
    static bool CanEquipStarUp(int fragmentId) {
        return Datas().equipsData->canEquipEvolve(EquipOf(fragmentId));
    }

    void OpenBox(bool isFirst);
    void ShowItemsAnim();
    void OnShowItemsEnd();
    void OnShowNewEquip(int itemId);
    void IntroduceNewEquip();
    void OnCloseEquipEvolve();
    void LeaveResults();
    const Configs::Equip1* FindToUpgrade() const;
    void GoToEquipment();
    void CloseToChests() {
        Close();
        UIChest::TryLvUp();
    }

    std::vector<UnboxingRewardItem> shownItems_;
    Copies<UIUnboxingItem> itemList_, lvUpEquipList_;
    // Item ids and counts of the equipment fragments found since the panel opened, in the order in
    // which they were first found.
    std::vector<std::pair<int, std::int64_t>> allEquip_;
    // New equipment that still has to be introduced. The first item is being introduced now.
    std::vector<int> newEquips_;
    // Increases with each request and each result, so that timeouts of earlier requests are
    // ignored.
    int requestNumber_ = 0;
    // False from the start of a request until its items have been revealed. The buttons for
    // opening more and for leaving do nothing meanwhile.
    bool isShowItemsEnd_ = false;
    engine::Sequence getItemSeq_;
};
PANEL(UIUnboxingPanel, OnReward);

void UIUnboxingPanel::Bind() {
    BindingClick(Nodes().reopenBtn, [this] {
        if (isShowItemsEnd_) OpenBox(false);  // not while the server is still opening chests
    });
    BindingClick(Nodes().getItemCloseBtn, [this] {
        if (isShowItemsEnd_) LeaveResults();
    });
    // Completing the sequence still runs its calls, so new equipment further down the list is
    // introduced even if the player skips.
    BindingClick(Nodes().getItemSkipBtn, [this] { getItemSeq_.Complete(); });
    BindingClick(Nodes().gotoBtn, [this] { GoToEquipment(); });
    BindingClick(Nodes().closeBtn, [this] { CloseToChests(); });
}

void UIUnboxingPanel::Internal_Initialize() {
    // Kill rather than Complete, because the calls left over from an earlier visit must not run on
    // the new one.
    getItemSeq_.Kill();
    newEquips_.clear();
    // Cleared here and not in OnReward, because the upgrade list covers all chests opened during
    // one visit.
    allEquip_.clear();
    isShowItemsEnd_ = false;
    Nodes().openPanel->SetActive(true);
    Nodes().getItemPanel->SetActive(false);
    Nodes().upgradePanel->SetActive(false);
    Nodes().getItemSkipBtn->Object().SetActive(false);
    ItemsData::SetIconSprite(*Nodes().chestIconImg, Datas().chestData->toOpenId,
                             static_cast<int>(SysItemType::Box));
    Nodes().chestCountText->text = fmt::format("x{}", GetToOpenNum());
    Nodes().openBoxAnim->SetTrigger("Play");
    // Gives the animation one second before the request. If the panel is closed in that time, no
    // chests are opened.
    engine::Sequence(View()).Interval(1).Call([this, opening = WhileOpen()] {
        if (!opening.Ended()) OpenBox(true);
    });
}

// Requests the items of the chests. They arrive in a separate notification, which is lost if the
// connection breaks. If the server refuses the request or the items don't arrive in time, the panel
// closes. If it already shows the items of earlier chests, it stays open until the player closes
// it.
void UIUnboxingPanel::OpenBox(bool isFirst) {
    constexpr float MaxWait = 3;
    isShowItemsEnd_ = false;
    // Captures the number of this request. If it is 1, the arriving items raise requestNumber_ to
    // 2, and the timeout that still holds 1 does nothing when it fires.
    const auto goBack = [this, isFirst, number = ++requestNumber_, opening = WhileOpen()] {
        if (opening.Ended() || number != requestNumber_) return;
        // The first time there are no items to go back to, so the panel closes. Later the flag is
        // set instead, which makes the buttons usable again under the earlier results.
        isFirst ? Close() : void(isShowItemsEnd_ = true);
    };
    Datas().chestData->OpenBoxReq(Datas().chestData->toOpenId, GetToOpenNum(),
                                  [this, goBack, opening = WhileOpen()](bool isOpened) {
                                      if (opening.Ended()) return;
                                      if (!isOpened) return goBack();
                                      // Makes the chest page behind this panel refresh its points.
                                      Dispatch(EventsDef::ON_OPEN_CHEST_RSP);
                                      // The wait begins only when the server has accepted the
                                      // request, so a slow answer doesn't use up the time for the
                                      // items.
                                      engine::Sequence(View()).Interval(MaxWait).Call(goBack);
                                  });
}

void UIUnboxingPanel::OnReward() {
    if (State() != UIState::Open) return;
    // Makes the pending timeout outdated. Without this the panel would react to it as if the items
    // had been lost.
    ++requestNumber_;
    Nodes().openPanel->SetActive(false);
    Nodes().upgradePanel->SetActive(false);
    Nodes().getItemPanel->SetActive(true);
    Nodes().getItemSkipBtn->Object().SetActive(true);
    shownItems_.clear();
    // Reads the items from the shared chest data, so they have to be stored there before this is
    // called.
    for (const auto& reward : Datas().chestData->rewardItems) {
        UnboxingRewardItem entry{.id = reward.rewardId, .count = reward.rewardCount};
        const Configs::ItemConf* const item = ItemConfManager::Get(entry.id);
        // An unknown item is left out of the list, and the others are still shown.
        if (!item) {
            engine::Log::Error("Chest", "the server sent an unknown item: {}", entry.id);
            continue;
        }
        if (item->ItemType == SysItemType::EquipFragment) {
            entry.isNew = reward.isNew;
            entry.canLvUp = CanEquipLvUp(entry.id);
            entry.canStarUp = CanEquipStarUp(entry.id);
            // Adds up fragments over several openings: 3 from the first and 2 from the second make
            // one entry of 5. The list shown now keeps the separate entries.
            const auto known =
                std::find_if(allEquip_.begin(), allEquip_.end(),
                             [&](const auto& equip) { return equip.first == entry.id; });
            if (known == allEquip_.end())
                allEquip_.emplace_back(entry.id, entry.count);
            else
                known->second += entry.count;
        }
        shownItems_.push_back(entry);
    }
    // Creates the cells in the order of shownItems_. ShowItemsAnim uses the same index for both.
    itemList_.Show(*Nodes().itemPrefab, *Nodes().newItemParent, shownItems_.size(),
                   [this](UIUnboxingItem& cell, int i) {
                       cell.Init(shownItems_[static_cast<std::size_t>(i)]);
                   });
    FitCells(*Nodes().newItemParent, shownItems_.size());
    ShowItemsAnim();
}

void UIUnboxingPanel::ShowItemsAnim() {
    constexpr float Between = 0.1f, Fade = 0.2f, Rest = 0.3f;
    constexpr int OnScreen = 8;
    // 1 is the top of the list and 0 the bottom, to which the scrolling below runs.
    Nodes().getItemScroll->SetVerticalPosition(1);
    Nodes().reopenBtn->Object().SetActive(false);
    Nodes().getItemClickToCloseTextObj->SetActive(false);
    // Skips the calls of the previous reveal. Its OnShowItemsEnd would otherwise unlock the
    // buttons before the new items have been shown.
    getItemSeq_.Complete(engine::InnerCallbacks::Skipped);
    getItemSeq_ = engine::Sequence(View());
    // The same new equipment can occur in several entries, but is introduced only once.
    std::set<int> shown;
    for (int i = 0; i < itemList_.Count(); ++i) {
        const UnboxingRewardItem& entry = shownItems_[static_cast<std::size_t>(i)];
        const float start = Between * static_cast<float>(i);
        itemList_[i].SetVisible(false);
        getItemSeq_.Insert(start, itemList_[i].FadeIn());
        getItemSeq_.Insert(start, itemList_[i].Grow());
        if (entry.isNew && shown.insert(entry.id).second)
            getItemSeq_.Insert(start + Fade, [this, id = entry.id] { OnShowNewEquip(id); });
    }
    // Scrolls along with the reveal as soon as the visible cells are filled. With 12 items it
    // starts at 0.8 seconds and runs for 0.4, reaching the bottom at 1.2, shortly after the last
    // cell starts to appear at 1.1.
    if (const int count = itemList_.Count(); count > OnScreen) {
        const float start = Between * OnScreen;
        getItemSeq_.Insert(start, engine::TweenProperty<engine::ScrollView>(
                                      Nodes().getItemScroll, &engine::ScrollView::VerticalPosition,
                                      &engine::ScrollView::SetVerticalPosition, 0,
                                      Between * static_cast<float>(count) - start)
                                      .Eased(engine::Ease::Linear));
    }
    getItemSeq_.Interval(Rest).Call([this] { OnShowItemsEnd(); });
}

void UIUnboxingPanel::OnShowItemsEnd() {
    isShowItemsEnd_ = true;
    // The count is read after the opening, so this is the number for the next round. At zero the
    // button is hidden, and the player can only leave.
    const int next = GetToOpenNum();
    Nodes().getItemSkipBtn->Object().SetActive(false);
    Nodes().reopenText->text = fmt::format("再开{}个", next);
    Nodes().reopenBtn->Object().SetActive(next > 0);
    Nodes().getItemClickToCloseTextObj->SetActive(true);
}

// Interrupts the list of items until the new equipment has been introduced. If the player skips the
// list several times meanwhile, more new equipment waits.
void UIUnboxingPanel::OnShowNewEquip(int itemId) {
    getItemSeq_.Pause();
    newEquips_.push_back(itemId);
    // Only the first entry starts an introduction. The ones that join while it is shown are
    // reached through OnCloseEquipEvolve.
    if (newEquips_.size() == 1) IntroduceNewEquip();
}

void UIUnboxingPanel::IntroduceNewEquip() {
    // The id is copied into the callback because newEquips_ may have changed by the time it runs.
    // The second callback moves on to the next equipment, so that the paused list can't get stuck.
    UIEquipObtain::Open(
        [itemId = newEquips_.front()] { UIEquipObtain::ShowGetEquip(EquipOf(itemId)); },
        [this, open = WhileOpen()] {
            if (!open.Ended()) OnCloseEquipEvolve();
        });
}

void UIUnboxingPanel::OnCloseEquipEvolve() {
    // The event may also come when nothing is being introduced here, and there is no entry to
    // remove then.
    if (newEquips_.empty() || State() != UIState::Open) return;
    // Removes the entry that has just been introduced. With two waiting, the second follows, and
    // after that the list of items resumes.
    newEquips_.erase(newEquips_.begin());
    newEquips_.empty() ? getItemSeq_.Resume() : IntroduceNewEquip();
}

void UIUnboxingPanel::LeaveResults() {
    std::vector<UnboxingRewardItem> upgradable;
    // Checks again what can be upgraded rather than using the flags from the reveal, as the
    // player's fragments may have changed since then.
    for (const auto& [id, count] : allEquip_) {
        const UnboxingRewardItem entry{
            .id = id, .count = count, .canLvUp = CanEquipLvUp(id), .canStarUp = CanEquipStarUp(id)};
        if (entry.canLvUp || entry.canStarUp) upgradable.push_back(entry);
    }
    if (upgradable.empty()) return CloseToChests();
    Nodes().getItemPanel->SetActive(false);
    Nodes().upgradePanel->SetActive(true);
    lvUpEquipList_.Show(*Nodes().itemPrefab, *Nodes().upgradeItemParent, upgradable.size(),
                        [&](UIUnboxingItem& cell, int i) { cell.Init(upgradable[i]); });
    FitCells(*Nodes().upgradeItemParent, upgradable.size());
}

// Returns the listed equipment that the player most likely wants to upgrade: a racket rather than
// shoes, and the worn or a better one if there is any. Null if none can be upgraded any more.
const Configs::Equip1* UIUnboxingPanel::FindToUpgrade() const {
    // Pairs are compared by their first value and then by their second, so the part decides before
    // the comparison with the worn equipment. A racket weaker than the worn one still ranks above
    // the shoes being worn.
    const auto rank = [](const Configs::Equip1& equip) {
        return std::pair(
            equip.Part != EquipPart::Shoes,
            EquipHelper::IsCurWearEquip(equip.Id) || EquipHelper::IsBetterThanWorn(equip));
    };
    const Configs::Equip1* found = nullptr;
    for (const auto& [fragment, count] : allEquip_) {
        const Configs::Equip1* const equip = Equip1Manager::Get(EquipOf(fragment));
        // Equipment may have been upgraded in the meantime, so it is checked once more. Of two
        // with equal rank, the one found first is kept.
        if (equip && (CanEquipLvUp(fragment) || CanEquipStarUp(fragment)) &&
            (!found || rank(*equip) > rank(*found)))
            found = equip;
    }
    return found;
}

void UIUnboxingPanel::GoToEquipment() {
    const Configs::Equip1* const equip = FindToUpgrade();
    Close();
    // The chest page lies behind this panel and has to go as well before the menu switches to the
    // equipment.
    UIChest::Close();
    // If nothing can be upgraded any more, the racket tab opens with 0 in place of an equipment
    // id.
    UIBottomMenu::OnClickPrepareTab(equip ? equip->Part : EquipPart::Racket, equip ? equip->Id : 0);
}

}  // namespace
