// Short anonymous delays and repetitions, always in real time: they run on while the game stands
// still.
//
//   app.timerSystem->GetTimer(GetLife(), [this] { Hide(); }, 0.5f);
//
// A task ends with its owner. Whoever wants to stop it earlier keeps what he gets.
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/tasks/life.h"

class TimerTask {
  public:
    // Waits for its start delay again. A task that its system has dropped stays idle.
    void Reset();
    void Finish() { isFinish = true; }
    void Tick(float step);

    engine::Life owner;
    std::function<void()> callBack;
    float startTime = 0;     // seconds to the first call
    float intervalTime = 0;  // seconds between the later ones; 0: there are none
    float lifeTime = 0;      // seconds after which it ends, start delay included; 0: never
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
    // Drops every task without a call. New ones may follow.
    void Destroy() { tasks_.clear(); }

    // Once a frame. What a callback throws ends the pass.
    void Tick();

  private:
    std::vector<Task> tasks_;
};

// Remembers the tasks of one user, so that they can be stopped together.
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
