// The game's implementation of MatchStarter and MatchRunner: loads a match, starts it, introduces
// the opponent, sends the result to the server and opens the result panel.
#pragma once

#include "data/match/match_starter.h"
#include "engine/tasks/task.h"
#include "match/match_runner.h"
#include "match/modes/match_mode.h"
#include "match_view/match_presenter.h"

class GameMatches : public MatchPresenter,
                    public MatchStarter,
                    public MatchRunner,
                    public engine::Owner {
  public:
    GameMatches();
    ~GameMatches() override;

    void PreloadGame() override;
    void StartGame() override;
    void Cancel() override;
    void PreLoadTowerGame(const Share::RobotData& robot) override;
    void PreLoadPresidentChallenge(const Share::RobotData& robot) override;
    void StartTowerGame() override;
    void StartTrainGame(int trainId, const Share::RobotData& robot) override;
    void PreloadSpecializeTrainingGame(int drillId) override;
    void PreloadGuideGame() override;
    void StartSpecializeTrainingGame() override { StartGame(); }

    void EnterStarShow(const GameStartShowData& opponent) override;
    void StoreResult(const MatchReport& report) override;
    void ReportResult(const MatchReport& report, std::function<void()> answered) override;
    // Lets the server return what a match has cost, because it can't be played.
    virtual void ReportUnplayed(MatchMode mode);

  private:
    void Prepare(MatchMode mode, int id);
    engine::Task<> LoadMatch(MatchPlan plan);
    void StartIfReady();
    void Fail(MatchMode mode, const std::string& reason);

    void EndTower(const MatchReport& report, std::function<void()> answered);
    void EndPresident(const MatchReport& report, std::function<void()> answered);

    // Exists while a match is loading or running. Destroying it cancels the loading.
    std::unique_ptr<engine::CancellationSource> preparing_;
    bool isReady_ = false, isStartRequested_ = false;
};
