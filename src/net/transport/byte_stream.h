// An ordered stream of bytes to the gateway and back, whatever carries it.
#pragma once

#include <cstddef>
#include <span>

#include "engine/tasks/task.h"

class ByteStream {
  public:
    virtual ~ByteStream() = default;

    // Waits until there are bytes, and yields how many of them fitted into the buffer. 0 means that
    // the stream has ended; one that broke throws.
    virtual engine::Task<std::size_t> ReadAsync(std::span<char> buffer) = 0;
    // The buffer has to stay until the task is done. It may come back enciphered.
    virtual engine::Task<> WriteAsync(std::span<char> bytes) = 0;
    // Ends a read that waits. May be called again.
    virtual void Close() = 0;

    // Fills the buffer, or yields false when the stream ends before.
    engine::Task<bool> ReadAll(std::span<char> buffer) {
        while (!buffer.empty()) {
            const std::size_t count = co_await ReadAsync(buffer);
            if (count == 0) co_return false;
            buffer = buffer.subspan(count);
        }
        co_return true;
    }
};
