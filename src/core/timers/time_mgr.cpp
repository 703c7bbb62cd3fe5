/*
 * Runs named timers from one list that OnUpdate() walks once per frame, passing each timer its
 * scaled or unscaled step. Process() also receives the manager, so that a finished countdown can
 * remove itself. Removal only sets the slot to null, which keeps indexes valid while callbacks
 * run; the next OnUpdate() erases the empty slots before its loop. Timers whose owner has ended
 * are erased there too.
 */
#include "core/timers/time_mgr.h"

#include "engine/tasks/clock.h"

void Timer::Reset() {
    elapsedTime = 0;
    if (options.cbReset && !options.owner.Ended()) options.cbReset();
}

void Timer::Process(float step, TimeMgr&) {
    elapsedTime += step;
}

void CountDownTimer::Finish(TimeMgr& timers) {
    // Removes or pauses the timer before the call, because onFinish may add a new timer with the
    // same name.
    if (options.autoRemove)
        timers.RemoveTimer(this);
    else
        Pause();
    // RemoveTimer() has dropped the list's reference, but the shared_ptr copy in OnUpdate() keeps
    // this object alive during the call.
    if (onFinish && !options.owner.Ended()) onFinish();
}

// The caller must hold its own shared_ptr to this timer, because RemoveTimer() releases the list's
// reference before onFinish is read.
void CountDownTimer::Execute(TimeMgr& timers) {
    timers.RemoveTimer(this);
    if (onFinish && !options.owner.Ended()) onFinish();
}

void CountDownTimer::Process(float step, TimeMgr& timers) {
    elapsedTime += step;
    // With a countDownTime of 0.5 and steps of 0.2, elapsedTime reaches 0.6 in the third frame,
    // and the countdown finishes there.
    if (countDownTime <= elapsedTime) Finish(timers);
}

void CountDownUpdateTimer::Process(float step, TimeMgr& timers) {
    elapsedTime += step;
    if (countDownTime > 0 && countDownTime <= elapsedTime) Finish(timers);
    // In the frame where the countdown ends, onUpdate still runs, after onFinish. A step of 0
    // causes no call.
    if (step != 0 && onUpdate && !options.owner.Ended()) onUpdate(step);
}

void CycleTimer::Reset() {
    Timer::Reset();
    cycleElapsedTime = 0;
}

void CycleTimer::Process(float step, TimeMgr&) {
    elapsedTime += step;
    cycleElapsedTime += step;
    // With a cycle of 1 and steps of 0.4, the call comes at 1.2 and the next one at 2.4, because
    // the extra 0.2 is dropped.
    if (cycleElapsedTime < cycle) return;
    // Starts the next cycle from 0, even if more than one cycle has passed: onCycle is called at
    // most once per frame.
    cycleElapsedTime = 0;
    if (onCycle) onCycle();
}

template <class T, class... Args>
std::shared_ptr<T> TimeMgr::Add(TimerOptions options, Args&&... args) {
    // Only the new timer's isUnique matters; without it, several timers may share a name. When an
    // existing timer is returned, the new options and callbacks are discarded.
    if (options.isUnique)
        if (const auto existing = GetTimer(options.name))
            return std::dynamic_pointer_cast<T>(existing);
    auto timer = std::make_shared<T>(std::move(options), std::forward<Args>(args)...);
    timers_.push_back(timer);
    return timer;
}

std::shared_ptr<CountDownTimer> TimeMgr::AddCountDownTimer(TimerOptions options,
                                                           float countDownTime,
                                                           std::function<void()> onFinish) {
    return Add<CountDownTimer>(std::move(options), countDownTime, std::move(onFinish));
}

std::shared_ptr<CountDownUpdateTimer> TimeMgr::AddCountDownUpdateTimer(
    TimerOptions options, float countDownTime, std::function<void(float)> onUpdate,
    std::function<void()> onFinish) {
    return Add<CountDownUpdateTimer>(std::move(options), countDownTime, std::move(onUpdate),
                                     std::move(onFinish));
}

std::shared_ptr<CycleTimer> TimeMgr::AddCycleTimer(TimerOptions options, float cycle,
                                                   std::function<void()> onCycle) {
    return Add<CycleTimer>(std::move(options), cycle, std::move(onCycle));
}

std::shared_ptr<CountDownUpdateTimer> TimeMgr::AddUpdateTimer(TimerOptions options,
                                                              std::function<void(float)> onUpdate) {
    return Add<CountDownUpdateTimer>(std::move(options), 0.0f, std::move(onUpdate), nullptr);
}

std::shared_ptr<Timer> TimeMgr::GetTimer(std::string_view name) const {
    for (const auto& timer : timers_)
        if (timer && timer->Name() == name && !timer->options.owner.Ended()) return timer;
    return nullptr;
}

void TimeMgr::RemoveTimer(std::string_view name) {
    // Clears every timer with this name, whereas GetTimer() returns just the first whose owner has
    // not ended.
    for (auto& timer : timers_)
        if (timer && timer->Name() == name) timer = nullptr;
}

void TimeMgr::RemoveTimer(const Timer* removed) {
    for (auto& timer : timers_)
        if (timer.get() == removed) timer = nullptr;
}

void TimeMgr::RemoveAllTimer() {
    for (auto& timer : timers_) timer = nullptr;
}

void TimeMgr::Reset(bool force) {
    for (std::size_t i = 0; i < timers_.size(); ++i) {
        // The copy keeps the timer alive if cbReset removes it or adds timers and so reallocates
        // the list.
        const std::shared_ptr<Timer> timer = timers_[i];
        if (!timer || timer->isGlobal || !(force || timer->canReset)) continue;
        timer->Reset();
        RemoveTimer(timer.get());
    }
}

void TimeMgr::OnUpdate() {
    std::erase_if(timers_,
                  [](const auto& timer) { return !timer || timer->options.owner.Ended(); });
    // Stops after the last timer, even if its callback adds a new one. Otherwise, the loop would
    // never end if each new timer added another one.
    for (std::size_t i = 0, last = 0; i < timers_.size() && !last; ++i) {
        // Decided before the callback runs. Of three timers, one added by the second is still
        // processed in this frame, but one added by the third waits for the next.
        last = i + 1 == timers_.size();
        const std::shared_ptr<Timer> timer = timers_[i];
        if (!timer || timer->pause || timer->options.owner.Ended()) continue;
        timer->Process(timer->options.isUnscaled ? engine::Clock::UnscaledDeltaTime()
                                                 : engine::Clock::DeltaTime(),
                       *this);
    }
}

std::uint64_t TimeMgr::ClientLocalTimeStamp() {
    return engine::Clock::UtcMilliseconds() / 1000;
}
