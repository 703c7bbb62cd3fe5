// The result of a match, as its result panel shows it.
#pragma once

#include <vector>

#include "data/rewards/reward_item.h"
#include "match/modes/match_mode.h"

struct ResultRatingDescItem {
    int id = 0;  // ID in the table SettlementScoreConf
    float time = 0;
    float data = 0;  // the count from the server
};

// The result of a tower floor or of the president's challenge.
struct ChallengeResult {
    bool isWin = false;
    int homeScore = 0, awayScore = 0;
    bool isShowScore = true;  // false for training floors
    std::vector<RewardItem> reward;
};

struct ResultInfo {
    ResultInfo() = default;
    explicit ResultInfo(const MatchReport& report)
        : isHomeWin(report.result == MatchResult::Win),
          homeScore(report.selfMatchScore),
          awayScore(report.rivalMatchScore),
          isHasty(report.earlySwipes * 3 > report.hitNum) {}

    bool isHomeWin = false;
    int homeScore = 0, awayScore = 0;
    bool isHasty = false;  // many swipes of the player were too early
    // Only for duels, from the server.
    int rankScore = 0, rankScoreChange = 0;
    int rivalScore = 0, rivalScoreChange = 0;
    int ratingScore = 0;
    bool isNewRecord = false;
    std::vector<ResultRatingDescItem> recordList;
    std::vector<RewardItem> rewardList;
};
