// The shuttle of a match. Moves the shuttle in each frame, handles the net and the landing, and
// decides who wins the rally and for what reason.
#pragma once

#include "match/fix/fix64_bounds.h"
#include "match/flight/flight_prediction.h"
#include "match/records/game_info.h"
#include "match/records/hit_info.h"
#include "match/records/lost_by.h"

class RVGameLogic;

enum class EndReasonType {
    NormalScore,  // the shuttle landed in the opponent's half
    OutOfBounds,
    SelfNet,      // a shot of the home player landed in the home half
    OpponentNet,  // a shot of the away player landed in the away half
};

struct FinishState {
    bool isHomeFieldWin = false;
    bool isHomeFieldHit = false;
    ShotType lastShotType = ShotType::None;
    Fix64 speed;
    std::int64_t lastHitId = 0;
    EndReasonType endReason = EndReasonType::NormalScore;
    LostBy lostBy = LostBy::Nothing;  // the player's mistake, if the opponent has won the rally
};

class RVBadmintonLogic {
  public:
    explicit RVBadmintonLogic(RVGameLogic& gameLogic);

    Fix64_3 curPosition;
    Fix64_3 curVelocity;
    HitInfo lastHitInfo;  // the shot that is in flight; empty if there is none
    Fix64_3 onHitPosition;
    Fix64 flyMotion;  // seconds since the hit
    bool hasBeenServed = false;
    bool lastHitFromHomeField = false;
    PredictionPoints predictionPoints;  // as if there were no net
    bool isNetInTheWay = false;         // the net will stop the shuttle, or has done so
    FinishState lastFinishState;

    void OnStartGame();  // resets everything for a new match
    void UpdateFrame();
    void OnReady();
    void OnHit(const HitInfo& info);
    // Places the shuttle at this position, where it stays until the next hit.
    void SetInitPosition(const Fix64_3& position);
    void ShowBadminton(bool isShow);

    bool BadmintonIsInField(bool isHomeField) const;
    // Returns whether the shuttle is at least at this height, or is still rising.
    bool CanReach(Fix64 height) const { return curVelocity.y > 0 || curPosition.y >= height; }
    const Fix64_3& GetNextDownPosition() const { return predictionPoints.fallPoint; }
    // Returns the flight from now on, as long as neither the net nor bullet time changes it.
    FlightPath& PathFromNow();

    // Starts bullet time: slows the flight down for a number of logic frames, or until the next
    // hit. An actor can do this once per shot. Before the call, check IsBulletTimeUseful().
    void DoBulletTime(std::int64_t actorID, Fix64 totalFrameTimes, Fix64 rate);
    void CancelBulletTime(std::int64_t actorID);
    bool IsBulletTimeUseful(std::int64_t actorID) const { return actorID != lastBulletTimeActor_; }
    bool IsInBulletTime() const { return isInBulletTime_; }

    BadmintonInfo ConvertBadmintonInfo() const;
    void ForceSyncActorInfo(const BadmintonInfo& info);

  private:
    void TryCalculateEndPos();
    bool WillHitNet();  // follows the predicted flight to the net
    void HandleNetCrossing(const Fix64_3& previous);
    void OnOver();
    bool IsHomeFieldWin(bool isHomeHit, bool isOnHomeHalf, bool isInside) const;
    bool IsHomeFieldWinByServe(bool isHomeServe) const;

    RVGameLogic& gameLogic_;
    FlightPath path_;

    bool isInBulletTime_ = false;
    std::int64_t lastBulletTimeActor_ = -1;
    Fix64 bulletTimeRate_;
    Fix64 totlaFrameTimes_;
    int curBulletTime_ = 0;
};
