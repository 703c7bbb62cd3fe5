// Functions and classes that a task can wait for. Most take a Life: when it ends, the wait throws
// Cancelled in the next task phase.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <variant>
#include <vector>

#include "engine/tasks/task.h"

namespace engine {

enum class TimeKind { Scaled, Unscaled };

namespace detail {

// A suspended coroutine. It is in one of the lists of waits until it is resumed or destroyed.
class Wait {
  public:
    Wait() = default;
    explicit Wait(const Life& cancel) : cancel_(cancel) {}
    Wait(const Wait&) = delete;
    Wait& operator=(const Wait&) = delete;
    ~Wait() { Leave(); }

    template <class Waiting>
    void Suspend(std::coroutine_handle<Waiting> waiting) {
        waiting_ = waiting;
        promise_ = &waiting.promise();
    }
    void ForNextFrame();
    void For(double seconds, TimeKind kind);
    void AddTo(std::vector<Wait*>& list);
    void Leave();
    void Resume();

    bool IsCancelled() const { return cancel_.Ended(); }
    void ThrowIfCancelled() const {
        if (IsCancelled()) throw Cancelled();
    }

  private:
    friend class Waits;

    // The waits for a time, sorted by their end. Those with the same end keep their order.
    using Delays = std::multimap<double, Wait*>;

    void WatchCancel();

    std::coroutine_handle<> waiting_;
    PromiseBase* promise_ = nullptr;
    Life cancel_;
    Subscription onCancel_;

    std::vector<Wait*>* list_ = nullptr;
    std::size_t index_ = 0;
    Delays* delays_ = nullptr;
    Delays::iterator delay_;
};

// Awaiters have constructors, because g++ 12 would otherwise destroy them twice (see task.h).
struct DelayAwaiter {
    DelayAwaiter(double seconds, TimeKind kind, const Life& cancel)
        : seconds(seconds), kind(kind), wait(cancel) {}

    bool await_ready() const { return wait.IsCancelled(); }
    template <class Waiting>
    void await_suspend(std::coroutine_handle<Waiting> waiting) {
        wait.Suspend(waiting);
        seconds < 0 ? wait.ForNextFrame() : wait.For(seconds, kind);
    }
    void await_resume() const { wait.ThrowIfCancelled(); }

    double seconds;
    TimeKind kind;
    Wait wait;
};

template <class T>
struct BoundedAwaiter {
    BoundedAwaiter(Task<T>& task, int milliseconds, TimeKind kind)
        : task(task), milliseconds(milliseconds), kind(kind) {}

    bool await_ready() const { return task.Done(); }
    template <class Waiting>
    void await_suspend(std::coroutine_handle<Waiting> waiting) {
        task.Promise().continuation = waiting;
        task.Promise().awaitedBy = &waiting.promise();
        wait.Suspend(waiting);
        wait.For(milliseconds * 0.001, kind);
    }
    bool await_resume() {
        wait.Leave();
        if (task.Done()) return true;
        task.Promise().continuation = {};
        task.Promise().awaitedBy = nullptr;
        return false;
    }

    Task<T>& task;
    int milliseconds;
    TimeKind kind;
    Wait wait;
};

}  // namespace detail

// Waits for this time. The task continues in the task phase of a frame. This can be the current
// frame if its task phase has not started yet.
inline auto Delay(int milliseconds, TimeKind kind = TimeKind::Scaled, const Life& cancel = {}) {
    return detail::DelayAwaiter(std::max(milliseconds, 0) * 0.001, kind, cancel);
}
// Waits for the next task phase. If the task phase of the current frame has not started yet, the
// task continues in the current frame.
inline auto NextFrame(const Life& cancel = {}) {
    return detail::DelayAwaiter(-1, TimeKind::Unscaled, cancel);
}
// Calls the test immediately and then once per frame, until it returns true.
Task<> WaitUntil(std::function<bool()> test, Life cancel = {});
Task<> WaitFrames(int count, Life cancel = {});

// Waits for a task, but only for a limited time. Returns whether the task has finished:
//
//   if (co_await FinishedWithin(answer, 500)) Use(co_await answer);
template <class T>
auto FinishedWithin(Task<T>& task, int milliseconds, TimeKind kind = TimeKind::Unscaled) {
    return detail::BoundedAwaiter<T>(task, milliseconds, kind);
}

enum class Continue { Now, NextFrame };

// Lets tasks wait until a callback delivers a result. Tasks wait with co_await source.Wait(); the
// callback calls SetResult() or SetError(). Copies of a source share the same result, so callbacks
// can capture the source. If the last copy is destroyed without a result, the waits throw
// Cancelled.
template <class T = void>
class CompletionSource {
    using Value = std::conditional_t<std::is_void_v<T>, std::monostate, T>;

    struct State {
        bool Done() const { return value || error; }
        void ResumeWaits(Continue how) {
            // A resumed task may destroy other waiting tasks, which leaves null pointers here.
            for (std::size_t i = 0; i < waiting.size(); ++i)
                if (detail::Wait* wait = waiting[i])
                    how == Continue::Now ? wait->Resume() : wait->ForNextFrame();
            waiting.clear();
        }

        std::optional<Value> value;
        std::exception_ptr error;
        std::vector<detail::Wait*> waiting;
    };

    struct Source {
        ~Source() {
            if (state->Done()) return;
            state->error = std::make_exception_ptr(Cancelled());
            state->ResumeWaits(Continue::NextFrame);
        }
        std::shared_ptr<State> state = std::make_shared<State>();
    };

    struct Awaiter {
        Awaiter(std::shared_ptr<State> state, const Life& cancel)
            : state(std::move(state)), wait(cancel) {}

        bool await_ready() const { return state->Done() || wait.IsCancelled(); }
        template <class Waiting>
        void await_suspend(std::coroutine_handle<Waiting> waiting) {
            wait.Suspend(waiting);
            wait.AddTo(state->waiting);
        }
        T await_resume() const {
            if (state->error) std::rethrow_exception(state->error);
            if (!state->value) throw Cancelled();
            if constexpr (!std::is_void_v<T>) return *state->value;
        }

        std::shared_ptr<State> state;
        detail::Wait wait;
    };

  public:
    // Only the first result or error counts; later ones are ignored.
    void SetResult(Value value = {}, Continue how = Continue::Now) const {
        if (Done()) return;
        const std::shared_ptr<State> state = source_->state;
        state->value.emplace(std::move(value));
        state->ResumeWaits(how);
    }
    void SetError(std::exception_ptr error, Continue how = Continue::Now) const {
        if (Done()) return;
        const std::shared_ptr<State> state = source_->state;
        state->error = std::move(error);
        state->ResumeWaits(how);
    }
    void Cancel() const { SetError(std::make_exception_ptr(Cancelled())); }
    bool Done() const { return source_->state->Done(); }

    // The returned task does not keep the source alive. If the source is destroyed without a
    // result, the task throws Cancelled.
    Task<T> Wait(const Life& cancel = {}) const { return Wait(source_->state, cancel); }

  private:
    static Task<T> Wait(std::shared_ptr<State> state, Life cancel) {
        co_return co_await Awaiter(std::move(state), cancel);
    }

    std::shared_ptr<Source> source_ = std::make_shared<Source>();
};

}  // namespace engine
