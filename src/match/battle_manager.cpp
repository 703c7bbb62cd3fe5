#include "match/battle_manager.h"

#include "config/config_mgr.h"
#include "core/app.h"
#include "core/utils/pause_utils.h"
#include "engine/engine.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"
#include "match/match_log.h"
#include "match/rally/game_logic.h"

namespace {

MatchListener nobody;

}  // namespace

BattleManager& BattleManager::GetInstance() {
    return engine::Engine::Part<BattleManager>();
}

BattleManager::BattleManager() : listener_(&nobody) {
    ConfigMgr& config = ConfigMgr::GetInstance();
    config.onInit.Add(GetLife(), [this] { LoadTuning(); });
    config.onUpdate.Add(GetLife(), [&config] {
        if (config.gameBaseConfig) config.gameBaseConfig->heightSpeedTableManager.Update();
    });
}

BattleManager::~BattleManager() = default;

void BattleManager::LoadTuning() {
    // Matches that run keep the old one.
    auto loading = std::make_shared<MatchTuning>();
    tuning = loading;
    ConfigMgr& config = ConfigMgr::GetInstance();
    config.gameBaseConfig = {loading, &loading->baseConfig};
    for (const MatchTuning::Document& document : MatchTuning::Documents())
        config.loadText(
            std::string(document.path),
            [loading, &document](const std::string& text) {
                if (const std::string error = document.Read(*loading, text); !error.empty())
                    engine::Log::Error("Match", "{}", error);
                ConfigMgr::GetInstance().defaultSwipSensitivity = loading->swipConfig.k;
            },
            [&document](const std::string& error) {
                engine::Log::Error("Match", "{}: {}", document.path, error);
            });
}

void BattleManager::SetListener(MatchListener* listener) {
    listener_ = listener ? listener : &nobody;
    engine::KeepForThisFrame(std::exchange(curGameLogic_, nullptr));
}

RVGameLogic* BattleManager::Logic() const {
    return gameType == GameType::Normal ? curGameLogic_.get() : otherGameLogic_.get();
}

std::shared_ptr<RVGameLogic> BattleManager::MakeLogic(std::function<void()> finishCb) {
    const std::vector<std::string> mistakes =
        tuning ? tuning->Check() : std::vector<std::string>{"the tuning is not loaded"};
    if (!mistakes.empty()) {
        engine::Log::Error("Match", "no match can be played: {} (mistakes: {})", mistakes.front(),
                           mistakes.size());
        return nullptr;
    }

    auto logic = std::make_shared<RVGameLogic>(App::Instance->globalDispatcher, std::move(finishCb),
                                               tuning, *listener_);
    logic->startShow = [this] {
        if (gameStartShowData) listener_->EnterStarShow(*gameStartShowData);
        return gameStartShowData.has_value();
    };
    return logic;
}

const ActorInfo& BattleManager::GenMyInfo() {
    return myInfo = listener_->GenActorInfo();
}

bool BattleManager::PreloadGame(int victoryScore) {
    if (!curGameLogic_) curGameLogic_ = MakeLogic([this] { OnFinish(); });
    if (!curGameLogic_) return false;
    gameType = GameType::Normal;
    Logic()->EnterGame(myInfo, rivalInfo, victoryScore);
    listener_->OnEnterGame(*Logic());
    return true;
}

void BattleManager::StartGame() {
    isInBattle = true;
    updateTime_ = 0;
    Logic()->StartGame();
    manualCount = 0;
    serverFrame = 0;
    PauseUtils::Reset();
}

void BattleManager::OnPhysicsStep(float fixedDeltaTime) {
    if (PauseUtils::PauseCount() != 0) return;
    const Fix64 interval = GameConfig::GetInstance().gameLogicInterval;
    updateTime_ += Fix64(fixedDeltaTime);
    while (updateTime_ >= interval) {
        updateTime_ -= interval;
        if (RVGameLogic* logic = Logic()) {
            listener_->OnLogicFrame(*logic, serverFrame);
            logic->Tick();
        }
        // The frame may have ended the match, or begun another.
        RVGameLogic* logic = Logic();
        if (logic && !logic->hitInfo.IsEmpty()) logic->SyncGameInfo(logic->GenGameInfo());
        ++serverFrame;
    }
}

void BattleManager::OnFrame(float deltaTime) {
    const RVGameLogic* logic = Logic();
    if (logic && !logic->IsPause() && isInBattle) listener_->UpdateTime(deltaTime);
    listener_->OnUpdate();
}

void BattleManager::DoAccurateHit(float angle, float velocityRate, float velocityValue,
                                  ShotType shotType, float strengthShow,
                                  SwipeTimeType swipeTimeType) {
    RVGameLogic* logic = Logic();
    if (!logic || logic->curState == GameState::ALL_FINISH ||
        logic->curState == GameState::SHOW_RESULT)
        return;
    const bool isSmash = ShotTypeHelper::IsSmash(ShotTypeHelper::GetBaseShotType(shotType));
    if (!isSmash && logic->badmintonLogic.hasBeenServed && listener_->IsInGuide_5()) return;

    HitOp op;
    op.angle = Fix64(angle);
    op.velocityRate = Fix64(velocityRate);
    op.velocityValue = Fix64(velocityValue);
    op.shotType = shotType;
    op.strengthRateShow = Fix64(strengthShow);
    op.swipeTimeType = swipeTimeType;
    logic->DoAccurateHit(op, true);
    listener_->OnHitOpAdd(op);
    logic->Dispatcher().Dispatch(EventsDef::ON_TRY_HIT);
}

void BattleManager::TryMove(const engine::Vector3& targetPoint) {
    if (RVGameLogic* logic = Logic()) logic->AddMoveOp({targetPoint.x, targetPoint.z});
    ++manualCount;
}

void BattleManager::DoAccurateHitSync(std::int64_t angle, std::int64_t velocityRate,
                                      std::int64_t velocityValue, ShotType shotType) {
    RVGameLogic* logic = Logic();
    if (!logic) return;
    logic->gameData.isHomeCourtServe = false;
    HitOp op;
    op.angle = Fix64::FromRaw(angle);
    op.velocityRate = Fix64::FromRaw(velocityRate);
    op.velocityValue = Fix64::FromRaw(velocityValue);
    op.shotType = shotType;
    op.swipeTimeType = SwipeTimeType::Middle;
    logic->DoAccurateHit(op, false);
    listener_->OnHitOpAdd(op);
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

void BattleManager::OnFinish() {
    listener_->OnFinish(*Logic());
    OnGameFinish();
}

void BattleManager::OnGameFinish() {
    RVGameLogic* logic = Logic();
    if (!logic) return;
    RVGameLog::Log("[Specialty] game finish");
    logic->SetState(GameState::INIT);
    logic->actorMgr.OnAllFinish();
    logic->gameData.Reset();
    listener_->OnAllFinish();
    listener_->UpdateTime(0);
    logic->Dispatcher().Dispatch(EventsDef::ON_BATTLE_END);
    listener_->BattleEnd();
    isInBattle = false;
}

void BattleManager::ClearOhterGame() {
    OnGameFinish();
    if (!otherGameLogic_) return;
    otherGameLogic_->OnDestroy();
    // It may be on the call stack: its last state change is what ends a training.
    engine::KeepForThisFrame(std::exchange(otherGameLogic_, nullptr));
}

void BattleManager::OnLogout() {
    if (otherGameLogic_)
        ClearOhterGame();
    else if (isInBattle)
        OnGameFinish();
    engine::KeepForThisFrame(std::exchange(curGameLogic_, nullptr));
    gameStartShowData.reset();
}
