/*
 * Fills a cell with an item's icon, quality frame and count, and optionally makes it clickable.
 * The short Show() checks the item and passes it to the full one. Both Show() and
 * SetClickCallback() write `id`, so the later call decides whether it holds the item or the cell
 * number.
 */
#include "ui/widgets/ui_common_award_item.h"

#include "config/tables/item_conf.h"
#include "data/items_data.h"
#include "data/unit_helper.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/log.h"
#include "engine/ui/button.h"
#include "ui/framework/ui_mgr.h"

COMPONENT(UICommonAwardItem);

void UICommonAwardItem::Show(const CommonAwardItem& item, bool maskFlag) {
    id = item.id;
    // Qualities below 1 use the frame of quality 1.
    UIMgr::SetSprite(*rareBg, ItemsData::GetItemRareBgIcon(std::max(item.quality(), 1)));
    ItemsData::SetIconSprite(*icon, item.id, item.type());
    itemCount->text = UnitHelper::ShortCount(item.count);
    maskGO->SetActive(maskFlag);
}

void UICommonAwardItem::Show(int itemId, int itemNum) {
    // The cell keeps its previous content in this case.
    if (!ItemConfManager::Get(itemId))
        return engine::Log::Error("UI", "itemBean == null   itemId = {}", itemId);
    Show({itemId, itemNum}, false);
}

void UICommonAwardItem::SetCompleteState(bool completed) {
    completeImg->Object().SetActive(completed);
}

void UICommonAwardItem::SetClickCallback(int cellId, ClickCallback onClick) {
    id = cellId;
    auto& button = Object().GetOrAdd<engine::Button>();
    // Cells can be set up repeatedly. Without this, one tap would also call the earlier functions.
    // A null `onClick` just leaves the button without any.
    button.onClick.RemoveAll();
    if (onClick) button.onClick.Add(GetLife(), [this, onClick] { onClick(*this); });
}
