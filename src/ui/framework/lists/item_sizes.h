// The sizes of many items that stand one after the other. Where one of them begins, and which one
// stands at some place, is known without a walk over all.
#pragma once

#include <algorithm>
#include <bit>
#include <utility>
#include <vector>

class ItemSizes {
  public:
    int Count() const { return static_cast<int>(sizes_.size()); }
    float operator[](int index) const { return sizes_[index]; }

    // New ones get that size; none is ever forgotten.
    void Grow(int count, float size) {
        while (Count() < count) {
            sizes_.push_back(size);
            // What an entry sums up ends with its own item and begins behind that of its number
            // without its last bit.
            const int number = Count();
            double sum = size;
            for (int part = 1; part < (number & -number); part *= 2) sum += sums_[number - part];
            sums_.push_back(sum);
        }
    }
    void Set(int index, float size) {
        const double more = size - std::exchange(sizes_[index], size);
        if (more == 0) return;
        for (int number = index + 1; number <= Count(); number += number & -number)
            sums_[number] += more;
    }
    void Clear() {
        sizes_.clear();
        sums_ = {0};
    }

    // Of the first ones together.
    double Sum(int count) const {
        double sum = 0;
        for (; count > 0; count &= count - 1) sum += sums_[count];
        return sum;
    }
    // The most of the first ones for which the function holds, which is asked with how many they
    // are and their sum. It holds for none more once it does not.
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
