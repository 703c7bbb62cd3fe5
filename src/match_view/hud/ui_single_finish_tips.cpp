#include "match_view/hud/ui_single_finish_tips.h"

#include "engine/scene/component_type.h"
#include "match/actors/actor.h"
#include "match/rally/game_logic.h"
#include "match_view/hud/hud_place.h"
#include "match_view/scene/rv_game_scene.h"
#include "match_view/views/rv_game_view.h"

COMPONENT(UISingleFinishTips);

void UISingleFinishTips::SingleFinishTips(EndReasonType type) {
    Show(type == EndReasonType::OutOfBounds,
         type == EndReasonType::SelfNet || type == EndReasonType::OpponentNet);
    if (Object().ActiveSelf()) RefreshPos(type == EndReasonType::OpponentNet);
}

void UISingleFinishTips::Ready() {
    Show(false, false);
}

void UISingleFinishTips::Show(bool isOut, bool isNet) {
    if (outTips) outTips->SetActive(isOut);
    if (inTips) inTips->SetActive(isNet);
    Object().SetActive(isOut || isNet);
}

void UISingleFinishTips::RefreshPos(bool isAboveOpponent) {
    const RVGameView* const view = RVGameScene::CurView();
    engine::Rectangle* const self = Object().Get<engine::Rectangle>();
    if (!view || !self) return;
    const Actor* const opponent = view->gameLogic.actorMgr.GetAwayFieldActor();
    PutOnHud(*self, engine::Vector3(isAboveOpponent && opponent
                                        ? opponent->props.position
                                        : view->gameLogic.badmintonLogic.GetNextDownPosition()));
    self->anchoredPosition.y += self->Height() / 2;
    constexpr float AboveNet = 200;
    if (inTips && inTips->ActiveSelf()) self->anchoredPosition.y += AboveNet;
    KeepOnHud(*self);
}
