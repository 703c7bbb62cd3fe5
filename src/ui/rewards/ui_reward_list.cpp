// Shows the rewards that the player has just received, or the card of a new title. When the list is
// closed, the rewards fly to their places.
#include "config/tables/item_conf.h"
#include "core/audio/audio_manager.h"
#include "core/events/dispatch.h"
#include "core/events/guide_events.h"
#include "core/events/reward_events.h"
#include "data/item_helper.h"
#include "data/items_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/anim/tween_values.h"
#include "engine/tasks/log.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/rewards.h"
#include "ui/widgets/award_cells.h"
#include "ui/widgets/title_card.h"

namespace {

using engine::Rectangle;
using Rewards = std::vector<RewardItem>;

// awardItem is the template of a cell, ScoreView the grid that holds the copies, and content the
// panel whose height FitCells sets.
struct UIRewardListProperties : UIViewProperties {
    NODES(engine::Button, CloseBtn);
    NODES(engine::SceneObject, ScoreView, awardItem);
    NODES(engine::Rectangle, content);
    NODES(engine::Text, titleText);
};

// Keeps the rewards from Show until the close button hands them to the animation, together with
// the cells from which they take off.
class UIRewardListPanel : public UIViewBehaviour<UIRewardList, UIRewardListProperties> {
  public:
    void ShowPrizeList(const Rewards& prizes, const std::string& caption) {
        Rewards rewards = prizes;
        std::erase_if(rewards, [](const RewardItem& reward) { return reward.rewardCount < 1; });
        // Nothing is left to show, so both events go out at once, in the same order as after a
        // normal close. Listeners that wait for them aren't left hanging.
        if (rewards.empty()) {
            Dispatch(EventsDef::ON_REWARD_LIST_CLOSE);
            return Dispatch(EventsDef::ON_REWARD_ANIMATION_CLOSE);
        }
        // Only a title that comes alone gets the card. A title together with coins, or an id
        // without a row, stays in the normal list.
        const Configs::ItemConf* const first = ItemConfManager::Get(rewards.front().rewardId);
        if (rewards.size() == 1 && first && first->ItemType == Configs::SysItemType::Title)
            return UIRewardTitleList::ShowPrizeList(rewards);
        Open([this, rewards, caption] { Show(rewards, caption); });
    }

  private:
    void Bind() override {
        BindingClick(Nodes().CloseBtn, Sfx::General, [this] { CloseAndFly(); });
    }

    void Show(const Rewards& rewards, const std::string& caption) {
        // A copy of its own, because the loop below writes the node of each cell into it.
        rewards_ = rewards;
        App::Instance->audioManager->PlaySfx("sfx_general_get");
        Nodes().titleText->text = caption;
        std::vector<CommonAwardItem> items;
        for (const RewardItem& reward : rewards_)
            items.push_back({reward.rewardId, static_cast<int>(reward.rewardCount)});
        cells_.Show(*Nodes().awardItem, *Nodes().ScoreView, items);
        // Needs the cells to exist already, because their number decides the layout.
        FitCells();
        constexpr float Between = 0.06f, Growing = 0.3f;
        // Cells and rewards have the same order, so one index serves both. The fifth cell starts
        // to grow after 0.24 s and is done after 0.54 s.
        for (int i = 0; i < cells_.Count(); ++i) {
            engine::SceneObject& cell = cells_[i].Object();
            RewardItem& reward = rewards_[static_cast<std::size_t>(i)];
            // The animation reads the start of the flight from this node.
            reward.trans = &cell;
            cell.Find("itemName")->Get<engine::Text>()->text =
                ItemHelper::GetItemName(reward.rewardId);
            cell.Transform().SetLocalScale({0, 0, 1});
            TweenScale(&cell, 1, Growing)
                .Eased(engine::Ease::OutBack)
                .Delayed(Between * static_cast<float>(i));
        }
    }

    // The panel has room for one row and grows with more. If it would be higher than the screen,
    // the cells are smaller. Very small cells have no room for names.
    void FitCells() {
        constexpr float MinHeight = 470, Frame = 252, Cell = 150, Gap = 18;
        constexpr float NameHeight = 38, SmallestNamedCell = 124;
        constexpr float Margin = 72;  // above the panel, for its headline, and below it
        const Rectangle& list = *Rectangle::Of(*Nodes().ScoreView);
        const float maxHeight =
            Rectangle::Of(*Nodes().content->Object().Parent())->Height() - 2 * Margin;
        // A row of n cells has n - 1 gaps. With one more gap in the width, each cell takes exactly
        // Cell + Gap: a list 822 wide gives 840 / 168 = 5 cells.
        const float width = list.Width() + Gap;
        const int count = cells_.Count();
        // The list must be at least one Cell wide, because inRow is a divisor below.
        int inRow = static_cast<int>(width / (Cell + Gap));
        float size = Cell, nameHeight = 0, height = 0;
        // Each further pass puts one more cell in a row and shrinks all cells to fit. In a width
        // of 840, six cells are 840 / 6 - 18 = 122 wide, which is too small for names.
        for (;; size = width / static_cast<float>(++inRow) - Gap) {
            nameHeight = size < SmallestNamedCell ? 0 : NameHeight;
            // Rounds the number of rows up. Twelve rewards, five in a row, need 3 rows and a
            // height of 252 + 206 * 3 = 870; six in a row need 2 rows and only 252 + 140 * 2 =
            // 532.
            height =
                Frame + (size + nameHeight + Gap) * static_cast<float>((count + inRow - 1) / inRow);
            // Stops at a single row at the latest, even if that is still too high, since more
            // columns couldn't save height.
            if (height <= maxHeight || inRow >= count) break;
        }
        auto& grid = *Nodes().ScoreView->Get<engine::GridLayout>();
        grid.cellSize = {size, size};
        // The name hangs below its cell, so the gap between rows makes room for it, and the
        // padding does so for the last row.
        grid.spacing = {Gap, Gap + nameHeight};
        grid.padding.bottom = nameHeight;
        for (int i = 0; i < count; ++i)
            cells_[i].Object().Find("itemName")->SetActive(nameHeight > 0);
        // One row of full cells needs only 252 + 206 = 458, so MinHeight applies.
        Nodes().content->SetHeight(std::max(MinHeight, height));
        // Enlarges one to three rewards, so that they fill the row.
        const float scale = count < 4 ? 1.3f : 1;
        Nodes().ScoreView->Transform().SetLocalScale({scale, scale, 1});
    }

    void CloseAndFly() {
        Dispatch(EventsDef::ON_REWARD_LIST_CLOSE);
        // Empties rewards_, so the same rewards can't fly twice.
        const Rewards rewards = std::exchange(rewards_, {});
        // The animation panel sends ON_REWARD_ANIMATION_CLOSE from its own Close. The second
        // callback sends it in its place.
        UIRewardAnimate::Open([rewards] { UIRewardAnimate::Fly(rewards); },
                              [] { Dispatch(EventsDef::ON_REWARD_ANIMATION_CLOSE); });
        Close();
        constexpr int OfTheFirstReward = 1005;
        const int guide = Datas().userData->curGuideId;
        engine::Log::Info("Reward", "引导值:{}", guide);
        // Other guide ids are only logged.
        if (guide == OfTheFirstReward) Dispatch(EventsDef::ON_GUIDE_TRIGGER_NEXT, guide);
    }

    // The nodes in `trans` belong to cells_ and are of use only while those cells exist.
    Rewards rewards_;
    AwardCells cells_;
};
PANEL(UIRewardListPanel, ShowPrizeList);

struct UIRewardTitleListProperties : UIViewProperties {
    NODES(engine::Button, CloseBtn);
    NODES(engine::SceneObject, ScoreView, titleSettingItem);
};

class UIRewardTitleListPanel
    : public UIViewBehaviour<UIRewardTitleList, UIRewardTitleListProperties> {
  public:
    void ShowPrizeList(const Rewards& prizes) {
        std::vector<int> titles;
        // The card needs the title's own id, which is in the item's Value. Prizes without a row
        // are left out.
        for (const RewardItem& prize : prizes)
            if (const Configs::ItemConf* item = ItemConfManager::Get(prize.rewardId))
                titles.push_back(item->Value);
        Open([this, titles] { Show(titles); });
    }

  private:
    void Bind() override {
        BindingClick(Nodes().CloseBtn, Sfx::General, [this] {
            Close();
            // Titles don't fly anywhere, so the end of the animation is reported right after the
            // end of the list.
            Dispatch(EventsDef::ON_REWARD_LIST_CLOSE);
            Dispatch(EventsDef::ON_REWARD_ANIMATION_CLOSE);
        });
    }
    void Show(const std::vector<int>& titles) {
        App::Instance->audioManager->PlaySfx("sfx_general_get");
        cards_.Show(
            *Nodes().titleSettingItem, *Nodes().ScoreView, titles.size(),
            [&](TitleCard& card, int i) { card.InitById(titles[static_cast<std::size_t>(i)]); });
    }

    Copies<TitleCard> cards_;
};
PANEL(UIRewardTitleListPanel, ShowPrizeList);

}  // namespace
