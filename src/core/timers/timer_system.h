// Calls functions once after a delay, or repeatedly. Counts real time, even while the game is
// paused.
//
//   app.timerSystem->GetTimer(GetLife(), [this] { Hide(); }, 0.5f);
//
// A task ends with its owner. To stop it earlier, pass the returned task to Stop().
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/tasks/life.h"

class TimerTask {
  public:
    // Restarts the task with its initial delay. Does nothing once the system has removed the task.
    void Reset();
    void Finish() { isFinish = true; }
    void Tick(float step);

    engine::Life owner;
    std::function<void()> callBack;
    float startTime = 0;     // seconds until the first call
    float intervalTime = 0;  // seconds between later calls; 0: only one call
    float lifeTime = 0;      // seconds until the task ends, startTime included; 0: unlimited
    bool isFinish = false;

  private:
    void Call() const {
        if (callBack && !owner.Ended()) callBack();
    }

    float tickTime_ = 0;
    float elapsedTime_ = 0;
    bool isFirstTrigger_ = false;
};

class TimerSystem {
  public:
    using Task = std::shared_ptr<TimerTask>;

    Task GetTimer(const engine::Life& owner, std::function<void()> callBack, float startTime,
                  float intervalTime = 0, float lifeTime = 0);
    void Stop(const Task& task);
    // Removes all tasks without calling them.
    void Destroy() { tasks_.clear(); }

    // Called once per frame. If a callback throws, the remaining tasks wait until the next frame.
    void Tick();

  private:
    std::vector<Task> tasks_;
};

// Adds tasks to a TimerSystem and stops them all when it is destroyed.
class TimerContainer {
  public:
    explicit TimerContainer(std::shared_ptr<TimerSystem> system) : system_(std::move(system)) {}
    TimerContainer(const TimerContainer&) = delete;
    ~TimerContainer() { StopAllTimer(); }

    TimerSystem::Task GetTimer(std::function<void()> callBack, float startTime,
                               float intervalTime = 0, float lifeTime = 0);
    void Stop(const TimerSystem::Task& task);
    void StopAllTimer();

  private:
    std::shared_ptr<TimerSystem> system_;
    std::vector<TimerSystem::Task> tasks_;
};
