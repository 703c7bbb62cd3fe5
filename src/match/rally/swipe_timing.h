// Decides whether a player's swipe came in time for the shuttle that is coming. The swiped shot
// waits in RVHitMgr::waitToHit until the shuttle is within reach and at the right height, but:
//
//   clear, drop   If the shuttle would land more than 30 logic frames (0.6 s) after the swipe, the
//                 swipe is too early. The player still hits this shuttle, but badly.
//   smash         If the ring for smashes is neither lit at the swipe nor was lit up less than 35
//                 logic frames (0.7 s) before, the player smashes the air: the shot is lost, and
//                 the player stumbles for 0.8 s. A later clear or drop at this shuttle is bad.
//
// Both dispatch ON_SWIPE_FAIL. A smash in time becomes a clear if the shuttle falls too low for it.
// A new player's first matches don't punish wrong swipes (see MatchGuide::IsTimingTaught).
#pragma once

class Actor;
class RVGameLogic;

class SwipeTiming {
  public:
    SwipeTiming(Actor& actor, RVGameLogic& gameLogic) : actor_(actor), gameLogic_(gameLogic) {}

    void Forget();  // resets the state for the next shuttle
    // Plays, changes or drops the waiting shot, once in each logic frame while a shuttle is coming.
    // Returns false if there was nothing to do, so that the actor can run to the shuttle.
    bool PlaySwipe();

  private:
    // Stores when the ring for a smash was lit, and whether the waiting smash was swiped in time.
    void WatchRing(bool isSmash);
    // Notifies the player of a swipe long before the shuttle arrives.
    void CheckEarlySwipe();
    void SmashAir(bool costsTime);
    void Spoil(bool isEarly);  // a wrong swipe: this shuttle will be hit badly
    // Returns whether the ring is still to come: the shuttle falls so steeply that the player can
    // smash it near the place where it lands.
    bool WillRingBeLit() const;

    Actor& actor_;
    RVGameLogic& gameLogic_;

    // The state for the shuttle that is coming.
    int ringFrame_ = 0;      // when the ring for a smash was lit; 0: not yet
    bool isTimely_ = false;  // the waiting smash was swiped in time
    bool isJudged_ = false;  // swipes no longer count as too early
};
