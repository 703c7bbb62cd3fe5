// Decides whether the player has swiped at the right time. After a swipe, the planned shot waits in
// RVHitMgr::waitToHit until the shuttle is close enough and at the right height. Then the player's
// character hits the shuttle. Two mistakes are possible:
//
//   Early clear or drop   The player swipes more than 30 logic frames (0.6 s) before the shuttle
//                         would land. The character hits the shuttle, but badly.
//   Smash at a bad time   A smash must be swiped while the smash ring is lit (see
//                         RVHitMgr::IsSmashRingLit()) or within 35 logic frames (0.7 s) after it
//                         lights up. Otherwise the character misses and stumbles for 0.8 s. The
//                         player can swipe again, but the hit will be bad.
//
// Because of these rules, players who don't watch the shuttle rarely win. Both mistakes dispatch
// ON_SWIPE_FAIL. The first levels don't punish them: see MatchGuide::IsTimingTaught().
#pragma once

class Actor;
class RVGameLogic;

class SwipeTiming {
  public:
    SwipeTiming(Actor& actor, RVGameLogic& gameLogic) : actor_(actor), gameLogic_(gameLogic) {}

    // Resets the state for the next shuttle.
    void Reset();
    // Hits, changes or cancels the planned shot if it is time to do so. Called in each logic frame
    // while a shuttle flies towards the player. Returns false if nothing has happened, so that the
    // actor can run to the shuttle.
    bool HandleSwipe();

  private:
    // Stores when the smash ring lights up, and whether the planned smash was swiped in time.
    void UpdateRingState(bool isSmash);
    // Reports a failed swipe if the planned clear or drop was swiped too early.
    void CheckEarlySwipe();
    // Cancels the planned smash, which misses the shuttle.
    void FailSmash(bool stumbles);
    // Reports a wrong swipe with ON_SWIPE_FAIL. Except in the first levels, the player's next hit
    // of this shuttle will be bad.
    void ReportFailedSwipe(bool isTooEarly);
    // Returns whether the smash ring will still light up for this shuttle. It only does so if the
    // shuttle falls so steeply that it can be smashed close to where it will land.
    bool WillRingBeLit() const;

    Actor& actor_;
    RVGameLogic& gameLogic_;

    // The state for the shuttle that flies towards the player.
    int ringLitFrame_ = 0;  // the logic frame in which the smash ring lit up; 0: it has stayed dark
    bool isSmashInTime_ = false;  // the planned smash was swiped in time
    bool canBeTooEarly_ = true;   // false after a too early swipe, or if a smash became a clear
};
