// Decides whether the player has swiped at the right time. After a swipe, the planned shot waits in
// RVHitMgr::waitToHit until the shuttle is close enough and at the right height. Then the player's
// character hits the shuttle. Two mistakes are possible:
//
//   Early clear or drop   The player swipes long before the shuttle would land. The character hits
//                         the shuttle, but badly.
//   Smash in the air      The player swipes a smash although the smash ring has not lit up. The
//                         character misses and stumbles. The player can swipe again. Late smashes
//                         are no mistake: if the shuttle is too low by then, they become clears.
//                         Only where nothing but smashes counts, they miss, too.
//
// Both mistakes dispatch ON_SWIPE_FAIL and spoil the next shot (see willHitBadly), so players who
// don't watch the shuttle rarely win. The first levels don't punish them: see
// MatchGuide::IsTimingTaught(). Mark() and IsTimeForClear() decide which marks show the player when
// to swipe.
#pragma once

#include "match/fix/fix64.h"

class Actor;
class RVGameLogic;
enum class LostBy;

// The mark at the shuttle that shows the player when and in which direction to swipe.
enum class SwipeMark {
    None,
    Up,    // a clear or drop
    Down,  // a smash: the smash ring
};

class SwipeTiming {
  public:
    // A clear or drop is too early if the shuttle would land more than this number of logic frames
    // later. A logic frame takes 0.02 s.
    static constexpr int EarliestBeforeLanding = 30;
    // The same for exhausted players. They need more time, because no bullet time slows the shuttle
    // down for them. Early swipes don't bring them good hits, as all their hits are bad ones.
    static constexpr int EarliestWhenExhausted = 48;
    // How many logic frames before this moment the arrow for a clear or drop appears, unless the
    // player sees the smash ring. Players need longer than this to see it and finish a swipe.
    static constexpr int ShortestReaction = 7;
    // How long the ring around the shuttle closes before a clear or drop, in seconds. This is the
    // length of its animation. Players without stamina get no bullet time, so their ring closes
    // sooner if the shuttle would land before the end of a swipe.
    static constexpr Fix64 LongestRingSeconds{0.55f};
    // How many logic frames before the hit the smash ring can light up. If it were much earlier,
    // players who run to the net and smash in a fixed rhythm would always swipe while it is lit,
    // and win many matches without looking.
    static constexpr int LongestRing = 32;
    // The smash ring stays dark for serves whose highest point is lower than this, in metres. These
    // are about three of five. All serves arrive at the same moment, so players who swipe down in a
    // fixed rhythm could smash each of them without looking.
    static constexpr Fix64 LowestServeToSmash{2.5f};
    // How long the character stumbles after a smash in the air, in seconds.
    static constexpr Fix64 StumbleTime{0.8f};
    // How many times as far a shot can deviate after a mistake. Without this, players who swipe
    // without looking would win half of the matches against opponents who smash.
    static constexpr int MistakeDeviation = 2;

    SwipeTiming(Actor& actor, RVGameLogic& gameLogic) : actor_(actor), gameLogic_(gameLogic) {}

    // Resets the state for the next shuttle.
    void Reset();
    // Hits, changes or cancels the planned shot if it is time to do so. Called in each logic frame
    // while a shuttle flies towards the player. Returns false if nothing has happened, so that the
    // actor can run to the shuttle.
    bool UpdatePlannedShot();
    // Returns the mark that the player should follow now. If both a smash and another shot are
    // possible and wanted, this is SwipeMark::Down.
    SwipeMark Mark() const;
    // Returns whether an arrow should ask the player for a clear or drop now. In contrast to
    // Mark(), this does not depend on the smash ring: while both shots are in time, the player can
    // choose.
    bool IsTimeForClear() const;
    // Returns in how many seconds the ring for a clear or drop should close if it appears now.
    Fix64 RingSeconds() const;
    // Returns whether this ring had closed when the player swiped the planned clear or drop. With
    // stamina, the hit is then a good one.
    bool HasWaitedForRing() const { return hasWaitedForRing_; }
    // Returns whether the smash ring is lit. This ring on the court shows the player when to smash:
    // a smash that is swiped while it is lit will hit the shuttle.
    bool IsSmashRingLit() const;
    // Returns the direction that the arrow at the smash ring shows, in degrees: 90 is straight
    // down, more is further to the right. Players receive serves near a side line, where one of
    // eight smashes straight ahead would fly out, because swipes are never exactly straight. So the
    // arrow leans after a serve, and the smash flies towards the middle of the court. In drills, it
    // leans so that the smash flies to the target, or towards it if the target is far aside.
    Fix64 SmashAngle() const;
    // Returns whether the smash ring has lit up for this shuttle. It may have gone out since.
    bool HasRingBeenLit() const { return hasRingBeenLit_; }
    // Returns whether the player should have smashed this shuttle, if they play a clear or drop.
    // This is no mistake if the map advises clears, or if the opponent returns smashes better,
    // unless a drill or a lesson only wants smashes.
    bool HasMissedSmash() const;

    // True after a mistake, until the next shuttle. The smash ring then stays dark, and the next
    // shot deviates further. It is also a bad hit unless it is a smash.
    bool willHitBadly = false;

  private:
    // Stores whether the smash ring has lit up, and whether the planned smash was swiped in time.
    void UpdateRingState(bool isSmash);
    // Returns whether the planned clear or drop should wait, because the shuttle will soon be close
    // enough for a good hit. After flat returns, it is still a little too far away when the ring
    // closes. Players who have waited for the ring would not understand why their shot flies out.
    bool WillHitBetterSoon() const;
    // Stores when the ring for a clear or drop closes, and whether the player waits for it.
    void UpdateClearRing();
    // Reports a failed swipe if the planned clear or drop was swiped too early.
    void CheckEarlySwipe();
    // Cancels the planned smash, which misses the shuttle, and reports it.
    void FailSmash(bool stumbles, bool isTooEarly);
    // Reports a wrong swipe with ON_SWIPE_FAIL. Except in the first levels, it also sets
    // willHitBadly.
    void ReportFailedSwipe(LostBy mistake);
    // Returns whether the player should play clears or drops now.
    bool IsClearWanted() const;
    // Returns how many logic frames before the landing the player can swipe a clear or drop.
    int EarliestClear() const;
    // Returns whether a shot of the opponent flies towards the player and will cross the net.
    bool IsShuttleComing() const;
    // Returns whether the shuttle is a serve that is too low for the smash ring to light up.
    bool IsLowServe() const;
    // Returns whether the smash ring will still light up for this shuttle. It only does so if the
    // shuttle falls so steeply that it can be smashed close to where it will land.
    bool WillRingBeLit() const;

    Actor& actor_;
    RVGameLogic& gameLogic_;

    // The state for the shuttle that flies towards the player.
    bool hasRingBeenLit_ = false;  // the smash ring has lit up
    bool isSmashInTime_ = false;   // the planned smash was swiped in time
    bool canBeTooEarly_ = true;    // false after a too early swipe, or if a smash became a clear
    int ringEndFrame_ = 0;         // when the ring for a clear or drop closes; 0: not visible yet
    bool hasWaitedForRing_ = false;
};
