#include "match_view/play/swipe_handler.h"

#include "config/config_mgr.h"
#include "core/app.h"
#include "engine/draw/camera.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/log.h"
#include "engine/ui/event_system.h"
#include "match/battle_manager.h"
#include "match/player_facts.h"
#include "match/rally/game_logic.h"
#include "match_view/scene/rv_game_scene.h"

using engine::Vector2;
using engine::Vector3;

COMPONENT(SwipeHandler);

namespace {

// A line on the screen follows the pointer. This is its distance from the camera, in metres.
constexpr float LineDepth = 5;
// The ground ends at least this many metres behind the net, at the back wall of the smallest hall.
constexpr float GroundLength = 13;
constexpr float MaxTapTime = 1;   // seconds; a longer press without a swipe does nothing
constexpr double MaxPause = 0.3;  // seconds; a pointer that rests for longer can then serve
constexpr float Tremor = 10;      // pixels by which a resting pointer may move

// Returns null until the settings are loaded.
const SwipConfig* Config() {
    const auto& tuning = BattleManager::GetInstance().tuning;
    return tuning && tuning->swipConfig.maxSwipeCMLength > 0 ? &tuning->swipConfig : nullptr;
}

float Sensitivity() {
    return ConfigMgr::GetInstance().GetSwipSensitivity();
}

// Returns whether swipes and taps are ignored, because the match is paused or there is none.
bool IsPaused() {
    const RVGameLogic* logic = BattleManager::GetInstance().Logic();
    return !logic || logic->IsPause();
}

bool CanServe() {
    const RVGameLogic& logic = *BattleManager::GetInstance().Logic();
    return logic.gameData.isHomeCourtServe && !logic.badmintonLogic.hasBeenServed;
}

// Returns whether a node has appeared above the position of the press, for example a dialog or a
// story. The swipe then does not count as a shot. Lessons don't cover the court, because they wait
// for the player's swipe.
bool IsCovered(const engine::SceneObject& court, Vector2 position) {
    using engine::EventSystem;
    const std::vector<engine::Hit> hits = EventSystem::HitsAt(position);
    return hits.empty() ||
           EventSystem::FindHandler<engine::PointerDownHandler>(hits.front().object) != &court;
}

GradientLine* Line() {
    const RVGameScene* scene = RVGameScene::GetInstance();
    return scene ? scene->gadientLine.Get() : nullptr;
}

Vector3 InFrontOfCamera(Vector2 screen) {
    const engine::Camera* camera = engine::Camera::Main();
    return camera ? camera->ScreenToWorld({screen.x, screen.y, LineDepth}) : Vector3();
}

void Finish(TimerSystem::Task& task) {
    if (task) task->Finish();
    task = nullptr;
}

}  // namespace

ShotType SwipeHandler::CalculateShotType(float length) {
    const SwipConfig* config = Config();
    return config && length <= config->MaxDropLength() ? ShotType::Drop_Near : ShotType::Drop_Far;
}

float SwipeHandler::CalculateVelocityRate(float length, bool isSmash) {
    const SwipConfig* config = Config();
    if (!config) return 0;
    const float shortest = config->minSwipeCMLength, middle = config->MaxDropLength();
    const float full = isSmash           ? config->maxSmashCMLength
                       : length > middle ? config->maxSwipeCMLength - shortest
                                         : middle - shortest;
    return engine::Clamp01(Sensitivity() * length / full);
}

float SwipeHandler::CalculateStrengthRate(float length, bool isSmash) {
    const SwipConfig* config = Config();
    if (!config) return 0;
    const float full = isSmash ? config->maxSmashCMLength : config->maxSwipeCMLength;
    return engine::Clamp01(Sensitivity() * length / full);
}

float SwipeHandler::CalculateVelocity(float seconds, float length) {
    const float velocity = length / seconds * Sensitivity();
    engine::Log::Info("Swipe", "灵敏度 = {}, v = {}", Sensitivity(), velocity);
    return velocity;
}

SwipeTimeType SwipeHandler::GetSwipTimeType(float seconds) {
    const SwipConfig* config = Config();
    if (!config) return SwipeTimeType::Random;
    return seconds < config->shortSwipeTime     ? SwipeTimeType::Short
           : seconds <= config->middleSwipeTime ? SwipeTimeType::Middle
                                                : SwipeTimeType::Long;
}

void SwipeHandler::OnPointerDown(const engine::PointerEvent& event) {
    if (IsPaused() || !Config()) return;
    presses_[event.pointerId] = {event.position, event.time, CanServe(), event.position,
                                 event.time};
    lineStart_ = lineEnd_ = event.position;
    Finish(hideLine_);
    if (GradientLine* line = Line()) line->Appear(InFrontOfCamera(event.position));
}

void SwipeHandler::OnLateFrame() {
    GradientLine* const line = Line();
    if (!line || !line->IsShown()) return;
    line->startPoint = InFrontOfCamera(lineStart_);
    line->SyncEndPoint(InFrontOfCamera(lineEnd_));
}

void SwipeHandler::OnDisabled() {
    Finish(hideLine_);
    if (GradientLine* line = Line()) line->Disappear();
}

void SwipeHandler::OnDrag(const engine::PointerEvent& event) {
    GradientLine* const line = Line();
    const auto press = presses_.find(event.pointerId);
    if (IsPaused() || press == presses_.end()) return;
    Press& swipe = press->second;
    const Vector2 previous = event.position - event.delta;
    if (engine::Length(event.position - swipe.restPosition) > Tremor) {
        const bool hasRested = event.time - std::exchange(swipe.restStart, event.time) > MaxPause;
        swipe.restPosition = event.position;
        // After a rest, a new swipe begins. The one before the rest was meant for the last rally.
        if (hasRested && !swipe.canServe && CanServe()) swipe.position = previous;
    }
    // Many players press for a while before they swipe. Meanwhile, the pointer can move a little.
    if (engine::Length(previous - swipe.position) < Config()->minSwipeCMLength)
        swipe.canServe = CanServe();
    if (!line) return;
    lineStart_ = swipe.position;
    lineEnd_ = event.position;

    // The player may still change the direction of the swipe. Until the release, the line has the
    // colour of a smash whenever the shuttle is high enough for one.
    const RVGameLogic& logic = *BattleManager::GetInstance().Logic();
    const float length = engine::Length(event.position - lineStart_);
    const bool isSmash =
        logic.gameData.baseConfig.IsInSmashHeight(logic.badmintonLogic.curPosition.y);
    const ShotType type = isSmash ? ShotType::Stand_Smash : CalculateShotType(length);
    line->SetGradient(isSmash ? smashColor : type == ShotType::Drop_Near ? lobColor : normalColor);
    MatchHud::Current().SyncStrength(CalculateStrengthRate(length, isSmash), type,
                                     length * Sensitivity() >= Config()->minSwipeCMLength, true);
}

void SwipeHandler::OnPointerUp(const engine::PointerEvent& event) {
    const auto press = presses_.extract(event.pointerId);
    // A press that was interrupted by a pause has no effect.
    if (event.isLost || IsPaused() || !Config()) return HideLineLater();
    if (press && !IsCovered(Object(), press.mapped().position)) {
        const Press& swipe = press.mapped();
        const Vector2 movement = event.position - swipe.position;
        // After a slow frame, the press and the release can have the same time, in milliseconds.
        const float seconds = std::max(static_cast<float>(event.time - swipe.time), 0.001f);
        if (engine::Length(movement) < Config()->minSwipeCMLength) {
            if (seconds < MaxTapTime) CheckOnClickPanel(event.position);
        } else if (swipe.canServe || !CanServe()) {
            // A swipe that began before the player could serve was meant for the last rally.
            Swipe(movement, seconds);
        }
    }
    HideLineLater();
}

void SwipeHandler::Swipe(Vector2 movement, float seconds) {
    const float length = engine::Length(movement);
    const float direction = std::atan2(movement.y, movement.x) / engine::DegreesToRadians;
    const bool isSmash = direction < 0;
    const ShotType type = isSmash ? ShotType::Stand_Smash : CalculateShotType(length);
    if (isSmash && !PlayerFacts::Current().IsOpenFunction(Configs::FunctionMark::FunctionMarkSmash))
        return engine::Log::Info("Swipe", "因站扣功能未解锁没能打出击球");
    const SwipeTimeType timeType = GetSwipTimeType(seconds);
    BattleManager& manager = BattleManager::GetInstance();
    const Fix64 height = manager.Logic()->badmintonLogic.curPosition.y;
    manager.DoAccurateHit(AngleUtils::AdjustMirrorAngle(direction, Config()->isMirrorModule),
                          CalculateVelocityRate(length, isSmash),
                          CalculateVelocity(seconds, length), type,
                          CalculateStrengthRate(length, isSmash), timeType);
    engine::Log::Info("Swipe", "击球_预输入：击球类型 = {},击球档位:{}, 球高度 = {}",
                      static_cast<int>(type), static_cast<int>(timeType),
                      static_cast<float>(height));
}

void SwipeHandler::HideLineLater() {
    Finish(hideLine_);
    const SwipConfig* config = Config();
    hideLine_ = App::Instance->timerSystem->GetTimer(
        GetLife(),
        [this] {
            hideLine_ = nullptr;
            if (GradientLine* line = Line()) line->Disappear();
        },
        config ? config->moveTipDispearTime : 0);
}

void SwipeHandler::CheckOnClickPanel(Vector2 position) {
    if (!PlayerFacts::Current().IsOpenFunction(Configs::FunctionMark::QuicklyMove))
        return engine::Log::Info("Swipe", "因快速移动功能未解锁不响应地面点击");
    const engine::Camera* camera = engine::Camera::Main();
    if (!camera) return;
    const engine::Ray ray = camera->ScreenRay(position);
    const std::optional<float> hit = engine::Plane::Through(planePoint, planeNormal).Hit(ray);
    if (!hit) return;
    const Vector3 ground = ray.At(*hit), target{ground.x, 0, ground.z};

    RVGameScene* const scene = RVGameScene::GetInstance();
    if (scene && scene->clickDownTran) {
        // The player also runs to the net after a tap on the back wall, but no mark appears there.
        scene->clickDownTran->Transform().SetPosition(
            target.z > GroundLength ? RVGameScene::maxDisPosition : target);
        Finish(hideMarker_);
        hideMarker_ = App::Instance->timerSystem->GetTimer(
            GetLife(),
            [this, marker = scene->clickDownTran] {
                hideMarker_ = nullptr;
                if (marker) marker->Transform().SetPosition(RVGameScene::maxDisPosition);
            },
            Config() ? Config()->clickTipDispearTime : 0);
    }
    BattleManager::GetInstance().TryMove(target);
}
