// Decides whether a player's swipe counts, is too early or hits the air. A shot that was swiped in
// time waits in RVHitMgr::waitToHit until the shuttle is within reach and at the right height, and
// is then hit. Other swipes are one of these:
//
//   too early      A clear or a drop, swiped more than 30 logic frames (0.6 s) before the shuttle
//                  would land. The player still hits the shuttle, but badly.
//   into the air   A smash, swiped while its ring is not lit and was not lit up in the last 35 logic
//                  frames (0.7 s) either. The shot is lost, and the player stumbles for 0.8 s. They
//                  can swipe again, but then hit this shuttle badly.
//
// So players who swipe without watching the shuttle seldom win. Both dispatch ON_SWIPE_FAIL. The
// first levels, which teach the player to swipe, are more lenient: see MatchGuide::IsTimingTaught.
#pragma once

class Actor;
class RVGameLogic;

class SwipeTiming {
  public:
    SwipeTiming(Actor& actor, RVGameLogic& gameLogic) : actor_(actor), gameLogic_(gameLogic) {}

    // Forgets the swipes for the last shuttle.
    void Reset();
    // Hits, changes or drops the waiting shot if it is time to. Called in each logic frame while a
    // shuttle is coming. Returns false if the shot has to wait, or if there is none: the actor can
    // then run to the shuttle.
    bool HandleSwipe();

  private:
    // Stores when the ring was lit up, and whether the waiting smash was swiped in time.
    void UpdateRingState(bool isSmash);
    // Reports a clear or a drop that was swiped too early.
    void CheckEarlySwipe();
    // Drops the waiting smash.
    void FailSmash(bool stumbles);
    // Notifies the view of a wrong swipe. Unless the level is lenient, the player will hit this
    // shuttle badly.
    void ReportFailedSwipe(bool isTooEarly);
    // Returns whether the ring is still to come: the shuttle falls so steeply that the player can
    // smash it near the place where it lands.
    bool WillRingBeLit() const;

    Actor& actor_;
    RVGameLogic& gameLogic_;

    // The state for the shuttle that is coming.
    int ringLitFrame_ = 0;        // the logic frame in which the ring was lit up; 0: not yet
    bool isSmashInTime_ = false;  // the waiting smash was swiped in time
    bool canBeTooEarly_ = true;   // false after a swipe was too early, or a smash became a clear
};
