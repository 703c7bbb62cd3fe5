// The interface to the view of a match: the simulation calls these methods to show actors, the
// shuttle and effects and to play sounds. A match can also be played without a view. Hits, points
// and the end of a match are also sent as events.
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

    // The methods up to OnDestroyGame() notify the view of the course of a match. The RVGameLogic
    // exists from OnEnterGame() until OnDestroyGame().

    // A match was prepared, and both actors stand on the court.
    virtual void OnEnterGame(RVGameLogic&) {}
    virtual void OnStartGame() {}  // the match begins; the first serve will follow
    // Called in each rendered frame, unless the match is paused.
    virtual void UpdateTime(float /*delta*/) {}
    virtual void OnHitOpAdd(const HitOp&) {}  // the player has swiped; the hit may follow later
    virtual void OnAllFinish() {}             // the match has ended, or the player has left it
    virtual void OnLeaveCourt() {}            // the view must hide everything that is still visible
    // Returns whether the match has to wait for the view, for example during a cut-scene.
    virtual bool MustMatchWait() const { return false; }
    // The match will be destroyed. No other call follows for this match.
    virtual void OnDestroyGame(const RVGameLogic&) {}

    // Shows the cut-scene that introduces the opponent. At its end, sets the match to
    // GameState::READY.
    virtual void EnterStarShow(const GameStartShowData&) {}
    // Loads the cut-scene with this ID in advance. Calls `done` afterwards, even if that fails.
    virtual void PreLoadTimeline(int /*timelineId*/, std::function<void()> done) { done(); }

    // The methods up to ShowShuttle() notify the view of what happens to the shuttle.
    virtual void OnShuttleReady() {}              // the shuttle was placed for the next serve
    virtual void OnShuttleHit(const HitInfo&) {}  // the shuttle was hit
    // The landing point of the current shot was calculated.
    virtual void OnShuttleFallCalcEnd(const Fix64_3& /*fallPoint*/, const HitInfo&) {}
    virtual void OnShuttleNet() {}      // the shuttle crosses the net
    virtual void OnShuttleFallNet() {}  // the net has stopped the shuttle
    // The shuttle has landed, and the rally is over.
    virtual void OnShuttleFinish(const FinishState&) {}
    virtual void ShowShuttle(bool /*show*/) {}

    // The methods up to ShowHeldShuttle() notify the view of what an actor does. If the view of an
    // actor is created during a match, Actor::SendStateToView() repeats the latest of these calls.
    virtual void OnActorReady(const Actor&) {}  // the actor stands ready to serve or to receive
    virtual void PlayAnimation(const Actor&, std::string_view /*name*/, int /*blendFrames*/) {}
    virtual void PlayMoveAnimation(const Actor&, std::string_view /*name*/, Fix64 /*speed*/) {}
    virtual void SetAnimSpeed(const Actor&, float /*speed*/) {}
    virtual void OnPlanToServe(const Actor&, bool /*planned*/) {}
    virtual void ShowHeldShuttle(const Actor&, bool /*show*/) {}

    virtual void PlaySfx(std::string_view /*key*/) {}
};
