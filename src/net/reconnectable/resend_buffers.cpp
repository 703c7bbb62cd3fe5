/*
 * Rewriter overwrites its oldest bytes in a ring, and Rewrite() sends the newest part in up to two
 * pieces. Rereader queues blocks that Reread() and Append() add and Pull() takes from the front.
 */
#include "net/reconnectable/resend_buffers.h"

#include <algorithm>

void Rewriter::Push(std::string_view bytes) {
    const std::size_t size = data_.size();
    if (bytes.size() >= size) {
        bytes = bytes.substr(bytes.size() - size);
        head_ = 0;
    }
    // With size 8 and head_ 6, 5 bytes are split: 2 go to the end, 3 to the start, and head_
    // becomes 3.
    const std::size_t untilEnd = std::min(bytes.size(), size - head_);
    bytes.copy(data_.data() + head_, untilEnd);
    bytes.substr(untilEnd).copy(data_.data(), bytes.size() - untilEnd);
    if (size > 0) head_ = (head_ + bytes.size()) % size;
    len_ = std::min(len_ + bytes.size(), size);
}

engine::Task<bool> Rewriter::Rewrite(ByteStream& stream, std::uint64_t writeCount,
                                     std::uint64_t readCount) {
    // The first test keeps the unsigned difference from wrapping around.
    if (writeCount < readCount || writeCount - readCount > len_) co_return false;
    const std::size_t missing = writeCount - readCount;
    if (missing == 0) co_return true;
    std::span<char> recent(data_.data(), head_);
    // With head_ 3 and 5 missing bytes, the last 2 of data_ go first, then the 3 before head_.
    if (missing > head_) {
        std::string older = data_.substr(data_.size() - (missing - head_));
        co_await stream.WriteAsync(older);
    } else {
        recent = recent.last(missing);
    }
    std::string newer(recent.begin(), recent.end());
    if (!newer.empty()) co_await stream.WriteAsync(newer);
    co_return true;
}

std::size_t Rereader::Pull(std::span<char> buffer) {
    if (blocks_.empty()) return 0;
    const std::string& block = blocks_.front();
    const std::size_t count = block.copy(buffer.data(), buffer.size(), offset_);
    offset_ += count;
    count_ -= count;
    if (offset_ == block.size()) {
        blocks_.pop_front();
        offset_ = 0;
    }
    return count;
}

engine::Task<bool> Rereader::Reread(ByteStream& stream, std::uint64_t n) {
    if (n > MaxBlockSize) co_return false;
    std::string block(n, '\0');
    try {
        if (!co_await stream.ReadAll(block)) co_return false;
    } catch (const std::exception&) {
        co_return false;
    }
    count_ += n;
    // Pull() would return 0 for an empty block, as if nothing were stored.
    if (n > 0) blocks_.push_back(std::move(block));
    co_return true;
}

// Nothing may have been pulled from `other` yet, because its offset_ is not taken over.
void Rereader::Append(Rereader other) {
    std::ranges::move(other.blocks_, std::back_inserter(blocks_));
    count_ += other.count_;
}
