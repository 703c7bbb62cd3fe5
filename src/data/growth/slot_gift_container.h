// The gifts that the player has chosen to give to a coach, to reach the next level.
#pragma once

#include <cstdint>
#include <map>

struct SlotGiftContainer {
    std::map<std::int32_t, std::int32_t> gifts;  // the number of each gift, by item ID

    void Reset() { gifts.clear(); }
    void Add(int id, int count) { gifts[id] += count; }
    void Reduce(int id, int count);
    int GetItemCount(int id) const;
    // Returns by how much the gifts raise the progress towards the next level.
    std::int64_t GetExp() const;
};
