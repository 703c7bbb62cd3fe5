// The drills with the ball launcher: a card for each kind, with arrows to easier and harder ones.
#include "config/tables/item_conf.h"
#include "config/tables/specialized_training_conf.h"
#include "core/events/dispatch.h"
#include "core/events/match_events.h"
#include "core/events/player_events.h"
#include "core/events/reward_events.h"
#include "core/red_dots/red_point_module.h"
#include "core/texts/language_client_manager.h"
#include "data/items_data.h"
#include "data/jump_module.h"
#include "data/match/battle_lv_data.h"
#include "data/match/specialty_helper.h"
#include "data/player_datas.h"
#include "data/player_helper.h"
#include "data/user_datas.h"
#include "engine/text/text_pattern.h"
#include "engine/ui/slider.h"
#include "gameserver/guide.pb.h"
#include "ui/framework/lobby_page.h"
#include "ui/framework/ui_mgr.h"
#include "ui/match/hud/ui_game_specialty.h"
#include "ui/panels/match.h"
#include "ui/panels/messages.h"
#include "ui/widgets/award_cells.h"
#include "ui/widgets/button_look.h"
#include "ui/widgets/double_click_filter.h"

namespace {

using Configs::SpecializedTrainingConf;

// Builds the page on which the player picks a drill. The server data lists the kinds; each becomes
// a row that steps through its levels of difficulty and shows one of them on a card. The card
// reads locks, stars and free attempts from SpecialtyHelper, and hands back the chosen payment
// when a drill is started or completed at once. Changed item counts and a new day refresh the rows
// in place, which keeps the difficulty each row has selected. Opening and closing the page are
// both announced, so the two calls must stay paired.
SpecialtyHelper& Drills() {
    return SpecialtyHelper::Instance();
}

// A row on the card of a drill: the hits that a star requires, and the star's reward.
class UISpecialtyListItemProgressItem : public engine::BoundComponent {
  public:
    void Show(int hits, const CommonAwardItem& reward, bool isWon) {
        unFinishIcon->SetActive(!isWon);
        finishIcon->SetActive(isWon);
        conditionText->text = fmt::format("完成{}球", hits);
        // The last argument dims the cell, so rewards already won fade and those still to be won
        // stand out. The result panel of a drill dims the opposite ones.
        ShowAward(*rewardItem, reward, isWon);
    }

  private:
    NODES(engine::SceneObject, unFinishIcon, finishIcon);
    NODES(engine::Text, conditionText);
    NODES(UICommonAwardItem, rewardItem);
};
COMPONENT(UISpecialtyListItemProgressItem);

// The card of a drill. Once the player has all its stars, the drill can be completed several times
// at once without playing.
class UISpecialtyListItem : public engine::BoundComponent {
  public:
    void OnCreated() override;
    void RefreshItem(const SpecializedTrainingConf& level);

  private:
    using Start = std::function<void(Share::ConsumptionType)>;

    std::string HowToUnlock() const;
    bool LacksStars() const;  // in the previous drill
    void ShowStars();
    void RefreshCost();
    // Free attempts are counted for each kind of drill, so all difficulties of a kind draw on the
    // same number.
    int FreeAttempts() const { return Drills().GetFreeNum(static_cast<int>(level_->TrainType)); }
    void PayAndStart(const Start& start);
    void Sweep();
    void ChangeCount(int change);

    NODES(engine::SceneObject, lockObj, currencyNode, quickNode);
    NODES(engine::Image, functionImage, currencyImage);
    NODES(engine::Text, nameText, limitText, countsText, baseRewardText, numText, currencyNum,
          quickBtnText);
    NODES(engine::Slider, progressbar);
    NODE_LIST(UISpecialtyListItemProgressItem, progressItems);
    NODE_LIST(UICommonAwardItem, baseRewards);
    NODES(engine::Button, lockButton, challengeBtn, quickBtn, quickAddNumBtn, quickReduceNumBtn);
    NODES(RedPointShowItem, challengeRedPoint, quickRedPoint);

    // Points to the table row given to RefreshItem and isn't owned. The button handlers use it
    // without a check, so the card must be filled before it can be clicked; a row without levels
    // hides its card.
    const SpecializedTrainingConf* level_ = nullptr;
    // How many times the drill is completed at once. Starts at 1 whenever the card is filled, and
    // ChangeCount never takes it below 1.
    int quickNum_ = 1;
    // Shared by the challenge and the quick button, because both go through PayAndStart.
    DoubleClickFilter clicks_;
};
COMPONENT(UISpecialtyListItem);

// The handlers are added once and look at level_ when clicked, so filling the card with another
// difficulty needs no new handlers.
void UISpecialtyListItem::OnCreated() {
    lockButton->onClick.Add(GetLife(), [this] { UITips::Show(HowToUnlock()); });
    challengeBtn->onClick.Add(GetLife(), [this] {
        PayAndStart(
            [id = level_->Id](Share::ConsumptionType typ) { Drills().StarTutorLevel(id, typ); });
    });
    quickBtn->onClick.Add(GetLife(), [this] { Sweep(); });
    quickAddNumBtn->onClick.Add(GetLife(), [this] { ChangeCount(1); });
    quickReduceNumBtn->onClick.Add(GetLife(), [this] { ChangeCount(-1); });
}

void UISpecialtyListItem::RefreshItem(const SpecializedTrainingConf& level) {
    // Must come first: ShowStars and RefreshCost below read the drill from here rather than from
    // the argument.
    level_ = &level;
    quickNum_ = 1;
    UIMgr::SetSprite(*functionImage, level.ImageResources + ".png");
    nameText->text = engine::FillPattern(LanguageClientManager::GetInstance().GetText("train_name"),
                                         {level.LevelName, level.Difficulty});
    limitText->text = fmt::format("限时：{}秒", level.LimitedTime);
    countsText->text = UIGameSpecialty::WhatCounts(level);
    baseRewardText->text = fmt::format("击球{}次可获得", level.GuaranteeNumber);
    const std::vector<CommonAwardItem> base =
        Awards(level.BasicRewardId, level.BasicRewardQuantity);
    // The card has a fixed set of cells; those without a reward are hidden, since the card is
    // reused for drills with fewer rewards.
    for (int i = 0; i < baseRewards.Count(); ++i) {
        baseRewards[i].Object().SetActive(i < std::ssize(base));
        if (i < std::ssize(base)) ShowAward(baseRewards[i], base[static_cast<std::size_t>(i)]);
    }
    ShowStars();
    lockObj->SetActive(Drills().GetLevelIsLock(level.Id));
    RefreshCost();
}

// A drill requires three stars in the previous one, an account level, and a won level of the story.
// Names only what the player still lacks.
std::string UISpecialtyListItem::HowToUnlock() const {
    const bool lacksGrade = Datas().userData->accountLevel < level_->UnlockGrade;
    const bool lacksLevel = Datas().battleLvData->PreCurLv() < level_->UnlockLevels;
    // With account level and story level both reached, the stars of the previous drill are the one
    // condition left to name.
    if (!lacksGrade && !lacksLevel) return "三星通过上一难度后解锁";
    std::string rest;
    if (lacksGrade) rest = fmt::format("达到{}级", level_->UnlockGrade);
    if (lacksLevel)
        rest += fmt::format("{}通过第{}关", lacksGrade ? "并" : "",
                            PlayerHelper::GetLevelName(level_->UnlockLevels));
    if (!LacksStars()) return rest + "后解锁";
    // The wording depends on what follows. If only account level 10 and the stars are missing, the
    // text becomes "三星通过上一难度后，在达到10级后解锁"; if a story level is missing too, a plain comma joins the
    // parts.
    return (lacksLevel ? "三星通过上一难度，" : "三星通过上一难度后，在") + rest + "后解锁";
}

bool UISpecialtyListItem::LacksStars() const {
    return std::ranges::any_of(
        SpecialtyHelper::GetLevelConfigs(static_cast<int>(level_->TrainType)),
        [this](const SpecializedTrainingConf* other) {
            // Looks for the drill one step easier within the same kind and compares its stars with
            // its number of goals: 2 stars of 3 count as lacking. The easiest drill finds no
            // match, so it lacks nothing.
            return other->Difficulty == level_->Difficulty - 1 &&
                   Drills().GetLevelStar(other->Id) < static_cast<int>(other->StarCondition.size());
        });
}

void UISpecialtyListItem::ShowStars() {
    const int stars = Drills().GetLevelStar(level_->Id);
    const auto maxStars = static_cast<int>(level_->StarCondition.size());
    progressbar->value = Drills().GetFinishNumProgress(level_->Id);
    const std::vector<CommonAwardItem> rewards =
        Awards(level_->StarRewardId, level_->StarRewardQuantity);
    // Each row needs both a goal and a reward, so the shorter of the two lists decides how many
    // rows appear.
    const int count = std::min(maxStars, static_cast<int>(rewards.size()));
    for (int i = 0; i < progressItems.Count(); ++i) {
        progressItems[i].Object().SetActive(i < count);
        // Stars are won in order, so a count is enough to tell them apart: with 2 stars, rows 0
        // and 1 are won and row 2 is open.
        if (i < count) progressItems[i].Show(level_->StarCondition[i], rewards[i], i < stars);
    }
    // The two conditions exclude each other, so the card offers either the challenge or the quick
    // training. With 3 goals, 2 stars show the challenge and 3 stars the quick training.
    challengeBtn->Object().SetActive(stars < maxStars);
    quickNode->SetActive(stars >= maxStars);
}

void UISpecialtyListItem::RefreshCost() {
    const int freeAttempts = FreeAttempts();
    numText->Object().SetActive(freeAttempts > 0);
    numText->text = fmt::format("剩余次数:{}", freeAttempts);
    currencyNode->SetActive(freeAttempts == 0);
    UIMgr::SetSprite(*currencyImage, ItemsData::GetPropIconPath(ItemConfManager::trainingID));
    // Shows how many vouchers the player owns, not a price.
    currencyNum->text = std::to_string(SpecialtyHelper::TrainingVoucherNum());
    quickBtnText->text = fmt::format("快速训练x{}", quickNum_);
    // The red dot stands for an attempt that costs nothing and can be used now. Vouchers don't
    // raise it, and neither does a locked drill.
    const bool isFree = freeAttempts > 0 && !Drills().GetLevelIsLock(level_->Id);
    challengeRedPoint->Show(isFree);
    quickRedPoint->Show(isFree);
    // Styles both buttons although one of them is hidden, so the look is right whichever ShowStars
    // has chosen.
    for (engine::Button* button : {challengeBtn.Get(), quickBtn.Get()})
        SetButtonLook(*button, freeAttempts > 0 ? "leaf" : "gain");
}

// Pays with a free attempt, or with a voucher if none is left. Without vouchers, shows where to get
// them.
void UISpecialtyListItem::PayAndStart(const Start& start) {
    // Comes before everything else, so that a rejected click neither spends an attempt nor opens
    // the list of sources.
    if (!clicks_.Accept()) return;
    if (FreeAttempts() >= 1) return start(Share::CONSUMPTION_FREE);
    if (SpecialtyHelper::TrainingVoucherNum() >= 1) return start(Share::CONSUMPTION_PAY);
    JumpModule::ShowMore(ItemConfManager::trainingID);
}

void UISpecialtyListItem::Sweep() {
    PayAndStart([this](Share::ConsumptionType typ) {
        // The reply may come when the card is gone, so the callback holds a checked reference
        // instead of the bare pointer. Only the cost is drawn again; the chosen count stays.
        Drills().QuickBattle(level_->Id, typ, quickNum_, [card = engine::Ref(this)] {
            if (card) card->RefreshCost();
        });
    });
}

void UISpecialtyListItem::ChangeCount(int change) {
    // One batch is paid in one way, so free attempts and vouchers aren't added up: 3 free attempts
    // and 10 vouchers allow 3, and no free attempts and 10 vouchers allow 10. With neither, the
    // limit is 0 and the count can't rise above 1.
    const std::int64_t maxCount =
        FreeAttempts() >= 1 ? FreeAttempts() : SpecialtyHelper::TrainingVoucherNum();
    if (change > 0 && quickNum_ >= maxCount) return UITips::Show("已是最大训练次数");
    if (change < 0 && quickNum_ < 2) return UITips::Show("已是最小训练次数");
    quickNum_ += change;
    RefreshCost();
}

// A kind of drill. Shows one level of difficulty at a time.
class UISpecialtyLevelListItem : public engine::BoundComponent {
  public:
    void OnCreated() override {
        leftButton->onClick.Add(GetLife(), [this] { Step(-1); });
        rightButton->onClick.Add(GetLife(), [this] { Step(1); });
    }
    // Shows the level of difficulty that the player has reached.
    void RefreshItem(const Share::TutorialLevel& kind) {
        levels_ = SpecialtyHelper::GetLevelConfigs(kind.typ());
        const auto current = std::ranges::find(levels_, kind.curlv(), &SpecializedTrainingConf::Id);
        // If the server names a level that the table lacks, the row starts at its first one. With
        // the ids 101, 102 and 103 and a current level of 102, the index is 1.
        index_ = current == levels_.end() ? 0 : static_cast<int>(current - levels_.begin());
        Refresh();
    }
    void Refresh() {
        // index_ is 0 for an empty list too, so the card must not be filled in that case. Both
        // arrows then appear disabled.
        card->Object().SetActive(!levels_.empty());
        if (!levels_.empty()) card->RefreshItem(*levels_[static_cast<std::size_t>(index_)]);
        // Only the look of the arrows changes. They still take clicks, which Step answers with a
        // message at either end.
        SetButtonState(*leftButton, index_ > 0);
        SetButtonState(*rightButton, index_ + 1 < std::ssize(levels_));
    }

  private:
    // The button's first child shows that it is enabled, the second that it is disabled.
    static void SetButtonState(engine::Button& button, bool isOn) {
        button.Object().Children()[0]->SetActive(isOn);
        button.Object().Children()[1]->SetActive(!isOn);
    }
    void Step(int change) {
        // Both checks come before the change, so index_ stays within levels_, and Refresh can use
        // it unchecked.
        if (index_ + change < 0) return UITips::Show("已是最低难度");
        if (index_ + change >= std::ssize(levels_)) return UITips::Show("已是最高难度");
        index_ += change;
        Refresh();
    }

    NODES(UISpecialtyListItem, card);
    NODES(engine::Button, leftButton, rightButton);

    std::vector<const SpecializedTrainingConf*> levels_;
    int index_ = 0;
};
COMPONENT(UISpecialtyLevelListItem);

struct UISpecialtyProperties : UIViewProperties {
    NODES(engine::Button, closeBtn, shopBtn);
    NODES(engine::SceneObject, levelList, levelItem);
};

class UISpecialtyPanel : public LobbyPage<UISpecialty, UISpecialtyProperties> {
  public:
    void Close() override {
        LobbyPage::Close();
        // Sent after the base class has closed the page; the counterpart is sent at the end of
        // Internal_Initialize.
        DispatchState(false);
    }

  private:
    // Notifies the lobby's top bar, which shows the vouchers while this page is open.
    static void DispatchState(bool isOpen) {
        Dispatch(EventsDef::ON_UISPECIALTY_OPEN_STATE_CHANGE, isOpen);
    }
    void Bind() override {
        CloseOnClick(Nodes().closeBtn);
        BindingClick(Nodes().shopBtn, Sfx::General, [] { Drills().OpenShopView(); });
    }
    void Internal_Initialize() override {
        // Buying or spending vouchers changes what the cards show, so every row is drawn again.
        Listen(EventsDef::ON_SYNC_ITEM_COUNT, &UISpecialtyPanel::Refresh);
        Listen(EventsDef::ON_NEW_DAY, &UISpecialtyPanel::AskForDay);
        const auto& kinds = Drills().ServerData().levels();
        rows_.Show(*Nodes().levelItem, *Nodes().levelList, kinds.size(),
                   [&](UISpecialtyLevelListItem& row, int i) { row.RefreshItem(kinds[i]); });
        DispatchState(true);
    }
    void AskForDay() {
        Drills().RefreshForNewDay([this, life = GetLife()] {
            // The answer may arrive after the page has ended. The life is checked first, because
            // View() belongs to the page itself.
            if (!life.Ended() && View()) Refresh();
        });
    }
    void Refresh() {
        // Calls Refresh and not RefreshItem, which would throw the player back to the level
        // reported by the server.
        for (int i = 0; i < rows_.Count(); ++i) rows_[i].Refresh();
    }

    Copies<UISpecialtyLevelListItem> rows_;
};
PANEL(UISpecialtyPanel);

}  // namespace
