// The score of a match, and statistics about how the player has played. "Home" is the player's
// side.
#pragma once

#include <array>

#include "match/records/game_info.h"
#include "match/records/hit_info.h"
#include "match/records/lost_by.h"

class RVGameLogic;
struct FinishState;

// How the player has returned shuttles. This shows whether they have followed advice.
struct ReturnCounts {
    std::array<int, 4> bySwipeTime{};  // clears and drops; the index is a SwipeTimeType
    int drops = 0, smashes = 0;
    int missedSmashes = 0;                // see SwipeTiming::HasMissedSmash()
    int longClears = 0, shortClears = 0;  // see RVGameCounters::longClearCount
    int lostAside = 0;                    // points lost by LostBy::Aside
};

// The counters that are reset to 0 at the start of a match.
struct RVGameCounters {
    int homeCourtScore = 0;
    int awayCourtScore = 0;

    // The counters below are about the player.
    int playerHitCount = 0;
    int playerSmashCount = 0;
    int playerSmashCombo = 0;
    int maxSmashCombo = 0;
    int playerMissCount = 0;
    int playerKeepReturnCount = 0;  // returns in a row since the last serve
    int maxPlayerKeepReturnCount = 0;
    int dropFarCount = 0;
    // Clears after swipes of full length, and after shorter ones. Those that may have been planned
    // as smashes are left out: see OnHit().
    int longClearCount = 0, shortClearCount = 0;
    int dropNearCount = 0;
    int flySmashCount = 0;
    int playerCurHitCount = 0;         // hits in the current rally
    int missedSmashCount = 0;          // see SwipeTiming::HasMissedSmash()
    std::array<int, 4> swipeCounts{};  // clears and drops; the index is a SwipeTimeType
    // The index is a LostBy.
    std::array<int, static_cast<std::size_t>(LostBy::Chance) + 1> lostPoints{};
    // The logic frame in which the player lost the last point by NoSwipe. 0: by another mistake.
    int noSwipeFrame = 0;
};

class RVGameStatistics : public RVGameCounters {
  public:
    explicit RVGameStatistics(RVGameLogic& gameLogic) : gameLogic_(gameLogic) {}

    int scoreMax = 5;          // points needed to win; a lead of two points is needed too
    int playerJuiceCount = 0;  // always 0, because drinks are not counted
    bool isHomeWin = false;    // only valid when the match is decided
    bool isForbidden = false;  // true: points don't count, as in lessons
    bool isFinish = false;

    void OnStartGame(int maxScore) { scoreMax = maxScore; }
    void Reset() { static_cast<RVGameCounters&>(*this) = {}; }
    // Called before each hit of both players. Finds out whether it is a mistake: see Mistake().
    void FindMistake(const HitInfo& hit);
    // Called after each hit of both players.
    void OnHit(const HitInfo& info);
    // Called when the player has swiped at the wrong time. Of several mistakes with the same
    // shuttle, the first one counts, because it spoils the others.
    void OnWrongSwipe(LostBy mistake);
    // Called for each swipe of the player. The first one after the landing was too late.
    void OnSwipe();
    // Called when a rally is over. fallState is 3 if the shuttle landed outside the court.
    // Otherwise it is 1 if the last hitter won the rally, and 2 if they lost it.
    void OnSingleFinish(bool isHomeFieldWin, int fallState);
    void CheckGameFinish();
    void ForbiddenScore(bool forbidden) { isForbidden = forbidden; }

    int GetFinishScore() const { return scoreMax; }
    int GetCurScore(bool isHomeCourt) const {
        return isHomeCourt ? homeCourtScore : awayCourtScore;
    }
    // A player with an odd score serves from the left.
    bool IsServeLeft(bool isHomeCourt) const { return GetCurScore(isHomeCourt) % 2 != 0; }
    // Returns the mistake that has lost most points. Nothing: the player is not behind, or has lost
    // few points. Chance: the player has lost all of them by good hits.
    LostBy LostMostBy() const;
    ReturnCounts CountReturns() const {
        return {.bySwipeTime = swipeCounts,
                .drops = dropNearCount,
                .smashes = playerSmashCount,
                .missedSmashes = missedSmashCount,
                .longClears = longClearCount,
                .shortClears = shortClearCount,
                .lostAside = lostPoints[static_cast<std::size_t>(LostBy::Aside)]};
    }
    StatisticsInfo ConvertStatisticInfo() const { return {awayCourtScore, homeCourtScore}; }

    // Returns the player's mistake with the shuttle in flight: a swipe at the wrong time, or a hit
    // that is not good.
    LostBy Mistake() const { return mistake_; }
    // Returns the player's mistake in a rally that is over. Call it when the shuttle has landed.
    LostBy ReasonOf(const FinishState& lost) const;

  private:
    // Returns whether the last shot has crossed a side line because the player aimed there, and not
    // only by its random deviation.
    bool IsAimedAside() const;
    // Returns whether the last shot has crossed the back line. Good hits do so only after long
    // swipes.
    bool IsTooLong() const;

    RVGameLogic& gameLogic_;
    LostBy mistake_ = LostBy::Nothing;  // see Mistake()
};
