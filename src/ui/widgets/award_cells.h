// A row of items with their counts: the rewards of a level, a task or a pack. Tapping an item shows
// its explanation.
//
//   AwardCells rewards_;
//   rewards_.Show(*Nodes().rewardPrefab, *Nodes().rewardParent, Awards(row.ItemId, row.ItemCount));
#pragma once

#include <vector>

#include "ui/framework/lists/copies.h"
#include "ui/widgets/ui_common_award_item.h"

// Tables store items in two columns: the ids, and how many of each. Returns them as one list. If
// one column is shorter, the rest of the other is ignored.
std::vector<CommonAwardItem> Awards(const std::vector<int>& ids, const std::vector<int>& counts);

// Fills one cell. `taken` marks a reward that was claimed already.
void ShowAward(UICommonAwardItem& cell, const CommonAwardItem& item, bool taken = false);

class AwardCells : public Copies<UICommonAwardItem> {
  public:
    void Show(engine::SceneObject& original, engine::SceneObject& parent,
              const std::vector<CommonAwardItem>& items, bool taken = false);
};
