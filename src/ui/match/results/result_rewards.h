// Shows the rewards of a match, one after another. In the lobby, they then fly to their counters
// and tabs. Its template is pieces/ResultSheet.prefab.
#pragma once

#include "data/rewards/reward_item.h"
#include "engine/scene/bound_nodes.h"
#include "engine/ui/text.h"
#include "ui/framework/lists/copies.h"
#include "ui/widgets/ui_common_award_item.h"

// An item with its name. A tap describes it.
class UIResultBoxItem : public engine::BoundComponent {
  public:
    void Show(int boxID, int count);  // does nothing for unknown items

  private:
    NODES(UICommonAwardItem, cell);
    NODES(engine::Text, boxName);
};

// Starts an animation in which the rewards fly to the lobby's counters and tabs, from their cells
// or from the middle of the screen.
void FlyToLobby(const std::vector<RewardItem>& rewards);

class ResultRewards : public engine::BoundComponent {
  public:
    // Hides this node if there are no rewards. Unknown items are left out and logged.
    void Show(const std::vector<RewardItem>& rewards);
    // If the rewards contain equipment, waits one second, and until the panel `ownerUid` is on top.
    // Then opens a panel that shows the equipment, and calls `shown`. Without equipment, calls
    // `shown` at once.
    void ShowEquip(int ownerUid, const engine::Life& life, std::function<void()> shown) const;
    // Returns a function that calls FlyToLobby() with these rewards. Call it when the lobby is
    // open.
    std::function<void()> FlightToLobby() const;

  private:
    NODES(engine::SceneObject, rewardPrefab, rewardParent);

    std::vector<RewardItem> rewards_;
    Copies<UIResultBoxItem> cells_;
};
