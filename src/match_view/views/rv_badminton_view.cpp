/*
 * Each frame, UpdateTime() picks one of three movements: an exact copy of the simulation before
 * the serve, an eased flight towards the interpolated simulation plus racketOffset_, or a bounce
 * of its own after landing. OnReady(), OnHit() and OnSingleFinish() switch between them through
 * isInServe_, moveEnable_ and fakeVelocity_. The simulation in logic_ is only read, so the visible
 * shuttle may differ from it without affecting the rally. The same events are passed on to the
 * signs, the landing marks and the game view.
 */
#include "match_view/views/rv_badminton_view.h"

#include "core/analytics_reports.h"
#include "core/app.h"
#include "core/utils/pause_utils.h"
#include "engine/draw/shapes.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"
#include "match/flight/badminton_simulation.h"
#include "match/flight/flight_prediction.h"
#include "match/match_guide.h"
#include "match/rally/game_logic.h"
#include "match_view/cameras/virtual_camera_manager.h"
#include "match_view/scene/rv_game_scene.h"
#include "match_view/views/actor_view.h"
#include "match_view/views/hit_prediction.h"
#include "match_view/views/rv_game_view.h"

using engine::Quaternion;
using engine::Vector3;

namespace {

// In each frame, the shuttle covers this share of the distance to its simulated position.
constexpr float ShuttleEasing = 0.8f;
// Height of the shadow's node, in metres. The visible disc is a child that is this much lower, so
// it lies on the ground.
constexpr float ShadowHeight = 0.3f;
constexpr float FakeVelocityRate = 0.18f, FakeVelocityDecayRatio = 0.5f;
constexpr float ShakeFrequency = 2;

// The number at the end is the value of the swipe time minus one, so a serve with the value 2
// plays "serve_1". Without an asset, for other shot types and for a random swipe time,
// "Drop_Far_0" is the fallback.
std::string HitSound(const HitType2Asset* asset, SwipeTimeType swipeTime) {
    const char* name = nullptr;
    switch (asset ? asset->shotType : ShotType::None) {
        case ShotType::Drop_Far:
            name = "Drop_Far";
            break;
        case ShotType::Drop_Near:
            name = "Drop_Near";
            break;
        case ShotType::Stand_Smash:
            name = "Stand_Smash";
            break;
        case ShotType::Serve:
            name = "serve";
            break;
        case ShotType::Fly_Smash:
            name = "Fly_Smash";
            break;
        default:
            break;
    }
    if (!name || swipeTime == SwipeTimeType::Random) return "Drop_Far_0";
    return fmt::format("{}_{}", name, static_cast<int>(swipeTime) - 1);
}

void Play(const engine::Ref<engine::ParticleSystem>& effect, Vector3 position) {
    if (!effect) return;
    effect->Transform().SetPosition(position);
    effect->Play();
}

// Stops the timeline first, so that one still running from an earlier rally begins again.
void Restart(const engine::Ref<engine::TimelineDirector>& timeline) {
    if (!timeline) return;
    timeline->Stop();
    timeline->Play();
}

}  // namespace

RVBadmintonView::RVBadmintonView(RVGameView& gameView, RVGameScene& scene)
    : gameView_(gameView), logic_(gameView.gameLogic.badmintonLogic), scene_(&scene) {
    if (scene.badminton) effect_ = scene.badminton->GetInChildren<engine::TrailRenderer>(true);
    JumpTo(Vector3(logic_.curPosition));
}

void RVBadmintonView::UpdateTime(float deltaTime) {
    // Must come before the check of moveEnable_, which is false until the first hit.
    if (isInServe_) return SetPosition(Vector3(logic_.curPosition));
    if (!moveEnable_) return;
    position_.Follow(Vector3(logic_.curPosition), gameView_.interpolation);
    // The visible shuttle is a little behind the simulated one. It must reach the floor before it
    // bounces.
    const bool hasLanded =
        logic_.curPosition.y <= Fix64::Zero && position_.LastMovement() == Vector3();
    // Bounce() does nothing while fakeVelocity_ is zero. After OnReady() the shuttle therefore
    // rests on the floor until OnSingleFinish() has set a velocity.
    hasLanded ? Bounce(deltaTime) : Fly();
    UpdateOrder();
}

// Returns what the player sees, not the simulated position. Fly() eases from here, so a frame that
// was cut short by the speed limit is caught up in the next ones.
Vector3 RVBadmintonView::GetPosition() const {
    return scene_ && scene_->badminton ? scene_->badminton->Transform().Position() : Vector3();
}

void RVBadmintonView::SetPosition(Vector3 position) {
    if (!scene_) return;
    if (scene_->badmintonShadow) {
        // The shadow follows only x and z, and its rotation is reset each time. It stays level at
        // one height while the shuttle climbs and turns.
        scene_->badmintonShadow->Transform().SetRotation({});
        scene_->badmintonShadow->Transform().SetPosition({position.x, ShadowHeight, position.z});
    }
    if (scene_->badminton) scene_->badminton->Transform().SetPosition(position);
}

// Also restarts the interpolation and drops the racket offset. Otherwise the next Fly() would
// start from values of the earlier flight.
void RVBadmintonView::JumpTo(Vector3 position) {
    position_.JumpTo(position);
    racketOffset_ = {};
    SetPosition(position);
}

void RVBadmintonView::Fly() {
    UpdateRacketOffset();
    const Vector3 position = position_.At(gameView_.interpolation) + racketOffset_;
    // If the match is paused, only the racket offset may change. This is no direction of flight.
    if (gameView_.interpolation.passed > 0) Turn(position - GetPosition());
    // For example, in a frame of 1/60 s the limit is about 0.42 m for a shot of up to 25 m/s. A
    // gap of 0.5 m gives a movement of 0.4 m, which is made in full. A gap of 1 m gives 0.8 m,
    // which is cut to 0.42 m. A distance of zero is never far, so the division is not reached.
    const Vector3 movement = (position - GetPosition()) * ShuttleEasing;
    const float distance = engine::Length(movement), maxDistance = MaxMovement();
    const bool isFar = distance > maxDistance;
    SetPosition(GetPosition() + movement * (isFar ? maxDistance / distance : 1));
    if (!isReachingRacket_) return;
    ClearTrails();  // the trail of the new shot begins at the racket
    // The first frame within the limit ends the approach. Its trail is still cleared above, so no
    // streak from the old position to the racket remains.
    isReachingRacket_ = isFar;
}

void RVBadmintonView::ClearTrails() {
    if (effect_) effect_->Clear();
    for (const auto& trail : scene_->trailList)
        if (trail) trail->Clear();
}

// Uses the speed at the hit, although the shuttle slows down later. In a frame of 1/50 s, a shot
// of 40 m/s may cover 0.8 m and a slow one still 0.5 m. Unscaled time lets the shuttle go on
// moving while a lesson holds the match.
float RVBadmintonView::MaxMovement() const {
    const float shotSpeed = engine::Length(Vector3(logic_.lastHitInfo.velocity));
    return std::max(shotSpeed, CatchUpSpeed) * engine::Clock::UnscaledDeltaTime();
}

void RVBadmintonView::UpdateRacketOffset() {
    // The receiver stands on the side that did not hit last.
    const Actor* const receiver =
        gameView_.gameLogic.actorMgr.GetActor(!logic_.lastHitFromHomeField);
    const PredictedHit next = receiver ? PredictHit(*receiver, SwipedShot()) : PredictedHit();
    if (!next.shot.IsEmpty()) {
        // `frames` can be smaller than framesLeft if the shuttle lands first. The offset has to be
        // complete by then, so this count is the deadline. The offset is the gap between the
        // racket and the simulated shuttle at that moment, not now.
        const auto [simulated, frames] = PredictPosition(next.framesLeft);
        const Fix64_3 racket = PredictHitPosition(*receiver, next.shot);
        MoveRacketOffset(Vector3(racket - simulated), frames, FramesTowardsHit());
    } else if (racketOffset_ != Vector3()) {
        // MaxFrames only limits the search. The result is the number of frames until the landing,
        // over which the offset shrinks to zero.
        const int untilLanding = PredictPosition(PredictedFlight::MaxFrames).frames;
        MoveRacketOffset({}, untilLanding, gameView_.interpolation.passed);
    }
}

// The step that lands is not counted: a flight that lands in its third step returns the landing
// position and 2 frames. A maximum of 0 returns the current position.
RVBadmintonView::FuturePosition RVBadmintonView::PredictPosition(int maxFrames) const {
    const BadmintonBaseConfig& config = gameView_.gameLogic.gameData.baseConfig;
    PredictedFlight flight{logic_.curPosition, logic_.curVelocity, logic_.flyMotion};
    int frames = 0;
    while (frames < maxFrames && !flight.Step(config, logic_.lastHitInfo.shotType)) ++frames;
    return {flight.position, frames};
}

// While the match is held, interpolation.passed would not bring the shuttle closer. Real time is
// converted to logic frames instead: 1/60 s with a logic interval of 1/30 s gives 0.5. This
// applies only if the swiped shot is the wanted one, because the hit follows only then.
float RVBadmintonView::FramesTowardsHit() const {
    const ShotType swipedShot = SwipedShot();
    const bool isHeld = swipedShot != ShotType::None && gameView_.gameLogic.IsWanted(swipedShot) &&
                        PauseUtils::PauseCount() > 0;
    return isHeld ? engine::Clock::UnscaledDeltaTime() /
                        static_cast<float>(GameConfig::GetInstance().gameLogicInterval)
                  : gameView_.interpolation.passed;
}

void RVBadmintonView::MoveRacketOffset(Vector3 target, int framesLeft, float passed) {
    // Example: with 3 frames left, a share of 0.5 and 0.5 frames passed, 3.5 frames remain and the
    // offset covers 0.5 / 4, or 1/8 of the way. In the next frame, with 2 frames left and a share
    // of 0, it covers 0.5 / 3.5, or 1/7 of the remaining 7/8, which is 1/8 again. The lower bound
    // avoids a division by zero when nothing has passed and nothing is left.
    const float left = static_cast<float>(framesLeft + 1) - gameView_.interpolation.share;
    racketOffset_ = engine::Lerp(racketOffset_, target, passed / std::max(passed + left, 1e-3f));
}

ShotType RVBadmintonView::SwipedShot() const {
    const GradientLine* const swipeLine = scene_ ? scene_->gadientLine.Get() : nullptr;
    if (!swipeLine || !swipeLine->IsShown()) return ShotType::None;
    // Only the direction is known during a swipe, so these two types stand for all downward and
    // upward shots. A level line counts as Drop_Far.
    return swipeLine->endPoint.y < swipeLine->startPoint.y ? ShotType::Stand_Smash
                                                           : ShotType::Drop_Far;
}

void RVBadmintonView::Bounce(float deltaTime) {
    if (fakeVelocity_ == Vector3()) return;
    // This is the squared speed, so below 1 m/s the shuttle keeps its last direction instead of
    // turning with every small bounce.
    if (engine::Dot(fakeVelocity_, fakeVelocity_) >= 1) Turn(fakeVelocity_);
    BadmintonSimulationCalculator::Motion(fakeVelocity_, fakePosition_, deltaTime);
    if (fakePosition_.y <= 0) {
        fakePosition_.y = 0;
        // Each contact with the floor starts a new bounce with half the start velocity of the
        // previous one, in all three axes: {2, 1.8, 4} becomes {1, 0.9, 2}. The current
        // fakeVelocity_ can't be used for this, because it points downwards at the contact.
        initFakeVelocity_ = initFakeVelocity_ * FakeVelocityDecayRatio;
        fakeVelocity_ = initFakeVelocity_;
    }
    SetPosition(fakePosition_);
}

void RVBadmintonView::Turn(Vector3 direction) {
    // A vector of almost no length has no direction, so the shuttle keeps its rotation.
    if (scene_ && scene_->badminton && engine::Length(direction) > 1e-5f)
        scene_->badminton->Transform().SetRotation(Quaternion::Look(direction));
}

void RVBadmintonView::UpdateOrder() {
    if (!scene_ || !scene_->badminton) return;
    // The flag becomes the sorting order 1 or 0. It drops to 0 on landing, so a shuttle on the
    // floor no longer covers the players.
    const bool isInFront = IsInAir() && !logic_.isNetInTheWay;
    for (engine::CapsuleShape* const part :
         scene_->badminton->GetAllInChildren<engine::CapsuleShape>())
        part->sortingOrder = isInFront;
}

void RVBadmintonView::ShowBadminton(bool isShow) {
    if (scene_) scene_->ShowBadminton(isShow);
}

void RVBadmintonView::ShowGhost(bool isShow) {
    if (!scene_ || !scene_->ghostEffect) return;
    isShow ? scene_->ghostEffect->Play() : scene_->ghostEffect->Stop();
}

void RVBadmintonView::OnReady() {
    if (!scene_) return;
    JumpTo(Vector3(logic_.curPosition));
    if (scene_->badminton) scene_->badminton->Transform().SetEuler({90, 0, 0});
    scene_->CloseAllTrail();
    gameView_.auxiliaryShowMgr.ClearAll();
    gameView_.rallySigns.OnReady();
    // From here on UpdateTime() copies the simulation until OnHit() clears this flag. Resetting
    // fakeVelocity_ below ends the bounce of the last rally, which would otherwise continue at the
    // next landing before OnSingleFinish() has set new values.
    isInServe_ = true;
    moveEnable_ = false;
    fakeVelocity_ = {};
    gameView_.OnReady();
    ShowGhost(false);
}

void RVBadmintonView::ShowTrail(const HitInfo& hitInfo, const HitType2Asset* asset) {
    const ShotType type = ShotTypeHelper::GetBaseShotType(hitInfo.shotType);
    const Actor* hitter = gameView_.gameLogic.actorMgr.GetActor(hitInfo.hitActorID);
    // A smash gets its trail only if the hitter has a skill with the smash effect. Other shots
    // need only the asset's setting.
    const bool isShown =
        asset && asset->isShowTrail &&
        (!ShotTypeHelper::IsSmash(type) ||
         (hitter && hitter->actorInfo.HasSkillEffectType(SkillEffectType::SmashEffect)));
    if (!isShown) {
        scene_->CloseAllTrail();
    } else if (engine::TrailRenderer* trail = scene_->SelectTrail(asset->selectTrailIndex)) {
        // Drops the points of an earlier shot, which would otherwise be joined to the new trail.
        trail->Clear();
        trail->colorGradient = asset->gradient;
    }
    // Only logs the problem. The hit goes on with whatever effects the asset allows.
    if (!asset || asset->gradient.colorKeys.empty())
        engine::Log::Error("Match", "出事拉！！！！！！shotQualityLevel：{} shotType{}   ",
                           hitInfo.shotQualityLevel, static_cast<int>(type));
}

void RVBadmintonView::ShowHitEffect(const HitInfo& hitInfo, const HitType2Asset* asset) {
    if (!asset || asset->showParticle || !asset->isShowHitEff) return;
    // racketOffset_ is zero after the jump in OnHit(), except for a coach. Adding it puts the
    // effect where the shuttle is shown, so OnHit() must set the offset before this call.
    Play(hitInfo.shotType == ShotType::Stand_Smash ? scene_->smashEff : scene_->hitEff,
         Vector3(hitInfo.hitPoint) + racketOffset_);
}

void RVBadmintonView::OnHit(const HitInfo& hitInfo) {
    if (!scene_) return;
    const bool isServe = std::exchange(isInServe_, false);
    // Must be read before JumpTo(), which moves the visible shuttle to the hit point.
    const Vector3 visible = GetPosition(), hitPoint(logic_.curPosition);
    JumpTo(hitPoint);
    // If the player swipes late, the racket can hit a shuttle that is still far away. Fly() then
    // moves it to the racket within a few frames, because the player would see it jump. Before a
    // serve, the shuttle is hidden.
    isReachingRacket_ = !isServe && engine::Length(hitPoint - visible) > MaxMovement();
    // Puts back only the visible shuttle. The interpolation already starts at the hit point, so
    // Fly() has a gap to close.
    if (isReachingRacket_) SetPosition(visible);
    const Actor* const actor = gameView_.gameLogic.actorMgr.GetActor(hitInfo.hitActorID);
    if (actor && actor->isCoach && gameView_.gameLogic.gameType != GameType::SpecializeTraining) {
        // The simulated shuttle starts in front of the coach's face. Show it at the racket.
        const HitOp shot{.shotType = hitInfo.shotType, .swipeTimeType = SwipeTimeType::Middle};
        racketOffset_ = Vector3(PredictHitPosition(*actor, shot)) - hitPoint;
        SetPosition(hitPoint + racketOffset_);
    }
    if (effect_) effect_->Clear();
    // A backhand shot has the same effects as the forehand shot. A shot without an entry in
    // showAsset has no effects.
    const ShotType type = ShotTypeHelper::GetBaseShotType(hitInfo.shotType);
    const HitType2Asset* asset = scene_->GetAsset(hitInfo.shotQualityLevel, type);
    ShowTrail(hitInfo, asset);
    ShowGhost(asset && asset->isShotGhostShadow);
    gameView_.PlayAudio(HitSound(asset, hitInfo.swipeTimeType));
    ShowHitEffect(hitInfo, asset);
    gameView_.rallySigns.OnHit(hitInfo);

    ActorView* const hitter = gameView_.actorViewMgr.TryGetView(hitInfo.hitActorID);
    if (hitter) hitter->OnHit(hitInfo);
    moveEnable_ = true;
    gameView_.auxiliaryShowMgr.OnHit(hitInfo);
    gameView_.OnHit(hitInfo);

    // Only the player's own hits shake the camera and the device. The events above are sent for
    // every hitter.
    if (!hitter || !hitter->IsHomeCourt() || !asset) return;
    if (const auto& cameras = App::Instance->virtualCameraManager)
        cameras->Shake(asset->sharkDuration, asset->sharkPower, ShakeFrequency);
    if (asset->shakeType != ShakeType::None) MatchHud::Current().Vibrate(asset->shakeType);
}

// Returns whether the player has won a point. A lesson only counts the shot that it teaches, and a
// drill counts targets instead of points.
bool RVBadmintonView::IsPointWon(const FinishState& finishState) const {
    const RVGameLogic& logic = gameView_.gameLogic;
    if (!finishState.isHomeFieldWin || logic.gameType == GameType::SpecializeTraining) return false;
    return logic.gameType != GameType::Train ||
           (finishState.isHomeFieldHit && logic.IsWanted(finishState.lastShotType));
}

void RVBadmintonView::ShowPoint(const FinishState& finishState) {
    // The scoreboard also changes the score in the top bar. It does not appear after the last
    // point, because the result of the match follows.
    if (isShowScoreUpdate && gameView_.gameLogic.curState != GameState::ALL_FINISH)
        gameView_.ShowScoreUpdate();
    else
        gameView_.UpdateScore();
    const Actor* player = gameView_.gameLogic.actorMgr.GetHomeFieldActor();
    // A rally can also be won by the opponent's mistake. The banner therefore needs the player's
    // own smash as the last hit.
    if (!player || !IsPointWon(finishState) || !ShotTypeHelper::IsSmash(finishState.lastShotType) ||
        finishState.lastHitId != player->id)
        return;
    const Fix64 extraPower =
        Fix64(player->props.GetAttrValue(Configs::Attribute::AttributePower)) *
        gameView_.gameLogic.gameData.baseConfig.actorAttrAboutConfig.smashExtraSpeedRateAboutPower;
    KillBanner::Current().ShowKill(static_cast<float>(finishState.speed),
                                   static_cast<float>(extraPower));
}

// Lets the crowd answer a point, and the referee end the match.
void RVBadmintonView::PlayReactions(const FinishState& finishState) const {
    const RVGameLogic& logic = gameView_.gameLogic;
    if (!scene_ || logic.gameType == GameType::SpecializeTraining) return;
    const bool countsIfLost = !MatchGuide::Current().GuideAwayScoreIsAdd();
    // Some rallies get neither answer: in a lesson, one that is won with a shot other than the
    // wanted one is neither a point nor a loss.
    if (IsPointWon(finishState))
        Restart(scene_->pointWon);
    else if (!finishState.isHomeFieldWin && countsIfLost)
        Restart(scene_->pointLost);
    if (logic.curState == GameState::ALL_FINISH) Restart(scene_->matchEnd);
}

void RVBadmintonView::OnSingleFinish(const FinishState& finishState) {
    gameView_.auxiliaryShowMgr.ClearAll();
    ShowGhost(false);
    // A rally can end while the shuttle is above the floor. There is no landing effect then.
    if (scene_ && logic_.curPosition.y <= Fix64::Zero)
        Play(scene_->landEff, Vector3(logic_.curPosition));
    gameView_.rallySigns.OnSingleFinish(finishState);
    if (IsPointWon(finishState) && isOpenWinAudio) gameView_.PlayAudio("win");
    PlayReactions(finishState);
    ShowPoint(finishState);
    gameView_.OnSingleFinish(finishState);

    // This is the velocity at the landing, not the place. The horizontal part is kept and the fall
    // is turned upwards at 18 percent: {3, -10, 4} becomes {3, 1.8, 4}.
    const Vector3 landing(logic_.curVelocity);
    initFakeVelocity_ = {landing.x, FakeVelocityRate * -landing.y, landing.z};
    fakeVelocity_ = initFakeVelocity_;
    // The bounce starts at the simulated shuttle. UpdateTime() shows it only when the visible one
    // has arrived there, so there is no jump.
    fakePosition_ = Vector3(logic_.curPosition);
}

// Only reports the landing. OnSingleFinish() prepares the bounce.
void RVBadmintonView::OnBadmintonFallCalcEnd(const Fix64_3& fallPos, const HitInfo& lastHitInfo) {
    AnalyticsReports::Current().ReportTovikEvent(
        "hit_fell", {{"hit_type_new", static_cast<std::int64_t>(lastHitInfo.shotType)},
                     {"player_hit_quality_new", std::int64_t{lastHitInfo.shotQualityLevel}},
                     {"hit_fell_x", static_cast<float>(fallPos.x)},
                     {"hit_fell_z", static_cast<float>(fallPos.z)},
                     {"hit_player", lastHitInfo.hitActorID}});
}

void RVBadmintonView::FallNet() {
    if (scene_) Restart(scene_->inNet);
    gameView_.rallySigns.OnFallNet();
}

bool RVBadmintonView::IsInAir() const {
    // Before the first hit this is false, even though the server holds the shuttle above the
    // floor.
    return moveEnable_ && logic_.curPosition.y > Fix64::Zero;
}

void RVBadmintonView::OnAllFinish() {
    gameView_.auxiliaryShowMgr.ClearAll();
    ShowGhost(false);
    if (scene_) scene_->CloseAllTrail();
    if (IsInAir()) ShowBadminton(false);
}
