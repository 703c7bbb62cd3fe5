// Makes a character look at the shuttle and reach for it, in addition to its animation. The head
// turns towards shuttles in front of the character. During animations that allow it, the racket
// hand follows the shuttle sideways and turns the spine, and the other arm points at high shuttles.
//
// The component is on the character's model, next to the RigBuilder. Nodes that the model does not
// have are ignored. Angles are in degrees, lengths in metres, rates per second.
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
    // The shuttle. Null: the character only plays its animation.
    engine::Ref<engine::SceneObject> target;
    // Sets the target, and also aims the head at it.
    void LookAt(engine::SceneObject* shuttle);

    bool headRigEnabled = true, handRigEnabled = true;
    void EnableHeadRig() { headRigEnabled = true; }
    void DisableHeadRig() { headRigEnabled = false; }
    void EnableHandRig() { handRigEnabled = true; }
    void DisableHandRig() { handRigEnabled = false; }

    float smoothSpeed = 5;  // how fast the head and the racket hand follow the shuttle

    engine::Ref<engine::SceneObject> headBone;
    float aimConstraintWeight = 0.8f;
    // Distances from the head to the shuttle. Between them, the head turns more and more towards
    // the shuttle: not at all at minDistance, fully at maxDistance.
    float minDistance = 2, maxDistance = 3.5f;
    float ballHeight = 0.2f;           // shuttles below this height are ignored
    AxisLimit xLimit, yLimit, zLimit;  // limits of the head's rotation

    // The bones of the spine, from the bottom up. Each bone takes over a part of the previous
    // bone's rotation. weightCurve defines how much.
    std::vector<engine::Ref<engine::SceneObject>> boneChain;
    float weight = 1;
    engine::Curve weightCurve;
    // Rotation of the spine when the racket hand reaches fully to the left.
    float spineRotateAngle = 50;
    engine::Vector3 spineAxis{1, 0, 0};  // axis of the spine's rotation

    bool isCatchBall = false;  // whether the hands reach for the shuttle; set by the animations
    float IKMinDistance = 0, IKMaxDistance = 0;
    float lWeight = 0, lRiseSpeed = 5, lt = 0;
    float riseHeight = 1;  // the left arm points at shuttles that are this far above the head
    engine::Ref<engine::SceneObject> leftHandTarget, rightHandTarget;
    engine::Ref<SimpleBezierCurvePath> leftPath, rightPath;
    float rWeight = 0, rRiseSpeed = 5;
    float minHandRotateX = 0, maxHandRotateX = 0, HandRotateY = 0, minHandRotateZ = 0,
          maxHandRotateZ = 0;
    // The right hand moves along a curve in front of the body. The higher the shuttle is above the
    // head, the higher the curve begins: from minHandY (shuttle at minBallHeight) to maxHandY
    // (shuttle at maxBallHeight). When the head leans, the curve moves with it.
    float minBallHeight = 0, maxBallHeight = 1.5f;
    float minPointDistance = -0.15f, maxPointDistance = 0.15f;
    float minHandX = 0, maxHandX = 0.2f, minHandY = 1.12f, maxHandY = 1.5f, minHandZ = 0,
          maxHandZ = 0.4f;
    float curveLength = 0.25f;
    // The right hand turns while it is between these positions on the curve: 0 is left, 1 is right.
    float min = 0.3f, max = 0.5f;

    void OnCreated() override;
    void OnLateFrame() override;
    static constexpr int FrameOrder = -80;  // updated after the constraints and before LimbJoint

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
        float rise;             // height of the shuttle above the head
        float side;             // position on the hand's path: 0 is left, 1 is right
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
