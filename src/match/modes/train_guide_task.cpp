/*
 * Runs the lesson of a training floor from setup to victory. OnStart restricts the match and turns
 * the away actor into a coach, a fallen shuttle ends the rally, and CheckProgress counts the
 * rallies that used the wanted shot. Once the count reaches Frequency, OnTaskCompleted ends the
 * match through EndMatch, which lifts the restrictions again.
 */
#include "match/modes/train_guide_task.h"

#include "config/tables/tutorial_level.h"
#include "core/events/guide_events.h"
#include "match/match_log.h"
#include "match/rally/game_logic.h"

// Clears the flags that OnStart sets. isHomeWin is set before the state changes, so that whatever
// reacts to ALL_FINISH finds the victory recorded.
void GuideBaseTask::EndMatch(RVGameLogic& gameLogic) {
    gameLogic.statisticsMgr.isForbidden = false;
    gameLogic.statisticsMgr.isHomeWin = true;
    gameLogic.gameData.isServeLock = false;
    gameLogic.SetState(GameState::ALL_FINISH);
    const RVAnimationConfig& names = gameLogic.gameData.animationNameConfig;
    gameLogic.actorMgr.GetAwayFieldActor()->PlayAnimation(names.GetLoseStr(), 0);
    gameLogic.actorMgr.GetHomeFieldActor()->PlayAnimation(names.GetWinStr(), 0);
}

void TrainGuideTask::OnStart() {
    finishCount = 0;
    gameLogic_.statisticsMgr.isForbidden = true;
    gameLogic_.gameData.SetServePlayer(false, true);
    gameLogic_.gameData.isServeLock = true;
    Actor& coach = *gameLogic_.actorMgr.GetAwayFieldActor();
    coach.isCoach = true;
    coach.ballMachine = levelConfig.BotTyp;
}

void TrainGuideTask::OnBadmintonFall(const HitInfo&, const Fix64_3&) {
    gameLogic_.SetState(GameState::SINGLE_FINISH);
}

// The count rises before the event, so listeners read the new progress. With a Frequency of 5, the
// fifth matching rally completes the task; a Frequency of 0 completes it at the first.
void TrainGuideTask::CheckProgress(const HitInfo& lastHit) {
    if (!IsWanted(lastHit.shotType) || !gameLogic_.actorMgr.IsHomeField(lastHit.hitActorID)) return;
    ++finishCount;
    gameLogic_.Dispatcher().Dispatch(EventsDef::ON_GUIDE_PROGRESS_UPDATE, 0);
    if (finishCount >= GetMaxProgress()) OnTaskCompleted();
}

void TrainGuideTask::OnTaskCompleted() {
    RVGameLog::Log("[Guide] Teaching Completed");
    gameLogic_.Pause(false);
    EndMatch(gameLogic_);
}

// Lesson types without a case of their own teach Drop_Far.
ShotType TrainGuideTask::GenTargetShotType() const {
    switch (levelConfig.LevelTyp) {
        case Configs::Teaching::DropBall:
            return ShotType::Drop_Near;
        case Configs::Teaching::SmashBall:
            return ShotType::Stand_Smash;
        case Configs::Teaching::AerialSmashBall:
            return ShotType::Fly_Smash;
        default:
            return ShotType::Drop_Far;
    }
}

bool TrainGuideTask::IsWanted(ShotType shotType) const {
    const ShotType target = GenTargetShotType();
    // If the lesson teaches one type of smash, the other type counts too. The player can't choose
    // between them: the actor jumps if it has the skill and the shuttle is high.
    return shotType == target ||
           (ShotTypeHelper::IsSmash(shotType) && ShotTypeHelper::IsSmash(target));
}

int TrainGuideTask::GetMaxProgress() const {
    return levelConfig.Frequency;
}

std::string TrainGuideTask::GetTitle() const {
    return fmt::format("{} {}/{}", levelConfig.LevelName, finishCount, levelConfig.Frequency);
}
