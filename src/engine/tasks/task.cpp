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
        // The tolerance of a microsecond makes up for rounding errors in the sum of frame times.
        wait.due_ = Now(kind) + seconds - 1e-6;
        wait.order_ = ++lastOrder_;
        wait.isInHeap_ = true;
        Append(delays_[static_cast<int>(kind)], wait);
        SiftUp(wait);
    }

    static void Append(std::vector<Wait*>& list, Wait& wait) {
        wait.list_ = &list;
        wait.index_ = list.size();
        list.push_back(&wait);
    }

    // Removes a wait from a list of delays, which is a binary heap with the earliest one on top.
    static void RemoveSorted(Wait& wait) {
        std::vector<Wait*>& heap = *wait.list_;
        Wait* last = heap.back();
        heap.pop_back();
        if (last == &wait) return;
        Place(heap, wait.index_, last);
        SiftUp(*last);
        SiftDown(*last);
    }

    void Resume(std::coroutine_handle<> task) {
        ++running_;
        task.resume();
        --running_;
    }

    void Detach(std::coroutine_handle<> handle, PromiseBase& promise, std::string_view name,
                const Life& owner) {
        if (promise.error) Report(promise.error, name);
        if (handle.done() || owner.Ended()) return handle.destroy();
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

    static bool Before(const Wait& a, const Wait& b) {
        return a.due_ != b.due_ ? a.due_ < b.due_ : a.order_ < b.order_;
    }
    static void Place(std::vector<Wait*>& heap, std::size_t index, Wait* wait) {
        heap[index] = wait;
        wait->index_ = index;
    }
    static void SiftUp(Wait& wait) {
        std::vector<Wait*>& heap = *wait.list_;
        std::size_t index = wait.index_;
        for (; index > 0 && Before(wait, *heap[(index - 1) / 2]); index = (index - 1) / 2)
            Place(heap, index, heap[(index - 1) / 2]);
        Place(heap, index, &wait);
    }
    static void SiftDown(Wait& wait) {
        std::vector<Wait*>& heap = *wait.list_;
        std::size_t index = wait.index_;
        for (std::size_t child; (child = 2 * index + 1) < heap.size(); index = child) {
            if (child + 1 < heap.size() && Before(*heap[child + 1], *heap[child])) ++child;
            if (!Before(*heap[child], wait)) break;
            Place(heap, index, heap[child]);
        }
        Place(heap, index, &wait);
    }

    void Continue() {
        // Moves the waits for this frame to due_. Waits that are added from here on are for the
        // next frame.
        for (Wait* wait : nextFrame_)
            if (wait) wait->list_ = &due_;
        due_.swap(nextFrame_);
        for (TimeKind kind : {TimeKind::Scaled, TimeKind::Unscaled}) {
            std::vector<Wait*>& heap = delays_[static_cast<int>(kind)];
            while (!heap.empty() && heap.front()->due_ <= Now(kind)) {
                Wait* wait = heap.front();
                wait->Leave();
                Append(due_, *wait);
            }
        }
        for (std::size_t i = 0; i < due_.size(); ++i)
            if (Wait* wait = due_[i]) wait->Resume();
        due_.clear();
        Sweep();
    }

    void Sweep() {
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
    std::vector<Wait*> nextFrame_, due_, delays_[2];
    std::uint64_t lastOrder_ = 0;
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
    if (!list_) return;
    if (isInHeap_) {
        Waits::RemoveSorted(*this);
    } else if (list_->back() == this) {
        list_->pop_back();
    } else {
        (*list_)[index_] = nullptr;
    }
    list_ = nullptr;
    isInHeap_ = false;
}

void Wait::Resume() {
    Leave();
    if (!promise_->Ended()) Waits::Get().Resume(waiting_);
}

bool PromiseBase::Ended() const {
    const PromiseBase* outermost = this;
    while (outermost->awaitedBy) outermost = outermost->awaitedBy;
    return outermost->detached && outermost->detached->over;
}

std::coroutine_handle<> PromiseBase::Finish() noexcept {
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
    for (; count > 0; --count) co_await NextFrame(cancel);
}

}  // namespace engine
