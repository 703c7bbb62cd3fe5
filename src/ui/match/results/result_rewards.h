// What a match brought, as cells that land one after the other below its result, and then fly home.
// The piece ResultSheet.
#pragma once

#include "data/rewards/reward_item.h"
#include "engine/scene/bound_nodes.h"
#include "engine/ui/text.h"
#include "ui/framework/lists/copies.h"
#include "ui/widgets/ui_common_award_item.h"

// A thing with its name. A tap explains it.
class UIResultBoxItem : public engine::BoundComponent {
  public:
    void Show(int boxID, int count);  // nothing changes for what no table knows

  private:
    NODES(UICommonAwardItem, cell);
    NODES(engine::Text, boxName);
};

// Each from its cell, or from the middle, to where it belongs in the lobby.
void FlyHome(const std::vector<RewardItem>& rewards);

class ResultRewards : public engine::BoundComponent {
  public:
    // Hides where there is nothing. Things that no table knows are left out and logged.
    void Show(const std::vector<RewardItem>& rewards);
    // A piece of equipment among them is shown by itself a moment later, once the owning panel is
    // on top. `shown` comes then, or at once when there is none.
    void ShowEquip(int ownerUid, const engine::Life& life, std::function<void()> shown) const;
    // Once the lobby is there: each from its cell to where it belongs.
    std::function<void()> FlyHome() const;

  private:
    NODES(engine::SceneObject, rewardPrefab, rewardParent);

    std::vector<RewardItem> rewards_;
    Copies<UIResultBoxItem> cells_;
};
