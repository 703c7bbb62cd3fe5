// What a broken connection may have swallowed: the last bytes that we wrote, to write them again,
// and those that the far side wrote again, to read them first.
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
    // Writes what was written but not read. False when that is no longer held.
    engine::Task<bool> Rewrite(ByteStream& stream, std::uint64_t writeCount,
                               std::uint64_t readCount);

    int Head() const { return static_cast<int>(head_); }
    int Len() const { return static_cast<int>(len_); }

  private:
    std::string data_;  // a ring
    std::size_t head_ = 0;
    std::size_t len_ = 0;
};

class Rereader {
  public:
    static constexpr std::uint64_t MOST = 16 << 20;

    std::uint64_t Count() const { return count_; }
    // Takes bytes of one block at most; 0 when nothing is held.
    std::size_t Pull(std::span<char> buffer);
    // Reads exactly that many bytes into a block of their own. False when the stream does not
    // deliver them, or they are more than a server may have to repeat.
    engine::Task<bool> Reread(ByteStream& stream, std::uint64_t n);
    void Append(Rereader other);

  private:
    std::deque<std::string> blocks_;
    std::size_t offset_ = 0;  // handed out of the first block
    std::uint64_t count_ = 0;
};
