// Locks that let a task wait and nothing else. No task waits for itself: who holds one side of a
// lock gives it back before it asks for the other.
#pragma once

#include <deque>

#include "engine/tasks/wait.h"

// First come, first served.
class AsyncMutex {
  public:
    engine::Task<> WaitOne();
    void ReleaseMutex();
    // Those who wait end as cancelled. Whoever holds the mutex keeps it.
    void Dispose();

  private:
    bool isLocked_ = false;
    std::deque<engine::CompletionSource<>> queue_;
};

// Readers do not wait for writers that wait; after a writer, the next one goes first.
class AsyncReaderWriterLock {
  public:
    engine::Task<> EnterReadLock();
    void ExitReadLock();
    engine::Task<> EnterWriteLock();
    void ExitWriteLock();

  private:
    void AdmitWriter();

    int readers_ = 0;
    bool isWriterActive_ = false;
    std::deque<engine::CompletionSource<>> readerWaiters_;
    std::deque<engine::CompletionSource<>> writerWaiters_;
};
