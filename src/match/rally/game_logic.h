// Runs a match in logic frames of 0.02 s. Contains all parts of the match and its state machine,
// from the first serve to the result. The game modes override its virtual methods.
//
//   RVGameLogic logic(dispatcher, [] {}, tuning);
//   logic.EnterGame(home, away, 5);
//   logic.StartGame();
//   while (logic.curState != GameState::SHOW_RESULT) {
//       logic.Tick();
//       if (!logic.hitInfo.IsEmpty()) logic.SyncGameInfo(logic.GenGameInfo());
//   }
//
// If an actor decides to hit during a frame, the hit is stored in hitInfo. The caller of Tick()
// must then perform it with SyncGameInfo(), as shown above. BattleManager does this.
#pragma once

#include <functional>
#include <optional>

#include "core/events/event_dispatcher.h"
#include "match/actors/actor_mgr.h"
#include "match/fix/fix64_random.h"
#include "match/flight/hit_info_creator.h"
#include "match/rally/badminton_logic.h"
#include "match/rally/game_data.h"
#include "match/rally/game_statistics.h"
#include "match/skills/actor_skills.h"
#include "match/tuning/match_tuning.h"

class RVGameLogic : public engine::Owner {
  public:
    RVGameLogic(std::shared_ptr<EventDispatcher> eventDispatcher, std::function<void()> finishCb,
                std::shared_ptr<const MatchTuning> tuning);

    GameType gameType = GameType::Normal;
    bool areClearsAdvised = false;  // see MatchPlan
    // Starts the cut-scene that introduces the opponent, and returns true; returns false if there
    // is none. At its end, the cut-scene sets the state READY.
    std::function<bool()> startIntroduction;

    const std::shared_ptr<const MatchTuning> tuning;
    RVGameData gameData;
    Fix64Random random{4294967296};  // keeps its state from one match to the next
    RVGameStatistics statisticsMgr;
    RVBadmintonLogic badmintonLogic;
    ActorMgr actorMgr;
    RVHitInfoCreator hitInfoCreator;
    BattleSkill::ActorSkills skills;

    GameState curState = GameState::INIT;
    HitInfo hitInfo;  // the hit that was decided in this frame; empty if there is none
    int gameFrame = 0;
    int waitFrame = 0;

    virtual void Tick();
    virtual int GetWaiteFrame() const;       // logic frames from a point to the next serve
    virtual int GetFinishWaitFrame() const;  // logic frames from the last point to the result
    // Returns true while a ball launcher must not feed yet, at the start of a drill.
    virtual bool IsWaiting() const { return false; }
    // Returns whether the player should play this type of shot now. Guides, lessons and drills can
    // ask for certain shots.
    virtual bool IsWanted(ShotType shotType) const;
    // Returns where the player's shots should land. Empty: anywhere in the opponent's half.
    virtual std::optional<Fix64_3> WantedLanding() const { return {}; }
    virtual void OnSingleGameStart();
    virtual void FinishSingle(bool isHomeFieldWin, const Fix64_3& downPos, int fallState);
    virtual void StartGame();
    virtual void EnterGame(const ActorInfo& home, const ActorInfo& away, int maxScore);
    // Plays a shot that the player has swiped. If isPlayer is false, plays a shot that the caller
    // has chosen for the opponent, in place of the AI.
    virtual void DoAccurateHit(const HitOp& op, bool isPlayer);
    virtual void OnReady() {}
    virtual void OnDestroy() {}

    void SetState(GameState state);
    bool IsInitState() const { return curState == GameState::INIT; }
    bool IsInGame() const {
        return curState >= GameState::START_SHOW && curState <= GameState::SINGLE_FINISH;
    }
    bool IsPlaying() const { return curState == GameState::SINGLE_NORMAL; }
    void OnServed() { SetState(GameState::SINGLE_NORMAL); }
    // Called when the player leaves. They lose the match unless it is already decided.
    void GiveUp();

    // Stores a hit, which is performed at the end of this frame.
    void AddHit(const HitInfo& info) { hitInfo = info; }
    // Stores a hit, which is performed only after a call of DoSyncHit(). Until then, the shuttle
    // stands still.
    void AddSyncHit(const HitInfo& info);
    void DoSyncHit() { hitInfo = syncHitInfo_; }
    void AddMoveOp(const Fix64_3& target);

    void Pause(bool pause);
    bool IsPause() const { return isPause_; }
    // Sets whether the player's actor plays automatically. Unless `isInit` is true, the actor
    // immediately decides again what to do.
    void ChangeAI(bool isAutoState, bool isInit);
    bool IsAutoGame() const { return isAutoState_; }

    GameInfo GenGameInfo() const;
    // Applies a snapshot of the match, and performs the hit that it contains.
    void SyncGameInfo(const GameInfo& info);
    void ForceSyncActorsInfo(std::span<const ActorFrameInfo> infos);
    // Applies only the state and the waiting time of the snapshot.
    void ForceSyncGameInfo(const GameInfo& info);

    // Returns true at random. The chance in per cent is `percent` * (failures + 1), so that each
    // failed attempt makes the next one more likely to succeed. If `percent` is 0, returns false
    // and draws no random number.
    bool RollPercent(Fix64 percent, int failures);

    EventDispatcher& Dispatcher() { return *eventDispatcher_; }

  private:
    void EnterReady(GameState previous);
    void TryDoHit(const HitInfo& info);

    std::shared_ptr<EventDispatcher> eventDispatcher_;
    std::function<void()> finishDel_;
    HitInfo syncHitInfo_;
    bool isPause_ = false;
    bool isAutoState_ = false;
};
