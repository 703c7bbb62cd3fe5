/*
 * Shows the icon of a title and, if its table row names one, an effect that is loaded from a
 * prefab. InitById() hides the node for a title without a row or an icon, and InitSelf() does the
 * same for the player's own title. Both end up in ShowEffect(), which removes the previous effect
 * first.
 */
#include "ui/widgets/player_title_item.h"

#include "assets/assets_manager.h"
#include "config/tables/title_conf.h"
#include "core/utils/ui_const.h"
#include "data/items_data.h"
#include "data/player_helper.h"
#include "engine/scene/component_type.h"
#include "engine/scene/template.h"
#include "ui/framework/ui_mgr.h"

COMPONENT(PlayerTitleItem);

void PlayerTitleItem::InitById(int titleId) {
    const Configs::TitleConf* const row = TitleConfManager::Get(titleId);
    const bool isShown = row && !row->Icon.empty();
    Object().SetActive(isShown);
    ShowEffect(isShown ? row->SfxPath : "");
    if (isShown) UIMgr::SetSprite(*ImgHead, ItemsData::GetTitleIconPath(titleId));
}

void PlayerTitleItem::ShowEffect(const std::string& name) {
    if (m_EffObject) m_EffObject->Destroy();
    m_EffObject = {};
    // Counted even for an empty name, so that hiding the title also invalidates a load that is
    // still running. If effect 1 arrives when effects_ is already 2, it is dropped.
    const int number = ++effects_;
    if (name.empty()) return;
    AssetsManager::Load(
        this,
        fmt::format("{}/Art/Effects/FX_prefabs/FX_playerTitleItem_chenghao/{}.prefab",
                    UIConst::ASSET_ROOT, name),
        [this, number](const engine::AssetRef<engine::ViewTemplate>& effect) {
            if (effect && number == effects_) m_EffObject = &effect->Instantiate(&Object());
        });
}

bool PlayerTitleItem::InitSelf() {
    const int title = PlayerHelper::GetSelfTitleId();
    InitById(title);
    return title != 1;
}
