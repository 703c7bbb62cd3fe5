/*
 * Runs matches in which the end of a rally is passed to a task instead of being scored. The
 * training floor and the tutorial both call InitGuideGameParam() before RVGameLogic::StartGame(),
 * and NotifyTask() after each rally. The training floor owns its task, while the tutorial gets the
 * current one from the MatchGuide. The movement test shares only the preparation in EnterGame().
 */
#include "match/modes/lesson_logic.h"

#include "core/events/guide_events.h"
#include "match/ai/ai_states.h"
#include "match/match_guide.h"
#include "match/match_log.h"

// Doesn't call RVGameLogic::EnterGame(), so whatever a lesson needs from there must be repeated
// here.
void RVLessonLogic::EnterGame(const ActorInfo& home, const ActorInfo& away, int maxScore) {
    statisticsMgr.OnStartGame(maxScore);
    statisticsMgr.Reset();
    actorMgr.OnStartGame(home, away);
}

void RVLessonLogic::InitGuideGameParam(bool isHomeServe) {
    actorMgr.GetAwayFieldActor()->isCoach = true;
    actorMgr.GetHomeFieldActor()->DoFree(true);
    // Logs the lock as it was before this method sets it.
    RVGameLog::Log("[Guide] isServeLock: {}", gameData.isServeLock ? "True" : "False");
    gameData.SetServePlayer(isHomeServe, false);
    gameData.isServeLock = true;
    statisticsMgr.isForbidden = true;
}

void RVLessonLogic::NotifyTask(GuideBaseTask* task, bool isHomeFieldWin, const Fix64_3& downPos) {
    // A copy, so that the event below still describes this rally if the task changes lastHitInfo.
    // Without a task, a lost rally still sends the event.
    const HitInfo lastHit = badmintonLogic.lastHitInfo;
    statisticsMgr.playerCurHitCount = 0;
    if (task) task->OnBadmintonFall(lastHit, downPos);
    if (!isHomeFieldWin)
        Dispatcher().Dispatch(EventsDef::ON_GUIDE_FAIL_FALL, downPos,
                              actorMgr.IsHomeField(lastHit.hitActorID));
}

void RVTrainGameLogic::EnterGame(const ActorInfo& home, const ActorInfo& away, int maxScore) {
    RVLessonLogic::EnterGame(home, away, maxScore);
    guideTask.OnStart();
}

void RVTrainGameLogic::StartGame() {
    InitGuideGameParam(false);
    RVGameLogic::StartGame();
}

void RVTrainGameLogic::FinishSingle(bool isHomeFieldWin, const Fix64_3& downPos, int) {
    // Copied before NotifyTask(), because the task and the listeners run there, and
    // CheckProgress() must judge the hit that ended this rally. Only rallies that the player wins
    // can bring progress.
    const HitInfo lastHit = badmintonLogic.lastHitInfo;
    NotifyTask(&guideTask, isHomeFieldWin, downPos);
    if (isHomeFieldWin) guideTask.CheckProgress(lastHit);
}

void RVGuideGameLogic::EnterGame(const ActorInfo& home, const ActorInfo& away, int maxScore) {
    RVLessonLogic::EnterGame(home, away, maxScore);
    // Must be registered before LoadGuide(), which starts the first step. Otherwise the start of
    // that step could be missed.
    Dispatcher().Register(EventsDef::ON_GUIDE_STEP_START, this,
                          &RVGuideGameLogic::OnGuideStepUpdate);
    MatchGuide::Current().LoadGuide();
}

void RVGuideGameLogic::StartGame() {
    constexpr int ServeLesson = 1003;
    guideId = MatchGuide::Current().CurGuideId();
    // The player serves only in guide 1003. In all others the coach does.
    InitGuideGameParam(guideId == ServeLesson);
    Dispatcher().Dispatch(EventsDef::ON_GUIDE_GAME_START);
    // Read after the event, because steps that wait for ON_GUIDE_GAME_START can change the current
    // task.
    guideTask = MatchGuide::Current().CurGuideTask();
    RVGameLogic::StartGame();
}

void RVGuideGameLogic::OnGuideStepUpdate(int, int) {
    guideTask = MatchGuide::Current().CurGuideTask();
}

void RVGuideGameLogic::FinishSingle(bool isHomeFieldWin, const Fix64_3& downPos, int) {
    NotifyTask(guideTask.Get(), isHomeFieldWin, downPos);
}

void RVTestMoveGameLogic::EnterGame(const ActorInfo& home, const ActorInfo& away, int maxScore) {
    RVLessonLogic::EnterGame(home, away, maxScore);
    Actor& player = *actorMgr.GetHomeFieldActor();
    player.isFree = true;
    // Needs the actor that EnterGame() of the base class has just set up.
    player.actorAI.ForceChangeState(std::make_unique<AIFreeMove>(player, *this));
}

void RVTestMoveGameLogic::StartGame() {
    RVGameLogic::StartGame();
    // Sets the state directly, which is otherwise done at the end of the cut-scene that introduces
    // the opponent.
    SetState(GameState::READY);
}
