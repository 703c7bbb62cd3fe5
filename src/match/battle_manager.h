// The entry point to matches for the rest of the game: runs the simulation with the physics steps,
// takes the player's swipes and moves, and ends the match.
//
// src/match contains only the rules: it draws nothing, opens no panels and sends no requests. The
// rest of the game takes part through match_show.h, match_runner.h, match_guide.h and
// player_facts.h, and through the events of the global dispatcher.
//   fix/      numbers, vectors, random numbers   actors/    the two players, their stamina
//   records/  shots, snapshots, predictions      ai/        what actors do on their own
//   tuning/   the settings of a match            rally/     hits, shuttle, score, the match
//   flight/   the flight of the shuttle          skills/    the players' special skills
//   modes/    levels, duels, lessons, drills     headless/  matches without a window
#pragma once

#include <memory>
#include <optional>

#include "engine/tasks/life.h"
#include "match/actors/actor_info.h"
#include "match/modes/match_mode.h"
#include "match/rally/game_data.h"
#include "match/records/hit_info.h"

class RVGameLogic;
struct MatchTuning;

// Settings for the cut-scene that introduces the opponent before the first serve.
struct GameStartShowData {
    int RobotId = 0;
    Configs::EnemyType robotType = Configs::EnemyType::Ordinary;
    int power = 0;       // the recommended fight value
    int timelineId = 0;  // 0: chosen by the robot's sex
};

class BattleManager : public engine::Owner {
  public:
    static BattleManager& GetInstance();
    BattleManager();
    ~BattleManager() override;

    // Ends all matches without a report and releases them. Called when a view or a runner of
    // matches is created or destroyed.
    void ReleaseMatches();

    ActorInfo myInfo;
    ActorInfo rivalInfo;
    GameType gameType = GameType::Normal;
    std::optional<GameStartShowData> gameStartShowData;
    bool isInBattle = false;
    int serverFrame = 0;  // logic frames since the start of the match
    int manualCount = 0;  // how often the player told the actor to move

    // Returns the match of the current game type, or null.
    RVGameLogic* Logic() const;

    // The settings of all matches, loaded together with the config tables. If they are missing, no
    // match can be played. A running match keeps its settings when they are loaded again.
    std::shared_ptr<const MatchTuning> tuning;

    const ActorInfo& GenMyInfo();  // updates myInfo with the player's current data
    // Prepares a match of myInfo against rivalInfo. Call StartGame() to begin it. Returns false if
    // the tuning is missing or has mistakes.
    bool PreloadGame(const MatchPlan& plan);
    void StartGame();
    // Returns the id of the cut-scene that introduces the opponent, or 0.
    int StartTimeline() const;
    // Loads that cut-scene, then calls the callback; at once if there is none.
    void PreLoadTimeline(std::function<void()> callback);

    // Return the plan of the current match and the result of the last one.
    const MatchPlan& Plan() const { return plan_; }
    const MatchReport& Report() const { return report_; }

    // Runs the logic frames of 0.02 s that fit into the time. The rest is kept for the next step.
    void OnPhysicsStep(float fixedDeltaTime);
    void OnFrame(float deltaTime);

    // Handles a swipe of the player. The angle is in degrees.
    void DoAccurateHit(float angle, float velocityRate, float velocityValue, ShotType shotType,
                       float strengthShow, SwipeTimeType swipeTimeType);
    void TryMove(const engine::Vector3& targetPoint);

    // Control an opponent from outside the simulation. The numbers are raw Fix64 values.
    void DoAccurateHitSync(std::int64_t angle, std::int64_t velocityRate,
                           std::int64_t velocityValue, ShotType shotType);
    void DoSyncHit();
    void UpdateSyncHitPoint(std::int64_t x, std::int64_t y, std::int64_t z);

    void PauseGame();
    void ContinueGame();

    // Ends the match, with or without a report. The players, the shuttle and the audience stay
    // visible until LeaveCourt(), so that the court is not empty while the server's response is
    // awaited.
    void OnGameFinish();
    // Removes what is still visible of a finished match. Called before its map is unloaded.
    void LeaveCourt();
    // Ends the match and removes it from view.
    void ClearOhterGame();
    // Ends the match without a report and releases all matches, because the event dispatcher is
    // about to be replaced.
    void OnLogout();

  private:
    void LoadTuning();
    std::shared_ptr<RVGameLogic> MakeLogic(const MatchPlan& plan);
    // Ends and releases a match. It stays alive until the end of the frame, because it may be on
    // the call stack.
    void Drop(std::shared_ptr<RVGameLogic>& logic);
    void OnFinish();
    bool IsWaitingForView() const;

    MatchPlan plan_;
    MatchReport report_;
    std::shared_ptr<RVGameLogic> curGameLogic_;    // levels, duels, challenges
    std::shared_ptr<RVGameLogic> otherGameLogic_;  // lessons, drills, the tutorial
    bool isLogicOfChallenge_ = false;              // then curGameLogic_ is not reused
    bool isFinishedMatchVisible_ = false;          // a finished match is still visible
    Fix64 updateTime_;                             // physics time left for the next logic frame
};
