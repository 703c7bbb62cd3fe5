// What a match wants seen and heard. The picture of the match answers; without one, a match runs
// headless. What merely happened (a hit, a point, the end) also goes through the event dispatcher.
#pragma once

#include <functional>
#include <string_view>

#include "core/asked_of.h"
#include "match/fix/fix64_3.h"

class Actor;
class RVGameLogic;
struct FinishState;
struct GameStartShowData;
struct HitInfo;
struct HitOp;

class MatchShow : public AskedOf<MatchShow> {
  public:
    virtual ~MatchShow() = default;

    // A match from its entry to its end. Between these calls the logic is there.
    virtual void OnEnterGame(RVGameLogic&) {}    // both players stand on the court
    virtual void OnStartGame() {}                // its first serve is prepared
    virtual void UpdateTime(float /*delta*/) {}  // once a rendered frame, unless the match pauses
    virtual void OnHitOpAdd(const HitOp&) {}     // the player has swiped; the hit may come later
    virtual void OnAllFinish() {}                // the match is over, or was left
    virtual void OnLeaveCourt() {}               // nothing of it may stay visible
    // Something has to be seen before a rally begins or goes on.
    virtual bool IsBusy() const { return false; }
    virtual void OnDestroyGame(const RVGameLogic&) {}  // the last call for that logic

    // Introduces the opponent, then puts the match into READY.
    virtual void EnterStarShow(const GameStartShowData&) {}
    // Loads such an introduction; `done` is called in any case.
    virtual void PreLoadTimeline(int /*timelineId*/, std::function<void()> done) { done(); }

    // The shuttle.
    virtual void OnShuttleReady() {}              // lies in the server's hand
    virtual void OnShuttleHit(const HitInfo&) {}  // has just left a racket
    // Where this flight will end, as soon as that is known.
    virtual void OnShuttleFallCalcEnd(const Fix64_3& /*fallPoint*/, const HitInfo&) {}
    virtual void OnShuttleNet() {}                       // is above or below the net's tape
    virtual void OnShuttleFallNet() {}                   // was stopped by the net
    virtual void OnShuttleFinish(const FinishState&) {}  // lies on the floor: the rally is over
    virtual void ShowShuttle(bool /*show*/) {}

    // One of the players. Cues given before his view exists come again through Actor::ReplayCues.
    virtual void OnActorReady(const Actor&) {}  // stands where he serves or receives
    virtual void PlayAnimation(const Actor&, std::string_view /*name*/, int /*blendFrames*/) {}
    virtual void PlayMoveAnimation(const Actor&, std::string_view /*name*/, Fix64 /*speed*/) {}
    virtual void SetAnimSpeed(const Actor&, float /*speed*/) {}
    virtual void OnPlanToServe(const Actor&, bool /*planned*/) {}
    virtual void ShowHeldShuttle(const Actor&, bool /*show*/) {}

    virtual void PlaySfx(std::string_view /*key*/) {}
};
