#include "match_view/views/actor_view.h"

#include "engine/tasks/log.h"
#include "match/rally/game_logic.h"
#include "match_view/characters/rig_control.h"
#include "match_view/characters/role_appearance_ctrl.h"
#include "match_view/load_asset.h"
#include "match_view/scene/rv_game_scene.h"
#include "match_view/views/rv_game_view.h"

using engine::Vector3;

namespace {

// A character moves smoothly to its simulated position: twice per frame, it covers this share of
// the remaining distance.
constexpr float ActorEasing = 0.8f;
// Metres. If the simulated player moves further in one frame, the character is placed there at once
// and does not run.
constexpr float MaxStep = 0.5f;
// The player draws the racket back when they are at most this many metres away from the place where
// they will hit the shuttle.
constexpr float PrepareDistance = 0.2f;
// A running character slows down by this much after a rally, in metres per second each second. It
// reacts to the point when it is slower than ReactionSpeed, in metres per second.
constexpr float Braking = 14, ReactionSpeed = 1;
constexpr int CrossFrames = 5;  // length of the cross-fade to a run or an idle animation, in 1/30 s

// Where the player has to stand to hit the shuttle, and the type of shot that this will be. The
// type may differ from the planned one.
struct PlannedHit {
    ShotType type;
    const Fix64_3& position;
    bool willHit = true;  // false: the racket will miss the shuttle
};

PlannedHit FindPlannedHit(ShotType shot, const RVHitMgr& hits, const PredictionPoints& points) {
    using enum ShotType;
    switch (shot) {
        case Drop_Far:
            return {shot, points.dropFarPoint};
        case Drop_Near:
            return {shot, points.dropNearPoint};
        case Stand_Smash:
            if (!hits.PredictIsInFlySmashState()) return {shot, points.smashPoint};
            [[fallthrough]];
        case Fly_Smash:
            return {Fly_Smash, points.flySmashPoint};
        case Miss:
            return {shot, points.missPoint, false};
        case Drop_Far_BackHand:
            return {shot, points.backHandDropFarPoint};
        case Drop_Near_BackHand:
            return {shot, points.backHandDropNearPoint};
        case Stand_Smash_BackHand:
            return {shot, points.backHandSmashPoint};
        case Fly_Smash_BackHand:
            return {shot, points.backHandFlySmashPoint};
        default:
            return {shot, points.fallPoint, false};
    }
}

}  // namespace

ActorView::ActorView(engine::SceneObject& object, RVGameView& gameView,
                     std::shared_ptr<Actor> actor)
    : actor_(std::move(actor)),
      gameView_(gameView),
      object_(&object),
      roleShowCtrl_(object.Get<RoleAppearanceCtrl>()) {
    position_.JumpTo(Vector3(actor_->props.position));
    InitPosition();
    object.Transform().SetLocalEuler({0, actor_->isHomeCourt ? 0.0f : 180.0f, 0});
    if (!roleShowCtrl_) return;
    roleShowCtrl_->BindActor(
        *actor_, [this, life = GetLife()](const ActorAni& list, engine::Animator& animator) {
            if (!life.Ended()) OnAnimInit(list, animator);
        });
    InitTrail();
}

ActorView::~ActorView() {
    EndLife();
    animations_.Destroy();
    if (object_) object_->Destroy();
}

RoleAppearanceCtrl* ActorView::RoleShowCtrl() const {
    return roleShowCtrl_.Get();
}

Vector3 ActorView::GetPosition() const {
    return object_ ? object_->Transform().Position() : Vector3();
}

void ActorView::InitPosition() {
    const auto& positions = gameView_.gameLogic.gameData.baseConfig.actorPosInCourt;
    object_->Transform().SetPosition(Vector3(actor_->isHomeCourt
                                                 ? positions.homeCourtActorBaseRightPosition
                                                 : positions.awayCourtActorBaseLeftPosition));
}

void ActorView::InitTrail() {
    LoadAsset<engine::ViewTemplate>(
        this, "AssetRaw/ParticleSystem/VFX/racket_trail.prefab", [this](const auto& trail) {
            if (!trail || !roleShowCtrl_) return;
            engine::SceneObject& made = trail->Instantiate(roleShowCtrl_->hitBone.Get());
            backHandParticle_ = made.GetInChildren<engine::TrailRenderer>(true);
            if (backHandParticle_) backHandParticle_->Object().SetActive(false);
        });
}

void ActorView::OnAnimInit(const ActorAni& list, engine::Animator& animator) {
    animations_.OnAnimLoadFinish = [this] {
        if (roleShowCtrl_->actorGo) roleShowCtrl_->actorGo->Transform().SetLocalScale({1, 1, 1});
        if (RigControl* const rig = roleShowCtrl_->animator->Object().Get<RigControl>())
            rig->LookAt(gameView_.gameScene ? gameView_.gameScene->badminton.Get() : nullptr);
        PlayAnimation(std::string(animationName_), 0);
        initFinish = true;
    };
    animations_.Init(animator, list.list, list.actorName);
}

void ActorView::Approach(Vector3 position) {
    object_->Transform().SetPosition(engine::Lerp(GetPosition(), position, ActorEasing));
}

Vector3 ActorView::FindPosition() {
    const StepInterpolation& interpolation = gameView_.interpolation;
    const Vector3 position(actor_->props.position);
    position_.Follow(position, interpolation);
    if (engine::Length(position_.LastMovement()) > MaxStep) position_.JumpTo(position);
    return position_.At(interpolation) + UpdateRunOut();
}

// Lets a running character slow down, and delays its reaction to the point until it is slow enough.
// Returns false if the character can react at once.
bool ActorView::StartRunOut(std::string_view reaction) {
    if (runOut_.reaction.empty()) {
        const auto interval = static_cast<float>(GameConfig::GetInstance().gameLogicInterval);
        const Vector3 velocity = position_.LastMovement() * (1 / interval);
        const float speed = engine::Length(velocity), duration = speed / Braking;
        if (speed <= ReactionSpeed) return false;
        const Vector3 position(actor_->props.position), end = position + velocity * (duration / 2);
        const Fix64Bounds bounds =
            gameView_.gameLogic.gameData.baseConfig.GetMoveBounds(IsHomeCourt());
        const Vector3 min(bounds.Min()), max(bounds.Max());
        runOut_.way =
            Vector3{std::clamp(end.x, min.x, max.x), end.y, std::clamp(end.z, min.z, max.z)} -
            position;
        runOut_.duration = duration;
        runOut_.startFrame = gameView_.gameLogic.gameFrame;
    }
    runOut_.reaction = reaction;
    return true;
}

// Returns how far the character has run since the end of the rally. Starts the delayed reaction
// when the character is slow enough.
Vector3 ActorView::UpdateRunOut() {
    if (runOut_.duration == 0) return runOut_.covered;
    if (actor_->moveCtrl.isMoving) {
        // The simulated player has set off again. From now on, the character only follows them.
        // Otherwise, the speeds of both runs would add up.
        runOut_ = {.covered = runOut_.covered};
        return runOut_.covered;
    }
    const int steps = gameView_.gameLogic.gameFrame - runOut_.startFrame - 1;
    const float time = (static_cast<float>(steps) + gameView_.interpolation.share) *
                       static_cast<float>(GameConfig::GetInstance().gameLogicInterval);
    const float left = engine::Clamp01(1 - time / runOut_.duration);
    runOut_.covered = runOut_.way * (1 - left * left);
    if (!runOut_.reaction.empty() && left * runOut_.duration * Braking < ReactionSpeed)
        animations_.PlayClip(std::exchange(runOut_.reaction, {}), CrossFrames);
    return runOut_.covered;
}

void ActorView::FinishRun(float deltaTime) {
    if (!object_ || runOut_.duration == 0) return;
    Approach(FindPosition());
    if (animations_.PlayState() == AnimPlayState::Blending) animations_.ManualUpdate(deltaTime);
}

void ActorView::UpdateTime(float deltaTime) {
    if (!object_) return;
    const Vector3 position = FindPosition();
    gameView_.gameLogic.IsInitState() ? InitPosition() : Approach(position);
    Approach(position);
    UpdateHpBar(false);
    if (roleShowCtrl_) roleShowCtrl_->ShowSweat(actor_->IsTired());
    UpdateTrail();
    UpdateReadyToHit();
    animations_.ManualUpdate(deltaTime);
}

void ActorView::UpdateHpBar(bool isForce) {
    MatchHud::Current().UpdateHpRate(actor_->isHomeCourt, static_cast<float>(actor_->GetHP()),
                                     static_cast<float>(actor_->GetMaxHP()), isForce);
}

void ActorView::UpdateTrail() {
    if (backHandParticle_ && !actor_->isStunned) backHandParticle_->Object().SetActive(false);
}

void ActorView::UpdateReadyToHit() {
    const RVGameLogic& logic = gameView_.gameLogic;
    const RVBadmintonLogic& shuttle = logic.badmintonLogic;
    const HitOp& planned = actor_->hitMgr.waitToHit;
    if (planned.IsEmpty()) isPreparing_ = false;  // the shuttle was hit or missed
    if (isPreparing_ || !animations_.IsLoaded() || planned.IsEmpty() ||
        shuttle.lastHitInfo.hitActorID == actor_->id)
        return;
    const PlannedHit hit =
        FindPlannedHit(planned.shotType, actor_->hitMgr, shuttle.predictionPoints);
    if (Fix64_3::Distance(hit.position.ProjectXZ(), actor_->props.position) >=
        Fix64(PrepareDistance))
        return;
    if (actor_->IsExhausted() && hit.type != ShotType::Stand_Smash) return;
    if (actor_->moveCtrl.isMoving) return;
    const int hitFrame = hit.willHit ? actor_->hitMgr.GetHitFrame() : 0;
    // The frame number is 0 if the player can't reach the shuttle from the current position. Don't
    // draw the racket back yet, because the player may still run.
    if (hit.willHit && hitFrame == 0) return;
    isPreparing_ = true;
    if (!hit.willHit) return;

    const std::string& name = logic.gameData.animationNameConfig.GetPrevHitAnimation(hit.type);
    const float interval = static_cast<float>(GameConfig::GetInstance().gameLogicInterval);
    const float secondsLeft = interval * static_cast<float>(hitFrame + 1 - logic.gameFrame);
    // In such a short time, a player who crouches and jumps would leap. So the player moves
    // directly to the pose at the end of the animation.
    constexpr float ShortestSeconds = 0.2f;
    if (secondsLeft > 0 && secondsLeft < ShortestSeconds)
        return animations_.PlayEnd(name, secondsLeft);
    animations_.PlayClip(name, 0);
    // Set the speed so that the animation ends when the racket hits the shuttle.
    const float length = animations_.GetLength(name);
    animations_.SetSpeed(secondsLeft > 0 && length > 0 ? length / secondsLeft : 1);
}

void ActorView::PlayAnimation(std::string_view name, int blendTime) {
    if (name.empty()) return;
    const RVAnimationConfig& names = gameView_.gameLogic.gameData.animationNameConfig;
    const bool hasMissed = animationName_ == names.GetMissAnim(Direction::L) ||
                           animationName_ == names.GetMissAnim(Direction::R);
    // The animation of a miss ends with the same disappointment.
    if (hasMissed && name == names.GetLoseStr()) return;
    animationName_ = name;
    if (!animations_.IsLoaded()) return;
    if ((name == names.GetWinStr() || name == names.GetLoseStr()) && StartRunOut(name)) return;
    runOut_.reaction.clear();
    const int blend = names.IsCrossAni(name) ? CrossFrames : blendTime;
    animations_.PlayClip(name, blend);
    engine::Log::Info("Animation", "{} play clip: {}  blendTime: {}",
                      actor_->isHomeCourt ? "玩家" : "AI", name, blend);
}

void ActorView::OnReady() {
    position_.JumpTo(Vector3(actor_->props.position));
    runOut_ = {};
    if (!object_) return;
    if (gameView_.gameLogic.IsInitState())
        InitPosition();
    else
        object_->Transform().SetPosition(Vector3(actor_->props.position));
    UpdateHpBar(true);
}

void ActorView::OnHit(const HitInfo& info) {
    RVGameScene* const scene = gameView_.gameScene.Get();
    if (!scene) return;
    if (backHandParticle_ && scene->GetAsset(info.shotQualityLevel, info.shotType))
        backHandParticle_->Object().SetActive(true);
    if (roleShowCtrl_) {
        if (info.IsBadShot()) roleShowCtrl_->ShowBadTip();
        roleShowCtrl_->TryShowSmashSt(info.shotType);
    }
    if (actor_->isHomeCourt && ShotTypeHelper::IsSmash(info.shotType))
        scene->ChangeCameraType(CameraType::Smash);
}

void ActorView::OnSingleFinish(const FinishState& finishState) {
    const RVAnimationConfig& names = gameView_.gameLogic.gameData.animationNameConfig;
    const bool won = actor_->isHomeCourt == finishState.isHomeFieldWin;
    PlayAnimation(won ? names.GetWinStr() : names.GetLoseStr(), 0);
}

void ActorView::OnAllFinish(bool isInRally) {
    if (backHandParticle_) backHandParticle_->Object().SetActive(false);
    const bool isRunning = actor_->moveCtrl.isMoving || !runOut_.reaction.empty() ||
                           animations_.PlayState() == AnimPlayState::Blending;
    if (!animations_.IsLoaded() || (!isInRally && !isRunning)) return;
    // Without this call, a running character would keep running on the spot. A cross-fade is not
    // possible, because it needs UpdateTime(), which is not called after the match.
    animations_.PlayClip(gameView_.gameLogic.gameData.animationNameConfig.GetWaitStr(), 0);
    animations_.ManualUpdate(1);  // completes a cross-fade to this animation that has already begun
}

void ActorView::ShowBadminton(bool isShow) {
    if (roleShowCtrl_ && roleShowCtrl_->badmintonView)
        roleShowCtrl_->badmintonView->SetActive(isShow);
}
