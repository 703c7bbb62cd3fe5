// Locks for coroutines. A coroutine that has to wait for a lock is suspended, and its thread
// continues with other work. A coroutine must release its read lock before it requests the write
// lock, and the other way round. Otherwise, it waits forever.
#pragma once

#include <deque>

#include "engine/tasks/wait.h"

// Only one coroutine can hold this mutex. The others get it in the order in which they called
// WaitOne().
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

// Several readers can hold this lock at the same time, but a writer only alone. Readers do not wait
// for writers that are still waiting. When a writer releases the lock, the next writer gets it
// before the readers.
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
