#include "ui/widgets/ui_common_award_item.h"

#include "config/tables/item_conf.h"
#include "core/utils/ui_const.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/log.h"
#include "engine/ui/button.h"
#include "ui/framework/ui_mgr.h"

COMPONENT(UICommonAwardItem);

void UICommonAwardItem::Show(int itemId, std::int64_t itemNum, bool isMasked) {
    const Configs::ItemConf* const item = ItemConfManager::Get(itemId);
    if (!item) return engine::Log::Error("UI", "itemBean == null   itemId = {}", itemId);
    id_ = itemId;
    UIMgr::SetSprite(*rareBg, fmt::format("{}/ui_textures/ui_common_tex/Comm_img_quality_{}.png",
                                          UIConst::TEXTURE_ROOT, std::clamp(item->Quality, 1, 6)));
    UIMgr::SetSprite(
        *icon, fmt::format("{}/ui_textures/item_tex/item{}.png", UIConst::TEXTURE_ROOT, itemId));
    itemCount->text = std::to_string(itemNum);
    countPlate->SetActive(itemNum > 0);
    maskGO->SetActive(isMasked);
}

void UICommonAwardItem::SetCompleteState(bool completed) {
    completeImg->Object().SetActive(completed);
}

void UICommonAwardItem::SetClickCallback(int id, ClickCallback onClick) {
    id_ = id;
    auto& button = Object().GetOrAdd<engine::Button>();
    button.onClick.RemoveAll();
    if (onClick) button.onClick.Add(GetLife(), [this, onClick] { onClick(*this); });
}
