// One match in logic frames of 0.02 s: the state machine from the first serve to the result, and
// everything that plays in it. The modes of the game change it through the virtual methods.
//
//   RVGameLogic logic(dispatcher, [] {}, tuning);
//   logic.EnterGame(home, away, 5);
//   logic.StartGame();
//   while (logic.curState != GameState::SHOW_RESULT) logic.Tick();
//
// A hit that is decided in a frame waits in hitInfo; whoever drives the frames carries it out
// afterwards with a snapshot, as BattleManager does.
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
    // True when an opponent is introduced first: whoever does it puts the match into READY.
    std::function<bool()> startShow;

    const std::shared_ptr<const MatchTuning> tuning;
    RVGameData gameData;
    Fix64Random random{4294967296};  // runs on from match to match; the game begins it anew
    RVGameStatistics statisticsMgr;
    RVBadmintonLogic badmintonLogic;
    ActorMgr actorMgr;
    RVHitInfoCreator hitInfoCreator;
    BattleSkill::ActorSkills skills;

    GameState curState = GameState::INIT;
    HitInfo hitInfo;  // decided, and carried out at the end of the frame
    int gameFrame = 0;
    int waitFrame = 0;

    virtual void Tick();
    virtual int GetWaiteFrame() const;       // between a point and the next serve
    virtual int GetFinishWaitFrame() const;  // between the last point and the result
    // The match has not really begun: a launcher feeds nothing yet.
    virtual bool IsWaiting() const { return false; }
    virtual void OnSingleGameStart();
    virtual void FinishSingle(bool isHomeFieldWin, const Fix64_3& downPos, int fallState);
    virtual void StartGame();
    virtual void EnterGame(const ActorInfo& home, const ActorInfo& away, int maxScore);
    // Of the player, or of an opponent who is fed from outside.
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
    // The player leaves: a match that is not decided yet is lost.
    void GiveUp();

    // It only waits: BattleManager::OnPhysicsStep carries it out behind the frame, by SyncGameInfo.
    void AddHit(const HitInfo& info) { hitInfo = info; }
    // Held back until DoSyncHit.
    void AddSyncHit(const HitInfo& info);
    void DoSyncHit() { hitInfo = syncHitInfo_; }
    void AddMoveOp(const Fix64_3& target);

    void Pause(bool pause);
    bool IsPause() const { return isPause_; }
    // When the player's actor changes hands (isPlayerControl): he thinks anew, unless `isInit`.
    void ChangeAI(bool isAutoState, bool isInit);
    bool IsAutoGame() const { return isAutoState_; }

    GameInfo GenGameInfo() const;
    // Takes everything over from a snapshot, and carries out its hit.
    void SyncGameInfo(const GameInfo& info);
    void ForceSyncActorsInfo(std::span<const ActorFrameInfo> infos);
    void ForceSyncGameInfo(const GameInfo& info);  // only the state

    // Something that happens in so many per cent of cases, and more often after each failure. No
    // number is drawn for what cannot happen.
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
