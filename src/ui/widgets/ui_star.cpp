/*
 * Spreads a number of stars over five images by giving each one a tier.
 */
#include "ui/widgets/ui_star.h"

#include "data/growth/equips_data.h"
#include "engine/scene/component_type.h"
#include "ui/framework/ui_mgr.h"

COMPONENT(UIStar);

void UIStar::Show(int starCount, bool alpha) {
    int i = 0;
    for (const auto* star : {&star0Img, &star1Img, &star2Img, &star3Img, &star4Img}) {
        // Each full five raises all images by one tier, and the remainder raises the first ones
        // once more. 12 stars give the tiers 3, 3, 2, 2, 2.
        const int tier = starCount / 5 + (starCount % 5 > i++ ? 1 : 0);
        engine::Image& image = **star;
        image.color.a = alpha && tier == 0 ? 0.0f : 1.0f;
        UIMgr::SetSprite(image, EquipsData::GetEquipStarPath(tier + 1));
    }
}
