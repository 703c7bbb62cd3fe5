// Locks that suspend a task without blocking the thread. A task that holds the read or the write
// lock must release it before it requests the other one; otherwise, it waits for itself.
#pragma once

#include <deque>

#include "engine/tasks/wait.h"

// Waiting tasks get the mutex in the order of their calls.
class AsyncMutex {
  public:
    engine::Task<> WaitOne();
    void ReleaseMutex();
    // Cancels all waiting tasks. The task that holds the mutex keeps it.
    void Dispose();

  private:
    bool isLocked_ = false;
    std::deque<engine::CompletionSource<>> queue_;
};

// New readers do not wait for waiting writers. After a writer, waiting writers come before readers.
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
