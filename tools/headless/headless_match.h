// Plays a whole match without a window and as fast as possible, for the developers' tool, tests and
// benchmarks. The player's swipes come from a recording (MatchScript) or from an AutoPlayer. To
// watch the match, derive from this class and override methods of MatchView.
#pragma once

#include "headless/auto_player.h"
#include "headless/match_script.h"
#include "headless/state_hash.h"
#include "match/battle_manager.h"
#include "match/match_runner.h"
#include "match/match_view.h"
#include "match/rally/game_statistics.h"

class HeadlessMatch : public MatchView, public MatchRunner {
  public:
    HeadlessMatch();
    ~HeadlessMatch() override;

    // Prepares a match of this mode, by its ID in the mode's table. The player gets the attributes
    // of the robot playerId. Returns false if there is no match with this ID.
    [[nodiscard]] bool SetMatch(MatchMode mode, int id, int playerId);
    // Prepares a recorded match with its settings and commands.
    [[nodiscard]] bool SetMatch(const MatchScript& recording);

    ActorInfo player;
    ActorInfo robot;
    MatchPlan plan;
    float physicsStep = 0.02f;
    int maxFrames = 100000;  // logic frames after which Play() gives up
    bool withHash = false;

    // The player's commands. If there is none, an AutoPlayer plays.
    std::optional<MatchScript> script;
    PlayStyle style = PlayStyle::Varies;  // how the AutoPlayer plays
    Habits habits;                        // faults of the AutoPlayer, and advice that it follows
    int seed = 1;                         // the same seed leads to the same random numbers
    // All commands of the last match, from the script or from the AutoPlayer.
    std::vector<MatchCommand> played;

    // Plays the match. Returns false if it did not start or did not end.
    [[nodiscard]] bool Play();
    // Returns an error message that says which match it was, for use after Play() has failed.
    std::string Failure() const;
    // Returns an error if the hash of the match differs from the one in its recording, otherwise an
    // empty string.
    std::string CheckHash() const;

    int frames = 0;
    RVGameCounters result;
    bool isHomeWin = false;
    MatchReport report;  // the result that would be sent to the server
    StateHash hash;      // a hash of the states in all frames, if withHash is true

    void OnLogicFrame(const RVGameLogic& logic, int frame) override;
    void OnFinish(const RVGameLogic& logic) override;
    void ReportResult(const MatchReport& report, std::function<void()> answered) override;

  private:
    void AddState(const RVGameLogic& logic);

    AutoPlayer autoPlayer_{1};
    std::size_t nextCommand_ = 0;
};
