// The one way into a match from the rest of the game: it runs the simulation beside the physics,
// takes the player's swipes and moves, and ends the match.
//
// This room holds the rules alone. It draws nothing, opens nothing and asks no server: what others
// have to know or to answer stands in match_show.h, match_runner.h, match_guide.h and
// player_facts.h, and in the events of the global dispatcher.
//   fix/      numbers, vectors, chance        actors/  the two players and their stamina
//   records/  what is passed around           ai/      what they do by themselves
//   tuning/   the numbers of a match          rally/   hits, shuttle, score, the match itself
//   flight/   how a shuttle flies             skills/  what players can do beyond that
//   modes/    what matches are played for     headless/  matches without a window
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

// The opponent is introduced before the first serve.
struct GameStartShowData {
    int RobotId = 0;
    Configs::EnemyType robotType = Configs::EnemyType::Ordinary;
    int power = 0;       // the fight value that is recommended
    int timelineId = 0;  // 0: the cut-scene of the robot's sex
};

class BattleManager : public engine::Owner {
  public:
    static BattleManager& GetInstance();
    BattleManager();
    ~BattleManager() override;

    // Matches end without a report, and the next one is made anew. Whoever shows matches or has
    // them played asks for it before he ends.
    void DropMatches();

    ActorInfo myInfo;
    ActorInfo rivalInfo;
    GameType gameType = GameType::Normal;
    std::optional<GameStartShowData> gameStartShowData;
    bool isInBattle = false;
    int serverFrame = 0;  // logic frames since the match started
    int manualCount = 0;  // the player's orders to move

    // The match of the present mode, or nothing.
    RVGameLogic* Logic() const;

    // The numbers of every match. Loaded together with the config tables, if the manager is there
    // by then; no match begins without them.
    std::shared_ptr<const MatchTuning> tuning;

    const ActorInfo& GenMyInfo();  // the player as he is now, for the next match
    // A match of myInfo against rivalInfo, as PlanMatch has it: first its players, then its start.
    // False when the tuning does not allow it.
    bool PreloadGame(const MatchPlan& plan);
    void StartGame();
    // The cut-scene that introduces the opponent; 0: there is none.
    int StartTimeline() const;
    // Loads it. Calls back at once when there is nothing to load.
    void PreLoadTimeline(std::function<void()> callback);

    // What is played, and how the last match ended.
    const MatchPlan& Plan() const { return plan_; }
    const MatchReport& Report() const { return report_; }

    // Physics steps of any length become logic frames of 0.02 s; what is left over waits.
    void OnPhysicsStep(float fixedDeltaTime);
    void OnFrame(float deltaTime);

    // A swipe: its direction in degrees, its strength, the shot that it means.
    void DoAccurateHit(float angle, float velocityRate, float velocityValue, ShotType shotType,
                       float strengthShow, SwipeTimeType swipeTimeType);
    void TryMove(const engine::Vector3& targetPoint);

    // For an opponent who is fed from outside; the numbers are raw Fix64 values.
    void DoAccurateHitSync(std::int64_t angle, std::int64_t velocityRate,
                           std::int64_t velocityValue, ShotType shotType);
    void DoSyncHit();
    void UpdateSyncHitPoint(std::int64_t x, std::int64_t y, std::int64_t z);

    void PauseGame();
    void ContinueGame();

    // Ends the match, reported or not. Its players, shuttle and audience stay visible until
    // LeaveCourt(), so that the court is not empty while the server's answer is on its way.
    void OnGameFinish();
    // Removes what a finished match still shows. Called before its map is unloaded.
    void LeaveCourt();
    // Both at once, for a training.
    void ClearOhterGame();
    // The match ends without a report. The next one is made anew, with the new event dispatcher.
    void OnLogout();

  private:
    void LoadTuning();
    std::shared_ptr<RVGameLogic> MakeLogic(const MatchPlan& plan);
    // It may be on the call stack: its last state change is what ends a match.
    void Drop(std::shared_ptr<RVGameLogic>& logic);
    void OnFinish();
    bool IsHeld() const;

    MatchPlan plan_;
    MatchReport report_;
    std::shared_ptr<RVGameLogic> curGameLogic_;    // of levels and duels, used again and again
    std::shared_ptr<RVGameLogic> otherGameLogic_;  // of trainings
    bool isLogicOfChallenge_ = false;              // the first of them: then it is not
    bool isCourtShown_ = false;                    // a finished match is still visible
    Fix64 updateTime_;                             // physics time that no logic frame has used yet
};
