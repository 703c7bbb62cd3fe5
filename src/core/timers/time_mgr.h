// Timers with names: count-downs, cycles and per-frame calls, found and removed by name.
//
//   app.timeMgr->AddCountDownTimer({.name = "jump", .owner = GetLife()}, 0.5f, [this] { Jump(); });
//
// A timer ends with its owner. For short anonymous delays see timer_system.h.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/tasks/life.h"

struct TimerOptions {
    std::string name;
    bool isUnique = false;    // adding it again gives the timer that is there
    bool isUnscaled = false;  // runs on while the game's time stands still
    bool autoStart = true;
    bool autoRemove = true;  // count-downs only: gone when it is over, else it stays, paused
    std::function<void()> cbReset = nullptr;
    engine::Life owner = {};
};

class Timer {
  public:
    Timer(TimerOptions options) : options(std::move(options)), pause(!this->options.autoStart) {}
    virtual ~Timer() = default;

    const std::string& Name() const { return options.name; }
    void Pause() { pause = true; }
    void Continue() { pause = false; }
    void Play() {
        Reset();
        pause = false;
    }
    virtual void Reset();
    virtual bool IsPlaying() const { return !pause; }

    TimerOptions options;
    float elapsedTime = 0;  // seconds while not paused
    bool canReset = true;   // whether a reset of all timers without force takes it along
    bool isGlobal = false;  // never reset with the others
    bool pause;

  protected:
    friend class TimeMgr;

    // One step of a running timer.
    virtual void Process(float step, class TimeMgr& timers);
};

class CountDownTimer : public Timer {
  public:
    CountDownTimer(TimerOptions options, float countDownTime, std::function<void()> onFinish)
        : Timer(std::move(options)), countDownTime(countDownTime), onFinish(std::move(onFinish)) {}

    bool IsPlaying() const override { return !pause && elapsedTime <= countDownTime; }
    void UpdateCountDown(float seconds) { countDownTime = seconds; }
    float GetRemainTime() const { return countDownTime - elapsedTime; }  // below 0 when overrun
    // Over at once.
    void Execute(TimeMgr& timers);

    float countDownTime;

  protected:
    void Process(float step, TimeMgr& timers) override;
    void Finish(TimeMgr& timers);

    std::function<void()> onFinish;
};

// Also calls every frame; with a time of 0 it never ends.
class CountDownUpdateTimer : public CountDownTimer {
  public:
    CountDownUpdateTimer(TimerOptions options, float countDownTime,
                         std::function<void(float)> onUpdate, std::function<void()> onFinish)
        : CountDownTimer(std::move(options), countDownTime, std::move(onFinish)),
          onUpdate(std::move(onUpdate)) {}

    bool IsPlaying() const override { return !pause; }

  protected:
    void Process(float step, TimeMgr& timers) override;

    std::function<void(float)> onUpdate;
};

class CycleTimer : public Timer {
  public:
    CycleTimer(TimerOptions options, float cycle, std::function<void()> onCycle)
        : Timer(std::move(options)), cycle(cycle), onCycle(std::move(onCycle)) {}

    void Reset() override;

    float cycle;
    float cycleElapsedTime = 0;

  protected:
    void Process(float step, TimeMgr& timers) override;

    std::function<void()> onCycle;
};

class TimeMgr {
  public:
    // Null when a timer of another kind has the unique name.
    std::shared_ptr<CountDownTimer> AddCountDownTimer(TimerOptions options, float countDownTime,
                                                      std::function<void()> onFinish);
    std::shared_ptr<CountDownUpdateTimer> AddCountDownUpdateTimer(
        TimerOptions options, float countDownTime, std::function<void(float step)> onUpdate,
        std::function<void()> onFinish);
    std::shared_ptr<CycleTimer> AddCycleTimer(TimerOptions options, float cycle,
                                              std::function<void()> onCycle);
    // Every frame in which time passes.
    std::shared_ptr<CountDownUpdateTimer> AddUpdateTimer(TimerOptions options,
                                                         std::function<void(float step)> onUpdate);

    // The first of that name, or null.
    std::shared_ptr<Timer> GetTimer(std::string_view name) const;
    void RemoveTimer(std::string_view name);
    void RemoveTimer(const Timer* timer);
    void RemoveAllTimer();
    // Resets and removes all but global timers; without force also but those that cannot be reset.
    void Reset(bool force = false);

    // Once a frame. What a callback throws ends the pass.
    void OnUpdate();

    static std::uint64_t ClientLocalTimeStamp();  // Unix time in seconds

  private:
    template <class T, class... Args>
    std::shared_ptr<T> Add(TimerOptions options, Args&&... args);

    std::vector<std::shared_ptr<Timer>>
        timers_;  // a removed one leaves a gap until the pass is over
};
