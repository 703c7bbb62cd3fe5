// Bends a character towards the shuttle, on top of its animation: the head looks at it, and while
// the movement allows it, the racket hand follows it from side to side and takes the spine along,
// and the other arm points at high ones. On the character's model, beside its RigBuilder; angles
// are degrees, lengths metres, rates per second. What the template leaves out is left out.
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
    // What it looks at and reaches for; nothing is bent without it.
    engine::Ref<engine::SceneObject> target;
    // The same, for the head's constraint too.
    void LookAt(engine::SceneObject* shuttle);

    bool headRigEnabled = true, handRigEnabled = true;
    void EnableHeadRig() { headRigEnabled = true; }
    void DisableHeadRig() { headRigEnabled = false; }
    void EnableHandRig() { handRigEnabled = true; }
    void DisableHandRig() { handRigEnabled = false; }

    float smoothSpeed = 5;  // of the head, the turn of the hand and its way

    engine::Ref<engine::SceneObject> headBone;
    float aimConstraintWeight = 0.8f;
    float minDistance = 2, maxDistance = 3.5f;  // from not looking at it to looking fully
    float ballHeight = 0.2f;                    // what lies lower is over
    AxisLimit xLimit, yLimit, zLimit;           // of the head

    // The spine from below. Each follows the one before it, by the weight at its place.
    std::vector<engine::Ref<engine::SceneObject>> boneChain;
    float weight = 1;
    engine::Curve weightCurve;
    float spineRotateAngle = 50;         // when the hand reaches fully to the other side
    engine::Vector3 spineAxis{1, 0, 0};  // around which it turns then

    bool isCatchBall = false;  // whether hands reach: each movement says that of itself
    float IKMinDistance = 0, IKMaxDistance = 0;
    float lWeight = 0, lRiseSpeed = 5, lt = 0;
    float riseHeight = 1;  // above the head, from where on the left arm points
    engine::Ref<engine::SceneObject> leftHandTarget, rightHandTarget;
    engine::Ref<SimpleBezierCurvePath> leftPath, rightPath;
    float rWeight = 0, rRiseSpeed = 5;
    float minHandRotateX = 0, maxHandRotateX = 0, HandRotateY = 0, minHandRotateZ = 0,
          maxHandRotateZ = 0;
    // The way of the right hand begins in this box: as high as the shuttle is over the head, and
    // where the head leans to.
    float minBallHeight = 0, maxBallHeight = 1.5f;
    float minPointDistance = -0.15f, maxPointDistance = 0.15f;
    float minHandX = 0, maxHandX = 0.2f, minHandY = 1.12f, maxHandY = 1.5f, minHandZ = 0,
          maxHandZ = 0.4f;
    float curveLength = 0.25f;
    float min = 0.3f, max = 0.5f;  // the part of the way on which the hand turns

    void OnCreated() override;
    void OnLateFrame() override;
    static constexpr int FrameOrder = -80;  // behind the constraints, before elbows and knees

    // Turns within the limits, seen from the parent.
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
        float distance, ahead;  // how far, and how much in front of the character: -1 to 1
        float rise;             // above the head
        float side;             // on the hand's way: 0 to the left, 1 to the right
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
