// Story levels without a server, against the opponents of the tables: nobody counts them. For tools
// and tests.
#pragma once

#include "ui/match/game_matches.h"

class Practice : public GameMatches {
  public:
    // As soon as everything is loaded; BattleManager::isInBattle rises then. 0: the tutorial.
    void Play(int levelId);

    void ReportResult(const MatchReport& report, std::function<void()> answered) override;
};
