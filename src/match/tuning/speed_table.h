// A grid of launch speeds by angle and distance, with interpolation.
#pragma once

#include <algorithm>
#include <stdexcept>
#include <vector>

#include "match/fix/fix64.h"

struct SpeedTable {
    Fix64 angleMin, angleStep;
    Fix64 distanceMin, distanceStep;
    std::vector<std::vector<Fix64>> data;  // by angle, then distance

    // For values outside the grid, returns the speed at its border.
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
        Fix64 rate;  // share of the way to the next index
    };
    static GridPosition Find(Fix64 value, Fix64 min, Fix64 step, std::size_t count) {
        const int index =
            std::clamp(static_cast<int>((value - min) / step), 0, static_cast<int>(count) - 2);
        return {index, (value - (min + index * step)) / step};
    }
};
