// The score of a match and what the player did in it. "Home" is the player's side.
#pragma once

#include "match/records/game_info.h"
#include "match/records/hit_info.h"

class RVGameLogic;

// All that a new match sets back to 0.
struct RVGameCounters {
    int homeCourtScore = 0;
    int awayCourtScore = 0;

    // The player's.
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
    int earlySwipeCount = 0;    // that he has felt: a bad hit, or the air
};

class RVGameStatistics : public RVGameCounters {
  public:
    explicit RVGameStatistics(RVGameLogic& gameLogic) : gameLogic_(gameLogic) {}

    int scoreMax = 5;  // points that win, with a lead of two
    int playerJuiceCount = 0;
    bool isHomeWin = false;    // once the match is decided
    bool isForbidden = false;  // teaching modes don't count points
    bool isFinish = false;

    void OnStartGame(int maxScore) { scoreMax = maxScore; }
    void Reset() { static_cast<RVGameCounters&>(*this) = {}; }
    // A hit of either side has been carried out.
    void OnHit(const HitInfo& info);
    // A rally is over; fallState says where the shuttle fell, see RVBadmintonLogic.
    void OnSingleFinish(bool isHomeFieldWin, int fallState);
    void CheckGameFinish();
    void ForbiddenScore(bool forbidden) { isForbidden = forbidden; }

    int GetFinishScore() const { return scoreMax; }
    int GetCurScore(bool isHomeCourt) const {
        return isHomeCourt ? homeCourtScore : awayCourtScore;
    }
    // One serves from the left with an odd score.
    bool IsServeLeft(bool isHomeCourt) const { return GetCurScore(isHomeCourt) % 2 != 0; }
    StatisticsInfo ConvertStatisticInfo() const { return {awayCourtScore, homeCourtScore}; }

  private:
    RVGameLogic& gameLogic_;
};
