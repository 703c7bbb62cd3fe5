/*
 * UpdateValue() turns a strength and a shot type into a colour, two fill amounts and one tip at
 * most. Show() applies them all together, so nothing remains of the shot before. UpdateTime()
 * leaves these values alone and only moves the gauge along with the home player.
 */
#include "match_view/hud/ui_strength.h"

#include "engine/scene/component_type.h"
#include "match_view/hud/hud_place.h"
#include "match_view/scene/rv_game_scene.h"
#include "match_view/views/actor_view.h"
#include "match_view/views/rv_game_view.h"

COMPONENT(UIStrength);

void UIStrength::UpdateValue(float rate, ShotType shotType) {
    const bool isFull = rate >= 1;
    const auto colorOf = [&](engine::Color color) {
        return isFull ? progressColorFullColor : color;
    };
    // A near drop uses the lower bar alone, and gets neither the full colour nor maxTip.
    if (shotType == ShotType::Drop_Near) return Show(progressNearDropColor, rate, 0, &*dropTip);
    // A far drop starts where the near drop ends: the lower bar is full, and the rate fills the
    // upper one.
    if (shotType == ShotType::Drop_Far)
        return Show(colorOf(progressFarDropColor), 1, rate, isFull ? &*maxTip : &*normalTip);
    const auto heightOf = [](const engine::Image& bar) {
        return engine::Rectangle::Of(bar.Object())->Size().y;
    };
    const float lower = heightOf(*progress1), upper = heightOf(*progress2);
    // Without both heights, the share would be 0 or 1 or undefined, and a division below would
    // fail.
    if (lower <= 0 || upper <= 0) return;
    // Other shots use both bars as one gauge. With heights of 30 and 70 the share is 0.3. A rate
    // of 0.65 then gives 2.17 for the lower bar, which Show() limits to 1, and 0.35 / 0.7 = 0.5
    // for the upper one.
    const float share = lower / (lower + upper);
    const engine::SceneObject* const tip = shotType == ShotType::Stand_Smash ? &*smashTip : nullptr;
    Show(colorOf(progressSmashColor), rate / share, (rate - share) / (1 - share),
         isFull ? &*maxTip : tip);
}

void UIStrength::Show(engine::Color color, float first, float second,
                      const engine::SceneObject* tip) {
    progress1->color = progress2->color = color;
    progress1->fillAmount = engine::Clamp01(first);
    progress2->fillAmount = engine::Clamp01(second);
    // The tips are compared by address, so null hides them all.
    for (engine::SceneObject* each : {&*maxTip, &*normalTip, &*dropTip, &*smashTip})
        each->SetActive(each == tip);
}

void UIStrength::UpdateTime() {
    const RVGameView* const view = RVGameScene::CurView();
    const ActorView* const player = view ? view->actorViewMgr.GetHomeView() : nullptr;
    if (!player) return;
    // Undo the offset of the last frame. PutOnHud() does not move the node while the player is
    // behind the camera, so the offset would be added again in each frame.
    layer->anchoredPosition = layer->anchoredPosition - offset;
    PutOnHud(*layer, player->GetPosition());
    layer->anchoredPosition = layer->anchoredPosition + offset;
    KeepOnHud(*layer);
}
