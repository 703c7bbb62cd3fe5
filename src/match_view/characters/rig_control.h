// Bends a character towards the shuttle, on top of its animation. The head looks at the shuttle.
// During movements that allow it, the racket hand follows the shuttle sideways and turns the spine,
// and the other arm points at high shuttles.
//
// It is on the character's model, next to the RigBuilder. Nodes that the template does not have are
// left out. Angles are in degrees, lengths in metres, rates per second.
#pragma once

#include "engine/anim/curve.h"
#include "engine/anim/rig.h"
#include "match_view/characters/bezier_curve.h"

struct AxisLimit {
    bool enabled = false;
    float min = -180, max = 180;
};
BOOST_DESCRIBE_STRUCT(AxisLimit, (), (enabled, min, max))

class RigControl : public engine::Component {
  public:
    // The shuttle. Null: nothing is bent.
    engine::Ref<engine::SceneObject> target;
    // Sets the target, also for the constraint of the head.
    void LookAt(engine::SceneObject* shuttle);

    bool headRigEnabled = true, handRigEnabled = true;
    void EnableHeadRig() { headRigEnabled = true; }
    void DisableHeadRig() { headRigEnabled = false; }
    void EnableHandRig() { handRigEnabled = true; }
    void DisableHandRig() { handRigEnabled = false; }

    float smoothSpeed = 5;  // of the head, and of the hand's rotation and path

    engine::Ref<engine::SceneObject> headBone;
    float aimConstraintWeight = 0.8f;
    float minDistance = 2, maxDistance = 3.5f;  // from not looking at it to looking fully
    float ballHeight = 0.2f;                    // a lower shuttle is ignored
    AxisLimit xLimit, yLimit, zLimit;           // of the head

    // The bones of the spine, from the bottom up. Each follows the previous one, by the weight of
    // the curve.
    std::vector<engine::Ref<engine::SceneObject>> boneChain;
    float weight = 1;
    engine::Curve weightCurve;
    float spineRotateAngle = 50;         // when the hand reaches fully to the other side
    engine::Vector3 spineAxis{1, 0, 0};  // the axis of that rotation

    bool isCatchBall = false;  // whether the hands reach; set by each animation
    float IKMinDistance = 0, IKMaxDistance = 0;
    float lWeight = 0, lRiseSpeed = 5, lt = 0;
    float riseHeight = 1;  // above the head, from where the left arm points
    engine::Ref<engine::SceneObject> leftHandTarget, rightHandTarget;
    engine::Ref<SimpleBezierCurvePath> leftPath, rightPath;
    float rWeight = 0, rRiseSpeed = 5;
    float minHandRotateX = 0, maxHandRotateX = 0, HandRotateY = 0, minHandRotateZ = 0,
          maxHandRotateZ = 0;
    // The path of the right hand starts in this box. The height depends on how far the shuttle is
    // above the head, the rest on how far the head leans.
    float minBallHeight = 0, maxBallHeight = 1.5f;
    float minPointDistance = -0.15f, maxPointDistance = 0.15f;
    float minHandX = 0, maxHandX = 0.2f, minHandY = 1.12f, maxHandY = 1.5f, minHandZ = 0,
          maxHandZ = 0.4f;
    float curveLength = 0.25f;
    float min = 0.3f, max = 0.5f;  // the part of the path on which the hand turns

    void OnCreated() override;
    void OnLateFrame() override;
    static constexpr int FrameOrder = -80;  // after the constraints, before elbows and knees

    // Keeps the rotation of a bone, relative to its parent, within the limits.
    static void LimitAngle(engine::SceneObject& bone, const AxisLimit& x, const AxisLimit& y,
                           const AxisLimit& z);
    static float WrapAngle(float angle);

    BOOST_DESCRIBE_CLASS(RigControl, (engine::Component),
                         (headRigEnabled, handRigEnabled, EnableHeadRig, DisableHeadRig,
                          EnableHandRig, DisableHandRig, smoothSpeed, headBone, aimConstraintWeight,
                          minDistance, maxDistance, ballHeight, xLimit, yLimit, zLimit, boneChain,
                          weight, weightCurve, spineRotateAngle, spineAxis, isCatchBall,
                          IKMinDistance, IKMaxDistance, lWeight, lRiseSpeed, lt, riseHeight,
                          leftHandTarget, rightHandTarget, leftPath, rightPath, rWeight, rRiseSpeed,
                          minHandRotateX, maxHandRotateX, HandRotateY, minHandRotateZ,
                          maxHandRotateZ, minBallHeight, maxBallHeight, minPointDistance,
                          maxPointDistance, minHandX, maxHandX, minHandY, maxHandY, minHandZ,
                          maxHandZ, curveLength, min, max),
                         (), ())

  private:
    struct Aim {
        float distance, ahead;  // ahead: 1 in front of the character, -1 behind
        float rise;             // above the head
        float side;             // on the hand's path: 0 left, 1 right
    };

    Aim FindAim() const;
    void MoveCurve(const Aim& aim, float step);
    void TurnHandTarget(float side, float step) const;
    void AdjustHands(float side);
    void FollowChain() const;

    engine::Ref<engine::MultiAimConstraint> headAimConstraint_;
    engine::Ref<engine::RigConstraint> leftHandIK_, rightHandIK_;
    engine::Ref<SimpleBezierCurvePath> rightCurve_;
};
