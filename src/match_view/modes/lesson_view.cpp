/*
 * Turns the events of a lesson's simulation into progress, marks and hints. The shared base view
 * listens for progress and for wrong landings, and asks its subclass through Task which task is
 * current. FindFault then chooses the mark and the text for a bad shot. The view of a tower lesson
 * adds a swipe hint that comes and goes with the hits, and the tutorial's view sets up the board
 * again at each step.
 */
#include "match_view/modes/lesson_view.h"

#include "config/tables/tutorial_level.h"
#include "core/events/guide_events.h"
#include "core/events/match_events.h"
#include "core/texts/language_client_manager.h"
#include "engine/tasks/log.h"
#include "match/match_guide.h"
#include "match/modes/lesson_logic.h"
#include "match_view/load_asset.h"
#include "match_view/modes/guide_assist.h"
#include "match_view/scene/rv_game_scene.h"

using engine::Log;

namespace {

// What a lesson shows after a wrong shot: a mark on the court, and a hint what to do better.
struct Fault {
    // A pointer to a member, so that a fault can be chosen before the marks are loaded.
    engine::Ref<engine::SceneObject> GuideAssist::*marker;
    const char* hint;
};

// The tests run in order and the first match wins, so length is judged before direction. If the
// court ends at z 7 and x 3, the player's shot to z 8, x 4 outside the zone gets the hint to swipe
// less, not the one about direction. A shot to z 5, x 1 outside the zone passes all tests and
// returns nothing.
std::optional<Fault> FindFault(const Fix64Bounds& zone, const Fix64Bounds& court,
                               const Fix64_3& landingPoint, bool isMyHit) {
    if (zone.Contains(landingPoint))
        return Fault{&GuideAssist::onServeFailField, "试着滑动偏左一些"};
    if (!isMyHit) return Fault{&GuideAssist::onMyFeatherGo, "需要滑动才能完成击球"};
    if (landingPoint.z < Fix64::Zero) return Fault{&GuideAssist::onMyFeatherGo, "请多划动一些"};
    if (landingPoint.z > court.Max().z)
        return Fault{&GuideAssist::overFeatherFieldGo, "请少滑动一些"};
    if (landingPoint.x < court.Min().x)
        return Fault{&GuideAssist::onFeatherFieldRightGo, "试着滑动偏右一些"};
    if (landingPoint.x > court.Max().x)
        return Fault{&GuideAssist::onFeatherFieldLeftGo, "试着滑动偏左一些"};
    return {};
}

// Returns the swipe hint for the shot that is taught.
SlideType SwipeFor(Configs::Teaching shot) {
    switch (shot) {
        case Configs::Teaching::DropBall:
            return SlideType::Drop;
        case Configs::Teaching::SmashBall:
        case Configs::Teaching::AerialSmashBall:
            return SlideType::Smash;
        // All other shots share the normal swipe.
        default:
            return SlideType::Normal;
    }
}

}  // namespace

RVLessonGameView::RVLessonGameView(RVGameLogic& lesson, RVGameScene& scene)
    : RVGameView(lesson, scene) {
    badmintonView.isShowScoreUpdate = false;
    EventDispatcher& events = lesson.Dispatcher();
    events.Register(EventsDef::ON_GUIDE_PROGRESS_UPDATE, this, &RVLessonGameView::OnProgressUpdate);
    events.Register(EventsDef::ON_GUIDE_FAIL_FALL, this, &RVLessonGameView::OnBadmintonFallTips);
    // The callback checks both the asset and the scene, as either can be missing when it runs.
    // guideAssist_ then stays empty, and wrong shots show only their text.
    LoadAsset<engine::ViewTemplate>(
        this, "AssetRaw/Prefabs/Map/guideAssist.prefab", [this](const auto& markers) {
            if (markers && gameScene)
                guideAssist_ =
                    markers->Instantiate(gameScene->extentRoot.Get()).template Get<GuideAssist>();
        });
}

// The marks hang under the scene's root, not under this view, so they would outlive it if they
// were not destroyed here.
RVLessonGameView::~RVLessonGameView() {
    if (guideAssist_) guideAssist_->Object().Destroy();
}

void RVLessonGameView::OnEnterGame() {
    Log::Info("Match", "[guide] enter game");
    actorViewMgr.UpdateTime(0);
    // The HUD may finish opening after this view has ended. The callback therefore holds the
    // view's life instead of the view, and checks it before it shows the guide.
    MatchHud::Current().Open([life = GetLife()] {
        if (!life.Ended()) MatchHud::Current().OnGuideShow();
    });
    InitVirCam();
}

void RVLessonGameView::OnReady() {
    PlayWait();
}

void RVLessonGameView::OnSingleFinish(const FinishState& finishState) {
    MatchHud::Current().OnSingleEnd(finishState);
}

void RVLessonGameView::OnAllFinish() {
    MatchHud::Current().OnGuideHide();
    LessonBoard::Current().EndLesson();
    RVGameView::OnAllFinish();
}

// Repeats the cleanup of OnAllFinish, since a match can be destroyed without having finished.
// After a normal end both run, so hiding the guide and ending the lesson must bear being called
// twice.
void RVLessonGameView::OnDestroy() {
    MatchHud::Current().OnGuideHide();
    LessonBoard::Current().EndLesson();
    RVGameView::OnDestroy();
}

void RVLessonGameView::OnProgressUpdate(int stepId) {
    const GuideBaseTask* const task = Task();
    // Ignores progress of a step that is not current: with task 12 active, an event for step 11
    // changes nothing.
    if (task && stepId == task->config.id)
        LessonBoard::Current().ShowProgress(task->GetCurProgress(), task->GetTitle());
}

void RVLessonGameView::OnBadmintonFallTips(Fix64_3 downPos, bool isMyHit) {
    // A sign has already told the player what went wrong, so a second explanation is left out.
    if (rallySigns.IsExplainedBySign(isMyHit)) return;
    const GuideBaseTask* const task = Task();
    // The task's intParam selects the zone. Without a task or a zone, the landing is not judged.
    const Fix64Bounds* const zone =
        task ? BadmintonViewConfig::GuideBadmintonFallPosition(task->config.intParam) : nullptr;
    if (!zone) return;
    const auto fault = FindFault(*zone, gameLogic.gameData.baseConfig.courtData.venueBounds,
                                 downPos.ProjectXZ(), isMyHit);
    if (!fault) return;
    Log::Info("Match", "[Guide] {}", fault->hint);
    // fault->marker is read first, because -> binds more tightly than ->*. It then selects the
    // mark inside guideAssist_.
    if (guideAssist_) guideAssist_->ShowGo(guideAssist_.Get()->*fault->marker);
    LessonBoard::Current().ShowHint(fault->hint);
}

RVTrainGameView::RVTrainGameView(RVTrainGameLogic& lesson, RVGameScene& scene)
    : RVLessonGameView(lesson, scene), lesson_(lesson) {
    EventDispatcher& events = lesson.Dispatcher();
    events.Register(EventsDef::ON_PLAYER_HIT, this, &RVTrainGameView::OnPlayerHit);
    // The first hint follows the banner with the goal, so that the player reads one after the
    // other.
    events.Register(EventsDef::ON_INGAME_TIPS_POPUP, this, &RVTrainGameView::ShowHint);
}

const GuideBaseTask* RVTrainGameView::Task() const {
    // Never null, unlike the tutorial's task, because it is a member of the simulation.
    return &lesson_.guideTask;
}

void RVTrainGameView::OnEnterGame() {
    RVLessonGameView::OnEnterGame();
    LessonBoard::Current().ShowLesson(lesson_.guideTask.GetMaxProgress(),
                                      lesson_.guideTask.GetTitle());
}

// The hint disappears once the player's side has hit, and returns with the opponent's hit, in time
// for the next reply.
void RVTrainGameView::OnPlayerHit(HitInfo hit) {
    lesson_.actorMgr.IsHomeField(hit.hitActorID) ? HideHint() : ShowHint();
}

void RVTrainGameView::OnSingleFinish(const FinishState& finishState) {
    RVLessonGameView::OnSingleFinish(finishState);
    MatchHud::Current().HideServeTips();
    HideHint();
    // Both flags must be set: a rally that the home side wins without isHomeFieldHit says nothing
    // about the player's swipe, so it gets no hint.
    const bool isWonByPlayer = finishState.isHomeFieldWin && finishState.isHomeFieldHit;
    if (!isWonByPlayer || rallySigns.IsExplainedBySign(true)) return;
    // Only a mix-up of the two drop shots is explained. If Drop_Near is wanted and the player wins
    // with Drop_Far, the text asks for a shorter swipe; the reverse case asks for a longer one.
    const ShotType shot = finishState.lastShotType;
    if (shot == ShotType::Drop_Far && lesson_.IsWanted(ShotType::Drop_Near))
        LessonBoard::Current().ShowHint("打成高远球了，请少滑动一些");
    if (shot == ShotType::Drop_Near && lesson_.IsWanted(ShotType::Drop_Far))
        LessonBoard::Current().ShowHint("打成吊球了，请多划动一些");
}

void RVTrainGameView::OnAllFinish() {
    RVLessonGameView::OnAllFinish();
    HideHint();
    // If the player leaves before the start banner has opened, the event arrives later.
    gameLogic.Dispatcher().Unregister(EventsDef::ON_INGAME_TIPS_POPUP, this,
                                      &RVTrainGameView::ShowHint);
}

// Runs after the start banner and after each hit of the opponent. The level's config supplies both
// the swipe and the text, so a level of type SmashBall shows the smash swipe.
void RVTrainGameView::ShowHint() {
    MatchHud& hud = MatchHud::Current();
    const Configs::TutorialLevel& level = lesson_.guideTask.levelConfig;
    hud.ChangeSlideType(SwipeFor(level.LevelTyp), true);
    hud.FadeInServeTips(true);
    hud.ShowGuideTips(LanguageClientManager::GetInstance().GetText(level.GuideText));
}

void RVTrainGameView::HideHint() {
    MatchHud::Current().FadeOutServeTips(true);
    MatchHud::Current().CloseGuideTips();
}

RVGuideGameView::RVGuideGameView(RVGuideGameLogic& lesson, RVGameScene& scene)
    : RVLessonGameView(lesson, scene) {
    lesson.Dispatcher().Register(EventsDef::ON_GUIDE_STEP_START, this,
                                 &RVGuideGameView::OnGuideStepUpdate);
}

const GuideBaseTask* RVGuideGameView::Task() const {
    // Can be null, which is why the callers check it.
    return MatchGuide::Current().CurGuideTask();
}

void RVGuideGameView::OnEnterGame() {
    RVLessonGameView::OnEnterGame();
    // Sets the board for the step that is current on entry. Later steps arrive through
    // ON_GUIDE_STEP_START.
    OnChangeGameParam();
}

void RVGuideGameView::OnGuideStepUpdate(int, int) {
    OnChangeGameParam();
}

void RVGuideGameView::OnChangeGameParam() {
    const GuideBaseTask* const task = Task();
    // Relies on the order of GuideStepType: types from Serve onwards show progress, with intParam2
    // as its maximum. Earlier types, or no task, clear the board. A new type must be placed on the
    // right side of Serve.
    if (task && task->config.stepType >= GuideStepType::Serve)
        LessonBoard::Current().ShowLesson(task->config.intParam2, task->GetTitle());
    else
        LessonBoard::Current().EndLesson();
}
