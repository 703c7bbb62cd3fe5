/*
 * Moves the main virtual camera once per frame, after the frame's other movements. OnLateFrame()
 * first calculates a target position, rotation and field of view from the player, the opponent and
 * the state of the rally, then moves the camera a share of the way there. The basic geometry comes
 * from RVCameraCtrl; Excess() adds the reaction to high or passing shots to both tilt and field of
 * view. SyncProps() has to supply the settings, and `follow` and `lookAt` have to be set, before
 * the result is meaningful.
 */
#include "match_view/cameras/virtual_camera_controller.h"

#include "engine/scene/component_type.h"
#include "engine/tasks/clock.h"
#include "match/battle_manager.h"
#include "match/fix/fix64_2.h"
#include "match/rally/game_logic.h"
#include "match_view/cameras/rv_camera_ctrl.h"

using engine::Clamp01;
using engine::Lerp;
using engine::Quaternion;
using engine::Vector3;

COMPONENT(VirtualCameraControlller);

namespace {

// How fast the field of view may grow, and how fast the camera may look up, in degrees per second.
// The angle of a shot can change at once, for example when the player runs away from the shuttle.
// Without these limits, the court would suddenly shrink or move down.
constexpr float MaxWidening = 20, MaxRising = 10;

// Returns by how many degrees the angle `from` has to grow to become `to`: -180 to 180.
float Difference(float from, float to) {
    // The remainder takes the short way round: from 350 to 10 gives 20, not -340.
    return std::remainder(to - from, 360.0f);
}

// Rounds the direction to two decimals.
Fix64_2 RoughDirection(Fix64_2 vector) {
    const Fix64_2 direction = vector.Normalize();
    return {Fix64::Round(direction.x * 100) / 100, Fix64::Round(direction.y * 100) / 100};
}

}  // namespace

// These values hold until SyncProps() replaces them.
VirtualCameraControlller::VirtualCameraControlller() {
    cameraRotationOffset = {8, 0, 0};
    cameraHeight = 1.3f;
    cameraDistance = 10;
    followWeight = 1;
    lookAtTargetWeight = 2;
    thresholdXForPos = thresholdXForRot = thresholdZPos = 2;
    lerpRotationValue = lerpPosXValue = lerpPosYValue = lerpPosZValue = lerpFOVValue = 0.5f;
    baseFOV = 55;
    extraFOV = 20;
    maxPitchAngle = 0;
}

void VirtualCameraControlller::OnCreated() {
    cam_ = Object().Get<engine::VirtualCamera>();
}

void VirtualCameraControlller::SyncProps(const VirtualCameraConfig& config) {
    // Replaces only the inherited settings. Fields declared in this class, such as curveTime and
    // the B2PAngle values, stay as they are.
    static_cast<VirtualCameraConfig&>(*this) = config;
    Transform().SetPosition(config.initPos);
    Transform().SetLocalEuler(config.initRotation);
}

void VirtualCameraControlller::OnLateFrame() {
    if (!cam_ || !follow || !lookAt || IsGuideControl) return;
    // All targets are calculated before anything moves, because the rotation target reads the
    // current transform.
    const Vector3 position = CalculateTargetPosition(), rotation = CalculateTargetRotation();
    const float fieldOfView = CalculateTargetFOV();
    Transform().SetPosition(LerpPosition(Transform().Position(), position));
    // Above 90 degrees, the shuttle has already passed the player. The camera then neither looks
    // further up nor widens its view, because the court would shrink to half its size.
    const bool hasPassed = GetB2PAngle() > 90;
    // The camera also moves while a lesson has stopped the game time.
    const float seconds = hasPassed ? 0 : engine::Clock::UnscaledDeltaTime();
    const Vector3 before = Transform().LocalEuler();
    Vector3 angles = LerpRotation(before, rotation);
    // A smaller x angle looks further up, so this difference is the upward step. At 1/60 s, a step
    // from 8 to 5 is cut to about 7.83. With `seconds` at 0, no upward step is left, while
    // downward steps pass unchanged.
    if (Difference(angles.x, before.x) > MaxRising * seconds)
        angles.x = before.x - MaxRising * seconds;
    Transform().SetLocalEuler(angles);
    // Only widening is limited; the view may narrow at the full speed of LerpFOV().
    cam_->fieldOfView = std::min(LerpFOV(fieldOfView), cam_->fieldOfView + MaxWidening * seconds);
    // Uses the game time, unlike the limits above, so the extra movement pauses when the game time
    // stops.
    curveTime += engine::Clock::DeltaTime();
}

Vector3 VirtualCameraControlller::CalculateTargetPosition() const {
    // The second last argument is the opponent's share of the weights: 2 and 1 give 2/3. The lower
    // bound of the divisor makes the share 0 if both weights are 0.
    const Vector3 position = RVCameraCtrl::CalcCameraPosition(
        cameraHeight, follow->Transform().Position(), lookAt->Transform().Position(),
        cameraDistance, thresholdXForPos,
        lookAtTargetWeight / std::max(lookAtTargetWeight + followWeight, 1e-5f), limitZ);
    // A durationTime of 0 also ends here, so the division below never has a zero divisor.
    if (!curveData || curveTime < 0 || curveTime >= curveData->durationTime) return position;
    return position +
           curveData->offset * curveData->curve.Evaluate(curveTime / curveData->durationTime);
}

float VirtualCameraControlller::GetB2PAngle() const {
    const RVGameLogic* logic = BattleManager::GetInstance().Logic();
    const Actor* player = logic ? logic->actorMgr.GetHomeFieldActor() : nullptr;
    if (!player) return 0;
    const HitInfo& hit = logic->badmintonLogic.lastHitInfo;
    if (hit.IsEmpty() || hit.hitActorID == player->id) return 0;
    const Fix64_3 &shuttle = logic->badmintonLogic.curPosition,
                  &playerPosition = player->props.position;
    // Only the court plane counts: the y of these vectors holds the z of the court, and the height
    // is ignored.
    const Fix64_2 from{shuttle.x, shuttle.z}, to{playerPosition.x, playerPosition.z};
    // Near the player, even a small movement of the shuttle would swing this direction widely.
    if (Fix64_2::Distance(from, to) < Fix64(B2PAngle_XZDistance)) return 0;
    const Fix64 cosine =
        Fix64_2::Dot(RoughDirection({hit.velocity.x, hit.velocity.z}), RoughDirection(to - from));
    // Rounded directions are not exactly of length 1: (0.71, 0.71) with itself gives 1.0082, which
    // has no arc cosine.
    const Fix64 angle = Fix64::Acos(Fix64::Max(Fix64::Min(cosine, 1), -1));
    return static_cast<float>(Fix64::Abs(angle * Fix64::Rad2Deg));
}

float VirtualCameraControlller::Excess(float angleRatio, float heightRatio) const {
    const RVGameLogic* logic = BattleManager::GetInstance().Logic();
    const float height = logic ? static_cast<float>(logic->badmintonLogic.curPosition.y) : 0;
    // The larger effect counts, not the sum. An angle of 60 with a base of 20 and a ratio of 0.15
    // gives 6 degrees, unless the height gives more.
    return std::max(std::max(GetB2PAngle() - B2PAngle_BaseAngle, 0.0f) * angleRatio,
                    std::max(height - baseHeight, 0.0f) * heightRatio);
}

Vector3 VirtualCameraControlller::CalculateTargetRotation() const {
    const Vector3 opponent = lookAt->Transform().Position();
    const float maxTilt = cameraRotationOffset.x;
    // With maxTilt 8, a field of view of 55 and the opponent at viewport height 1, this is -5.5 +
    // 8 = 2.5 degrees, less the excess.
    float tilt =
        RVCameraCtrl::GetEulerAnglesYow(mainCamera.Get(), opponent, maxTilt, deadBoundingBox) +
        maxTilt - Excess(B2PAngle_YawRatio, YawRatio);
    // Larger angles look further down, so 19 becomes 8 if maxTilt is 8. Angles from 180 on are
    // left alone, since they stand for looking up: 350 equals -10.
    if (tilt > maxTilt && tilt < 180) tilt = maxTilt;
    return {tilt,
            RVCameraCtrl::GetEulerAnglesPitch(follow->Transform().Position(), opponent,
                                              thresholdXForRot, maxPitchAngle),
            Transform().LocalEuler().z};
}

float VirtualCameraControlller::CalculateTargetFOV() const {
    return RVCameraCtrl::CalcCameraFOV(follow->Transform().Position(), centerZ, baseFOV,
                                       thresholdZPos, extraFOV) +
           Excess(B2PAngle_FOVRatio, FOVRatio);
}

Vector3 VirtualCameraControlller::LerpPosition(Vector3 current, Vector3 target) const {
    return {Lerp(current.x, target.x, Clamp01(lerpPosXValue)),
            Lerp(current.y, target.y, Clamp01(lerpPosYValue)),
            Lerp(current.z, target.z, Clamp01(lerpPosZValue))};
}

Vector3 VirtualCameraControlller::LerpRotation(Vector3 current, Vector3 target) const {
    // Looking down and looking up have separate speeds. Blending quaternions avoids a long turn
    // when the angles wrap at 360.
    const bool looksDown = Difference(current.x, target.x) > 0;
    return Nlerp(Quaternion::FromEuler(current), Quaternion::FromEuler(target),
                 Clamp01(looksDown ? yawLerp : lerpRotationValue))
        .Euler();
}

float VirtualCameraControlller::LerpFOV(float target) const {
    const float current = cam_->fieldOfView;
    // Narrowing uses fovLerp, widening uses lerpFOVValue.
    return Lerp(current, target, Clamp01(current > target ? fovLerp : lerpFOVValue));
}
