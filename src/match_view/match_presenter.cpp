/*
 * Owns the view of the running match and routes the simulation's calls to it. OnEnterGame makes or
 * reuses view_, OnDestroyGame gives it up, and in between calls about the shuttle go to the view's
 * shuttle parts, while calls about a player go through Find to one ActorView. Without a view these
 * calls have no visible effect. Timelines, plain sound effects and the serve tip do not need a
 * view.
 */
#include "match_view/match_presenter.h"

#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "engine/tasks/step.h"
#include "match/battle_manager.h"
#include "match/modes/lesson_logic.h"
#include "match/modes/specialized_training_logic.h"
#include "match_view/modes/lesson_view.h"
#include "match_view/modes/specialized_training_view.h"
#include "match_view/scene/rv_game_scene.h"
#include "match_view/timelines/timeline_tools.h"
#include "match_view/views/actor_view.h"

MatchPresenter::MatchPresenter() {
    // Releases first and registers second, so that calls made during the release do not reach this
    // new object.
    BattleManager::GetInstance().ReleaseMatches();
    MatchView::Use(this);
}

MatchPresenter::~MatchPresenter() {
    // While the matches are released, this object is still registered and its members are alive,
    // so OnDestroyGame can still put the view away. Swapping the two lines would lose those calls.
    BattleManager::GetInstance().ReleaseMatches();
    MatchView::Use(nullptr);
}

void MatchPresenter::OnEnterGame(RVGameLogic& logic) {
    RVGameScene* const scene = RVGameScene::GetInstance();
    // Without a scene there is nothing to draw in, so an old view is dropped as well. The other
    // methods then find view_ empty.
    if (!scene) return view_.reset();
    // An ordinary match reuses the simulation object of the previous one. In this case, it also
    // reuses the view.
    if (!view_ || &view_->gameLogic != &logic || view_->gameScene.Get() != scene)
        view_ = MakeView(logic, *scene);
    // Set on reuse too, and before the view's own OnEnterGame, so that code which looks the view
    // up through the scene finds it there. view_ remains the owner.
    scene->gameView = view_.get();
    view_->OnEnterGame();
}

// Picks the view by the dynamic type of the simulation. The first cast that succeeds wins, so a
// class derived from one of these types must be tested before its base.
std::unique_ptr<RVGameView> MatchPresenter::MakeView(RVGameLogic& logic, RVGameScene& scene) const {
    if (auto* const drill = dynamic_cast<RVSpecializedTrainingLogic*>(&logic))
        return std::make_unique<RVSpecializedTrainingGameView>(*drill, scene);
    if (auto* const lesson = dynamic_cast<RVTrainGameLogic*>(&logic))
        return std::make_unique<RVTrainGameView>(*lesson, scene);
    if (auto* const lesson = dynamic_cast<RVGuideGameLogic*>(&logic))
        return std::make_unique<RVGuideGameView>(*lesson, scene);
    if (dynamic_cast<RVTestMoveGameLogic*>(&logic))
        return std::make_unique<RVTestMoveGameView>(logic, scene);
    // Any other simulation gets the ordinary view. Only this branch adds a BattleViewLogic, which
    // is stored in the view before InitLogic runs.
    auto view = std::make_unique<RVGameView>(logic, scene);
    view->viewLogic = std::make_unique<BattleViewLogic>();
    view->viewLogic->InitLogic();
    return view;
}

// Returns null unless the view belongs to this very object. The id alone is not enough, since
// actors of two matches can share it: if an old match asks for its actor 1, the lookup finds the
// current actor 1, but the addresses differ and the call is dropped.
ActorView* MatchPresenter::Find(const Actor& actor) const {
    ActorView* const found = view_ ? view_->actorViewMgr.TryGetView(actor.id) : nullptr;
    return found && &found->ActorLogic() == &actor ? found : nullptr;
}

void MatchPresenter::OnStartGame() {
    if (view_) view_->OnStartGame();
}
void MatchPresenter::OnHitOpAdd(const HitOp& op) {
    if (view_) view_->OnHitOpAdd(op);
}
void MatchPresenter::UpdateTime(float delta) {
    if (view_) view_->UpdateTime(delta);
}
void MatchPresenter::OnAllFinish() {
    // Comes before the check for a view, so it happens even if the view is already gone.
    multyHitSfx_.OnFinishSingle();  // stops the sounds of a rally that was interrupted
    if (!view_) return;
    view_->OnAllFinish();
    // The long vibration needs both a home win and one of the two modes below. A lost Duel, or a
    // win in another mode, gives none.
    const MatchMode mode = BattleManager::GetInstance().Plan().mode;
    if (view_->gameLogic.statisticsMgr.isHomeWin &&
        (mode == MatchMode::Level || mode == MatchMode::Duel))
        MatchHud::Current().Vibrate(ShakeType::Long);
}
void MatchPresenter::OnLeaveCourt() {
    if (view_) view_->OnLeaveCourt();
}
void MatchPresenter::OnDestroyGame(const RVGameLogic& logic) {
    // A simulation that is not on display may be destroyed late. It must not take the view of the
    // current match with it.
    if (!view_ || &view_->gameLogic != &logic) return;
    view_->OnDestroy();
    // The exchange empties view_ at once, so later calls skip the view. The object itself is
    // handed to KeepForThisFrame instead of being destroyed in the middle of this call.
    engine::KeepForThisFrame(std::exchange(view_, nullptr));
}

void MatchPresenter::PreLoadTimeline(int timelineId, std::function<void()> done) {
    TimelineTools::Instance().PreLoadTimeline(timelineId, std::move(done));
}

void MatchPresenter::OnShuttleReady() {
    multyHitSfx_.Reset();
    if (view_) view_->badmintonView.OnReady();
}
void MatchPresenter::OnShuttleHit(const HitInfo& info) {
    // Returns early because the sound also needs the view: it takes the simulation from there.
    if (!view_) return;
    multyHitSfx_.HitOnce(view_->gameLogic, info);
    view_->badmintonView.OnHit(info);
}
void MatchPresenter::OnShuttleFallCalcEnd(const Fix64_3& fallPoint, const HitInfo& info) {
    if (view_) view_->badmintonView.OnBadmintonFallCalcEnd(fallPoint, info);
}
void MatchPresenter::OnShuttleNet() {
    if (view_) view_->auxiliaryShowMgr.OnBadmintonOverNet();
}
void MatchPresenter::OnShuttleFallNet() {
    if (view_) view_->badmintonView.FallNet();
}
void MatchPresenter::OnShuttleFinish(const FinishState& state) {
    // Ends the rally's sounds with or without a view, as in OnAllFinish.
    multyHitSfx_.OnFinishSingle();
    if (view_) view_->badmintonView.OnSingleFinish(state);
}
void MatchPresenter::ShowShuttle(bool show) {
    if (view_) view_->badmintonView.ShowBadminton(show);
}

void MatchPresenter::OnActorReady(const Actor& actor) {
    if (ActorView* view = Find(actor)) view->OnReady();
}
void MatchPresenter::PlayAnimation(const Actor& actor, std::string_view name, int blendTime) {
    if (ActorView* view = Find(actor)) view->PlayAnimation(name, blendTime);
}
void MatchPresenter::PlayMoveAnimation(const Actor& actor, std::string_view name, Fix64) {
    if (ActorView* view = Find(actor)) view->PlayAnimation(name, 0);
}
void MatchPresenter::SetAnimSpeed(const Actor& actor, float speed) {
    if (ActorView* view = Find(actor)) view->SetAnimSpeed(speed);
}
void MatchPresenter::OnPlanToServe(const Actor& actor, bool planned) {
    MatchHud::Current().ShowServeTip(actor, planned);
}
void MatchPresenter::ShowHeldShuttle(const Actor& actor, bool show) {
    if (ActorView* view = Find(actor)) view->ShowBadminton(show);
}

void MatchPresenter::PlaySfx(std::string_view key) {
    // The audio manager can be null, and then the sound is skipped.
    if (const auto& audio = App::Instance->audioManager) audio->PlaySfx(std::string(key));
}
