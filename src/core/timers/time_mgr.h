// Named timers: countdowns, repeated calls, and calls in each frame.
//
//   app.timeMgr->AddCountDownTimer({.name = "jump", .owner = GetLife()}, 0.5f, [this] { Jump(); });
//
// A timer ends with its owner. For short unnamed delays, see timer_system.h.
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
    // If a timer with this name exists, it is returned, and no new timer is added.
    bool isUnique = false;
    bool isUnscaled = false;  // counts real time, even while the game is paused
    bool autoStart = true;
    // True: a countdown is removed at its end. False: it is paused and can be played again.
    bool autoRemove = true;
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
    float elapsedTime = 0;  // seconds, not counting pauses
    bool canReset = true;   // false: TimeMgr::Reset(false) keeps the timer
    bool isGlobal = false;  // true: TimeMgr::Reset() always keeps the timer
    bool pause;

  protected:
    friend class TimeMgr;

    // Advances the timer by `step` seconds.
    virtual void Process(float step, class TimeMgr& timers);
};

class CountDownTimer : public Timer {
  public:
    CountDownTimer(TimerOptions options, float countDownTime, std::function<void()> onFinish)
        : Timer(std::move(options)), countDownTime(countDownTime), onFinish(std::move(onFinish)) {}

    bool IsPlaying() const override { return !pause && elapsedTime <= countDownTime; }
    void UpdateCountDown(float seconds) { countDownTime = seconds; }
    // Returns seconds. Negative if the countdown has ended.
    float GetRemainTime() const { return countDownTime - elapsedTime; }
    // Ends the countdown now and calls onFinish.
    void Execute(TimeMgr& timers);

    float countDownTime;

  protected:
    void Process(float step, TimeMgr& timers) override;
    void Finish(TimeMgr& timers);

    std::function<void()> onFinish;
};

// A countdown that also calls onUpdate in each frame. With a countDownTime of 0, it never ends.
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
    // Add a timer and return it. If isUnique is set and a timer with this name exists, return the
    // existing timer, or null if it is of another type.
    std::shared_ptr<CountDownTimer> AddCountDownTimer(TimerOptions options, float countDownTime,
                                                      std::function<void()> onFinish);
    std::shared_ptr<CountDownUpdateTimer> AddCountDownUpdateTimer(
        TimerOptions options, float countDownTime, std::function<void(float step)> onUpdate,
        std::function<void()> onFinish);
    std::shared_ptr<CycleTimer> AddCycleTimer(TimerOptions options, float cycle,
                                              std::function<void()> onCycle);
    // Adds a timer without an end. It calls onUpdate in each frame, but not while the game is
    // paused, unless isUnscaled is set.
    std::shared_ptr<CountDownUpdateTimer> AddUpdateTimer(TimerOptions options,
                                                         std::function<void(float step)> onUpdate);

    // Returns the first timer with this name, or null.
    std::shared_ptr<Timer> GetTimer(std::string_view name) const;
    void RemoveTimer(std::string_view name);
    void RemoveTimer(const Timer* timer);
    void RemoveAllTimer();
    // Resets and removes all timers except those with isGlobal. If `force` is false, also keeps the
    // timers whose canReset is false.
    void Reset(bool force = false);

    // Called once per frame. If a callback throws, the remaining timers wait until the next frame.
    void OnUpdate();

    static std::uint64_t ClientLocalTimeStamp();  // Unix time in seconds

  private:
    template <class T, class... Args>
    std::shared_ptr<T> Add(TimerOptions options, Args&&... args);

    std::vector<std::shared_ptr<Timer>> timers_;  // null: removed, and erased in the next frame
};
