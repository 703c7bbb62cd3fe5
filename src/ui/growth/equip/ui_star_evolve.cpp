/*
 * Puts a new star on its place in the row, covers it with the evolve image and plays a
 * grow-and-settle animation with particles. ShowEvolve draws the row without the new star first,
 * then moves the two shared nodes onto that star. HideEvolve only switches those nodes off.
 */
#include "ui/growth/equip/ui_star_evolve.h"

#include "data/growth/equips_data.h"
#include "engine/anim/tween_values.h"
#include "engine/scene/component_type.h"
#include "ui/framework/ui_mgr.h"

COMPONENT(UIStarEvolve);

std::string UIStarEvolve::GetEvolveStarPath(int starCount) {
    // Five stars share one image: counts 0 to 4 give 2, and 5 to 9 give 3.
    return starCount < 0 ? "" : EquipsData::GetEquipStarPath(starCount / 5 + 2);
}

void UIStarEvolve::ShowEvolve(int newStarCount) {
    Show(newStarCount - 1);
    const engine::Node<engine::Image>* const stars[] = {&star0Img, &star1Img, &star2Img, &star3Img,
                                                        &star4Img};
    // For newStarCount 7 the row shows 6 stars, and the new one belongs to index 6 % 5 = 1.
    engine::Image& parent = **stars[std::max(newStarCount - 1, 0) % 5];
    const auto put = [&parent](engine::SceneObject& node) {
        node.SetActive(true);
        node.SetParent(&parent.Object());
        node.Transform().SetLocalPosition({});
        node.Transform().SetRotation({});
    };
    put(newStarEffectParent->Object());
    engine::Image& star = *evolveStarImg;
    put(star.Object());
    UIMgr::SetSprite(star, GetEvolveStarPath(newStarCount - 1));
    star.Transform().SetLocalScale({startScale, startScale, 1});
    star.color.a = 0;
    // An earlier run must stop first, or two sequences would change the same scale and alpha.
    sequence_.Kill();
    sequence_ = engine::Sequence(&star);
    sequence_.Append(TweenScale(&star, bigScale, toBigTime).Eased(engine::Ease::OutSine))
        .Join(TweenAlpha(&star, 1, toBigTime))
        .Append(TweenScale(&star, 1, toComTime).Eased(engine::Ease::OutBack, downPower));
    newStarEffectParent->Play();
}

void UIStarEvolve::HideEvolve() {
    newStarEffectParent->Object().SetActive(false);
    evolveStarImg->Object().SetActive(false);
}
