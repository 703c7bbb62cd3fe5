// Straight into a story level, since there is no lobby yet that leads to it: prepares it, lets it
// be played, and the next one when it is asked for.
#pragma once

#include <memory>
#include <string>

#include "client/level_reports.h"
#include "engine/tasks/task.h"
#include "match/match_runner.h"
#include "match_view/match_presenter.h"

class StoryMatch : public MatchPresenter,
                   public MatchRunner,
                   public engine::Owner {
  public:
    StoryMatch();
    ~StoryMatch() override;

    // Begins as soon as everything is loaded. When something is missing, the player is told what,
    // and may try again or quit.
    void Play(int levelId);
    const std::string& Error() const { return error_; }
    bool HasBegun() const { return hasBegun_; }

    void OnFinish(const RVGameLogic& logic) override;
    void ReportResult(const MatchReport& report, std::function<void()> answered) override;

  private:
    void ListenToPanels();
    engine::Task<> Prepare(int levelId);
    engine::Task<> OfferRetry();

    void OnViewClose(int uid, std::string name);

    int levelId_ = 0;  // the one that is played, then the next one
    std::unique_ptr<engine::CancellationSource> preparing_;
    LevelReports reports_;
    std::string error_;
    std::string missing_;  // the last thing that a match needs and that could not be loaded
    bool hasBegun_ = false;
};
