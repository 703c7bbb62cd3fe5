/*
 * Runs a tutorial step from its start events to its finish event, which calls back, continues the
 * match and ends the step's life.
 */
#include "guide/lessons/guide_step_task.h"

#include "core/events/dispatch.h"
#include "core/events/event_dispatcher.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"

RVGameLogic& GuideStepTask::Logic() {
    return *BattleManager::GetInstance().Logic();
}

void GuideStepTask::StartTask(std::function<void()> finishCallback) {
    finishCallback_ = std::move(finishCallback);
    EventDispatcher& events = Events();
    for (const EventId event : config.startEventIds)
        events.RegisterWithoutArguments(event, this, &GuideStepTask::OnStart);
    events.RegisterWithoutArguments(config.finishEventId, this, &GuideStepTask::OnTaskCompleted);
    // Comes last, so the finish listener already exists if OnStart() raises that event.
    if (config.startEventIds.empty()) OnStart();
}

void GuideStepTask::OnTaskCompleted() {
    // Emptied before the call, so a repeated finish event can't call back twice.
    if (const auto finished = std::exchange(finishCallback_, {})) finished();
    BattleManager::GetInstance().ContinueGame();
    EndLife();
}
