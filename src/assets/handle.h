// Handles for objects that are stored in numbered slots. A handle contains the index of a slot and
// its version. When the slot is freed, its version changes. So old handles stay invalid, even when
// the slot is used for another object.
#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <compare>
#include <cstdint>
#include <string>
#include <vector>

// `Tag` can be any type. Handles with different tags can't be mixed up.
template <class Tag>
struct Handle {
    std::int32_t index = 0;  // 0: no slot
    std::int32_t version = 0;

    auto operator<=>(const Handle&) const = default;

    // Returns the handle as one integer. 0 means no handle.
    std::uint64_t Packed() const {
        return std::uint64_t(std::uint32_t(version)) << 32 | std::uint32_t(index);
    }
    static Handle FromPacked(std::uint64_t packed) {
        return {std::int32_t(std::uint32_t(packed)), std::int32_t(std::uint32_t(packed >> 32))};
    }
    std::string ToString() const { return fmt::format("Index: {} Version: {}", index, version); }
};

template <class Tag>
class HandleManager {
  public:
    static constexpr std::int32_t MaxAllocSize = 256;

    explicit HandleManager(std::int32_t capacity = 1) : versions_(capacity) { AddFree(1); }

    // Returns a handle for the slot that was freed last. If there is none, uses the lowest slot
    // that was never used.
    Handle<Tag> Malloc() {
        if (freeHandles_.empty()) Resize();
        const std::int32_t index = freeHandles_.back();
        freeHandles_.pop_back();
        return {index, versions_[index]};
    }
    void Free(Handle<Tag> handle) {
        if (!IsValid(handle)) return;
        std::int32_t& version = versions_[handle.index];
        version = std::int32_t(std::uint32_t(version) + 1);
        freeHandles_.push_back(handle.index);
    }
    bool IsValid(Handle<Tag> handle) const {
        return handle.index > 0 && handle.index < Capacity() &&
               versions_[handle.index] == handle.version;
    }
    std::int32_t Capacity() const { return std::int32_t(versions_.size()); }

  private:
    void Resize() {
        const std::int32_t old = Capacity();
        versions_.resize(old + std::min(old, MaxAllocSize));
        AddFree(old);
    }
    void AddFree(std::int32_t first) {
        for (std::int32_t index = Capacity() - 1; index >= first; --index)
            freeHandles_.push_back(index);
    }

    std::vector<std::int32_t> versions_;
    std::vector<std::int32_t> freeHandles_;
};
