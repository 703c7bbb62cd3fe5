/*
 * OnSwipe() and OnHit() find the view of an actor and pass it to Show(), which remembers it and
 * sets the bars at once. UpdateTime() then keeps the bars next to that actor until another call
 * replaces it, and does nothing while there is none.
 */
#include "match_view/hud/ui_hit_strength.h"

#include "engine/scene/component_type.h"
#include "match_view/hud/hud_place.h"
#include "match_view/scene/rv_game_scene.h"
#include "match_view/views/actor_view.h"
#include "match_view/views/rv_game_view.h"

COMPONENT(UIHitStrength);

void UIHitStrength::OnSwipe(bool isHome, float strengthRate) {
    const RVGameView* const view = RVGameScene::CurView();
    // The opponent of the other side is the side that swipes, hence the negation.
    Show(view ? view->actorViewMgr.GetOpponentView(!isHome) : nullptr, strengthRate);
}

void UIHitStrength::OnHit(const HitInfo& info) {
    const RVGameView* const view = RVGameScene::CurView();
    Show(view ? view->actorViewMgr.TryGetView(info.hitActorID) : nullptr,
         static_cast<float>(info.strengthRateShow));
}

void UIHitStrength::Show(ActorView* actor, float rate) {
    actor_ = actor;
    const float fill = engine::Clamp01(rate);
    if (progress1) progress1->fillAmount = fill;
    if (!progress2) return;
    progress2->fillAmount = fill;
    progress2->color = GetColor(fill);
}

engine::Color UIHitStrength::GetColor(float rate) const {
    // The highest limit has to be tested first. With the default limits, 0.6 fails 0.75 but
    // reaches 0.5, which gives orange.
    return rate >= redRate      ? redColor
           : rate >= orangeRate ? orangeColor
           : rate >= yellowRate ? yellowColor
                                : greenColor;
}

void UIHitStrength::UpdateTime() {
    if (actor_ && layer)
        PutOnHud(*layer, actor_->GetPosition() + (actor_->IsHomeCourt() ? homeOffset : awayOffset));
}
