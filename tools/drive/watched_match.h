// A visible match that plays by itself, for screenshots, tests and benchmarks. It replaces the
// parts of the game that prepare a match. It needs an engine and advances with engine::Step().
#pragma once

#include <optional>

#include "headless/auto_player.h"
#include "match/match_runner.h"
#include "match/modes/match_mode.h"
#include "match_view/match_presenter.h"

class WatchedMatch : public MatchPresenter, public MatchRunner {
  public:
    WatchedMatch();
    ~WatchedMatch() override;

    bool isAutoPlayed = true;  // false: a person or a test plays for the home player
    PlayStyle style = PlayStyle::Varies;
    int seed = 1;
    MatchMode mode = MatchMode::Level;

    // Starts the match with this id. Returns an error message, empty on success. If `map` is not
    // empty, it replaces the map of the match.
    std::string Start(int id, const std::string& map = {});
    bool IsOver() const;

    void OnLogicFrame(const RVGameLogic& logic, int frame) override;

  private:
    std::optional<AutoPlayer> autoPlayer_;
};
