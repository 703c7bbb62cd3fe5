#include "net/reconnectable/async_locks.h"

#include <stdexcept>

namespace {

engine::Task<> Join(std::deque<engine::CompletionSource<>>& queue) {
    return queue.emplace_back().Wait();
}

engine::CompletionSource<> TakeFirst(std::deque<engine::CompletionSource<>>& queue) {
    const auto first = queue.front();
    queue.pop_front();
    return first;
}

}  // namespace

engine::Task<> AsyncMutex::WaitOne() {
    if (std::exchange(isLocked_, true)) co_await Join(queue_);
}

void AsyncMutex::ReleaseMutex() {
    if (queue_.empty())
        isLocked_ = false;
    else
        TakeFirst(queue_).SetResult();
}

void AsyncMutex::Dispose() {
    for (const auto& waiting : std::exchange(queue_, {})) waiting.Cancel();
}

// The functions that release the lock pass it directly to the next waiting task: they count this
// task as a reader or writer before they resume it. So no other task can take the lock in between.
engine::Task<> AsyncReaderWriterLock::EnterReadLock() {
    if (isWriterActive_)
        co_await Join(readerWaiters_);
    else
        ++readers_;
}

void AsyncReaderWriterLock::ExitReadLock() {
    if (readers_ < 1) throw std::logic_error("Cannot release reader lock when none is held.");
    if (--readers_ == 0 && !writerWaiters_.empty()) AdmitWriter();
}

engine::Task<> AsyncReaderWriterLock::EnterWriteLock() {
    if (readers_ > 0 || isWriterActive_)
        co_await Join(writerWaiters_);
    else
        isWriterActive_ = true;
}

void AsyncReaderWriterLock::ExitWriteLock() {
    if (!isWriterActive_) throw std::logic_error("Cannot release writer lock when none is held.");
    if (!writerWaiters_.empty()) return AdmitWriter();
    isWriterActive_ = false;
    const auto admitted = std::exchange(readerWaiters_, {});
    readers_ += static_cast<int>(admitted.size());
    for (const auto& reader : admitted) reader.SetResult();
}

void AsyncReaderWriterLock::AdmitWriter() {
    isWriterActive_ = true;
    TakeFirst(writerWaiters_).SetResult();
}
