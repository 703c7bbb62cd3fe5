// The score of a match and statistics about the player. "Home" is the player's side.
#pragma once

#include "match/records/game_info.h"
#include "match/records/hit_info.h"

class RVGameLogic;

// The counters that start at 0 in each match.
struct RVGameCounters {
    int homeCourtScore = 0;
    int awayCourtScore = 0;

    // The following are about the player.
    int playerHitCount = 0;
    int playerSmashCount = 0;
    int playerSmashCombo = 0;
    int maxSmashCombo = 0;
    int playerMissCount = 0;
    int playerKeepReturnCount = 0;  // returns since the last serve
    int maxPlayerKeepReturnCount = 0;
    int dropFarCount = 0;
    int dropNearCount = 0;
    int flySmashCount = 0;
    int playerCurHitCount = 0;  // hits in this rally
    int earlySwipeCount = 0;    // too early swipes that led to a bad hit or a smash at the air
};

class RVGameStatistics : public RVGameCounters {
  public:
    explicit RVGameStatistics(RVGameLogic& gameLogic) : gameLogic_(gameLogic) {}

    int scoreMax = 5;  // points needed to win, with a lead of two
    int playerJuiceCount = 0;
    bool isHomeWin = false;    // valid when the match is decided
    bool isForbidden = false;  // true: points are not counted, as in lessons
    bool isFinish = false;

    void OnStartGame(int maxScore) { scoreMax = maxScore; }
    void Reset() { static_cast<RVGameCounters&>(*this) = {}; }
    // Called when a hit of either side was performed.
    void OnHit(const HitInfo& info);
    // Called when a rally is over. fallState: 1 the last hitter won, 2 the last hitter lost, 3 the
    // shuttle landed outside the court.
    void OnSingleFinish(bool isHomeFieldWin, int fallState);
    void CheckGameFinish();
    void ForbiddenScore(bool forbidden) { isForbidden = forbidden; }

    int GetFinishScore() const { return scoreMax; }
    int GetCurScore(bool isHomeCourt) const {
        return isHomeCourt ? homeCourtScore : awayCourtScore;
    }
    // A player with an odd score serves from the left.
    bool IsServeLeft(bool isHomeCourt) const { return GetCurScore(isHomeCourt) % 2 != 0; }
    StatisticsInfo ConvertStatisticInfo() const { return {awayCourtScore, homeCourtScore}; }

  private:
    RVGameLogic& gameLogic_;
};
