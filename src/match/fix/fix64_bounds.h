// A box whose sides are parallel to the axes, for areas of the court.
#pragma once

#include "match/fix/fix64_3.h"

class Fix64Bounds {
  public:
    constexpr Fix64Bounds() = default;
    constexpr Fix64Bounds(const Fix64_3& center, const Fix64_3& size)
        : center_(center), size_(size), extents_(size * Fix64::Half) {}

    constexpr const Fix64_3& Center() const { return center_; }
    constexpr const Fix64_3& Size() const { return size_; }
    constexpr const Fix64_3& Extents() const { return extents_; }  // half the size
    constexpr Fix64_3 Min() const { return center_ - extents_; }
    constexpr Fix64_3 Max() const { return center_ + extents_; }
    constexpr void SetSize(const Fix64_3& size) { *this = {center_, size}; }

    // Returns whether the point is inside the box or on one of its sides.
    constexpr bool Contains(const Fix64_3& point) const {
        const Fix64_3 min = Min(), max = Max();
        return min.x <= point.x && point.x <= max.x && min.y <= point.y && point.y <= max.y &&
               min.z <= point.z && point.z <= max.z;
    }
    // Moves each side outwards by this amount.
    constexpr void Expand(Fix64 amount) {
        const Fix64 twice = Fix64::FastAdd(amount, amount);
        SetSize(size_ + Fix64_3(twice, twice, twice));
    }
    std::string ToString() const;

    friend constexpr bool operator==(const Fix64Bounds&, const Fix64Bounds&) = default;

  private:
    Fix64_3 center_, size_, extents_;
};

bool ReadJson(engine::RecordReader& reader, const engine::Json& json, Fix64Bounds& value);
void WriteJson(engine::Json& json, const Fix64Bounds& value);
