// Plays a whole match with BattleManager, without a window and as fast as possible, for the
// developers' tool, tests and benchmarks. To watch the match, override methods of MatchView.
#pragma once

#include "match/battle_manager.h"
#include "match/headless/auto_player.h"
#include "match/headless/match_script.h"
#include "match/headless/state_hash.h"
#include "match/match_runner.h"
#include "match/match_view.h"
#include "match/rally/game_statistics.h"

class HeadlessMatch : public MatchView, public MatchRunner {
  public:
    HeadlessMatch();
    ~HeadlessMatch() override;

    // Sets up a match of that mode, with a player who has the attributes of that robot. Returns
    // false if there is no match with that id.
    bool SetMatch(MatchMode mode, int id, int playerId);
    // Sets up a recorded match, with its player's commands.
    bool SetMatch(const MatchScript& recording);

    ActorInfo player;
    ActorInfo robot;
    MatchPlan plan;
    float physicsStep = 0.02f;
    int maxFrames = 100000;  // Play() gives up after that many
    bool withHash = false;

    // The player's commands. Without a script, an AutoPlayer plays.
    std::optional<MatchScript> script;
    PlayStyle style = PlayStyle::Varies;  // of the AutoPlayer
    int seed = 1;                         // of all random numbers
    std::vector<MatchCommand> played;     // the commands of the script or the AutoPlayer

    // Returns false if the match did not start or did not end.
    bool Play();
    // Returns an error if the match ended in another hash than its script contains.
    std::string CheckHash() const;

    int frames = 0;
    RVGameCounters result;
    bool isHomeWin = false;
    MatchReport report;  // as the server would receive it
    StateHash hash;      // of the state in every frame, if withHash is true

    void OnLogicFrame(const RVGameLogic& logic, int frame) override;
    void OnFinish(const RVGameLogic& logic) override;
    void ReportResult(const MatchReport& report, std::function<void()> answered) override;

  private:
    void AddState(const RVGameLogic& logic);

    AutoPlayer autoPlayer_{1};
    std::size_t nextCommand_ = 0;
};
