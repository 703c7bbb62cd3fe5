// A match in logic frames of 0.02 s: the state machine from the first serve to the result, and all
// parts of the match. The game modes override its virtual methods.
//
//   RVGameLogic logic(dispatcher, [] {}, tuning);
//   logic.EnterGame(home, away, 5);
//   logic.StartGame();
//   while (logic.curState != GameState::SHOW_RESULT) {
//       logic.Tick();
//       if (!logic.hitInfo.IsEmpty()) logic.SyncGameInfo(logic.GenGameInfo());
//   }
//
// A hit that is decided during a frame is stored in hitInfo. The caller of Tick() performs it
// afterwards with SyncGameInfo(), as BattleManager does.
#pragma once

#include <functional>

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
    // Starts the introduction of the opponent and returns true, or returns false if there is none.
    // The introduction sets the state READY when it ends.
    std::function<bool()> startShow;

    const std::shared_ptr<const MatchTuning> tuning;
    RVGameData gameData;
    Fix64Random random{4294967296};  // continues from match to match
    RVGameStatistics statisticsMgr;
    RVBadmintonLogic badmintonLogic;
    ActorMgr actorMgr;
    RVHitInfoCreator hitInfoCreator;
    BattleSkill::ActorSkills skills;

    GameState curState = GameState::INIT;
    HitInfo hitInfo;  // decided in this frame, not performed yet
    int gameFrame = 0;
    int waitFrame = 0;

    virtual void Tick();
    virtual int GetWaiteFrame() const;       // logic frames between a point and the next serve
    virtual int GetFinishWaitFrame() const;  // logic frames between the last point and the result
    // Returns true before play begins, while a ball launcher must not feed yet.
    virtual bool IsWaiting() const { return false; }
    virtual void OnSingleGameStart();
    virtual void FinishSingle(bool isHomeFieldWin, const Fix64_3& downPos, int fallState);
    virtual void StartGame();
    virtual void EnterGame(const ActorInfo& home, const ActorInfo& away, int maxScore);
    // Handles a shot of the player, or of an opponent that is controlled from outside.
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
    // Called when the player leaves. The match is lost unless it was already decided.
    void GiveUp();

    // Stores a hit, which is performed after the frame.
    void AddHit(const HitInfo& info) { hitInfo = info; }
    // Stores a hit that is performed after DoSyncHit(). Until then the shuttle stands still.
    void AddSyncHit(const HitInfo& info);
    void DoSyncHit() { hitInfo = syncHitInfo_; }
    void AddMoveOp(const Fix64_3& target);

    void Pause(bool pause);
    bool IsPause() const { return isPause_; }
    // Sets whether the player's actor plays automatically. It then decides anew what to do, unless
    // `isInit` is true.
    void ChangeAI(bool isAutoState, bool isInit);
    bool IsAutoGame() const { return isAutoState_; }

    GameInfo GenGameInfo() const;
    // Applies a snapshot and performs its hit.
    void SyncGameInfo(const GameInfo& info);
    void ForceSyncActorsInfo(std::span<const ActorFrameInfo> infos);
    void ForceSyncGameInfo(const GameInfo& info);  // applies only the state and the waiting time

    // Returns true with that chance in per cent, multiplied by failures + 1. Draws no random number
    // if the chance is 0.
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
