// Plays story levels without a server, against the opponents from the tables. Results are not
// saved. For tools and tests.
#pragma once

#include "ui/match/game_matches.h"

class OfflineMatches : public GameMatches {
  public:
    // Starts a level as soon as everything is loaded, and then sets BattleManager::isInBattle.
    // Level 0 is the tutorial.
    void Play(int levelId);

    void StoreResult(const MatchReport&) override {}
    void ReportResult(const MatchReport& report, std::function<void()> answered) override;
    void ReportUnplayed(MatchMode) override {}
};
