/*
 * Builds the steps of the player's current guide and passes control along them: a step that
 * completes calls back, the index moves on, and the next step starts. After the last one, the end
 * of the guide is announced and sent to the user data. Steps can complete or end the guide from
 * inside their own calls, so tasks are kept alive until such calls have returned.
 */
#include "guide/lessons/rv_guide_manager.h"

#include "core/events/dispatch.h"
#include "core/events/event_dispatcher.h"
#include "core/events/guide_events.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/engine.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"

RVGuideManager& RVGuideManager::GetInstance() {
    return engine::Engine::Part<RVGuideManager>();
}

bool RVGuideManager::IsInGuide() {
    return !Datas().userData->isGuideFinish;
}
int RVGuideManager::GetCurGuideId() {
    return Datas().userData->curGuideId;
}
GuideType RVGuideManager::GetCurGuideType() {
    return RVGuideConfig::GetGuideCfg(GetCurGuideId()).guideType;
}

void RVGuideManager::LoadGuide() {
    AllFinish();
    for (const RVGuideStepConfig* const step : RVGuideConfig::GetGuideSteps(GetCurGuideId())) {
        std::shared_ptr<GuideStepTask> lesson = MakeRallyLesson(*step);
        guideTasks_.push_back(lesson ? std::move(lesson) : MakeTipStep(*step));
    }
    // With an empty list, StartNextTask would report the guide as finished.
    if (!guideTasks_.empty()) StartNextTask();
}

void RVGuideManager::AllFinish() {
    curStepIndex_ = 0;
    currentTask_ = nullptr;
    // One of the tasks may have called this function, so they are destroyed only at the end of the
    // frame.
    for (auto& task : std::exchange(guideTasks_, {})) {
        task->EndLife();
        engine::KeepForThisFrame(std::move(task));
    }
}

void RVGuideManager::ForceClose() {
    // The local copy keeps the task alive even if its completion clears currentTask_.
    if (const std::shared_ptr<GuideStepTask> task = currentTask_) task->OnTaskCompleted();
}

void RVGuideManager::StartNextTask() {
    EventDispatcher& events = Events();
    const int guideId = GetCurGuideId();
    // With three steps, index 3 means that all are done. currentTask_ keeps the last step.
    if (curStepIndex_ >= std::ssize(guideTasks_)) {
        events.Dispatch(EventsDef::ON_GUIDE_FINISH, guideId);
        return Datas().userData->SetGuideReq(guideId, false);
    }
    currentTask_ = guideTasks_[curStepIndex_];
    currentTask_->StartTask([this] { OnTaskCompleted(); });
    events.Dispatch(EventsDef::ON_GUIDE_STEP_START, guideId, curStepIndex_);
}

void RVGuideManager::OnTaskCompleted() {
    engine::Log::Warning("Guide", "完成引导{}的第{}步", GetCurGuideId(), curStepIndex_);
    ++curStepIndex_;
    StartNextTask();
}
