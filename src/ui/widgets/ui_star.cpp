#include "ui/widgets/ui_star.h"

#include "core/utils/ui_const.h"
#include "engine/scene/component_type.h"
#include "ui/framework/ui_mgr.h"

COMPONENT(UIStar);

void UIStar::Show(int starCount, bool alpha) {
    int i = 0;
    for (const auto* star : {&star0Img, &star1Img, &star2Img, &star3Img, &star4Img}) {
        const int tier = starCount / 5 + (starCount % 5 > i++ ? 1 : 0);
        engine::Image& image = **star;
        image.color.a = alpha && tier == 0 ? 0.0f : 1.0f;
        UIMgr::SetSprite(image, fmt::format("{}/ui_textures/uiequip_tex/uiequip/icon_start_0{}.png",
                                            UIConst::TEXTURE_ROOT, tier + 1));
    }
}
