// The player's chests, their possible contents, and the points that earn another chest.
#include <boost/algorithm/string/replace.hpp>

#include "config/config_utils.h"
#include "config/tables/box.h"
#include "config/tables/box_lv.h"
#include "config/tables/box_points.h"
#include "core/audio/audio_manager.h"
#include "core/events/reward_events.h"
#include "data/player_datas.h"
#include "data/rewards/chest_data.h"
#include "data/rewards/chest_util.h"
#include "data/ui_utils.h"
#include "data/unit_helper.h"
#include "data/user_datas.h"
#include "engine/anim/tween_values.h"
#include "engine/scene/template.h"
#include "engine/tasks/log.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "gameserver/player.pb.h"
#include "ui/framework/lists/copies.h"
#include "ui/framework/lobby_page.h"
#include "ui/panels/messages.h"
#include "ui/panels/rewards.h"
#include "ui/rewards/chests/chest_item.h"
#include "ui/rewards/owned_item.h"
#include "ui/widgets/double_click_filter.h"
#include "ui/widgets/ui_player_top_info.h"

namespace {

using Configs::SysItemType;

// Lists the chests of the box table, shows details of the selected one, and tracks the points
// towards a further chest. SetChest stores the selection in curChest_ and refills the possible
// contents and the counts, while RefreshState deals with the points alone. Opening is handed to
// UIUnboxing through toOpenId in the shared chest data, and a chest for points is claimed through
// OpenPointsBox. The results of both arrive in OnReward, which updates the counts, moves the
// selection on if necessary and starts the flying icons. When the player comes back from unboxing,
// TryLvUp compares the level with the one before.
constexpr std::int64_t MaxAtOnce = 10;

void ShowChestIcon(engine::Image& image, int chestId) {
    ItemsData::SetIconSprite(image, chestId, static_cast<int>(SysItemType::Box));
}

class UIChestItem : public engine::BoundComponent {
  public:
    int id = 0;

    void Init(int chestId, std::function<void()> onClick) {
        id = chestId;
        ShowChestIcon(*iconImg, id);
        // A cell can be initialised again, and an old listener would otherwise still select its
        // former chest.
        btn->onClick.RemoveAll();
        btn->onClick.Add(GetLife(), std::move(onClick));
    }
    void Refresh() {
        const std::int64_t count = Datas().itemDatas->GetItemCount(id);
        countText->text = fmt::format("x{}", UnitHelper::ShortCount(count));
        chestRedPoint->Object().SetActive(count > 0);
        // Chests that the player doesn't have stay in the list, but faded to 45 percent opacity.
        iconImg->color.a = count > 0 ? 1 : 0.45f;
    }
    void Select(bool selected) { enabledObj->SetActive(selected); }
    // The position of the icon itself, used as the target of the flying icons.
    engine::Vector3 Place() const { return iconImg->Transform().Position(); }

  private:
    NODES(engine::Image, iconImg, chestRedPoint);
    NODES(engine::Text, countText);
    NODES(engine::Button, btn);
    NODES(engine::SceneObject, enabledObj);
};
COMPONENT(UIChestItem);

class UIChestPredictItem : public engine::BoundComponent {
  public:
    void Show(int itemId) { ShowChestItem(*iconImg, *bgImg, itemId); }

  private:
    NODES(engine::Image, iconImg, bgImg);
};
COMPONENT(UIChestPredictItem);

class UIChestFlyIconItem : public engine::BoundComponent {
  public:
    // Public because ScoreRewardFlyIcon sets the picture directly.
    NODES(engine::Image, icon);
};
COMPONENT(UIChestFlyIconItem);

// The drop rates of a chest at a certain level.
class UIChestLvInfoItem : public engine::BoundComponent {
  public:
    void Init(int chestId, int level) {
        const Configs::ItemConf* const item = ItemConfManager::Get(chestId);
        const Configs::BoxLv* const row = ConfigUtils::GetBoxLvConf(chestId, level);
        nameText->text = (item ? item->Name : "") + "掉落率:";
        // The table writes a line break as a backslash followed by the letter n, which is turned
        // into a real one here. The text is empty if the table has no row for this chest and
        // level.
        curText->text = row ? boost::replace_all_copy<std::string>(row->DropDesc, "\\n", "\n") : "";
    }

  private:
    NODES(engine::Text, nameText, curText);
};
COMPONENT(UIChestLvInfoItem);

struct UIChestProperties : UIViewProperties {
    NODES(engine::Button, closeBtn, receiveScoreRewardBtn, descBtn, openChestBtn, lvUpCloseBtn,
          chestLvCloseBtn);
    NODES(engine::Text, lackScoreText, scoreText, nameText, curChestCountText, openChestText,
          lvUpPrevText, lvUpCurText);
    NODES(engine::Image, scoreChestRedPoint, receiveScoreRewardIcon, curChestIconImg);
    NODES(engine::Rectangle, scoreTrans);
    NODES(engine::SceneObject, predictPrefab, predictParent, chestPrefab, chestParent, lvUpPanel,
          chestLvInfoPanel, flyIconPrefab, flyIconParent, nodeNoBox, readyText);
    NODE_LIST(UIChestLvInfoItem, chestLvs);
    NODES(UIPlayerTopInfo, topInfo);
};

class UIChestPanel : public LobbyWindow<UIChest, UIChestProperties> {
  public:
    // The event can arrive while there is no view, in which case RefreshState returns at once.
    UIChestPanel() { ListenAlways(EventsDef::ON_OPEN_CHEST_RSP, &UIChestPanel::RefreshState); }

    void OnReward(const Player::NotifyReward& push);
    void TryLvUp();

  private:
    // Empty while there is no chest data. The readers here then fall back to level 1 and a score
    // of 0.
    static const std::optional<PlayerBox>& Data() { return Datas().chestData->data; }
    // Returns the chest that the points will earn, or null if the table is missing.
    static const Configs::BoxPoints* NextBox() {
        return ChestUtil::NextBox(Data() ? Data()->score_box : 0);
    }
    static int Score() { return Data() ? Data()->score : 0; }

    void Bind() override;
    void Internal_Initialize() override;

    void SetChest(int index);
    void SelectOwnedChest();
    void ResetPredictList();
    void RefreshState();
    void RefreshChestCount();

    void OnRewardBtnClick();
    void OnOpenChestBtnClick();
    void ShowChestLvInfo();
    void ScoreRewardFlyIcon();

    std::vector<int> chests_;  // item ids, in the order of the table
    // Cell i belongs to chests_[i]. SetChest and the flying icons rely on this to get from an id
    // to its cell.
    Copies<UIChestItem> chestList_;
    Copies<UIChestPredictItem> predictList_;
    // An item id, not an index. It is 0 until SetChest has run with a non-empty table.
    int curChest_ = 0;
    // Icons that aren't in flight. One is taken out when it starts and comes back when it lands.
    std::vector<engine::Ref<UIChestFlyIconItem>> flyIconPool_;
    // Completed before it is replaced and before the page closes, so that the icons still in
    // flight return to the pool.
    engine::Sequence scoreRewardSeq_;
    DoubleClickFilter clicks_;
};
PANEL(UIChestPanel, OnReward, TryLvUp);

void UIChestPanel::Bind() {
    const auto bind = [this](const engine::Ref<engine::Button>& button,
                             void (UIChestPanel::*action)(), const char* sound) {
        BindingClick(button, sound, [this, action] { (this->*action)(); });
    };
    bind(Nodes().receiveScoreRewardBtn, &UIChestPanel::OnRewardBtnClick, Sfx::General);
    bind(Nodes().openChestBtn, &UIChestPanel::OnOpenChestBtnClick, Sfx::General);
    bind(Nodes().descBtn, &UIChestPanel::ShowChestLvInfo, Sfx::None);
    BindingClick(Nodes().closeBtn, Sfx::Back, [this] {
        // Finishes the flights, whose callbacks hide the icons. Otherwise some could still be
        // visible when the page is opened again.
        scoreRewardSeq_.Complete();
        Close();
    });
    BindingClick(Nodes().lvUpCloseBtn, Sfx::Back, [this] { Nodes().lvUpPanel->SetActive(false); });
    BindingClick(Nodes().chestLvCloseBtn, Sfx::Back,
                 [this] { Nodes().chestLvInfoPanel->SetActive(false); });

    // Starts from an empty list, since a second call would otherwise append every chest again.
    chests_.clear();
    BoxManager::ForEach([this](const Configs::Box* box) { chests_.push_back(box->Id); });
    chestList_.Show(*Nodes().chestPrefab, *Nodes().chestParent, chests_.size(),
                    [this](UIChestItem& chest, int i) {
                        chest.Init(chests_[static_cast<std::size_t>(i)], [this, i] {
                            App::Instance->audioManager->PlaySfx(Sfx::General);
                            SetChest(i);
                        });
                    });
    flyIconPool_.clear();
    Nodes().topInfo->Register();
    // The answer may come after the view is gone, so the life of topInfo is captured and checked
    // before the node is used.
    Datas().userData->GetUserInfo(
        [topInfo = Nodes().topInfo.Get()->GetLife(), this](const PlayerInfo& player) {
            if (!topInfo.Ended()) Nodes().topInfo->Refresh(player.nickName, player.avatarUrl);
        });
}

void UIChestPanel::Internal_Initialize() {
    UIUtils::ReportEnterEvent("9、礼盒");
    // The two panels may still be open from the last visit. The prefab is merely a template for
    // copies and must not be visible itself.
    for (const auto* node : {&Nodes().lvUpPanel, &Nodes().chestLvInfoPanel, &Nodes().flyIconPrefab})
        (*node)->SetActive(false);
    // Gives curChest_ a valid id first, which SelectOwnedChest then keeps if the player owns that
    // chest.
    SetChest(0);
    SelectOwnedChest();
    RefreshState();
}

// The index must be a valid position in chests_. An empty table leaves the page without a
// selection.
void UIChestPanel::SetChest(int index) {
    if (chests_.empty()) return;
    curChest_ = chests_[static_cast<std::size_t>(index)];
    for (int i = 0; i < chestList_.Count(); ++i) chestList_[i].Select(i == index);
    ShowChestIcon(*Nodes().curChestIconImg, curChest_);
    const Configs::Box* const box = BoxManager::Get(curChest_);
    Nodes().nameText->text = box ? box->Name : "";
    ResetPredictList();
    RefreshChestCount();
}

// Selects another kind of chest if the player has none of the selected kind.
void UIChestPanel::SelectOwnedChest() {
    const int owned = OwnedItem(chests_, curChest_);
    // A selection that is still owned is left alone, which saves rebuilding the list of contents.
    if (owned != curChest_)
        SetChest(static_cast<int>(std::ranges::find(chests_, owned) - chests_.begin()));
}

void UIChestPanel::ResetPredictList() {
    std::vector<int> items;
    // Without chest data, the contents for level 1 are shown.
    if (const Configs::BoxLv* row = ConfigUtils::GetBoxLvConf(curChest_, Data() ? Data()->lv : 1))
        items = {row->ItemId1, row->ItemId2, row->ItemId3, row->ItemId4, row->ItemId5};
    // An unused column of the table holds 0. A row with 5, 0, 7, 0, 0 gives two cells.
    std::erase(items, 0);
    predictList_.Show(*Nodes().predictPrefab, *Nodes().predictParent, items.size(),
                      [&](UIChestPredictItem& cell, int i) { cell.Show(items[i]); });
}

void UIChestPanel::RefreshState() {
    if (!View()) return;
    const Configs::BoxPoints* const next = NextBox();
    // Without a row in the points table there is no target to measure against, so the display
    // stays as it is.
    if (!next) return;
    const Configs::ItemConf* const reward = ItemConfManager::Get(next->BoxId);
    const int score = Score(), needed = next->PointsNum;
    const bool isFull = score >= needed;
    Nodes().scoreChestRedPoint->Object().SetActive(isFull);
    Nodes().readyText->SetActive(isFull);
    Nodes().lackScoreText->Object().SetActive(!isFull);
    // With 30 of 100 points the text says that 70 are missing. The lower limit keeps the number
    // from going negative once the score exceeds the target, although the text is hidden then.
    Nodes().lackScoreText->text =
        fmt::format("还差{}积分领取{}", std::max(needed - score, 0), reward ? reward->Name : "");
    Nodes().scoreText->text = fmt::format("积分值{}/{}", score, needed);
    // A target of 0 counts as reached, which avoids dividing by zero.
    const float part = needed > 0 ? static_cast<float>(score) / static_cast<float>(needed) : 1;
    // The right anchor is a fraction of the parent's width, so 30 of 100 points fill 0.3 of the
    // bar. A score of 120 is clamped to a full bar, while the text still reads 120/100.
    Nodes().scoreTrans->anchorMax.x = std::clamp(part, 0.0f, 1.0f);
    if (isFull)
        ShowChestIcon(*Nodes().receiveScoreRewardIcon, next->BoxId);
    else
        ChestData::SetChestDisabledIcon(*Nodes().receiveScoreRewardIcon, next->BoxId);
}

void UIChestPanel::RefreshChestCount() {
    for (int i = 0; i < chestList_.Count(); ++i) chestList_[i].Refresh();
    const std::int64_t count = Datas().itemDatas->GetItemCount(curChest_);
    Nodes().curChestCountText->text = fmt::format("x{}", UnitHelper::ShortCount(count));
    Nodes().nodeNoBox->SetActive(count < 1);
    Nodes().openChestBtn->Object().SetActive(count > 0);
    // With 23 chests the button offers 10. UIUnboxing works out the number it really opens with a
    // limit of its own, so the two limits have to be changed together.
    Nodes().openChestText->text = fmt::format("打开{}个礼盒", std::min(count, MaxAtOnce));
}

void UIChestPanel::OnRewardBtnClick() {
    // Accept is called before any return, so that the filter sees each click and can recognise the
    // second one of a pair.
    const bool isDoubleClick = !clicks_.Accept();
    const Configs::BoxPoints* const next = NextBox();
    if (!next || Score() < next->PointsNum) {
        // The first click may have used up the points.
        if (!isDoubleClick) UITips::Show("积分未满，不可领取！");
        return;
    }
    // The callback updates just the points. The chest itself arrives through OnReward.
    Datas().chestData->OpenPointsBox([this] { RefreshState(); });
}

void UIChestPanel::OnOpenChestBtnClick() {
    // The button is hidden at zero, but the count may have changed since the last refresh.
    if (Datas().itemDatas->GetItemCount(curChest_) == 0)
        return engine::Log::Info("Chest", "礼盒不足");
    // Must be set before the panel opens, because UIUnboxing reads the id while it initialises.
    Datas().chestData->toOpenId = curChest_;
    UIUnboxing::Open();
}

void UIChestPanel::ShowChestLvInfo() {
    // The cells show chests with consecutive ids from here on, so the third cell shows 60003.
    constexpr int First = 60001;
    Nodes().chestLvInfoPanel->SetActive(true);
    for (int i = 0; i < Nodes().chestLvs.Count(); ++i)
        Nodes().chestLvs[i].Init(First + i, Data() ? Data()->lv : 1);
}

void UIChestPanel::OnReward(const Player::NotifyReward& push) {
    const std::string& source = push.way();
    // Rewards from other sources are ignored, as are all rewards while the page isn't open.
    if (State() != UIState::Open || (source != "open_box" && source != "open_points_box")) return;
    RefreshState();
    RefreshChestCount();
    SelectOwnedChest();  // after the last chest of a kind, the player can go on with the others
    // Opening chests has its own screen for the results, so the icons fly only for a chest earned
    // with points.
    if (source == "open_points_box") ScoreRewardFlyIcon();
}

// Lets the chests that were earned with points fly to their place in the list.
void UIChestPanel::ScoreRewardFlyIcon() {
    // Lands the icons of an earlier reward at once, which puts them back into the pool before new
    // ones are taken.
    scoreRewardSeq_.Complete();
    scoreRewardSeq_ = engine::Sequence(View());
    constexpr float Between = 0.06f, Flight = 0.5f;
    constexpr std::int64_t MaxIcons = 20;  // maximum for each kind of chest
    // Runs on across all kinds of chests, so that the icons leave one by one. Two chests of one
    // kind and three of another start between 0.06 and 0.30 seconds, and the last one lands at
    // 0.80.
    float start = 0;
    for (const auto& reward : Datas().chestData->rewardItems) {
        const auto chest = std::find(chests_.begin(), chests_.end(), reward.rewardId);
        // Rewards that aren't in the list of chests have no place to fly to.
        if (chest == chests_.end()) continue;
        const engine::Vector3 place = chestList_[static_cast<int>(chest - chests_.begin())].Place();
        for (std::int64_t i = 0; i < std::min(reward.rewardCount, MaxIcons); ++i) {
            // The pool grows only when it runs out, so it never holds more icons than were in
            // flight at the same time.
            if (flyIconPool_.empty())
                flyIconPool_.push_back(engine::NodePart<UIChestFlyIconItem>(
                    engine::Instantiate(*Nodes().flyIconPrefab, Nodes().flyIconParent.Get())));
            UIChestFlyIconItem& icon = *flyIconPool_.back();
            flyIconPool_.pop_back();
            icon.Object().SetActive(true);
            icon.Object().SetAsFirstSibling();
            // A reused icon still lies where it last landed, so it has to be moved back to the
            // start.
            icon.Transform().SetPosition(Nodes().receiveScoreRewardIcon->Transform().Position());
            ShowChestIcon(*icon.icon, reward.rewardId);
            start += Between;
            scoreRewardSeq_.Insert(start,
                                   TweenPosition(&icon, place, Flight).OnComplete([this, &icon] {
                                       icon.Object().SetActive(false);
                                       flyIconPool_.push_back(&icon);
                                   }));
        }
    }
}

// Called when the player returns from opening chests. Shows whether this has raised the level.
void UIChestPanel::TryLvUp() {
    const auto& before = Datas().chestData->prevData;
    // Without data from before the opening there is nothing to compare, and an unchanged level
    // shows nothing.
    if (State() != UIState::Open || !Data() || !before || Data()->lv <= before->lv) return;
    Nodes().lvUpPanel->SetActive(true);
    Nodes().lvUpPrevText->text = fmt::format("等级 {}", before->lv);
    Nodes().lvUpCurText->text = fmt::format("等级 {}", Data()->lv);
}

}  // namespace
