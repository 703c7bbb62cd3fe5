// Stores the sizes of the items of a long list. Finds the position of an item, and the item at a
// position, in logarithmic time. For this, it also stores sums of neighbouring sizes, in a binary
// indexed tree (Fenwick tree).
#pragma once

#include <algorithm>
#include <bit>
#include <utility>
#include <vector>

class ItemSizes {
  public:
    int Count() const { return static_cast<int>(sizes_.size()); }
    float operator[](int index) const { return sizes_[index]; }

    // Adds items of this size until the list has `count` items. Does nothing if it has more.
    void Grow(int count, float size) {
        while (Count() < count) {
            sizes_.push_back(size);
            // sums_[n] is the sum of the last few sizes up to the n-th. Their number is the lowest
            // set bit of n. For example, the lowest set bit of 12 is 4, so sums_[12] is the sum of
            // the 9th to the 12th size.
            const int number = Count();
            double sum = size;
            for (int part = 1; part < (number & -number); part *= 2) sum += sums_[number - part];
            sums_.push_back(sum);
        }
    }
    void Set(int index, float size) {
        const double change = size - std::exchange(sizes_[index], size);
        if (change == 0) return;
        for (int number = index + 1; number <= Count(); number += number & -number)
            sums_[number] += change;
    }
    void Clear() {
        sizes_.clear();
        sums_ = {0};
    }

    // Returns the sum of the first `count` sizes.
    double Sum(int count) const {
        double sum = 0;
        for (; count > 0; count &= count - 1) sum += sums_[count];
        return sum;
    }
    // Finds out how many items, counted from the first one, fulfil a condition. holds(count, sum)
    // receives a number of items and the sum of their sizes. Returns the largest count for which
    // holds() returns true. If holds() returns false for a count, it must also return false for all
    // larger ones.
    template <class Function>
    int CountWhile(Function&& holds) const {
        int count = 0;
        double sum = 0;
        for (int step = static_cast<int>(std::bit_floor(sizes_.size())); step > 0; step /= 2)
            if (count + step <= Count() && holds(count + step, sum + sums_[count + step])) {
                count += step;
                sum += sums_[count];
            }
        return count;
    }

  private:
    std::vector<float> sizes_;
    std::vector<double> sums_{0};
};
