// A hash table that finds the rows of a config table by number. It is faster than
// std::unordered_map, because most lookups read only one place in memory.
#pragma once

#include <bit>
#include <cstddef>
#include <cstdint>
#include <utility>
#include <vector>

namespace Configs {

class NumberIndex {
  public:
    struct Entry {
        std::uint64_t key = 0;
        const void* record = nullptr;  // null: the entry is free
        std::uint32_t position = 0;
    };

    void Reserve(std::size_t count) {
        const std::size_t size = std::bit_ceil(count + count / 2 + 1);
        if (size > entries_.size()) Resize(size);
    }

    const Entry* Find(std::uint64_t key) const {
        const Entry& entry = entries_[SlotOf(key)];
        return entry.record ? &entry : nullptr;
    }

    // Adds a row. `position` is the index of a new key in the caller's lists. If the key exists
    // already, its row is replaced, but its position stays. Returns the position of the key.
    std::uint32_t Insert(std::uint64_t key, const void* record, std::uint32_t position) {
        Reserve(count_ + 1);
        Entry& entry = entries_[SlotOf(key)];
        if (!entry.record) {
            entry = {key, record, position};
            ++count_;
        }
        entry.record = record;
        return entry.position;
    }

  private:
    std::size_t SlotOf(std::uint64_t key) const {
        std::size_t i = key * 0x9E3779B97F4A7C15u >> shift_;
        while (entries_[i].record && entries_[i].key != key) i = (i + 1) & (entries_.size() - 1);
        return i;
    }

    void Resize(std::size_t size) {
        const std::vector<Entry> old = std::exchange(entries_, std::vector<Entry>(size));
        shift_ = std::countl_zero(size) + 1;
        for (const Entry& entry : old)
            if (entry.record) entries_[SlotOf(entry.key)] = entry;
    }

    std::vector<Entry> entries_ = std::vector<Entry>(2);
    int shift_ = 63;
    std::size_t count_ = 0;
};

}  // namespace Configs
