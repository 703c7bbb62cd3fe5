// The results of matches, as the result panels show them.
#pragma once

#include <string>
#include <vector>

#include "data/rewards/reward_item.h"
#include "match/modes/match_mode.h"

// A line of the statistics that the result panel of a duel shows.
struct ResultRatingDescItem {
    int id = 0;  // ID in the table SettlementScoreConf
    float time = 0;
    float data = 0;  // the number in this line, as counted by the server
};

// The result of a tower floor or of a president's challenge.
struct ChallengeResult {
    bool isWin = false;
    int homeScore = 0, awayScore = 0;
    bool isShowScore = true;  // false for training floors
    std::vector<RewardItem> reward;
    LostBy lostMostBy = LostBy::Nothing;
    std::string lesson;  // only for training floors: what the player has practised
};

struct ResultInfo {
    ResultInfo() = default;
    explicit ResultInfo(const MatchReport& report)
        : isHomeWin(report.result == MatchResult::Win),
          homeScore(report.selfMatchScore),
          awayScore(report.rivalMatchScore),
          lostMostBy(report.lostMostBy),
          returns(report.returns) {}

    // Returns whether the player has left the match before it could show a mistake.
    bool HasLeftEarly() const { return !isHomeWin && lostMostBy == LostBy::Nothing; }

    bool isHomeWin = false;
    int homeScore = 0, awayScore = 0;
    LostBy lostMostBy = LostBy::Nothing;
    ReturnCounts returns;
    // The fields below come from the server and are only set for duels.
    int rankScore = 0, rankScoreChange = 0;
    int rivalScore = 0, rivalScoreChange = 0;
    int ratingScore = 0;
    bool isNewRecord = false;
    std::vector<ResultRatingDescItem> recordList;
    std::vector<RewardItem> rewardList;
};
