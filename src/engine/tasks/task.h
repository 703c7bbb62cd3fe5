// Coroutines that take several frames:
//
//   Task<int> Ask() { co_await Delay(300); co_return 42; }
//
// A task starts immediately and runs until its first real wait. It continues on the main thread, in
// the task phase of a frame or inside the call that completes the wait. A Task owns its coroutine:
// destroying the Task stops the coroutine where it waits. Use Detach() to let it run on its own.
//
// Pitfalls: g++ 12 compiles two forms of co_await wrongly, without a warning.
//
// 1. A lambda, or a struct without constructors, that is created in the same statement as the
//    co_await is destroyed twice. Create it before. This is harmless only if nothing in it has a
//    destructor, as with numbers, pointers and references.
//
//      co_await Send({.url = url});  // wrong: frees the string twice
//
//      const Request request{.url = url};
//      co_await Send(request);
//
//      co_await WaitUntil([file] { return file->IsLoaded(); });  // wrong if file is a shared_ptr
//
//      const auto isLoaded = [file] { return file->IsLoaded(); };
//      co_await WaitUntil(isLoaded);
//
// 2. A co_await after &&, || or ?: can run although it should be skipped: in a co_return, in the
//    condition of a loop, as an argument. Use an if statement.
//
//      co_return isOpen && co_await Ask();  // wrong: always asks
//
//      if (!isOpen) co_return false;
//      co_return co_await Ask();
#pragma once

#include <coroutine>
#include <exception>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "engine/tasks/life.h"

namespace engine {

// Thrown by cancelled waits. If this exception ends a task that was passed to Detach(), it is not
// logged.
struct Cancelled : std::exception {
    const char* what() const noexcept override { return "cancelled"; }
};

namespace detail {

struct DetachedTask;

struct PromiseBase {
    struct FinalAwaiter {
        bool await_ready() noexcept { return false; }
        template <class Promise>
        std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> done) noexcept {
            return done.promise().Finish();
        }
        void await_resume() noexcept {}
    };

    std::suspend_never initial_suspend() noexcept { return {}; }
    FinalAwaiter final_suspend() noexcept { return {}; }
    void unhandled_exception() noexcept { error = std::current_exception(); }

    // Returns whether this coroutine belongs to a task that was passed to Detach() and is over. If
    // so, the coroutine is never resumed.
    bool Ended() const;
    std::coroutine_handle<> Finish() noexcept;

    std::coroutine_handle<> continuation;
    PromiseBase* awaitedBy = nullptr;
    DetachedTask* detached = nullptr;
    std::exception_ptr error;
};

template <class T>
struct Promise : PromiseBase {
    auto get_return_object() { return std::coroutine_handle<Promise>::from_promise(*this); }
    template <class U>
    void return_value(U&& result) {
        value.emplace(std::forward<U>(result));
    }
    T Result() {
        if (error) std::rethrow_exception(error);
        return std::move(*value);
    }

    std::optional<T> value;
};

template <>
struct Promise<void> : PromiseBase {
    auto get_return_object() { return std::coroutine_handle<Promise>::from_promise(*this); }
    void return_void() {}
    void Result() {
        if (error) std::rethrow_exception(error);
    }
};

void Detach(std::coroutine_handle<> task, PromiseBase& promise, std::string_view name,
            const Life& owner);

}  // namespace detail

template <class T = void>
class [[nodiscard]] Task {
  public:
    using promise_type = detail::Promise<T>;

    Task() = default;
    Task(std::coroutine_handle<promise_type> handle) : handle_(handle) {}
    Task(Task&& other) noexcept : handle_(std::exchange(other.handle_, {})) {}
    Task& operator=(Task&& other) noexcept {
        std::swap(handle_, other.handle_);
        return *this;
    }
    ~Task() {
        if (handle_) handle_.destroy();
    }

    bool Done() const { return !handle_ || handle_.done(); }

    // Lets `co_await task` return the task's result or throw its exception. A task can be awaited
    // only once.
    auto operator co_await() const { return Awaiter{handle_}; }

    // Returns the result of a finished task or throws its exception. Can be called only once, and
    // not after co_await.
    T Result() const { return handle_.promise().Result(); }

    promise_type& Promise() const { return handle_.promise(); }
    std::coroutine_handle<promise_type> Release() { return std::exchange(handle_, {}); }

  private:
    struct Awaiter {
        bool await_ready() const { return task.done(); }
        template <class Waiting>
        void await_suspend(std::coroutine_handle<Waiting> waiting) const {
            task.promise().continuation = waiting;
            task.promise().awaitedBy = &waiting.promise();
        }
        T await_resume() const { return task.promise().Result(); }

        std::coroutine_handle<promise_type> task;
    };

    std::coroutine_handle<promise_type> handle_;
};

// Lets a task run on its own. Exceptions are logged under this name. When the owner ends, the task
// is stopped and its local variables are destroyed.
template <class T>
void Detach(Task<T> task, std::string_view name, const Life& owner = {}) {
    if (auto handle = task.Release()) detail::Detach(handle, handle.promise(), name, owner);
}

// Calls a lambda that returns a task, and lets the task run on its own. The lambda is kept as long
// as the task runs, because the task uses its captures.
template <class Function>
requires std::is_invocable_v<Function>
void Detach(Function function, std::string_view name, const Life& owner = {}) {
    Detach([](Function kept) -> Task<> { co_await kept(); }(std::move(function)), name, owner);
}

}  // namespace engine
