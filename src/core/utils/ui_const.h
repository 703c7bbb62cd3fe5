// Paths and other constants that many panels use. Paths of folders have no slash at the end.
#pragma once

#include <string>

#include "engine/scene/math.h"

struct UIConst {
    static inline const std::string ASSET_ROOT = "AssetRaw";
    static inline const std::string DATA_TABLE_CONFIG_ROOT = ASSET_ROOT + "/DataTable";
    static inline const std::string CONFIG_ROOT = ASSET_ROOT + "/Config";
    static inline const std::string TEXTURE_ROOT = ASSET_ROOT + "/Texture";
    static inline const std::string UNLOCK_ICON = TEXTURE_ROOT + "/ui_textures/ui_Unlock";
    static inline const std::string PREFEB_ROOT = ASSET_ROOT + "/Prefabs";
    static inline const std::string COMMON_ITEAM = PREFEB_ROOT + "/ui/items/commonRward1.prefab";

    // What happens when the player unlocks a feature. FLY: its icon flies to the button that opens
    // the feature. DONT_SHOW: nothing is shown.
    static constexpr int FUNCTION_OPEN_FLY_VALUE = 2;
    static constexpr int FUNCTION_OPEN_DONT_SHOW_VALUE = 0;

    static constexpr engine::Vector2 targetSceen{750, 1334};  // the size of the UI canvas

    static inline const std::string UI_ANIMATION_ROOT = ASSET_ROOT + "/Art/Animation/UI";
    static inline const std::string ICON_ROOT = TEXTURE_ROOT + "/ui_textures/ui_common_tex";
    static inline const std::string GUIDE_COMPLETE_SCORE_ICON = ICON_ROOT + "/ui_Strike_02.png";
    static inline const std::string GUIDE_BASE_SCORE_ICON = ICON_ROOT + "/ui_Strike_01.png";
};
