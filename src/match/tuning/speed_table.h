// A table of launch speeds by angle and distance. Values between its entries are interpolated.
#pragma once

#include <algorithm>
#include <stdexcept>
#include <vector>

#include "match/fix/fix64.h"

struct SpeedTable {
    Fix64 angleMin, angleStep;
    Fix64 distanceMin, distanceStep;
    std::vector<std::vector<Fix64>> data;  // indexed by angle, then by distance

    // Returns the launch speed for this angle and distance. Values outside the table count as its
    // nearest entry.
    Fix64 Lookup(Fix64 angle, Fix64 distance) const {
        if (data.size() < 2 || data[0].size() < 2)
            throw std::out_of_range("a speed table needs two angles and two distances");
        const auto [row, angleRate] = Find(angle, angleMin, angleStep, data.size());
        const auto [column, distanceRate] =
            Find(distance, distanceMin, distanceStep, data[0].size());
        const auto interpolate = [&, row = row, rate = angleRate](int at) {
            return Fix64::Lerp(data[row][at], data[row + 1][at], rate);
        };
        return Fix64::Lerp(interpolate(column), interpolate(column + 1), distanceRate);
    }

  private:
    struct GridPosition {
        int index;
        Fix64 rate;  // the position between this entry and the next, from 0 to 1
    };
    static GridPosition Find(Fix64 value, Fix64 min, Fix64 step, std::size_t count) {
        const int index =
            std::clamp(static_cast<int>((value - min) / step), 0, static_cast<int>(count) - 2);
        return {index, (value - (min + index * step)) / step};
    }
};
