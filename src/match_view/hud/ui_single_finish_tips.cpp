/*
 * Turns the reason for the end of a rally into one sign at most and places it once, because
 * nothing here moves it later. Show() also switches the component's own node, so a reason without
 * a sign leaves it inactive, and SingleFinishTips() stops before it looks for a position.
 */
#include "match_view/hud/ui_single_finish_tips.h"

#include "engine/scene/component_type.h"
#include "match/actors/actor.h"
#include "match/rally/game_logic.h"
#include "match_view/hud/hud_place.h"
#include "match_view/scene/rv_game_scene.h"
#include "match_view/views/rv_game_view.h"

COMPONENT(UISingleFinishTips);

void UISingleFinishTips::SingleFinishTips(EndReasonType type) {
    const bool isOwnNet = type == EndReasonType::SelfNet;
    const bool isNet = isOwnNet || type == EndReasonType::OpponentNet;
    Show(type == EndReasonType::OutOfBounds, isNet);
    const RVGameView* const view = RVGameScene::CurView();
    if (!view || !Object().ActiveSelf()) return;
    constexpr engine::Vector3 AboveHead{0, 2.3f, 0};
    const Actor* const hitter = isNet ? view->gameLogic.actorMgr.GetActor(isOwnNet) : nullptr;
    RefreshPos(hitter ? engine::Vector3(hitter->props.position) + AboveHead
                      : engine::Vector3(view->gameLogic.badmintonLogic.GetNextDownPosition()));
}

void UISingleFinishTips::Ready() {
    Show(false, false);
}

void UISingleFinishTips::Show(bool isOut, bool isNet) {
    if (outTips) outTips->SetActive(isOut);
    if (inTips) inTips->SetActive(isNet);
    Object().SetActive(isOut || isNet);
}

void UISingleFinishTips::RefreshPos(engine::Vector3 position) {
    engine::Rectangle* const self = Object().Get<engine::Rectangle>();
    if (!self) return;
    PutOnHud(*self, position);
    // Raises the node by half its height, so that it does not cover the point. KeepOnHud() has to
    // come last, because it must see the final position.
    self->anchoredPosition.y += self->Height() / 2;
    KeepOnHud(*self);
}
