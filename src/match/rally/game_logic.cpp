/*
 * Drives a match one logic frame at a time. Tick() moves the shuttle and then the actors, and
 * SetState() does the entry work of each new state, which can itself lead to the next state. A hit
 * passes through in two steps: an actor's hit manager stores it in hitInfo, and SyncGameInfo()
 * later performs it through TryDoHit(), which also empties hitInfo. A lost or won rally enters
 * through FinishSingle(), where the statistics count the point and choose the next state.
 */
#include "match/rally/game_logic.h"

#include "config/tables/enums.h"
#include "core/events/match_events.h"
#include "match/match_guide.h"
#include "match/match_log.h"
#include "match/match_view.h"
#include "match/player_facts.h"

// The parameter `tuning` hides the member and is empty once it has been moved from. The references
// in gameData must therefore be taken through this->tuning, and the member must stay declared
// before gameData.
RVGameLogic::RVGameLogic(std::shared_ptr<EventDispatcher> eventDispatcher,
                         std::function<void()> finishCb, std::shared_ptr<const MatchTuning> tuning)
    : tuning(std::move(tuning)),
      gameData{.baseConfig = this->tuning->baseConfig,
               .animationNameConfig = this->tuning->animationNameConfig},
      statisticsMgr(*this),
      badmintonLogic(*this),
      actorMgr(*this),
      hitInfoCreator(*this),
      skills(*this),
      eventDispatcher_(std::move(eventDispatcher)),
      finishDel_(std::move(finishCb)) {}

bool RVGameLogic::IsWanted(ShotType shotType) const {
    const MatchGuide& guide = MatchGuide::Current();
    return ShotTypeHelper::IsSmash(shotType) ? guide.IsSmashWanted() : !guide.IsInGuide_5();
}

int RVGameLogic::GetWaiteFrame() const {
    return static_cast<int>(GameConfig::GetInstance().waiteFrame);
}

// Uses the same setting as GetWaiteFrame(), but stays a method of its own so that a mode can
// override one wait without the other.
int RVGameLogic::GetFinishWaitFrame() const {
    return static_cast<int>(GameConfig::GetInstance().waiteFrame);
}

// Without a cut-scene, SetState() goes through START_SHOW to READY before it returns. The first
// round is then already prepared when ON_GAME_START is sent and the skills start.
void RVGameLogic::StartGame() {
    gameFrame = 0;
    SetState(GameState::START_SHOW);
    Dispatcher().Dispatch(EventsDef::ON_GAME_START);
    skills.OnBattleStart();
}

void RVGameLogic::EnterGame(const ActorInfo& home, const ActorInfo& away, int maxScore) {
    Pause(false);
    hitInfo = syncHitInfo_ = {};  // the previous match may have left a hit behind
    waitFrame = 0;
    badmintonLogic.OnStartGame();
    statisticsMgr.OnStartGame(maxScore);
    statisticsMgr.Reset();
    actorMgr.OnStartGame(home, away);
    // Written directly and not through SetServePlayer(), which would do nothing under a serve
    // lock.
    gameData.isHomeCourtServe = true;
    skills.Reset();
    MatchGuide::Current().TryAddLvGuide();
}

void RVGameLogic::Tick() {
    // A pause also stops gameFrame, so time limits that are counted in frames stand still with the
    // match.
    if (isPause_) return;
    switch (curState) {
        case GameState::READY:
            actorMgr.UpdateFrame();
            break;
        // The state stays SINGLE_START until something changes it, so OnSingleGameStart() can run
        // in several ticks and must tolerate that.
        case GameState::SINGLE_START:
            OnSingleGameStart();
            [[fallthrough]];
        case GameState::SINGLE_NORMAL:
            badmintonLogic.UpdateFrame();
            actorMgr.UpdateFrame();
            break;
        case GameState::SINGLE_FINISH:
            // SetState() has set the counter to 0. With a wait of 100 frames, the 100th tick, 2 s
            // after the point, starts the next round. Meanwhile shuttle and actors keep moving,
            // unlike in ALL_FINISH.
            ++waitFrame;
            badmintonLogic.UpdateFrame();
            actorMgr.UpdateFrame();
            if (waitFrame >= GetWaiteFrame()) SetState(GameState::READY);
            break;
        case GameState::ALL_FINISH:
            if (++waitFrame >= GetFinishWaitFrame()) SetState(GameState::SHOW_RESULT);
            break;
        default:
            break;
    }
    ++gameFrame;
}

void RVGameLogic::SetState(GameState state) {
    // Entry work runs once per change. curState is replaced before that work starts, so calls made
    // from it see the new state, and a nested SetState() passes on the right previous one.
    if (state == curState) return;
    const GameState previous = std::exchange(curState, state);
    switch (state) {
        case GameState::INIT:
            skills.Clear();
            break;
        case GameState::START_SHOW:
            if (!startIntroduction || !startIntroduction()) SetState(GameState::READY);
            break;
        case GameState::READY:
            EnterReady(previous);
            break;
        case GameState::SINGLE_NORMAL:
            actorMgr.OnServed();
            break;
        case GameState::SINGLE_FINISH:
            actorMgr.OnSingleFinish();
            waitFrame = 0;
            Dispatcher().Dispatch(EventsDef::ON_SINGLE_FINISH);
            skills.OnSingleFinish();
            break;
        case GameState::ALL_FINISH:
            actorMgr.OnFinish();
            waitFrame = 0;
            break;
        case GameState::SHOW_RESULT:
            if (finishDel_) finishDel_();
            MatchGuide::Current().CloseGuideTips();
            break;
        default:
            break;
    }
}

// In ALL_FINISH, CheckGameFinish() has already named the winner, so leaving then only cuts the
// wait short.
void RVGameLogic::GiveUp() {
    if (curState != GameState::ALL_FINISH) statisticsMgr.isHomeWin = false;
    SetState(GameState::SHOW_RESULT);
}

void RVGameLogic::EnterReady(GameState previous) {
    OnReady();
    badmintonLogic.OnReady();
    actorMgr.OnReady();
    Dispatcher().Dispatch(EventsDef::ON_ROUND_START);

    const bool isStoryLevel = gameType == GameType::Normal && PlayerFacts::Current().IsPVE();
    // Any other previous state counts as the beginning of the match, which also starts the view.
    if (previous == GameState::SINGLE_FINISH) {
        RVGameLog::Log("OnReadyFromSingleFinish");
        Dispatcher().Dispatch(EventsDef::ON_READY_FROM_SINGLE_FINISH);
        if (isStoryLevel)
            MatchGuide::Current().TriggerPlot(Configs::ViceControl::ViceControlType11,
                                              statisticsMgr.homeCourtScore);
    } else {
        MatchView::Current().OnStartGame();
        if (isStoryLevel)
            MatchGuide::Current().TriggerPlot(Configs::ViceControl::ViceControlType6,
                                              PlayerFacts::Current().BestLevel());
    }
    Dispatcher().Dispatch(EventsDef::ON_GAME_STATE_READY);
}

void RVGameLogic::OnSingleGameStart() {
    actorMgr.OnSingleGameStart();
}

// The statistics change the state before the server is updated, so the entry work of that state
// still finds the server of the finished rally.
void RVGameLogic::FinishSingle(bool isHomeFieldWin, const Fix64_3&, int fallState) {
    statisticsMgr.OnSingleFinish(isHomeFieldWin, fallState);
    gameData.SetServePlayer(isHomeFieldWin, false);
}

void RVGameLogic::DoAccurateHit(const HitOp& op, bool isPlayer) {
    Actor* actor = isPlayer ? actorMgr.GetHomeFieldActor() : actorMgr.GetAwayFieldActor();
    if (!actor) return;
    if (!isPlayer) return actor->hitMgr.DoAccurateHitSync(op);
    // Comes before the hit manager, which may ignore the swipe: even an ignored one can show that
    // the player was late for the last point.
    statisticsMgr.OnSwipe();
    actor->hitMgr.DoAccurateHit(op);
}

// Kept apart from hitInfo, because the caller of Tick() performs a hit as soon as hitInfo is
// filled.
void RVGameLogic::AddSyncHit(const HitInfo& info) {
    syncHitInfo_ = info;
    badmintonLogic.lastHitInfo = {};
}

void RVGameLogic::AddMoveOp(const Fix64_3& target) {
    if (curState == GameState::SINGLE_FINISH || curState == GameState::ALL_FINISH) return;
    if (Actor* home = actorMgr.GetHomeFieldActor()) home->DoOpMove(target);
}

void RVGameLogic::Pause(bool pause) {
    RVGameLog::Log("[Pause] {}", pause ? "True" : "False");
    isPause_ = pause;
}

void RVGameLogic::ChangeAI(bool isAutoState, bool isInit) {
    isAutoState_ = isAutoState;
    Actor* home = actorMgr.GetHomeFieldActor();
    if (!isInit && home) home->DoThink();
}

// With 20 per cent and two failures, the limit is 20 * 3 = 60. With 30 and three failures it is
// 120, so success is certain.
bool RVGameLogic::RollPercent(Fix64 percent, int failures) {
    return percent > 0 && random.NextInRange(0, 100) <= percent * Fix64(failures + 1);
}

GameInfo RVGameLogic::GenGameInfo() const {
    GameInfo info;
    for (const auto& actor : actorMgr.actorMap)
        info.actorInfoList.push_back(actor->ConvertActorInfo());
    info.badmintonInfo = badmintonLogic.ConvertBadmintonInfo();
    info.isHit = !hitInfo.IsEmpty();
    info.hitInfo = hitInfo;
    info.statisticsInfo = statisticsMgr.ConvertStatisticInfo();
    info.gameState = curState;
    info.waitTime = waitFrame;
    return info;
}

// The hit comes last, so that it starts from the positions and the state of the snapshot.
void RVGameLogic::SyncGameInfo(const GameInfo& info) {
    ForceSyncActorsInfo(info.actorInfoList);
    badmintonLogic.ForceSyncActorInfo(info.badmintonInfo);
    ForceSyncGameInfo(info);
    if (info.isHit) TryDoHit(info.hitInfo);
}

void RVGameLogic::ForceSyncActorsInfo(std::span<const ActorFrameInfo> infos) {
    for (const ActorFrameInfo& info : infos)
        if (Actor* actor = actorMgr.GetActor(info.actorID)) actor->ForceSyncActorInfo(info);
}

void RVGameLogic::ForceSyncGameInfo(const GameInfo& info) {
    // The state must be set first, because entering SINGLE_FINISH or ALL_FINISH sets waitFrame to
    // 0.
    SetState(info.gameState);
    waitFrame = static_cast<int>(info.waitTime);
}

void RVGameLogic::TryDoHit(const HitInfo& info) {
    statisticsMgr.FindMistake(info);  // before the view shows the hit and its sign
    if (Actor* actor = actorMgr.GetActor(info.hitActorID)) actor->OnDoHit(info);
    statisticsMgr.OnHit(info);
    // Shots still waiting were planned for the flight that this hit ends.
    actorMgr.ClearActorsWaitHit();
    // Otherwise the caller would find the same hit after the next tick and perform it again.
    hitInfo = {};
}
