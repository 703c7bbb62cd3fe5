// The gifts that the player has chosen for a coach's next level.
#pragma once

#include <cstdint>
#include <map>

struct SlotGiftContainer {
    std::map<std::int32_t, std::int32_t> gifts;  // counts by item ID

    void Reset() { gifts.clear(); }
    void Add(int id, int count) { gifts[id] += count; }
    void Reduce(int id, int count);
    int GetItemCount(int id) const;
    std::int64_t GetExp() const;  // the progress that they give
};
