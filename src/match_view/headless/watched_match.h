// A match that runs by itself and can be looked at: for pictures, tests and benchmarks. It
// stands in for the parts of the game that prepare a match. Needs an engine; Step moves it.
#pragma once

#include <optional>

#include "match/headless/auto_player.h"
#include "match/match_runner.h"
#include "match/modes/match_mode.h"
#include "match_view/match_presenter.h"

class WatchedMatch : public MatchPresenter, public MatchRunner {
  public:
    WatchedMatch();
    ~WatchedMatch() override;

    bool isAutoPlayed = true;  // else the player's side waits for fingers
    Skill skill = Skill::Varies;
    int seed = 1;
    MatchMode mode = MatchMode::Level;

    // The match of that number. Empty when it began, else why it could not. A map of another name
    // replaces its own.
    std::string Start(int id, const std::string& map = {});
    bool IsOver() const;

    void OnLogicFrame(const RVGameLogic& logic, int frame) override;

  private:
    std::optional<AutoPlayer> autoPlayer_;
};
