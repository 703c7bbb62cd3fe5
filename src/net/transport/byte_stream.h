// A stream of bytes to the gateway and back.
#pragma once

#include <cstddef>
#include <span>

#include "engine/tasks/task.h"

class ByteStream {
  public:
    virtual ~ByteStream() = default;

    // Waits for bytes, and returns how many were written to the buffer. 0 means that the stream has
    // ended. Throws if the connection is broken.
    virtual engine::Task<std::size_t> ReadAsync(std::span<char> buffer) = 0;
    // The buffer must exist until the task is done. Its content may be encrypted in place.
    virtual engine::Task<> WriteAsync(std::span<char> bytes) = 0;
    // Also ends a waiting read. Can be called repeatedly.
    virtual void Close() = 0;

    // Fills the buffer. Returns false if the stream ends before.
    engine::Task<bool> ReadAll(std::span<char> buffer) {
        while (!buffer.empty()) {
            const std::size_t count = co_await ReadAsync(buffer);
            if (count == 0) co_return false;
            buffer = buffer.subspan(count);
        }
        co_return true;
    }
};
