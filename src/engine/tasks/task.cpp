/*
 * Keeps suspended coroutines in lists and resumes them in the task phase of a frame. A wait
 * registers itself for the next frame, for a time or in a caller's list; Waits::Continue() gathers
 * those that are due and resumes them one after another. A coroutine that finishes passes control
 * to the one that awaits it, or marks its detached task as over. A task that ends while a
 * coroutine is running is destroyed later, so that code on the call stack keeps its frame.
 */
#include "engine/tasks/task.h"

#include <list>

#include "engine/engine.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"
#include "engine/tasks/wait.h"

namespace engine {
namespace detail {

struct DetachedTask {
    ~DetachedTask() {
        // Ends the subscription first, because destroying the coroutine's variables may end the
        // owner, whose callback would then call End() on this half-destroyed task.
        onOwnerEnd.End();
        handle.destroy();
    }

    std::coroutine_handle<> handle;
    std::string name;
    Life owner;
    Subscription onOwnerEnd;
    bool over = false;
};

// All waiting coroutines, and the tasks that were passed to Detach().
class Waits {
  public:
    static Waits& Get() { return Engine::Part<Waits>(); }

    Waits() {
        During(Phase::Tasks).Add(life_.GetLife(), [this] { Continue(); });
    }
    // The tasks must go while the lists of waits still exist, because ~Wait() takes the wait off
    // its list.
    ~Waits() {
        // Takes each task off the list first, because destroying a task may add tasks to the list
        // or remove them.
        while (!detached_.empty()) {
            std::list<DetachedTask> first;
            first.splice(first.end(), detached_, detached_.begin());
        }
    }

    void ForNextFrame(Wait& wait) { Append(nextFrame_, wait); }

    void For(Wait& wait, double seconds, TimeKind kind) {
        wait.delays_ = &delays_[static_cast<int>(kind)];
        // The tolerance lets a delay end in a frame whose time falls just short of the exact end.
        wait.delay_ = wait.delays_->emplace(Now(kind) + seconds - Clock::Tolerance, &wait);
    }

    static void Append(std::vector<Wait*>& list, Wait& wait) {
        wait.list_ = &list;
        wait.index_ = list.size();
        list.push_back(&wait);
    }

    void Resume(std::coroutine_handle<> task) {
        ++running_;
        task.resume();
        --running_;
    }

    void Detach(std::coroutine_handle<> handle, PromiseBase& promise, std::string_view name,
                const Life& owner) {
        // The task has already run to its first wait, so it may have failed or finished before it
        // got here.
        if (promise.error) Report(promise.error, name);
        if (handle.done() || owner.Ended()) return handle.destroy();
        // A std::list never moves its elements, so the callback and the promise can keep this
        // address.
        DetachedTask& task = detached_.emplace_back();
        task.handle = handle;
        task.name = name;
        task.owner = owner;
        task.onOwnerEnd = owner.OnEnd([this, &task] { End(task); });
        promise.detached = &task;
    }

    // Marks a task as over and destroys it. If a task is running, destroys it later, because the
    // running task may be this one or own it.
    void End(DetachedTask& task) {
        task.over = true;
        anyOver_ = true;
        if (running_ == 0) Sweep();
    }

    static void Report(const std::exception_ptr& error, std::string_view name) {
        try {
            std::rethrow_exception(error);
        } catch (const Cancelled&) {
        } catch (...) {
            Log::Exception("Task", name);
        }
    }

  private:
    static double Now(TimeKind kind) {
        return kind == TimeKind::Scaled ? Clock::Time() : Clock::UnscaledTime();
    }

    void Continue() {
        // Moves the waits for this frame to due_. Waits that are added from here on are for the
        // next frame.
        for (Wait* wait : nextFrame_)
            if (wait) wait->list_ = &due_;
        // Empty slots move along with the waits, so each index_ stays right.
        due_.swap(nextFrame_);
        for (TimeKind kind : {TimeKind::Scaled, TimeKind::Unscaled}) {
            Wait::Delays& delays = delays_[static_cast<int>(kind)];
            while (!delays.empty() && delays.begin()->first <= Now(kind)) {
                Wait* wait = delays.begin()->second;
                wait->Leave();
                Append(due_, *wait);
            }
        }
        // A resumed task may take other waits off due_, which empties slots or shortens the
        // vector. So the size is read again in each round.
        for (std::size_t i = 0; i < due_.size(); ++i)
            if (Wait* wait = due_[i]) wait->Resume();
        due_.clear();
        Sweep();
    }

    void Sweep() {
        // The tasks in `over` are destroyed after the loop over detached_, because their
        // destructors may change that list. If they end further tasks, anyOver_ is set again.
        while (std::exchange(anyOver_, false)) {
            std::list<DetachedTask> over;
            for (auto task = detached_.begin(); task != detached_.end();) {
                const auto next = std::next(task);
                if (task->over) over.splice(over.end(), detached_, task);
                task = next;
            }
        }
    }

    CancellationSource life_;
    std::list<DetachedTask> detached_;
    std::vector<Wait*> nextFrame_, due_;
    Wait::Delays delays_[2];
    int running_ = 0;
    bool anyOver_ = false;
};

void Wait::ForNextFrame() {
    Leave();
    Waits::Get().ForNextFrame(*this);
    WatchCancel();
}

void Wait::For(double seconds, TimeKind kind) {
    Waits::Get().For(*this, seconds, kind);
    WatchCancel();
}

void Wait::AddTo(std::vector<Wait*>& list) {
    Waits::Append(list, *this);
    WatchCancel();
}

void Wait::WatchCancel() {
    if (!cancel_.Ended()) onCancel_ = cancel_.OnEnd([this] { ForNextFrame(); });
}

void Wait::Leave() {
    if (delays_) std::exchange(delays_, nullptr)->erase(delay_);
    if (!list_) return;
    // Other waits rely on their index_, so only the last slot is removed. If B leaves [A, B, C],
    // the list becomes [A, null, C].
    if (list_->back() == this)
        list_->pop_back();
    else
        (*list_)[index_] = nullptr;
    list_ = nullptr;
}

void Wait::Resume() {
    // Leaves first, because the resumed coroutine may destroy this wait.
    Leave();
    if (!promise_->Ended()) Waits::Get().Resume(waiting_);
}

bool PromiseBase::Ended() const {
    // Only the outermost coroutine can be detached: if A awaits B and B awaits C, C has to ask A.
    const PromiseBase* outermost = this;
    while (outermost->awaitedBy) outermost = outermost->awaitedBy;
    return outermost->detached && outermost->detached->over;
}

std::coroutine_handle<> PromiseBase::Finish() noexcept {
    // An error is not reported here if another coroutine continues, because Result() throws it
    // there.
    if (continuation && !awaitedBy->Ended()) return continuation;
    if (detached) {
        if (error) Waits::Report(error, detached->name);
        Waits::Get().End(*detached);
    }
    return std::noop_coroutine();
}

void Detach(std::coroutine_handle<> task, PromiseBase& promise, std::string_view name,
            const Life& owner) {
    Waits::Get().Detach(task, promise, name, owner);
}

}  // namespace detail

Task<> WaitUntil(std::function<bool()> test, Life cancel) {
    while (!test()) co_await NextFrame(cancel);
}

Task<> WaitFrames(int count, Life cancel) {
    // A count of 0 or less finishes at once, even if `cancel` has ended.
    for (; count > 0; --count) co_await NextFrame(cancel);
}

}  // namespace engine
