/*
 * Runs jobs on two worker threads and hands their results back on the main thread during
 * Phase::Tasks. The main thread owns the jobs through jobs_, while waiting_ passes plain pointers
 * to the workers under mutex_. A worker marks its job as finished, and DeliverResults() later
 * takes it from the front of jobs_ and calls its callback.
 */
#include "engine/tasks/background.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/engine.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"

namespace engine {
namespace {

// Two threads that run jobs in the order in which they were added. Only the main thread uses the
// owners and the callbacks.
class Workers {
  public:
    Workers() {
        During(Phase::Tasks).Add(life_.GetLife(), [this] { DeliverResults(); });
        for (std::thread& thread : threads_) thread = std::thread([this] { Work(); });
    }
    ~Workers() {
        {
            // Without the lock, a worker could test stopping_, miss the notification and then
            // sleep forever, so that join() would not return.
            const std::lock_guard lock(mutex_);
            stopping_ = true;
        }
        changed_.notify_all();
        // A job that is already running completes first. Jobs that are still waiting are dropped
        // without being run.
        for (std::thread& thread : threads_) thread.join();
    }

    void Add(const Life& owner, std::function<void()> work, std::function<void()> done) {
        auto job = std::make_unique<Job>(Job{std::move(work), std::move(done), owner});
        {
            const std::lock_guard lock(mutex_);
            waiting_.push_back(job.get());
        }
        jobs_.push_back(std::move(job));
        changed_.notify_all();
    }

    bool finishEveryFrame = false;

  private:
    struct Job {
        std::function<void()> work, done;
        Life owner;
        bool finished = false;  // guarded by mutex_
        std::exception_ptr error;
    };

    void Work() {
        std::unique_lock lock(mutex_);
        for (;;) {
            changed_.wait(lock, [this] { return stopping_ || !waiting_.empty(); });
            if (stopping_) return;
            Job* job = waiting_.front();
            waiting_.pop_front();
            lock.unlock();
            try {
                job->work();
            } catch (...) {
                job->error = std::current_exception();
            }
            lock.lock();
            job->finished = true;
            // Workers and the main thread wait on the same condition variable, so notify_one()
            // could wake a worker and leave DeliverResults() asleep.
            changed_.notify_all();
        }
    }

    void DeliverResults() {
        if (jobs_.empty()) return;
        // Calls the callbacks of finished jobs in the order in which the jobs were added, even if a
        // later job is finished first.
        std::vector<std::unique_ptr<Job>> finished;
        {
            std::unique_lock lock(mutex_);
            // With finishEveryFrame and three jobs, the count is 3 and the loop waits for each of
            // them. Otherwise it is 0, and the loop stops at the first unfinished job without
            // waiting.
            const std::size_t count = finishEveryFrame ? jobs_.size() : 0;
            while (!jobs_.empty() && (jobs_.front()->finished || finished.size() < count)) {
                changed_.wait(lock, [this] { return jobs_.front()->finished; });
                finished.push_back(std::move(jobs_.front()));
                jobs_.pop_front();
            }
        }
        // The lock is released by now, so a callback can add a job, which locks mutex_ again. A
        // later call delivers that job.
        for (const std::unique_ptr<Job>& job : finished) {
            if (job->owner.Ended()) continue;
            CallAndLogErrors("Files", "background work", [&] {
                if (job->error) std::rethrow_exception(job->error);
                job->done();
            });
        }
    }

    CancellationSource life_;
    std::mutex mutex_;
    std::condition_variable changed_;
    std::deque<Job*> waiting_;
    bool stopping_ = false;
    std::deque<std::unique_ptr<Job>> jobs_;
    std::thread threads_[2];
};

}  // namespace

void InBackground(const Life& owner, std::function<void()> work, std::function<void()> done) {
    Engine::Part<Workers>().Add(owner, std::move(work), std::move(done));
}

void FinishWorkEveryFrame(bool always) {
    Engine::Part<Workers>().finishEveryFrame = always;
}

}  // namespace engine
