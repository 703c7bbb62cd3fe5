// Decides whether the player has swiped at the right time. A shot that was swiped at the right time
// waits in RVHitMgr::waitToHit until the shuttle is close enough and at the right height, and is
// then hit. The other swipes are mistakes:
//
//   too early      A clear or a drop, swiped more than 30 logic frames (0.6 s) before the shuttle
//                  would land. The player still hits the shuttle, but badly.
//   into the air   A smash, swiped while the smash ring was not lit. The ring shows the player when
//                  to smash (see RVHitMgr::IsSmashRingLit()); a swipe also counts within 35 logic
//                  frames (0.7 s) after the ring was lit. Otherwise the shot misses, and the player
//                  stumbles for 0.8 s. They can swipe again, but then hit this shuttle badly.
//
// Because of these rules, players who don't watch the shuttle rarely win. Both mistakes dispatch
// ON_SWIPE_FAIL. The first levels, which teach the player to swipe, don't punish them: see
// MatchGuide::IsTimingTaught().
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
    // Stores in which frame the smash ring was lit, and whether the planned smash was swiped in
    // time.
    void UpdateRingState(bool isSmash);
    // Checks whether the planned clear or drop was swiped too early.
    void CheckEarlySwipe();
    // Cancels the planned smash, which misses the shuttle.
    void FailSmash(bool stumbles);
    // Reports a wrong swipe with ON_SWIPE_FAIL. Except in the first levels, the player's next hit
    // of this shuttle will be bad.
    void ReportFailedSwipe(bool isTooEarly);
    // Returns whether the smash ring will still be lit for this shuttle. This is so if the shuttle
    // falls steeply enough to be smashed close to where it will land.
    bool WillRingBeLit() const;

    Actor& actor_;
    RVGameLogic& gameLogic_;

    // The state for the shuttle that flies towards the player.
    int ringLitFrame_ = 0;        // the logic frame in which the smash ring was lit; 0: not yet
    bool isSmashInTime_ = false;  // the planned smash was swiped in time
    bool canBeTooEarly_ = true;   // false after a too early swipe, or if a smash became a clear
};
