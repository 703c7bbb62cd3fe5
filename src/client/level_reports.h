// Tells the game server of story levels: which one begins, and how it ended. The player never waits
// for it. While there is no link, they wait here, a result even until the next start of the game;
// one after another, since the server knows of only one at a time.
#pragma once

#include <deque>
#include <optional>

#include "engine/tasks/task.h"
#include "match/modes/match_mode.h"

class LevelReports : public engine::Owner {
  public:
    LevelReports();

    void Begin(int levelId) { levels_.push_back({levelId, {}}); }
    void End(const MatchReport& report) {
        if (!levels_.empty()) levels_.back().report = report;
    }

  private:
    struct Level {
        int id;
        std::optional<MatchReport> report;
    };

    engine::Task<> Send();
    engine::Task<> Send(const Level& level);
    engine::Task<> SendKeptResult();

    std::deque<Level> levels_;  // the first is being told of
};
