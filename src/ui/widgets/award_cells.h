// Things and how many of them, side by side: what a level gives, a task, a pack. A tap on one
// explains it.
//
//   AwardCells rewards_;
//   rewards_.Show(*Nodes().rewardPrefab, *Nodes().rewardParent, Awards(row.ItemId, row.ItemCount));
#pragma once

#include <vector>

#include "ui/framework/lists/copies.h"
#include "ui/widgets/ui_common_award_item.h"

// Two columns of a table. One that is shorter ends the list.
std::vector<CommonAwardItem> Awards(const std::vector<int>& ids, const std::vector<int>& counts);

// One cell; what was taken already lies under a veil.
void ShowAward(UICommonAwardItem& cell, const CommonAwardItem& item, bool taken = false);

class AwardCells : public Copies<UICommonAwardItem> {
  public:
    void Show(engine::SceneObject& original, engine::SceneObject& parent,
              const std::vector<CommonAwardItem>& items, bool taken = false);
};
