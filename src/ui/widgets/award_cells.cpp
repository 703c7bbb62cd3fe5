/*
 * Pairs up two table columns and shows the result as cells: AwardCells::Show has Copies make one
 * cell for each item and ShowAward fill it.
 */
#include "ui/widgets/award_cells.h"

#include "ui/widgets/ui_item_popup_tool.h"

std::vector<CommonAwardItem> Awards(const std::vector<int>& ids, const std::vector<int>& counts) {
    std::vector<CommonAwardItem> items;
    for (std::size_t i = 0; i < std::min(ids.size(), counts.size()); ++i)
        items.push_back({ids[i], counts[i]});
    return items;
}

void ShowAward(UICommonAwardItem& cell, const CommonAwardItem& item, bool taken) {
    cell.Show(item, taken);
    // A cell that is filled again keeps its popup tool and button, and only the item id changes.
    auto& tips = cell.Object().GetOrAdd<UIItemPopupTool>();
    tips.ItemId = item.id;
    tips.SetItemPopupToolBtn(&cell.Object().GetOrAdd<engine::Button>());
}

void AwardCells::Show(engine::SceneObject& original, engine::SceneObject& parent,
                      const std::vector<CommonAwardItem>& items, bool taken) {
    Copies::Show(original, parent, items.size(),
                 [&](UICommonAwardItem& cell, int i) { ShowAward(cell, items[i], taken); });
}
