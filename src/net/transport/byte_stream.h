// The interface of a connection that sends and receives bytes.
#pragma once

#include <cstddef>
#include <span>

#include "engine/tasks/task.h"

class ByteStream {
  public:
    virtual ~ByteStream() = default;

    // Waits until bytes arrive, and copies them to the buffer. Returns their number, or 0 if the
    // stream has ended. Throws if the connection is broken.
    virtual engine::Task<std::size_t> ReadAsync(std::span<char> buffer) = 0;
    // Sends the bytes. They must exist until the task is done, and may be encrypted in place.
    virtual engine::Task<> WriteAsync(std::span<char> bytes) = 0;
    // Closes the connection and ends a waiting read. Can be called several times.
    virtual void Close() = 0;

    // Reads until the buffer is full. Returns false if the stream ends before.
    engine::Task<bool> ReadAll(std::span<char> buffer) {
        while (!buffer.empty()) {
            const std::size_t count = co_await ReadAsync(buffer);
            if (count == 0) co_return false;
            buffer = buffer.subspan(count);
        }
        co_return true;
    }
};
