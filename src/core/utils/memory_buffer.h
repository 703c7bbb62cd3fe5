// A stream of bytes that grows and that a writer can fill in place: ask for free space, fill it,
// advance.
#pragma once

#include <cstddef>
#include <span>
#include <stdexcept>
#include <vector>

class MemoryBuffer {
  public:
    MemoryBuffer() = default;
    explicit MemoryBuffer(std::size_t capacity) { bytes_.reserve(capacity); }

    std::size_t Length() const { return bytes_.size(); }
    std::size_t Position() const { return position_; }
    void SetPosition(std::size_t position) { position_ = position; }

    std::span<const std::byte> WrittenSpan() const {
        return std::span(bytes_).first(std::min(position_, bytes_.size()));
    }
    // The space from the position to the end, at least that much.
    std::span<std::byte> GetSpan(std::size_t sizeHint = 0) {
        if (bytes_.size() < position_ + sizeHint) bytes_.resize(position_ + sizeHint);
        return std::span(bytes_).subspan(std::min(position_, bytes_.size()));
    }
    void Advance(std::size_t count) {
        position_ += count;
        if (bytes_.size() < position_) bytes_.resize(position_);
    }

  private:
    std::vector<std::byte> bytes_;
    std::size_t position_ = 0;
};
