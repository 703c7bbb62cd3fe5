// The interface from a match to the view, which shows and plays it. Without a view, a match runs
// headless. Hits, points and the end of a match are also sent as events.
#pragma once

#include <functional>
#include <string_view>

#include "core/pluggable.h"
#include "match/fix/fix64_3.h"

class Actor;
class RVGameLogic;
struct FinishState;
struct GameStartShowData;
struct HitInfo;
struct HitOp;

class MatchView : public Pluggable<MatchView> {
  public:
    virtual ~MatchView() = default;

    // From the preparation of a match to its end. The RVGameLogic exists between OnEnterGame() and
    // OnDestroyGame().
    virtual void OnEnterGame(RVGameLogic&) {}    // both players stand on the court
    virtual void OnStartGame() {}                // the first serve is being prepared
    virtual void UpdateTime(float /*delta*/) {}  // each rendered frame, unless paused
    virtual void OnHitOpAdd(const HitOp&) {}     // the player has swiped; the hit may come later
    virtual void OnAllFinish() {}                // the match is over, or the player has left it
    virtual void OnLeaveCourt() {}               // hide everything that is still visible
    // Returns whether the match has to wait, for example for a cut-scene.
    virtual bool IsBusy() const { return false; }
    virtual void OnDestroyGame(const RVGameLogic&) {}  // the last call for this match

    // Introduces the opponent, then sets the match to GameState::READY.
    virtual void EnterStarShow(const GameStartShowData&) {}
    // Loads the cut-scene of an introduction. `done` is called even if that fails.
    virtual void PreLoadTimeline(int /*timelineId*/, std::function<void()> done) { done(); }

    // The shuttle.
    virtual void OnShuttleReady() {}              // it was placed for the next serve
    virtual void OnShuttleHit(const HitInfo&) {}  // it was just hit
    // Called as soon as the landing point is known.
    virtual void OnShuttleFallCalcEnd(const Fix64_3& /*fallPoint*/, const HitInfo&) {}
    virtual void OnShuttleNet() {}                       // it is crossing the net
    virtual void OnShuttleFallNet() {}                   // it was stopped by the net
    virtual void OnShuttleFinish(const FinishState&) {}  // it has landed: the rally is over
    virtual void ShowShuttle(bool /*show*/) {}

    // The players. If an actor's view is created later, Actor::ReplayCues() repeats the latest
    // calls.
    virtual void OnActorReady(const Actor&) {}  // the actor stands where it serves or receives
    virtual void PlayAnimation(const Actor&, std::string_view /*name*/, int /*blendFrames*/) {}
    virtual void PlayMoveAnimation(const Actor&, std::string_view /*name*/, Fix64 /*speed*/) {}
    virtual void SetAnimSpeed(const Actor&, float /*speed*/) {}
    virtual void OnPlanToServe(const Actor&, bool /*planned*/) {}
    virtual void ShowHeldShuttle(const Actor&, bool /*show*/) {}

    virtual void PlaySfx(std::string_view /*key*/) {}
};
