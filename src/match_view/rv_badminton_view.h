// Shows the shuttle: eases it along the simulation's flight, gives each hit its trail, sound and
// effect, and lets it hop on the floor after a rally.
#pragma once

#include <optional>

#include "engine/draw/line.h"
#include "match/fix/fix64_3.h"
#include "match/records/hit_info.h"
#include "match_view/pace.h"
#include "match_view/positionable.h"

class RVBadmintonLogic;
class RVGameScene;
class RVGameView;
struct FinishState;
struct HitType2Asset;

class RVBadmintonView : public engine::Owner, public IPositionable {
  public:
    RVBadmintonView(RVGameView& gameView, RVGameScene& scene);

    bool isOpenWinAudio = true;     // a won rally sounds
    bool isShowScoreUpdate = true;  // and the score board comes

    void UpdateTime(float deltaTime);

    void OnReady();
    void OnHit(const HitInfo& hitInfo);
    void OnSingleFinish(const FinishState& finishState);
    void OnBadmintonFallCalcEnd(const Fix64_3& fallPos, const HitInfo& lastHitInfo);
    void FallNet();
    void ShowBadminton(bool isShow);

    engine::Vector3 GetPosition() const override;

  private:
    void SetPosition(engine::Vector3 position);
    // Shows it there at once: it has not flown.
    void Leap(engine::Vector3 position);
    void Fly();
    void Turn(engine::Vector3 way);
    void BendToRacket();
    ShotType DrawnShot() const;  // by the player's finger; none while it rests
    void Bounce(float deltaTime);
    void ShowGhost(bool isShow);
    void ShowTrail(const HitInfo& hitInfo, const HitType2Asset* asset);
    void ShowHitTip(const HitInfo& hitInfo);
    void OnSwipeFail(bool isTooEarly);
    void OnPlayerHit(HitInfo hit);
    void ShowHitEffect(const HitInfo& hitInfo, const HitType2Asset* asset);
    void ShowLandingTip(const FinishState& finishState);
    void ShowPoint(const FinishState& finishState);

    RVGameView& gameView_;
    const RVBadmintonLogic& logic_;
    engine::Ref<RVGameScene> scene_;
    engine::Ref<engine::TrailRenderer> effect_;  // its own, whatever the shot

    std::optional<int> toldFrame_;  // he read then why his swipe failed; none since a hit
    bool wasBehind_ = false;        // it had flown past whoever hit it last
    bool isInServe_ = false;        // it sticks to the simulation's place
    bool moveEnable_ = false;       // from the first hit on
    PacedPlace place_;
    engine::Vector3 bend_;  // from there towards the racket, which hits a little beside the flight
    // Of the hops after a rally, and what each began with.
    engine::Vector3 fakePosition_, fakeVelocity_, initFakeVelocity_;
};
