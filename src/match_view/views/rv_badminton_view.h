// The view of the shuttle: moves it smoothly along the simulated flight, adds a trail, a sound and
// an effect to each hit, and lets it bounce on the floor after a rally.
#pragma once

#include "engine/draw/line.h"
#include "match/fix/fix64_3.h"
#include "match/records/hit_info.h"
#include "match_view/views/positionable.h"
#include "match_view/views/step_interpolation.h"

class RVBadmintonLogic;
class RVGameScene;
class RVGameView;
struct FinishState;
struct HitType2Asset;

class RVBadmintonView : public IPositionable {
  public:
    // The visible shuttle may always fly this fast, in metres per second, to reach the racket or
    // the simulated shuttle. Some shots are faster.
    static constexpr float CatchUpSpeed = 25;

    RVBadmintonView(RVGameView& gameView, RVGameScene& scene);

    bool isOpenWinAudio = true;     // plays a sound when the player wins a point
    bool isShowScoreUpdate = true;  // shows the score board after each rally

    void UpdateTime(float deltaTime);

    void OnReady();
    void OnHit(const HitInfo& hitInfo);
    void OnSingleFinish(const FinishState& finishState);
    void OnBadmintonFallCalcEnd(const Fix64_3& fallPos, const HitInfo& lastHitInfo);
    void FallNet();
    // Removes the marks and effects of the last shot. Also hides the shuttle if it is still in the
    // air.
    void OnAllFinish();
    void ShowBadminton(bool isShow);
    bool IsInAir() const;

    engine::Vector3 GetPosition() const override;

  private:
    // A predicted position of the simulated shuttle, and the number of logic frames until then.
    struct FuturePosition {
        Fix64_3 position;
        int frames = 0;
    };

    void SetPosition(engine::Vector3 position);
    // Shows the shuttle at this position at once, without a movement.
    void JumpTo(engine::Vector3 position);
    void Fly();
    float MaxMovement() const;  // how far the shuttle may fly in this frame, in metres
    void ClearTrails();
    void Turn(engine::Vector3 direction);
    // Draws the shuttle in front of the players and its own trail while it flies: shots at the
    // player's body come down exactly behind the player's own head. If the net has stopped it or
    // will do so, near players hide it.
    void UpdateOrder();
    // Moves the visible shuttle towards the racket that will hit it. If no player will hit it,
    // moves it back to the simulated flight before it lands.
    void UpdateRacketOffset();
    // Returns where the simulated shuttle is after this many logic frames, or where it lands
    // before.
    FuturePosition PredictPosition(int maxFrames) const;
    // Returns by how many logic frames the visible shuttle comes closer to the hit in this frame.
    // Lessons stop the time until the player swipes. The hit follows right after the swipe, so the
    // shuttle already moves to the racket during it.
    float FramesTowardsHit() const;
    // Changes the offset evenly, so that it reaches the target after this many logic frames.
    // `passed` is the number of logic frames since the last rendered frame.
    void MoveRacketOffset(engine::Vector3 target, int framesLeft, float passed);
    ShotType SwipedShot() const;  // the shot that the player is swiping, or None
    void Bounce(float deltaTime);
    void ShowGhost(bool isShow);
    void ShowTrail(const HitInfo& hitInfo, const HitType2Asset* asset);
    void ShowHitEffect(const HitInfo& hitInfo, const HitType2Asset* asset);
    bool IsPointWon(const FinishState& finishState) const;
    void ShowPoint(const FinishState& finishState);
    void PlayReactions(const FinishState& finishState) const;

    RVGameView& gameView_;
    const RVBadmintonLogic& logic_;
    engine::Ref<RVGameScene> scene_;
    engine::Ref<engine::TrailRenderer> effect_;  // the shuttle's own trail, for all shots

    bool isInServe_ = false;         // before the serve, the shuttle follows the simulation exactly
    bool moveEnable_ = false;        // true from the first hit on
    bool isReachingRacket_ = false;  // after a hit, until the visible shuttle is at the racket
    InterpolatedPosition position_;
    // The distance from the simulated shuttle to the visible one. It grows before a hit, because
    // the racket hits a little beside the simulated flight.
    engine::Vector3 racketOffset_;
    // The position and velocity of the shuttle while it bounces after a rally, and its velocity at
    // the start of the current bounce.
    engine::Vector3 fakePosition_, fakeVelocity_, initFakeVelocity_;
};
