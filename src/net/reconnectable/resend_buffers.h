// Buffers with which VaskStream restores data that was lost with a connection. Rewriter keeps the
// bytes that the client has sent last, to send them again. Rereader keeps the bytes that the server
// has sent again, until the client reads them.
#pragma once

#include <cstdint>
#include <deque>
#include <string>
#include <string_view>

#include "net/transport/byte_stream.h"

class Rewriter {
  public:
    explicit Rewriter(int size) : data_(size, '\0') {}

    void Push(std::string_view bytes);
    // Sends the bytes that the server has not received. `writeCount` is the number of bytes that
    // the client has sent so far, and `readCount` the number that the server has received. Returns
    // false if some of the missing bytes are not stored any more.
    engine::Task<bool> Rewrite(ByteStream& stream, std::uint64_t writeCount,
                               std::uint64_t readCount);

    int Head() const { return static_cast<int>(head_); }
    int Len() const { return static_cast<int>(len_); }

  private:
    std::string data_;  // a ring buffer
    std::size_t head_ = 0;
    std::size_t len_ = 0;
};

class Rereader {
  public:
    static constexpr std::uint64_t MaxBlockSize = 16 << 20;

    std::uint64_t Count() const { return count_; }
    // Moves stored bytes to the buffer and returns their number, or 0 if none are stored. May fill
    // only a part of the buffer although more bytes are stored.
    std::size_t Pull(std::span<char> buffer);
    // Reads n bytes from the stream and stores them. Returns false if the stream ends before, or if
    // n is larger than MaxBlockSize.
    engine::Task<bool> Reread(ByteStream& stream, std::uint64_t n);
    void Append(Rereader other);

  private:
    std::deque<std::string> blocks_;
    std::size_t offset_ = 0;  // bytes already taken from the first block
    std::uint64_t count_ = 0;
};
