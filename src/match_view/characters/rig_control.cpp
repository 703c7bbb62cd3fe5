/*
 * Adjusts the animated pose once per frame so that the head, spine and hands react to the target.
 * OnLateFrame measures where the target is with FindAim, and the later steps share that one
 * result. The hand target and the curve move first, then the hands are placed on their paths and
 * the spine is bent, and last the constraint weights are eased and the head is limited. Weights,
 * hand rotation and curve points approach their goals by frame time instead of jumping.
 */
#include "match_view/characters/rig_control.h"

#include "engine/scene/component_type.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"
#include "match_view/characters/aim_target_controller.h"

using engine::Clamp01;
using engine::Lerp;
using engine::Quaternion;
using engine::SceneObject;
using engine::Vector3;

COMPONENT(RigControl);

namespace {

// Maps a value to 0..1 within a range: 2.75 between 2 and 3.5 gives 0.5. An empty range gives 0
// instead of dividing by zero.
float Ratio(float value, float from, float to) {
    return from == to ? 0 : Clamp01((value - from) / (to - from));
}

// Returns the horizontal angle between two directions, in degrees. Positive: the target is to the
// right.
float SidewaysAngle(Vector3 forward, Vector3 toTarget) {
    const Vector3 from = engine::Normalized({forward.x, 0, forward.z});
    const Vector3 to = engine::Normalized({toTarget.x, 0, toTarget.z});
    // A forward of (0, 0, 1) and a target at (1, 0, 0) give atan2(1, 0), which is 90 degrees.
    return std::atan2(from.z * to.x - from.x * to.z, engine::Dot(from, to)) /
           engine::DegreesToRadians;
}

template <class T>
T* FindOn(const SceneObject& object, std::string_view path) {
    const SceneObject* const child = object.Find(path);
    return child ? child->Get<T>() : nullptr;
}

void Approach(const engine::Ref<engine::RigConstraint>& constraint, float weight, float step) {
    // Covers a share of the remaining difference: a tenth of it at a rate of 5 and a frame of 0.02
    // s. The clamp keeps a long frame from overshooting.
    if (constraint) constraint->weight = Lerp(constraint->weight, weight, Clamp01(step));
}

float Limited(float angle, const AxisLimit& limit) {
    // An Euler angle may come as 350 instead of -10. Without wrapping, a limit of -30 to 30 would
    // turn it into 30.
    angle = RigControl::WrapAngle(angle);
    return limit.enabled ? std::clamp(angle, limit.min, limit.max) : angle;
}

}  // namespace

void RigControl::OnCreated() {
    headAimConstraint_ = FindOn<engine::MultiAimConstraint>(Object(), "Rig/Head Aim");
    leftHandIK_ = FindOn<engine::RigConstraint>(Object(), "Rig/IK/Left Hand");
    rightHandIK_ = FindOn<engine::RigConstraint>(Object(), "Rig/IK/Right Hand");
    rightCurve_ = FindOn<SimpleBezierCurvePath>(Object(), "RightCurve");
    if (!headAimConstraint_)
        engine::Log::Info("Character",
                          "{} has no MultiAimConstraint at Rig/Head Aim: its head does not turn",
                          Object().Name());
}

void RigControl::LookAt(SceneObject* shuttle) {
    target = shuttle;
    if (auto* const head = Object().GetInChildren<AimTargetController>(true))
        head->UpdateTargetTransform(0, shuttle);
}

void RigControl::OnLateFrame() {
    if (!target) return;
    const float passed = engine::Clock::DeltaTime();
    const Aim aim = FindAim();
    TurnHandTarget(aim.side, passed * smoothSpeed);
    MoveCurve(aim, passed * smoothSpeed);

    const bool isInReach = IKMinDistance <= aim.distance && aim.distance <= IKMaxDistance;
    // ahead is a cosine, so a target straight to the side counts as behind too.
    const bool isBehind = aim.ahead < 0.01f;
    const bool isOver = !isBehind && target->Transform().Position().y <= ballHeight;
    const bool reaches = isCatchBall && handRigEnabled && isInReach && !isOver;
    const bool points = reaches && !isBehind && riseHeight <= aim.rise && aim.rise <= 4;
    // AdjustHands has to run before FollowChain, which passes the new turn of the first bone on up
    // the chain.
    if (isCatchBall && handRigEnabled) {
        AdjustHands(aim.side);
        FollowChain();
    }
    const bool looks = headRigEnabled && !isBehind && !isOver;
    // With the defaults, a distance of 2.75 gives a goal of 0.8 * 0.5 = 0.4. When the head must
    // not look, the goal is 0 and the weight fades out.
    Approach(headAimConstraint_,
             looks ? aimConstraintWeight * Ratio(aim.distance, minDistance, maxDistance) : 0,
             passed * smoothSpeed);
    Approach(leftHandIK_, points ? lWeight : 0, passed * lRiseSpeed);
    Approach(rightHandIK_, reaches ? rWeight : 0, passed * rRiseSpeed);
    if (headBone) LimitAngle(*headBone, xLimit, yLimit, zLimit);
}

RigControl::Aim RigControl::FindAim() const {
    const Vector3 goal = target->Transform().Position(), forward = Transform().Forward();
    const Vector3 toTarget = goal - Transform().Position();
    const Vector3 direction = engine::Normalized(toTarget);
    // The distance is measured from this node, but the rise from the head bone. For side, -50
    // degrees becomes 0, 5 degrees 0.5 and 60 degrees 1.
    return {.distance = engine::Length(toTarget),
            .ahead = engine::Dot(direction, forward),
            .rise = headBone ? goal.y - headBone->Transform().Position().y : 0,
            .side = Clamp01((SidewaysAngle(forward, direction) + 50) / 110)};
}

void RigControl::TurnHandTarget(float side, float step) const {
    if (!rightHandTarget) return;
    const float share = Ratio(std::clamp(side, 0.4f, 0.6f), min, max);
    const Quaternion goal =
        Quaternion::FromEuler({Lerp(minHandRotateX, maxHandRotateX, share), HandRotateY,
                               Lerp(minHandRotateZ, maxHandRotateZ, share)});
    engine::Transform& hand = rightHandTarget->Transform();
    hand.SetLocalRotation(Slerp(hand.LocalRotation(), goal, Clamp01(step)));
}

void RigControl::MoveCurve(const Aim& aim, float step) {
    if (!rightCurve_ || rightCurve_->curve.points.size() < 2 || !headBone) return;
    // In the character's own space, the lean of the head does not depend on where the character
    // stands or faces.
    const Vector3 head = Transform().ToWorld().Inverse() * headBone->Transform().Position();
    const Vector3 start{
        Lerp(minHandX, maxHandX, Ratio(head.x, minPointDistance, maxPointDistance)),
        Lerp(minHandY, maxHandY, Ratio(aim.rise, minBallHeight, maxBallHeight)),
        Lerp(minHandZ, maxHandZ, Ratio(head.z, minPointDistance, maxPointDistance))};
    Vector3& first = rightCurve_->curve.points[0].position;
    Vector3& second = rightCurve_->curve.points[1].position;
    first = Lerp(first, start, Clamp01(step));
    // y and z are copied from the first point, which is already eased, so both points stay level
    // and differ only in x.
    second = {Lerp(second.x, start.x + curveLength, Clamp01(step)), first.y, first.z};
}

void RigControl::AdjustHands(float side) {
    if (leftHandTarget && leftPath)
        leftHandTarget->Transform().SetLocalPosition(leftPath->EvaluatePosition(lt));
    if (rightHandTarget && rightPath)
        rightHandTarget->Transform().SetLocalPosition(rightPath->EvaluatePosition(side));
    // This is still the weight of the previous frame, because OnLateFrame eases it later. A weight
    // of 0.5 and a side of 0.2 turn the spine by 0.5 * 0.8 * 50 = 20 degrees.
    const float reach = rightHandIK_ ? rightHandIK_->weight : 0;
    if (reach <= 0 || boneChain.empty() || !boneChain[0]) return;
    engine::Transform& spine = boneChain[0]->Transform();
    // The turn is added to the rotation that the bone has now, so the pose must be written anew
    // every frame, or the turns would add up.
    spine.SetLocalRotation(Quaternion::AngleAxis(reach * (1 - side) * spineRotateAngle, spineAxis) *
                           spine.LocalRotation());
}

void RigControl::FollowChain() const {
    if (boneChain.size() < 2) return;
    // World rotations are saved before the loop because turning a bone also carries its children
    // along. The list ends at the first missing bone, and the bones after it are left alone.
    std::vector<Quaternion> before;
    for (const engine::Ref<SceneObject>& bone : boneChain) {
        if (!bone) break;
        before.push_back(bone->Transform().Rotation());
    }
    const float last = static_cast<float>(boneChain.size()) - 2;
    for (std::size_t i = 1; i < before.size(); ++i) {
        // In a chain of five bones, i = 1 to 4 gives shares of 0, 1/3, 2/3 and 1. With two bones,
        // last is 0 and the share is 0.
        const float share = last > 0 ? static_cast<float>(i - 1) / last : 0;
        boneChain[i]->Transform().SetRotation(Nlerp(before[i],
                                                    boneChain[i - 1]->Transform().Rotation(),
                                                    Clamp01(weightCurve.Evaluate(share) * weight)));
    }
}

float RigControl::WrapAngle(float angle) {
    // fmod keeps the sign and leaves less than a full turn, so one correction is enough: 270
    // becomes -90 and -200 becomes 160.
    angle = std::fmod(angle, 360.0f);
    return angle > 180 ? angle - 360 : angle < -180 ? angle + 360 : angle;
}

void RigControl::LimitAngle(SceneObject& bone, const AxisLimit& x, const AxisLimit& y,
                            const AxisLimit& z) {
    // Without limits, the rotation is not converted to Euler angles and back.
    if (!x.enabled && !y.enabled && !z.enabled) return;
    const Vector3 turn = bone.Transform().LocalEuler();
    bone.Transform().SetLocalEuler({Limited(turn.x, x), Limited(turn.y, y), Limited(turn.z, z)});
}
