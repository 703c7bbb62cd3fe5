/*
 * Sets up the court for a drill and keeps the hints in step with its rallies. OnEnterGame loads
 * the machine, and OnStartGame hides the opponent's body. Each rally then begins in OnReady, which
 * marks the target and shows the hints, and ends in OnSingleFinish, which removes the mark. The
 * hints can stay until the whole drill ends.
 */
#include "match_view/modes/specialized_training_view.h"

#include "config/tables/specialized_training_conf.h"
#include "core/events/match_events.h"
#include "core/texts/language_client_manager.h"
#include "engine/scene/template.h"
#include "match/modes/specialized_training_logic.h"
#include "match_view/load_asset.h"
#include "match_view/scene/rv_game_scene.h"
#include "match_view/views/actor_view.h"

namespace {

// Returns the hint that shows how to swipe so that a smash lands in this target area.
SlideType SwipeFor(RVSpecializedTrainingLogic::Cell target) {
    // The row z chooses between half and full smashes, the column x between right and left. Target
    // x 1, z 0 gives SmashHalfL, and x 0, z 1 gives SmashR.
    if (target.z == 0) return target.x == 0 ? SlideType::SmashHalfR : SlideType::SmashHalfL;
    return target.x == 0 ? SlideType::SmashR : SlideType::SmashL;
}

}  // namespace

RVSpecializedTrainingGameView::RVSpecializedTrainingGameView(RVSpecializedTrainingLogic& drill,
                                                             RVGameScene& scene)
    : RVGameView(drill, scene), drill_(drill) {}

RVSpecializedTrainingGameView::~RVSpecializedTrainingGameView() {
    // The machine hangs under the scene's root, so it does not disappear together with this view.
    if (launcherObj_) launcherObj_->Destroy();
}

void RVSpecializedTrainingGameView::OnEnterGame() {
    RVGameView::OnEnterGame();
    LoadAsset<engine::ViewTemplate>(
        this, "AssetRaw/Prop/Launcher/Skin/Launcher.prefab", [this](const auto& launcher) {
            // The asset may have failed to load, or the scene may be gone by now. The drill then
            // goes on without a visible machine.
            if (!launcher || !gameScene) return;
            launcherObj_ = &launcher->Instantiate(gameScene->extentRoot.Get());
            const ActorPositionInCourtData& positions = drill_.gameData.baseConfig.actorPosInCourt;
            launcherObj_->Transform().SetPosition(engine::Vector3(positions.awayCoachPos));
            // Half a turn about the vertical axis.
            launcherObj_->Transform().SetEuler({0, 180, 0});
        });
}

void RVSpecializedTrainingGameView::OnStartGame() {
    InitVirCam();
    MatchHud::Current().ShowAll();
    // The away actor still exists in the simulation; only its body is hidden, because the machine
    // stands in for it.
    if (const ActorView* launcher = actorViewMgr.GetAwayView()) launcher->Trans()->SetActive(false);
    gameLogic.Dispatcher().Register(EventsDef::ON_INGAME_TIPS_POPUP, this,
                                    &RVSpecializedTrainingGameView::OnIngameTipsPopup);
}

// Called when the banner at the start of the match has disappeared. The HUD then shows hints on how
// to serve. They are hidden at once, because a machine serves in a drill.
void RVSpecializedTrainingGameView::OnIngameTipsPopup() {
    MatchHud::Current().FadeOutServeTips(false);
}

void RVSpecializedTrainingGameView::OnReady() {
    // Asked anew before each rally, so the mark follows a target that has changed.
    const auto [size, position] = drill_.TargetArea();
    if (gameScene) gameScene->ShowServeAssist(size, position);
    MatchHud& hud = MatchHud::Current();
    // A swipe can be recommended only if the target is fixed. The text below is shown in either
    // case.
    if (drill_.HasFixedTargets()) {
        hud.ChangeSlideType(SwipeFor(drill_.target), true);
        hud.FadeInServeTips(true);
    }
    hud.ShowGuideTips(LanguageClientManager::GetInstance().GetText(drill_.conf.GuideText));
}

void RVSpecializedTrainingGameView::OnHitOpAdd(const HitOp& op) {
    RVGameView::OnHitOpAdd(op);
    // In a smash drill, the swipe hint goes as soon as the wanted shot is played, without waiting
    // for the shuttle to land.
    if (drill_.conf.TrainType == Configs::Train::SmashTrain && drill_.IsWanted(op.shotType))
        MatchHud::Current().FadeOutServeTips(true);
}

void RVSpecializedTrainingGameView::OnSingleFinish(const FinishState&) {
    if (gameScene) gameScene->HideServeAssist();
    // Between rallies the hints stay up; they are removed here only after the last one.
    if (gameLogic.curState != GameState::ALL_FINISH) return;
    MatchHud::Current().FadeOutServeTips(true);
    MatchHud::Current().CloseGuideTips();
}

void RVSpecializedTrainingGameView::OnAllFinish() {
    RVGameView::OnAllFinish();
    // Covers an end that comes outside a rally, when OnSingleFinish has not closed the text.
    MatchHud::Current().CloseGuideTips();
    gameLogic.Dispatcher().Unregister(EventsDef::ON_INGAME_TIPS_POPUP, this,
                                      &RVSpecializedTrainingGameView::OnIngameTipsPopup);
}
