/*
 * Owns up to two matches and carries each one from its settings to its report. A level, duel or
 * challenge lives in curGameLogic_, any other match in otherGameLogic_, and gameType decides which
 * of them Logic() returns to the other methods. PreloadGame() creates or reuses the object,
 * StartGame() resets the counters, and OnPhysicsStep() then turns physics time into logic frames.
 * When a match is decided, StoreResult() passes on its result, OnFinish() reports it, and
 * OnGameFinish() ends it, while LeaveCourt() later clears the view.
 */
#include "match/battle_manager.h"

#include "config/config_mgr.h"
#include "config/tables/robot_numeric_conf.h"
#include "core/app.h"
#include "core/events/match_events.h"
#include "core/utils/pause_utils.h"
#include "engine/engine.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"
#include "match/match_guide.h"
#include "match/match_log.h"
#include "match/match_runner.h"
#include "match/match_view.h"
#include "match/modes/lesson_logic.h"
#include "match/modes/specialized_training_logic.h"
#include "match/player_facts.h"

BattleManager& BattleManager::GetInstance() {
    return engine::Engine::Part<BattleManager>();
}

BattleManager::BattleManager() {
    ConfigMgr& config = ConfigMgr::GetInstance();
    config.onInit.Add(GetLife(), [this] { LoadTuning(); });
    config.onUpdate.Add(GetLife(), [&config] {
        // An update can arrive before LoadTuning() has set gameBaseConfig.
        if (config.gameBaseConfig) config.gameBaseConfig->heightSpeedTableManager.Update();
    });
}

BattleManager::~BattleManager() = default;

void BattleManager::LoadTuning() {
    // Loads the settings into a new object, because a running match still uses the old one.
    auto loading = std::make_shared<MatchTuning>();
    // Published before the documents are read, so it can be incomplete for a while. MakeLogic()
    // runs Check() on it before it creates a match.
    tuning = loading;
    ConfigMgr& config = ConfigMgr::GetInstance();
    // Shares ownership of the whole MatchTuning but points to its baseConfig, so a holder of this
    // pointer keeps all the settings alive.
    config.gameBaseConfig = {loading, &loading->baseConfig};
    // The callbacks keep a reference to their document, so the elements of Documents() must
    // outlive the loading.
    for (const MatchTuning::Document& document : MatchTuning::Documents())
        config.loadText(
            std::string(document.path),
            [loading, &document](const std::string& text) {
                // Read() returns an empty string on success. An error is only logged, and the
                // other documents are still read.
                if (const std::string error = document.Read(*loading, text); !error.empty())
                    engine::Log::Error("Match", "{}", error);
                // Runs after each document, so the value is right once the document with
                // swipConfig has been read, in whatever order they arrive.
                ConfigMgr::GetInstance().defaultSwipSensitivity = loading->swipConfig.k;
            },
            [&document](const std::string& error) {
                engine::Log::Error("Match", "{}: {}", document.path, error);
            });
}

void BattleManager::ReleaseMatches() {
    // Drops otherGameLogic_ only if a finished match is still visible. The explicit Drop() below
    // covers the other cases and does nothing for null.
    LeaveCourt();
    Drop(curGameLogic_);
    Drop(otherGameLogic_);
}

RVGameLogic* BattleManager::Logic() const {
    return gameType == GameType::Normal ? curGameLogic_.get() : otherGameLogic_.get();
}

void BattleManager::Drop(std::shared_ptr<RVGameLogic>& logic) {
    if (!logic) return;
    // The match is still owned here, so it and the view can finish their work before the pointer
    // becomes null.
    logic->OnDestroy();
    MatchView::Current().OnDestroyGame(*logic);
    engine::KeepForThisFrame(std::exchange(logic, nullptr));
}

std::shared_ptr<RVGameLogic> BattleManager::MakeLogic(const MatchPlan& plan) {
    const std::vector<std::string> errors =
        tuning ? tuning->Check() : std::vector<std::string>{"the match settings are not loaded"};
    if (!errors.empty()) {
        engine::Log::Error("Match",
                           "no match can start because of invalid settings: {} ({} errors)",
                           errors.front(), errors.size());
        return nullptr;
    }

    // The type_identity argument only carries the class to create. The pack holds the lesson or
    // the training and is empty for the other modes.
    const auto make = [this]<class Logic>(std::type_identity<Logic>, const auto&... lesson) {
        return std::make_shared<Logic>(
            lesson..., App::Instance->globalDispatcher, [this] { OnFinish(); }, tuning);
    };
    std::shared_ptr<RVGameLogic> logic;
    // The order matters if a plan has several of these: a lesson comes before a training, and both
    // before the mode.
    if (plan.lesson)
        logic = make(std::type_identity<RVTrainGameLogic>(), *plan.lesson);
    else if (plan.training)
        logic = make(std::type_identity<RVSpecializedTrainingLogic>(), *plan.training);
    else if (plan.mode == MatchMode::Tutorial)
        logic = make(std::type_identity<RVGuideGameLogic>());
    else
        logic = make(std::type_identity<RVGameLogic>());
    logic->gameType = plan.Type();
    // Reads gameStartShowData when the match calls it, not when the match is created, so a reused
    // object shows the current opponent. The result tells the match whether a cut-scene has been
    // started.
    logic->startIntroduction = [this] {
        if (gameStartShowData) MatchView::Current().EnterStarShow(*gameStartShowData);
        return gameStartShowData.has_value();
    };
    return logic;
}

const ActorInfo& BattleManager::GenMyInfo() {
    return myInfo = PlayerFacts::Current().GenActorInfo();
}

bool BattleManager::PreloadGame(const MatchPlan& plan) {
    // Must come first, because it may drop otherGameLogic_, which is looked at below.
    LeaveCourt();
    const bool isNormal = plan.Type() == GameType::Normal;
    std::shared_ptr<RVGameLogic>& logic = isNormal ? curGameLogic_ : otherGameLogic_;
    // Two ordinary matches in a row, such as two levels, share one object. A challenge gets a new
    // one, and so does the match after it. Lessons, drills and the tutorial never reuse theirs.
    if (!isNormal || plan.isChallenge || isLogicOfChallenge_) Drop(logic);
    if (!logic) logic = MakeLogic(plan);
    // On failure, plan_ and gameType keep their old values, but the previous match in this slot
    // may already be gone.
    if (!logic) return false;
    if (isNormal) isLogicOfChallenge_ = plan.isChallenge;
    plan_ = plan;
    // Must be set before the calls of Logic() below, which would otherwise pick the wrong slot.
    gameType = plan.Type();
    // A previous match may have been prepared but never started. Its guide, which shows tips to the
    // player, must end before the next match.
    MatchGuide::Current().BattleEnd();
    Logic()->areClearsAdvised = plan.areClearsAdvised;
    Logic()->EnterGame(myInfo, rivalInfo, plan.victoryScore);
    MatchView::Current().OnEnterGame(*Logic());
    return true;
}

// Needs a successful PreloadGame(), because the match is used without a check for null.
void BattleManager::StartGame() {
    isInBattle = true;
    isResultStored_ = false;
    // Time left over from the previous match would bring the first frame too early.
    updateTime_ = 0;
    Logic()->StartGame();
    manualCount = 0;
    serverFrame = 0;
    PauseUtils::Reset();
}

// Returns whether the match has to wait because the view shows something, such as a cut-scene.
// Right after a point and at the end of a match, it does not wait.
bool BattleManager::IsWaitingForView() const {
    const RVGameLogic* const logic = Logic();
    return logic && logic->curState != GameState::SINGLE_FINISH &&
           logic->curState != GameState::ALL_FINISH && MatchView::Current().MustMatchWait();
}

void BattleManager::OnPhysicsStep(float fixedDeltaTime) {
    // The time of a skipped step is not added, so the match does not rush to catch up after a
    // pause or a cut-scene.
    if (PauseUtils::PauseCount() != 0 || IsWaitingForView()) return;
    const Fix64 interval = GameConfig::GetInstance().gameLogicInterval;
    updateTime_ += Fix64(fixedDeltaTime);
    // With an interval of 0.02 s, a step of 0.05 s runs two frames and leaves about 0.01 s for the
    // next step.
    while (updateTime_ >= interval) {
        updateTime_ -= interval;
        if (RVGameLogic* logic = Logic()) {
            MatchRunner::Current().OnLogicFrame(*logic, serverFrame);
            logic->Tick();
        }
        // Tick() may have ended the match or started another one, so the match is looked up again.
        RVGameLogic* logic = Logic();
        if (logic && !logic->hitInfo.IsEmpty()) logic->SyncGameInfo(logic->GenGameInfo());
        // Checked after every frame, so the result is passed on in the same frame in which the
        // match is decided.
        StoreResult();
        ++serverFrame;
    }
}

void BattleManager::OnFrame(float deltaTime) {
    const RVGameLogic* logic = Logic();
    if (logic && !logic->IsPause() && isInBattle) MatchView::Current().UpdateTime(deltaTime);
}

void BattleManager::DoAccurateHit(float angle, float velocityRate, float velocityValue,
                                  ShotType shotType, float strengthShow,
                                  SwipeTimeType swipeTimeType) {
    RVGameLogic* logic = Logic();
    if (!logic || logic->curState == GameState::SHOW_RESULT) return;
    // This swipe may have been meant for the shuttle that has decided the match.
    if (logic->curState == GameState::ALL_FINISH) return logic->statisticsMgr.OnSwipe();
    // The player has just served. This serve is performed in the next logic frame, and other swipes
    // are ignored until then.
    if (!logic->hitInfo.IsEmpty()) return;
    const bool isSmash = ShotTypeHelper::IsSmash(ShotTypeHelper::GetBaseShotType(shotType));
    // Where only smashes count, any other swipe can still be the serve.
    if ((isSmash || logic->badmintonLogic.hasBeenServed) &&
        MatchGuide::Current().IsSwipeIgnored(isSmash))
        return MatchGuide::Current().OnIgnoredSwipe();

    // From here on, the shot consists of fixed-point numbers, so the simulation does not calculate
    // with floats.
    HitOp op;
    op.angle = Fix64(angle);
    op.velocityRate = Fix64(velocityRate);
    op.velocityValue = Fix64(velocityValue);
    op.shotType = shotType;
    op.strengthRateShow = Fix64(strengthShow);
    op.swipeTimeType = swipeTimeType;
    // True marks a shot of the player. DoAccurateHitSync() passes false for the opponent.
    logic->DoAccurateHit(op, true);
    MatchView::Current().OnHitOpAdd(op);
    logic->Dispatcher().Dispatch(EventsDef::ON_TRY_HIT);
}

void BattleManager::TryMove(const engine::Vector3& targetPoint) {
    // A tap near the horizon means a position so far away that calculations with Fix64 would
    // overflow.
    constexpr float MaxCoordinate = 1000;
    // For example, 5000 becomes 1000, while -3 stays as it is.
    const auto limited = [&](float coordinate) {
        return std::clamp(coordinate, -MaxCoordinate, MaxCoordinate);
    };
    // The court is a plane of x and z, so the height of the point is dropped.
    if (RVGameLogic* logic = Logic())
        logic->AddMoveOp({limited(targetPoint.x), limited(targetPoint.z)});
    ++manualCount;
}

void BattleManager::DoAccurateHitSync(std::int64_t angle, std::int64_t velocityRate,
                                      std::int64_t velocityValue, ShotType shotType) {
    RVGameLogic* logic = Logic();
    if (!logic) return;
    logic->gameData.isHomeCourtServe = false;
    HitOp op;
    // Raw values arrive bit for bit, without the rounding of a conversion from float.
    op.angle = Fix64::FromRaw(angle);
    op.velocityRate = Fix64::FromRaw(velocityRate);
    op.velocityValue = Fix64::FromRaw(velocityValue);
    op.shotType = shotType;
    // The caller passes no swipe time, so a fixed one is used.
    op.swipeTimeType = SwipeTimeType::Middle;
    logic->DoAccurateHit(op, false);
    MatchView::Current().OnHitOpAdd(op);
}

void BattleManager::DoSyncHit() {
    if (RVGameLogic* logic = Logic()) logic->DoSyncHit();
}

void BattleManager::UpdateSyncHitPoint(std::int64_t x, std::int64_t y, std::int64_t z) {
    if (RVGameLogic* logic = Logic())
        logic->badmintonLogic.curPosition = {Fix64::FromRaw(x), Fix64::FromRaw(y),
                                             Fix64::FromRaw(z)};
}

void BattleManager::PauseGame() {
    if (RVGameLogic* logic = Logic()) logic->Pause(true);
}

void BattleManager::ContinueGame() {
    if (RVGameLogic* logic = Logic()) logic->Pause(false);
}

int BattleManager::IntroductionTimelineId() const {
    if (!gameStartShowData) return 0;
    const Configs::RobotNumericConf* robot =
        RobotNumericConfManager::Get(gameStartShowData->RobotId);
    // Checked before timelineId, so an unknown robot has no cut-scene even if an ID is set.
    if (!robot) {
        engine::Log::Warning("Match", "robotBean == null");
        return 0;
    }
    if (gameStartShowData->timelineId != 0) return gameStartShowData->timelineId;
    if (robot->Sex == Configs::Sex::SexMale) return 1;
    return robot->Sex == Configs::Sex::SexFemale ? 2 : 0;
}

void BattleManager::PreLoadTimeline(std::function<void()> callback) {
    const int timeline = IntroductionTimelineId();
    timeline ? MatchView::Current().PreLoadTimeline(timeline, std::move(callback)) : callback();
}

void BattleManager::StoreResult() {
    const RVGameLogic* const logic = Logic();
    // The flag is set only when the other two conditions let the match through, so frames before
    // the end do not use it up. StartGame() clears it for the next match.
    if (!logic || logic->curState != GameState::ALL_FINISH || std::exchange(isResultStored_, true))
        return;
    MatchRunner::Current().StoreResult(MakeReport(plan_, *logic));
}

void BattleManager::OnFinish() {
    // The response to a challenge may come after this match is gone, so the callback tests this
    // reference before it uses it.
    const engine::Ref logic = Logic();
    // Must be made before OnGameFinish(), which resets the data of the match.
    report_ = MakeReport(plan_, *logic);
    MatchRunner::Current().OnFinish(*logic);
    if (plan_.isChallenge) {
        // The player may have started another match before the response arrives. That match must
        // not end.
        MatchRunner::Current().ReportResult(report_, [this, logic] {
            // An object made for a challenge is not reused, so a different match is sure to be a
            // different object.
            if (logic && logic.Get() == Logic()) OnGameFinish();
        });
    } else {
        // End the match before reporting it, because the report of a tutorial may remove the court
        // immediately.
        OnGameFinish();
        MatchRunner::Current().ReportResult(report_, [] {});
    }
}

void BattleManager::OnGameFinish() {
    RVGameLogic* logic = Logic();
    // There is no match, or no actor, if the player has already left.
    if (!logic || logic->actorMgr.actorMap.empty()) return;
    RVGameLog::Log("[Specialty] game finish");
    // Leaves ALL_FINISH, so StoreResult() and DoAccurateHit() no longer treat the match as one
    // that has just been decided.
    logic->SetState(GameState::INIT);
    logic->actorMgr.OnAllFinish();
    logic->gameData.Reset();
    MatchView::Current().OnAllFinish();
    logic->Dispatcher().Dispatch(EventsDef::ON_BATTLE_END);
    MatchGuide::Current().BattleEnd();
    isInBattle = false;
    isFinishedMatchVisible_ = true;
}

void BattleManager::LeaveCourt() {
    // Clearing the flag at once makes a second call harmless.
    if (!std::exchange(isFinishedMatchVisible_, false)) return;
    MatchView::Current().OnLeaveCourt();
    // A finished level stays in curGameLogic_, where PreloadGame() can reuse it.
    Drop(otherGameLogic_);
}

void BattleManager::ClearOhterGame() {
    OnGameFinish();
    LeaveCourt();
}

void BattleManager::OnLogout() {
    if (otherGameLogic_)
        ClearOhterGame();
    else if (isInBattle)
        OnGameFinish();
    // Also destroys a match that was prepared or kept for reuse but is not running.
    ReleaseMatches();
    // Otherwise the next player's match could begin with the cut-scene of an old opponent.
    gameStartShowData.reset();
}
