// A whole match through the match manager, without a window and as fast as it goes: for the
// developers' tool, tests and benchmarks. Overriding what MatchShow tells shows it as it runs.
#pragma once

#include "match/battle_manager.h"
#include "match/headless/auto_player.h"
#include "match/headless/match_script.h"
#include "match/headless/state_hash.h"
#include "match/match_runner.h"
#include "match/match_show.h"
#include "match/rally/game_statistics.h"

class HeadlessMatch : public MatchShow, public MatchRunner {
  public:
    HeadlessMatch();
    ~HeadlessMatch() override;

    // A match of that mode, and a player with the attributes of that robot. False when there is
    // nothing of that number.
    bool SetMatch(MatchMode mode, int id, int playerId);

    ActorInfo player;
    ActorInfo robot;
    MatchPlan plan;
    float physicsStep = 0.02f;
    int mostFrames = 100000;  // then it gives up
    bool withHash = false;

    // Who plays: the script, or, without one, the built-in player.
    std::optional<MatchScript> script;
    Skill skill = Skill::Varies;       // of the built-in player
    int seed = 1;                      // of all chance
    std::vector<MatchCommand> played;  // what either did

    // False when the match did not come to an end.
    bool Play();

    int frames = 0;
    RVGameCounters result;
    bool isHomeWin = false;
    MatchReport report;  // what the server would hear
    StateHash hash;      // over the state of every frame

    void OnLogicFrame(const RVGameLogic& logic, int frame) override;
    void OnFinish(const RVGameLogic& logic) override;
    void ReportResult(const MatchReport& report, std::function<void()> answered) override;

  private:
    void AddState(const RVGameLogic& logic);

    AutoPlayer autoPlayer_{1};
    std::size_t nextCommand_ = 0;
};
