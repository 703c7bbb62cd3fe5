#include "core/timers/timer_system.h"

#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"

void TimerTask::Reset() {
    isFinish = false;
    tickTime_ = 0;
    elapsedTime_ = 0;
    isFirstTrigger_ = false;
}

void TimerTask::Tick(float step) {
    if (owner.Ended()) isFinish = true;
    if (isFinish) return;
    tickTime_ += step;
    elapsedTime_ += step;
    if (isFirstTrigger_) {
        // Calls the function once for each interval that has passed. The remaining time counts for
        // the next interval.
        while (tickTime_ >= intervalTime) {
            // Subtracts the interval before the call, because the function may throw or reset the
            // task.
            tickTime_ -= intervalTime;
            Call();
        }
    } else if (tickTime_ >= startTime) {
        tickTime_ = 0;
        isFirstTrigger_ = true;
        isFinish = intervalTime <= 0;
        Call();
    }
    if (lifeTime != 0 && elapsedTime_ >= lifeTime) isFinish = true;
}

TimerSystem::Task TimerSystem::GetTimer(const engine::Life& owner, std::function<void()> callBack,
                                        float startTime, float intervalTime, float lifeTime) {
    auto task = std::make_shared<TimerTask>();
    task->owner = owner;
    task->callBack = std::move(callBack);
    task->startTime = startTime;
    task->intervalTime = intervalTime;
    task->lifeTime = lifeTime;
    tasks_.push_back(task);
    return task;
}

void TimerSystem::Stop(const Task& task) {
    if (task) task->Finish();
}

void TimerSystem::Tick() {
    const float step = engine::Clock::UnscaledDeltaTime();
    // Iterates by index, because callbacks may remove all tasks or add some. Added tasks also run
    // in this frame.
    for (std::size_t i = 0; i < tasks_.size(); ++i) {
        const Task task = tasks_[i];
        task->Tick(step);
    }
    std::erase_if(tasks_, [](const Task& task) { return task->isFinish; });
}

TimerSystem::Task TimerContainer::GetTimer(std::function<void()> callBack, float startTime,
                                           float intervalTime, float lifeTime) {
    tasks_.push_back(system_->GetTimer({}, std::move(callBack), startTime, intervalTime, lifeTime));
    return tasks_.back();
}

void TimerContainer::Stop(const TimerSystem::Task& task) {
    if (!task) return;
    if (std::erase(tasks_, task) == 0) engine::Log::Info("Timer", "找不到对应的定时器");
    task->Finish();
}

void TimerContainer::StopAllTimer() {
    for (const TimerSystem::Task& task : std::exchange(tasks_, {})) task->Finish();
}
