/*
 * Runs one player of the match through the logic frames. In each frame, the actor either leaves
 * control to its current action or advances its stun and then updates the AI and the movement. A
 * hit takes two steps: OnHit charges the stamina, and OnDoHit later plays the animation, stuns the
 * actor and passes the hit to badmintonLogic. Stamina changes go through AddHP, because they can
 * also switch the robot's behaviour. Animations and the serve plan are remembered, so that
 * SendStateToView can repeat them for a new view.
 */
#include "match/actors/actor.h"

#include "match/match_log.h"
#include "match/match_view.h"
#include "match/player_facts.h"
#include "match/rally/game_logic.h"

namespace {

// Returns a value that grows linearly with x, limited to the range from 0 to line.z. In `line`, x
// is the slope, y the offset and z the maximum.
Fix64 EvaluateLine(const Fix64_3& line, Fix64 x) {
    // With the line (2, 10, 50), x = 5 gives 20, x = 30 gives 70 and is cut to 50, and x = -10
    // gives -10 and is raised to 0.
    return Fix64::Clamp(line.y + x * line.x, Fix64::Zero, line.z);
}

}  // namespace

// The order of the members in the class matters here: props reads the attributes in its
// constructor, so actorInfo must be declared before it.
Actor::Actor(RVGameLogic& gameLogic, bool isHomeCourt, std::int64_t id, const ActorInfo& info)
    : gameLogic(gameLogic),
      isHomeCourt(isHomeCourt),
      id(id),
      actorInfo(info),
      props(gameLogic, actorInfo.attribute),
      moveCtrl(*this, gameLogic),
      actorAI(*this, gameLogic),
      hitMgr(*this, gameLogic),
      swipeTiming(*this, gameLogic),
      aiNumericalCorrection(*this, gameLogic),
      hpController(*this, gameLogic),
      aiStatistics(*this, gameLogic),
      isPlayerControl(isHomeCourt) {}

void Actor::UpdateFrame() {
    // During an action, the stun clock, the AI and the movement all stand still. A stun that has
    // not ended continues after the action.
    if (IsInAction()) return curAction->UpdateFrame();
    if (isStunned) {
        // After a hit, the actor can't run for a moment. This stun ends five times as fast if the
        // player has tapped a position to run to.
        Fix64 step = GameConfig::GetInstance().gameLogicInterval;
        if (!IsRobot() && isManualMoving) step = step / Fix64(0.2f);
        curStunTime = curStunTime + step;
        if (curStunTime >= stunEndTime) isStunned = false;
    }
    actorAI.UpdateFrame();
    moveCtrl.UpdateFrame();
}

void Actor::StartAction(std::unique_ptr<ActionBase> action) {
    // The old action is destroyed here without a call to its Terminal. The new one is stored
    // before OnStart runs, so code called from there already finds it in curAction.
    curAction = std::move(action);
    curAction->OnStart();
}

void Actor::SetState(ActorState state) {
    // Setting the same state again doesn't make the AI think. Use DoThink for that.
    if (state == curState) return;
    curState = state;
    actorAI.Thinking();
}

void Actor::OnReady() {
    aiNumericalCorrection.OnReady();
    moveCtrl.OnReady();
    isStunned = false;
    SetState(ActorState::READY);
    MatchView::Current().OnActorReady(*this);
}

void Actor::OnSingleFinish() {
    if (curAction) curAction->Terminal();
    actorAI.OnSingleFinish();
    moveCtrl.OnSingleFinish();
    aiStatistics.Reset();
}

void Actor::OnFinish() {
    actorAI.OnSingleFinish();
    moveCtrl.OnSingleFinish();
    const RVAnimationConfig& names = gameLogic.gameData.animationNameConfig;
    // Both flags are compared, so this works for either side: if isHomeWin is false, the away
    // actor gets false == false and plays the win animation.
    const bool won = gameLogic.statisticsMgr.isHomeWin == isHomeCourt;
    PlayAnimation(won ? names.GetWinStr() : names.GetLoseStr(), 0);
}

bool Actor::IsOpponentHitting() const {
    // True while the last hit came from the other half, which means that this actor is the one to
    // return the shuttle.
    return gameLogic.badmintonLogic.lastHitFromHomeField != isHomeCourt;
}

bool Actor::IsLeftServer() const {
    return gameLogic.statisticsMgr.IsServeLeft(gameLogic.gameData.isHomeCourtServe);
}

int Actor::GetSexType() const {
    return IsRobot() ? actorInfo.sex : PlayerFacts::Current().PlayerSex();
}

void Actor::AddHP(Fix64 delta) {
    props.AddHp(delta);
    Actor* opponent = gameLogic.actorMgr.GetActor(!isHomeCourt);
    // Without an opponent, the stamina still changes, but no behaviour is chosen.
    if (!opponent) return;
    const auto points = [](const Actor& actor) { return static_cast<int>(actor.GetHP()); };
    if (IsRobot())
        actorInfo.ChangeRobotBehavior(points(*opponent), points(*this));
    else
        opponent->actorInfo.ChangeRobotBehavior(points(*this), points(*opponent));
}

void Actor::ReduceHP(Fix64 amount) {
    // The lock only stops losses that come through here. AddHP still works while it is set.
    if (!lockHP) AddHP(-amount);
}

void Actor::SetAIControl() {
    isPlayerControl = !isPlayerControl;
    engine::Log::Warning("Match", "切换到{}", isPlayerControl ? "玩家控制" : "AI控制");
}

void Actor::ResetPosition(bool ignoreSpecializeTraining) {
    const BadmintonBaseConfig& config = gameLogic.gameData.baseConfig;
    // This check comes first, so a coach or a waiting actor gets its place even if it is free or
    // in a drill.
    if (isCoach || isWait) return SetPosition(config.actorPosInCourt.awayCoachPos);
    const bool training = gameLogic.gameType == GameType::SpecializeTraining;
    if (isFree || (training && !ignoreSpecializeTraining)) return;
    SetPosition(config.GetInitPosition(isHomeCourt, IsLeftServer()));
}

Fix64_3 Actor::RandomCenterV3() {
    const CourtData& court = gameLogic.gameData.baseConfig.courtData;
    const Fix64_3& range = isHomeCourt ? court.homeCourtCenterRange : court.awayCourtCenterRange;
    // Only z is random. The x and z of the range are the lower and upper limits for it, not a
    // point on the court.
    return {Fix64::Zero, Fix64::Zero, gameLogic.random.NextInRange(range.x, range.z)};
}

void Actor::DoOpMove(const Fix64_3& targetPosition) {
    if (IsInAction()) return;
    const bool serves = gameLogic.gameData.isHomeCourtServe == isHomeCourt;
    // The server must stay in place until it has served, unless it is free.
    if (!isFree && serves && !gameLogic.badmintonLogic.hasBeenServed) return;
    moveCtrl.MoveToTarget(targetPosition, false);
    // If the actor already stands at the tapped position, it does not start to run. isManualMoving
    // must then stay false, because only the end of a run resets it.
    if (!isFree) isManualMoving = moveCtrl.isMoving;
}

void Actor::DoFree(bool free) {
    isFree = free;
    SetPosition(gameLogic.gameData.baseConfig.actorPosInCourt.homeWaitPos);
    PlayAnimation(gameLogic.gameData.animationNameConfig.GetWaitHitIdleStr(), 0);
}

void Actor::Stunned(Fix64 duration) {
    // The movement is told about the stun even if the duration turns out to be zero.
    moveCtrl.OnStartStun();
    if (duration <= Fix64::Zero) return;
    if (isStunned) {
        // A second stun extends the first. With 0.1 of 0.4 seconds over, another 0.3 moves the end
        // to 0.7, so 0.6 seconds remain.
        stunEndTime = stunEndTime + duration;
        return;
    }
    isStunned = true;
    stunEndTime = duration;
    curStunTime = Fix64::Zero;
}

void Actor::OnHit(const HitInfo& info) {
    hpController.OnHit(info);
    aiNumericalCorrection.OnSelfHit();
}

void Actor::OnDoHit(const HitInfo& info) {
    moveCtrl.StopMoving(false);
    const RVAnimationConfig& names = gameLogic.gameData.animationNameConfig;
    // The side is read from the current position of the shuttle, before badmintonLogic receives
    // the hit.
    const std::string& name =
        names.GetAnimation(info.shotType, SideOfShuttle(), info.shotQualityLevel, isCoach);
    PlayAnimation(name, names.GetAnimationBlendTime(name));

    if (info.shotType == ShotType::Serve) {
        // A serve answers no shot, so it can't throw the actor back and leaves
        // hitbackCumulativeCount alone.
        DoBaseStuned();
        gameLogic.badmintonLogic.OnHit(info);
        gameLogic.OnServed();
    } else {
        StunAfterHit();
        gameLogic.badmintonLogic.OnHit(info);
    }
}

void Actor::StunAfterHit() {
    const Actor* opponent = gameLogic.actorMgr.GetActor(!isHomeCourt);
    const ActorAttrAboutConfig& config = gameLogic.gameData.baseConfig.actorAttrAboutConfig;
    const int repel =
        opponent ? opponent->props.GetAttrValue(Configs::Attribute::AttributeRepel) : 0;
    // This is negative if the resistance is greater. EvaluateLine then still returns at least 0.
    const Fix64 force(repel - props.GetAttrValue(Configs::Attribute::AttributeRepelResist));
    if (!gameLogic.RollPercent(EvaluateLine(config.repelRateParam, force),
                               hitbackCumulativeCount)) {
        ++hitbackCumulativeCount;
        return DoBaseStuned();
    }
    hitbackCumulativeCount = 0;
    const Fix64 time = EvaluateLine(config.repelTimeParam, force);
    const Fix64 distance = EvaluateLine(config.repelDisParam, force);
    // The stun lasts longer than the slide by the reaction time, so the actor stands still for a
    // moment before it can run again.
    Stunned(time + props.GetReactionResult());
    // Away from the net means smaller z for the home actor and greater z for the away actor. A
    // slide of 0.5 takes them from -3 to -3.5 and from 3 to 3.5.
    const Fix64 z = props.position.z;
    moveCtrl.SetStunMoveInfo(
        {props.position.x, props.position.y, isHomeCourt ? z - distance : z + distance}, time);
}

void Actor::DoMissHit() {
    moveCtrl.StopMoving(true);
    PlayAnimation(gameLogic.gameData.animationNameConfig.GetMissAnim(SideOfShuttle()), 0);

    HitInfo miss;
    miss.hitActorID = id;
    miss.shotType = ShotType::Miss;
    // A miss costs no stamina: it doesn't go through hpController, and the event reports a cost of
    // 0.
    ReportHit(gameLogic, *this, miss, Fix64::Zero);
    MatchView::Current().PlaySfx("fight_ mistake_01");
    DoBaseStuned();
    RVGameLog::Log("[Actor] DoMissHit: {}", id);
}

Direction Actor::SideOfShuttle() const {
    return AngleUtils::GetLv0Direction(props.position, gameLogic.badmintonLogic.curPosition,
                                       !isHomeCourt);
}

void Actor::PlayAnimation(std::string_view name, int blendTime) {
    // This stores a view, not a copy. The text behind the name must stay alive until another
    // animation replaces it.
    lastAnimationName = name;
    MatchView::Current().PlayAnimation(*this, name, blendTime);
}

void Actor::PlayMoveAnimation(std::string_view name, Fix64 speed) {
    lastAnimationName = name;
    MatchView::Current().PlayMoveAnimation(*this, name, speed);
}

void Actor::PlanToServe(bool planned) {
    showPlanToServe = planned;
    MatchView::Current().OnPlanToServe(*this, planned);
}

void Actor::ShowBadminton(bool show) {
    MatchView::Current().ShowHeldShuttle(*this, show);
}

void Actor::SendStateToView() {
    if (showPlanToServe) MatchView::Current().OnPlanToServe(*this, true);
    // A move animation is repeated here too, but without its speed.
    if (!lastAnimationName.empty()) MatchView::Current().PlayAnimation(*this, lastAnimationName, 0);
}

ActorFrameInfo Actor::ConvertActorInfo() const {
    ActorFrameInfo info = props.ConvertActorInfo();
    info.actorID = id;
    info.target = moveCtrl.target;
    info.isRunning = moveCtrl.isMoving;
    // The remaining time is sent, because ForceSyncActorInfo starts the stun clock again at 0.
    if (isStunned) info.stunnedTime = stunEndTime - curStunTime;
    return info;
}

void Actor::ForceSyncActorInfo(const ActorFrameInfo& info) {
    props.ForceSyncActorInfo(info);
    moveCtrl.ForceSync(info.isRunning, info.target);
    // Without this, Stunned would add the received time to the old stun instead of starting a new
    // one.
    isStunned = false;
    if (info.stunnedTime >= Fix64::Zero) Stunned(info.stunnedTime);
}

void ActionBase::UpdateFrame() {
    updateTime = updateTime + GameConfig::GetInstance().gameLogicInterval;
    updateFrame = updateFrame + Fix64::One;
}

void ActionBase::Finish() {
    // The state changes first, so that OnEnd already sees a finished action.
    curState = ActionState::Finish;
    OnEnd();
}
