/*
 * Keeps a cleaned list of rewards and uses it for three things in turn. Show() stores the list and
 * lays out a cell for each reward, ShowEquip() looks in it for equipment to present, and
 * FlightToLobby() packs a copy for the time after the panel. Show() therefore has to come first,
 * as the other two only read what it has stored.
 */
#include "ui/match/results/result_rewards.h"

#include "config/tables/item_conf.h"
#include "core/app.h"
#include "engine/anim/tween_values.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/log.h"
#include "engine/ui/layout.h"
#include "ui/framework/ui_queue_module.h"
#include "ui/panels/growth.h"
#include "ui/panels/rewards.h"
#include "ui/widgets/award_cells.h"

COMPONENT(UIResultBoxItem);
COMPONENT(ResultRewards);

void UIResultBoxItem::Show(int boxID, int count) {
    const Configs::ItemConf* const item = ItemConfManager::Get(boxID);
    if (!item) return engine::Log::Error("Result", "ItemConf is null, rewardId = {}", boxID);
    ShowAward(*cell, {boxID, count});
    boxName->text = item->Name;
}

void ResultRewards::Show(const std::vector<RewardItem>& rewards) {
    rewards_ = rewards;
    // Has to happen before the cells are made, because each cell finds its reward by index. It
    // also lets ShowEquip() use the result of ItemConfManager::Get() without a check.
    std::erase_if(rewards_, [](const RewardItem& reward) {
        if (ItemConfManager::Get(reward.rewardId)) return false;
        engine::Log::Error("Result", "ItemConf is null, rewardId = {}", reward.rewardId);
        return true;
    });
    Object().SetActive(!rewards_.empty());
    cells_.Show(*rewardPrefab, *rewardParent, rewards_.size(),
                [this](UIResultBoxItem& cell, int i) {
                    // The cells land one after another: the third one (i = 2) starts after 0.8 + 2
                    // * 0.08 = 0.96 seconds and has landed at 1.26.
                    constexpr float First = 0.8f, Between = 0.08f, Landing = 0.3f;
                    RewardItem& reward = rewards_[static_cast<std::size_t>(i)];
                    // Stored in the list itself, so the copy that FlightToLobby() takes later also
                    // knows the cell.
                    reward.trans = &cell.Object();
                    cell.Show(reward.rewardId, static_cast<int>(reward.rewardCount));
                    // The tween starts late, so without this the cell would stand there in full
                    // size until then.
                    cell.Transform().SetLocalScale({0, 0, 1});
                    TweenScale(&cell, 1, Landing)
                        .Eased(engine::Ease::OutBack)
                        .Delayed(First + Between * static_cast<float>(i));
                });
    // Six or seven rewards are smaller and share a row, because a second row would hide the
    // character.
    constexpr float Width = 686, Largest = 112, NameHeight = 40;
    auto& grid = *rewardParent->Get<engine::GridLayout>();
    // At least 1, because an empty list would otherwise divide by zero below.
    const int inRow = std::clamp(cells_.Count(), 1, grid.columns);
    // There is one gap fewer than cells, hence the added spacing. With a spacing of 10, seven
    // cells get 696 / 7 - 10 = 89.4 each. Five would get 129.2 and are limited to 112.
    const float size =
        std::min((Width + grid.spacing.x) / static_cast<float>(inRow) - grid.spacing.x, Largest);
    grid.cellSize = {size, size + NameHeight};
}

void ResultRewards::ShowEquip(int ownerUid, const engine::Life& life,
                              std::function<void()> shown) const {
    // Finds the first piece of equipment only. Further ones are not presented.
    const auto equip = std::ranges::find_if(rewards_, [](const RewardItem& reward) {
        return ItemConfManager::Get(reward.rewardId)->ItemType ==
               Configs::SysItemType::EquipFragment;
    });
    if (equip == rewards_.end()) return shown();
    // Holds copies only, because it runs from the queue, long after this method has returned.
    const auto open = [id = ItemConfManager::Get(equip->rewardId)->Value, life, shown] {
        // If the owner has closed in the meantime, nothing opens and `shown` is not called.
        if (life.Ended()) return;
        const auto show = [id, shown] {
            UIEquipObtain::ShowGetEquip(id);
            shown();
        };
        UIEquipObtain::Open(show, shown);
    };
    engine::CallAfter(&Object(), 1, [open, ownerUid] {
        App::Instance->uiQueueModule->AddViewToQueue(UIEquipObtain::Uid, open, ownerUid);
    });
}

void FlyToLobby(const std::vector<RewardItem>& rewards) {
    if (!rewards.empty()) UIRewardAnimate::Open([rewards] { UIRewardAnimate::Fly(rewards); });
}

std::function<void()> ResultRewards::FlightToLobby() const {
    return [rewards = rewards_] { ::FlyToLobby(rewards); };
}
