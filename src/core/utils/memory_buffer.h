// A growing buffer with a position, at which bytes are read and written. To write without copying,
// call GetSpan(), write there, then call Advance().
#pragma once

#include <algorithm>
#include <cstddef>
#include <span>
#include <stdexcept>
#include <vector>

class MemoryBuffer {
  public:
    explicit MemoryBuffer(std::size_t capacity = 0) { own_.reserve(capacity); }
    // Uses existing memory. Such a buffer cannot grow and supports only Read() and Write().
    explicit MemoryBuffer(std::span<std::byte> fixed) : fixed_(fixed), isFixed_(true) {}

    std::size_t Length() const { return isFixed_ ? fixed_.size() : own_.size(); }
    std::size_t Position() const { return position_; }
    void SetPosition(std::size_t position) { position_ = position; }

    void Write(std::span<const std::byte> bytes) {
        if (!isFixed_)
            GetSpan(bytes.size());
        else if (bytes.size() > Remaining().size())
            throw std::out_of_range("MemoryBuffer: the fixed memory is full");
        std::ranges::copy(bytes, Remaining().begin());
        position_ += bytes.size();
    }
    // Returns the number of bytes read.
    std::size_t Read(std::span<std::byte> bytes) {
        const auto read = Remaining().first(std::min(bytes.size(), Remaining().size()));
        std::ranges::copy(read, bytes.begin());
        position_ += read.size();
        return read.size();
    }

    std::span<const std::byte> WrittenSpan() {
        return std::span(Growing()).first(std::min(position_, Length()));
    }
    // Returns the memory from the position to the end. First enlarges the buffer if it has fewer
    // than `sizeHint` bytes there.
    std::span<std::byte> GetSpan(std::size_t sizeHint = 0) {
        if (Growing().size() < position_ + sizeHint) own_.resize(position_ + sizeHint);
        return Remaining();
    }
    void Advance(std::size_t count) {
        position_ += count;
        if (Growing().size() < position_) own_.resize(position_);
    }

  private:
    std::vector<std::byte>& Growing() {
        if (isFixed_)
            throw std::logic_error("MemoryBuffer: fixed memory supports only Read() and Write()");
        return own_;
    }
    std::span<std::byte> Remaining() {
        const std::span<std::byte> all = isFixed_ ? fixed_ : std::span(own_);
        return all.subspan(std::min(position_, all.size()));
    }

    std::vector<std::byte> own_;
    std::span<std::byte> fixed_;
    bool isFixed_ = false;
    std::size_t position_ = 0;
};
