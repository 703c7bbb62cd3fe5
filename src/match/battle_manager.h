// The entry point to matches for the rest of the game. It prepares and starts a match, runs its
// simulation with the physics steps, passes on the player's swipes and taps, and ends it.
//
// src/match contains only the rules of the game: it draws nothing, opens no panels and sends no
// requests. Other libraries take part through the interfaces in match_view.h, match_runner.h,
// match_guide.h and player_facts.h, and through the events of the global dispatcher.
//   fix/      numbers, vectors, random numbers   actors/    the two players, their stamina
//   records/  shots, snapshots, predictions      ai/        what actors do on their own
//   tuning/   the settings of a match            rally/     hits, shuttle, score, the match
//   flight/   the flight of the shuttle          skills/    the players' special skills
//   modes/    levels, duels, lessons, drills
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

// Settings of the cut-scene that introduces the opponent before the first serve. Only some levels
// have one.
struct GameStartShowData {
    int RobotId = 0;
    Configs::EnemyType robotType = Configs::EnemyType::Ordinary;
    int power = 0;       // of the opponent
    int timelineId = 0;  // 0: chosen by the robot's sex
};

class BattleManager : public engine::Owner {
  public:
    static BattleManager& GetInstance();
    BattleManager();
    ~BattleManager() override;

    // Ends and destroys all matches. Their results are not reported. Call it before the MatchView
    // or the MatchRunner changes, because the matches use them.
    void ReleaseMatches();

    ActorInfo myInfo;
    ActorInfo rivalInfo;
    GameType gameType = GameType::Normal;
    std::optional<GameStartShowData> gameStartShowData;
    bool isInBattle = false;
    int serverFrame = 0;  // logic frames since the start of the match
    int manualCount = 0;  // how often the player has tapped a position to run to

    // Returns the match of the current game type, or null.
    RVGameLogic* Logic() const;

    // The settings of all matches, loaded together with the config tables. Without them, no match
    // can start. If they are loaded again during a match, this match keeps its old settings.
    std::shared_ptr<const MatchTuning> tuning;

    const ActorInfo& GenMyInfo();  // stores the player's current data in myInfo
    // Prepares a match between myInfo and rivalInfo. StartGame() then starts it. Returns false if
    // the settings are missing or invalid.
    bool PreloadGame(const MatchPlan& plan);
    void StartGame();
    // Returns the ID of the cut-scene that introduces the opponent, or 0 if there is none.
    int IntroductionTimelineId() const;
    // Loads the cut-scene that introduces the opponent, then calls the callback. Calls it
    // immediately if there is none.
    void PreLoadTimeline(std::function<void()> callback);

    // Return the settings of the current match, and the result of the last one.
    const MatchPlan& Plan() const { return plan_; }
    const MatchReport& Report() const { return report_; }

    // Advances the match by a physics step: runs as many logic frames of 0.02 s as fit into this
    // time. The remaining time is kept for the next step.
    void OnPhysicsStep(float fixedDeltaTime);
    void OnFrame(float deltaTime);

    // Plans the shot that the player has swiped. It is played when the shuttle is within reach.
    // `angle` is in degrees: 0 is to the right, 90 straight ahead. `velocityRate` is the strength,
    // from 0 to 1, and `strengthShow` the strength that the HUD shows.
    void DoAccurateHit(float angle, float velocityRate, float velocityValue, ShotType shotType,
                       float strengthShow, SwipeTimeType swipeTimeType);
    void TryMove(const engine::Vector3& targetPoint);

    // Let the caller play the shots of the opponent, in place of the AI. The numbers are raw Fix64
    // values.
    void DoAccurateHitSync(std::int64_t angle, std::int64_t velocityRate,
                           std::int64_t velocityValue, ShotType shotType);
    void DoSyncHit();
    void UpdateSyncHitPoint(std::int64_t x, std::int64_t y, std::int64_t z);

    void PauseGame();
    void ContinueGame();

    // Ends the match. The players, the shuttle and the audience stay visible until LeaveCourt(), so
    // that the court is not empty while the game waits for the server's response.
    void OnGameFinish();
    // Removes a finished match from view. Called before its map is unloaded.
    void LeaveCourt();
    // Ends the match and immediately removes it from view.
    void ClearOhterGame();
    // Ends and destroys all matches, because the event dispatcher that they use will be replaced.
    // Their results are not reported.
    void OnLogout();

  private:
    void LoadTuning();
    std::shared_ptr<RVGameLogic> MakeLogic(const MatchPlan& plan);
    // Ends a match and sets its pointer to null. The object lives until the end of the frame,
    // because one of its methods may be on the call stack.
    void Drop(std::shared_ptr<RVGameLogic>& logic);
    // Passes on the result of the match once, as soon as it is decided.
    void StoreResult();
    void OnFinish();
    bool IsWaitingForView() const;

    MatchPlan plan_;
    MatchReport report_;
    std::shared_ptr<RVGameLogic> curGameLogic_;    // the match of a level, a duel or a challenge
    std::shared_ptr<RVGameLogic> otherGameLogic_;  // the match of a lesson, a drill or the tutorial
    // True if curGameLogic_ was created for a challenge. The next match then needs a new object.
    bool isLogicOfChallenge_ = false;
    bool isFinishedMatchVisible_ = false;  // a finished match is still visible
    bool isResultStored_ = false;          // StoreResult() has passed on the result
    Fix64 updateTime_;                     // time that is left over from the last physics step
};
