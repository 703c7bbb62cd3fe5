// How a match ended, as its result screen shows it.
#pragma once

#include <vector>

#include "data/rewards/reward_item.h"
#include "match/modes/match_mode.h"

struct ResultRatingDescItem {
    int id = 0;  // a row of SettlementScoreConf
    float time = 0;
    float data = 0;  // what the server counted
};

// Of a floor of the tower or the president's challenge.
struct ChallengeResult {
    bool isWin = false;
    int homeScore = 0, awayScore = 0;
    bool isShowScore = true;  // not of a floor that teaches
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
    bool isHasty = false;  // many of his swipes came too early
    // Of a duel, from the server.
    int rankScore = 0, rankScoreChange = 0;
    int rivalScore = 0, rivalScoreChange = 0;
    int ratingScore = 0;
    bool isNewRecord = false;
    std::vector<ResultRatingDescItem> recordList;
    std::vector<RewardItem> rewardList;
};
